import type { ClientResponse } from '@/core/http/client'
import type { ApiEnvelope } from '@/core/http/envelope'
import { askAs } from '@/core/http/telling'
import { HttpFailure } from '@/phone'
import { silenceClient } from './who-tells'

/**
 * For a change that may come twice, since the same values change nothing the second time. When its answer is lost it is sent once
 * more: the HTTP client repeats only what the page on top asked for, and never what is marked `once`. `again` is for what needs a
 * look first.
 */
export async function sendAgain<T>(
  request: () => Promise<ApiEnvelope<T>>,
  again = request,
): Promise<ApiEnvelope<T>> {
  try {
    return await request()
  } catch (error) {
    const { config, message, notSent } = (error ?? {}) as Partial<ClientResponse>
    const isTriedAgain = config?.timeoutRetryCount || config?.failRetryCount
    if (!config || notSent || message === HttpFailure.ABORT || isTriedAgain) throw error
    silenceClient(error)
    return askAs(config.asker, again)
  }
}
