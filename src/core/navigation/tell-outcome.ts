import { inject, onScopeDispose } from 'vue'
import { pageEvents } from '@/core/events'
import { t } from '@/core/locale/i18n'
import { CHANGED_LATE, isSending } from '@/core/requests/submit'
import { pageKey, showToast } from '@/runtime'
import { usePage } from './page'
import { tellOf } from './page-subject'

/**
 * Says how work ended that goes on without its page. Who is on the page, or comes back to it, reads the text or gets what `here`
 * does in its place. Who has left it for good reads what it is about, and the page that he is on is read again:
 *
 *     tell('Saved')                                 // here "Saved", elsewhere "INV1: Saved"
 *     tell('Saved', () => page.back())              // here goes back, elsewhere "INV1: Saved"
 *     tell('Saved', undefined, 'Grid code')         // here "Saved", elsewhere "INV1 Grid code: Saved"
 *     tell(async () => textOf(await end), openEnd)  // here opens the end at once, elsewhere waits for it
 */
export function useOutcomeToast(): {
  (text: string, here?: () => unknown, part?: string): void
  (text: () => Promise<string>, here: () => unknown): void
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
    here = () => tellOf(instance, String(text)),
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
      here()
    })
  }
}

const TOAST_READ = 1500

/** Says that a change was made, and goes back; `part` as above. */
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
