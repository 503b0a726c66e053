import { delay, withTimeout } from 'es-toolkit'
import type { ClientResponse } from '@/core/http/client'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { tellOnce } from '@/core/requests/who-tells'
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
  let cutOff = false
  const answerOf = tellOnce()
  for (let asked = 0; asked < questions && !cutOff && Date.now() - start < limit; asked++) {
    await delay(interval)
    const left = limit + LAST_ANSWER - (Date.now() - start)
    const question = withTimeout(ask, left).catch((error: Partial<ClientResponse>) => {
      // On a device's hotspot there is no cloud to ask, and each further question would bring up that notice again.
      cutOff = error.notSent === true
      throw error
    })
    const reply = await answerOf(question)
    const outcome = reply && isSuccess(reply) ? outcomeIn(reply.result) : undefined
    if (outcome) return outcome
  }
  return { state: 'unconfirmed' }
}
