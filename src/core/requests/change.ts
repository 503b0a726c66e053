import { t } from '@/core/locale/i18n'
import { isDemoMode } from '@/core/session/demo-site'
import { showToast } from '@/runtime'
import { useSubmit, type SubmitOptions } from './submit'

/** On the demo site there is nothing to change, search or send: says so, and answers true. */
export function refusedOnDemoSite(): boolean {
  if (isDemoMode()) showToast(t('solvane.app.common.layout.indexTips1'))
  return isDemoMode()
}

/** `useSubmit` for what the demo site refuses. */
export function useChange<A extends unknown[], T>(
  change: (...args: A) => Promise<T>,
  options?: SubmitOptions,
) {
  const { busy, submit } = useSubmit(change, options)
  return {
    busy,
    submit: async (...args: A): Promise<T | undefined> => (refusedOnDemoSite() ? undefined : submit(...args)),
  }
}
