import { delay } from 'es-toolkit'
import { LinkCancelled, LinkTimeout } from './errors'

/** Ends at once as cancelled when the user stops. */
export async function pause(time: number, signal?: AbortSignal): Promise<void> {
  await delay(time, { signal }).catch((error) => {
    throw new LinkCancelled('Stopped', { cause: error })
  })
}

const TICK = 1000

/**
 * Ends work that obeys its signal when the user stops, as cancelled, or when its time is up, as a time-out. While the phone
 * sleeps neither the work nor its time goes on.
 */
export async function withinLimit<T>(
  time: number,
  signal: AbortSignal | undefined,
  work: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const own = new AbortController()
  const stop = () => own.abort()
  let left = time
  const timer = setInterval(() => (left -= TICK) > 0 || stop(), TICK)
  if (signal?.aborted) stop()
  signal?.addEventListener('abort', stop)
  try {
    return await work(own.signal)
  } catch (error) {
    const late = error instanceof LinkCancelled && own.signal.aborted && !signal?.aborted
    throw late ? new LinkTimeout(`Not done after ${time} ms`, { cause: error }) : error
  } finally {
    clearInterval(timer)
    signal?.removeEventListener('abort', stop)
  }
}
