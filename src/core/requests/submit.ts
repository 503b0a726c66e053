import { ref } from 'vue'
import { openLoading } from '@/runtime'
import { t } from '@/core/locale/i18n'

/** A change under the loading overlay; a second tap while it runs does nothing. */
export function useSubmit<A extends unknown[], T>(work: (...args: A) => Promise<T>) {
  const busy = ref(false)
  async function submit(...args: A): Promise<T | undefined> {
    if (busy.value) return undefined
    busy.value = true
    const close = openLoading(t('solvane.app.common.layout.loading'))
    try {
      return await work(...args)
    } catch {
      // The HTTP client has said what went wrong.
      return undefined
    } finally {
      close()
      busy.value = false
    }
  }
  return { busy, submit }
}
