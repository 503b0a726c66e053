import type { ClientResponse } from '@/core/http/client'
import type { ApiEnvelope } from '@/core/http/envelope'
import { HttpFailure } from '@/phone'
import { hideToast } from '@/runtime'

/**
 * For a change that may come twice, since the same values change nothing the second time. When its answer is lost it is sent once
 * more: the HTTP client repeats only what the page on top asked for, and never what is marked `once`.
 */
export async function sendAgain<T>(request: () => Promise<ApiEnvelope<T>>): Promise<ApiEnvelope<T>> {
  try {
    return await request()
  } catch (error) {
    const { config, message, notSent, told } = (error ?? {}) as Partial<ClientResponse>
    const isTriedEnough = told && !config?.once
    if (!config || notSent || message === HttpFailure.ABORT || isTriedEnough) throw error
    // The HTTP client has told of a failure, and it may be none.
    hideToast()
    return request()
  }
}
