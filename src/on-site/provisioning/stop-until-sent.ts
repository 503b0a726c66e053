/**
 * A set-up stops when its user leaves, as long as the module lacks the password. From then on the module joins by itself: it is
 * followed to the end, and who has left can be told.
 */
export function stopUntilSent(signal?: AbortSignal) {
  const own = new AbortController()
  const stop = () => own.abort()
  if (signal?.aborted) stop()
  signal?.addEventListener('abort', stop)
  return {
    signal: own.signal,
    stop,
    sent: () => signal?.removeEventListener('abort', stop),
  }
}
