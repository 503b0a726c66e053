import { inject, onScopeDispose } from 'vue'
import { pageEvents } from '@/core/events'
import { colon } from '@/core/locale/i18n'
import { CHANGED_LATE, isSending } from '@/core/requests/submit'
import { pageKey, showToast } from '@/runtime'
import { usePage } from './page'

/**
 * Says how work ended that goes on without its page: there, or to who has left it together with what it is `about`. `show`
 * is for a page that has more to show than the text, `text` a function where only who has left needs to wait for the end. The
 * page that he is on by then is read again.
 */
export function useOutcomeToast(): {
  (text: string, about: string, show?: () => unknown): void
  (text: () => Promise<string>, about: string, show: () => unknown): void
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
  return (text: string | (() => Promise<string>), about: string, show = () => showToast(String(text))) => {
    const say = (end: string) => {
      showToast(`${about}${colon()}${end}`)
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
