import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { useSubmit } from '@/core/requests/submit'
import { isDemoMode } from '@/core/session/demo-site'
import { showToast } from '@/runtime'

const TOAST_READ = 1500

/** A submit that the demo site refuses: there is no account to change. */
export function useAccountChange<A extends unknown[]>(change: (...args: A) => Promise<void>) {
  const { submit } = useSubmit(change)
  return async (...args: A): Promise<void> => {
    if (isDemoMode()) showToast(t('solvane.app.common.layout.indexTips1'))
    else await submit(...args)
  }
}

/** Says that it worked, and goes back. */
export function useGoodbye() {
  const page = usePage()
  return (text: string): void => {
    showToast(t(text))
    setTimeout(() => void page.back(), TOAST_READ)
  }
}
