import { onScopeDispose, ref } from 'vue'
import { useReading } from '@/core/requests/reading'
import { failureText } from '@/on-site/parameters/failure-text'
import { onHide, onShow, showToast } from '@/runtime'
import { needTables } from './need-tables'
import { useOwnLink } from './own-link'

/**
 * What a page shows of the devices on site, and why it doesn't come. The module has a single ear: a newer question ends the
 * older one, and out of sight nothing is asked.
 */
export function useOnSiteReading<T>(ask: (signal: AbortSignal) => Promise<T | undefined>) {
  useOwnLink()
  const problem = ref('')
  let run = new AbortController()
  const stop = () => run.abort()
  let isAway = false
  const leave = () => {
    isAway = true
    stop()
  }
  /** Ends the wait of a reading that was stopped out of sight: the page is back. */
  let resume = () => {}

  const { data, state, reload } = useReading(async () => {
    stop()
    resume()
    const own = (run = new AbortController())
    // What was on its way to the device when the user went on may have its end now.
    if (isAway) stop()
    try {
      await needTables()
      const found = own.signal.aborted ? undefined : await ask(own.signal)
      // An answer that was cut off can look like an empty one.
      if (!own.signal.aborted) return found
    } catch (error) {
      if (!own.signal.aborted) {
        problem.value = failureText(error)
        if (data.value && problem.value) showToast(problem.value)
        throw error
      }
    }
    if (own === run) await new Promise<void>((resolve) => (resume = resolve))
    return undefined
  })
  onHide(leave)
  onScopeDispose(leave)
  onShow(() => {
    isAway = false
    if (run.signal.aborted && state.value !== 'loaded') void reload()
  })
  return { data, state, problem, reload }
}
