import { onScopeDispose } from 'vue'
import { colon } from '@/core/locale/i18n'
import { showToast } from '@/runtime'
import { usePage } from './page'

/** Says how work ended that goes on without its page: there, or to who has left it together with what it is `about`. */
export function useOutcomeToast(): (text: string, about: string) => void {
  const page = usePage()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  return (text, about) => {
    if (isGone) showToast(`${about}${colon()}${text}`)
    else page.whenOnTop(() => showToast(text))
  }
}
