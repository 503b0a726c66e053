import { inject, onScopeDispose } from 'vue'
import { pageEvents } from '@/core/events'
import { t } from '@/core/locale/i18n'
import { CHANGED_LATE, isSending } from '@/core/requests/submit'
import { pageKey, showToast } from '@/runtime'
import { usePage } from './page'
import { tellOf } from './page-subject'

/**
 * Says how work ended that goes on without its page: there, or to who has left it, by the name of what the page is about. `show`
 * is for a page that has more to show than the text, `text` a function where only who has left needs to wait for the end, `part`
 * names what it was of all that the page can change. The page that he is on by then is read again.
 */
export function useOutcomeToast(): {
  (text: string, show?: () => unknown, part?: string): void
  (text: () => Promise<string>, show: () => unknown): void
} {
  const page = usePage()
  const instance = inject(pageKey, undefined)
  let isGone = false
  /** For a page that is left for good from the one above it. */
  const untold = new Set<() => void>()
  onScopeDispose(() => {
    isGone = true
    for (const tell of untold) tell()
  })
  return (
    text: string | (() => Promise<string>),
    show = () => tellOf(instance, String(text)),
    part?: string,
  ) => {
    const say = (end: string) => {
      tellOf(instance, end, part)
      // What was submitted sees to it itself.
      if (!isSending(instance)) pageEvents.emit(CHANGED_LATE)
    }
    const tell = () => (typeof text === 'string' ? say(text) : void text().then(say))
    if (isGone) return tell()
    untold.add(tell)
    page.whenOnTop(() => {
      untold.delete(tell)
      show()
    })
  }
}

const TOAST_READ = 1500

/** Says that a change was made, and goes back. */
export function useGoodbye(): (key: string, part?: string) => void {
  const page = usePage()
  const tell = useOutcomeToast()
  return (key, part) => {
    const leave = () => {
      showToast(t(key))
      setTimeout(() => page.whenOnTop(() => void page.back()), TOAST_READ)
    }
    tell(t(key), leave, part)
  }
}
