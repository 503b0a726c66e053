import { delay, withTimeout } from 'es-toolkit'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { askAs } from '@/core/http/telling'
import { letClientTell } from '@/core/requests/who-tells'
import type { DeviceOutcome } from '@/features/device-kit/outcome'

export interface Patience {
  /** How often the cloud is asked at most. */
  questions?: number
  /** ms after which nobody knows. */
  limit?: number
  /** ms before each question. */
  interval: number
}

const USUAL_LIMIT = 30_000
/** ms that the last question may still take. */
const LAST_ANSWER = 3000

/**
 * Asks the cloud what a device made of something that was sent to it, until `outcomeIn` finds that in an answer. A question that
 * fails says nothing about the device: the next one may. Without an answer in time nobody knows, and the device may take it yet.
 */
export async function followDevice<T>(
  ask: () => Promise<ApiEnvelope<T>>,
  outcomeIn: (answer: T) => DeviceOutcome | undefined,
  { questions = Infinity, limit = USUAL_LIMIT, interval }: Patience,
): Promise<DeviceOutcome> {
  const start = Date.now()
  const asker = { isTold: false }
  for (let asked = 0; asked < questions && Date.now() - start < limit; asked++) {
    await delay(interval)
    const left = limit + LAST_ANSWER - (Date.now() - start)
    const reply = await askAs(asker, () => withTimeout(ask, left)).catch(letClientTell)
    const outcome = reply && isSuccess(reply) ? outcomeIn(reply.result) : undefined
    if (outcome) return outcome
  }
  // A question that still hangs has nothing to add when it fails.
  asker.isTold = true
  return { state: 'unconfirmed' }
}
