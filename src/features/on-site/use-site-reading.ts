import { onScopeDispose, ref } from 'vue'
import { useReading } from '@/core/requests/reading'
import { failureText } from '@/near-end/parameters/failure-text'
import { onHide, onShow, showToast } from '@/runtime'
import { needTables } from './need-tables'

/**
 * What a page shows of the devices on site, and why it doesn't come. The module has a single ear: a newer question ends the
 * older one, and out of sight nothing is asked.
 */
export function useSiteReading<T>(ask: (signal: AbortSignal) => Promise<T | undefined>) {
  const problem = ref('')
  let run = new AbortController()
  const stop = () => run.abort()
  /** Who was stopped out of sight waits for the page to come back. */
  let resume = () => {}

  const { value, state, reload } = useReading(async () => {
    stop()
    resume()
    const own = (run = new AbortController())
    try {
      await needTables()
      const found = await ask(own.signal)
      // An answer that was cut off can look like an empty one.
      if (!own.signal.aborted) return found
    } catch (error) {
      if (!own.signal.aborted) {
        problem.value = failureText(error)
        if (value.value && problem.value) showToast(problem.value)
        throw error
      }
    }
    if (own === run) await new Promise<void>((resolve) => (resume = resolve))
    return undefined
  })
  onHide(stop)
  onScopeDispose(stop)
  onShow(() => {
    if (run.signal.aborted && state.value !== 'loaded') void reload()
  })
  return { value, state, problem, reload }
}
