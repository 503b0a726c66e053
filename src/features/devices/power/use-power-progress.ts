import { onScopeDispose, ref } from 'vue'
import { followBatch, type BatchOutcome, type SentDevice } from '../parameters/follow-batch'

/** ms that a device has to carry out a command. */
export const POWER_LIMIT = 15_000

/** Follows a command from now on until its end, or until its page goes. */
export function usePowerProgress(batchId: string, device: SentDevice) {
  const outcome = ref<BatchOutcome>()
  const leaving = new AbortController()
  onScopeDispose(() => leaving.abort())

  const patience = { limit: POWER_LIMIT, interval: 1000, waitsForRetry: true }
  followBatch(batchId, device, patience, leaving.signal).then(
    (end) => (outcome.value = end),
    () => undefined,
  )
  return { outcome }
}
