import { isSuccess, ResponseCode, type ApiEnvelope } from '@/core/http/envelope'
import type { ClientResponse } from '@/core/http/client'
import { HttpFailure } from '@/phone'
import { reasonOf, takeOver } from '@/core/http/telling'
import { silenceClient } from './who-tells'

/**
 * What became of a request that creates, pays or sends something. Whoever asks tells it: the message of a refusal is empty only
 * where the user knows already. After "unknown" the cloud may have done it: look there before anything is sent again.
 */
export type Outcome<T> =
  { state: 'done'; result: T } | { state: 'refused'; code?: number; message: string } | { state: 'unknown' }

/** A gateway says these when it lost the cloud's own answer. */
const GATEWAY_TIME_OUT = 504
const lostBehindGateway: number[] = [ResponseCode.BAD_GATE_ERROR, GATEWAY_TIME_OUT]

/**
 * Never rejects. For endpoints marked `once`: others are sent again by themselves. Inside `useSubmit`, which would take a lost
 * answer for a failure.
 */
export async function outcomeOf<T>(request: Promise<ApiEnvelope<T>>): Promise<Outcome<T>> {
  try {
    const reply: Partial<ApiEnvelope<T>> | undefined = await request
    if (isSuccess(reply)) return { state: 'done', result: reply!.result as T }
    const message = reply && takeOver(reply) ? reasonOf(reply) : ''
    // A gateway's own page, or its own kind of JSON.
    if (typeof reply?.code !== 'number' || lostBehindGateway.includes(reply.code)) return { state: 'unknown' }
    return { state: 'refused', code: reply.code, message }
  } catch (error) {
    silenceClient(error)
    return wasSent(error)
      ? { state: 'unknown' }
      : { state: 'refused', message: reasonOf(error as ClientResponse) }
  }
}

/** Without a network, or on a device's hotspot, nothing has left the phone. A network that comes back meanwhile may take it. */
function wasSent(error: unknown): boolean {
  const { config, notSent, message } = (error ?? {}) as Partial<ClientResponse>
  return !notSent && (config?.initNetwortStatus !== false || message === HttpFailure.TIMEOUT)
}
