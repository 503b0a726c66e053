import { delay } from 'es-toolkit'

/** As long as nothing arrives, nothing is being waited for. */
const QUIET_MS = 1000

/**
 * Resolves when the network has come to rest: what the user doesn't see yet must not hold up the page that he waits for.
 * A page that never rests has had its time, too.
 */
export async function freeLine(): Promise<void> {
  let last = performance.now()
  const arrivals = new PerformanceObserver(() => (last = performance.now()))
  arrivals.observe({ type: 'resource' })
  const end = last + 10 * QUIET_MS
  for (let rest = QUIET_MS; rest > 0; rest = Math.min(last + QUIET_MS, end) - performance.now())
    await delay(rest)
  arrivals.disconnect()
}
