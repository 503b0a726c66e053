import { delay } from 'es-toolkit'
import { serverConfig } from '@/core/http/http-client'
import { DeviceRefusal, LinkCancelled, LinkTimeout } from '@/near-end/errors'
import { HttpFailure, phone, type Http } from '@/phone'
import { operations, type Operation, type OperationOnWire } from './operations'

export interface LocalRequestOptions {
  /** ms */
  timeout?: number
  /** How often the request is sent again after a time-out, and after a failure of the link. */
  timeoutRetry?: number
  failRetry?: number
  /** Gives the whole response, whatever its status. */
  needCompleteResponseBody?: boolean
}

export interface LocalResponse<Body = unknown> {
  statusCode: number
  data: Body
}

const TIMEOUT_WAIT = 1000
const FAIL_WAIT = 5000

/** The HTTP client of a device's access point: its own address, its own retries and no toasts. */
export function createLocalDebugHttp(send: Http['request']) {
  async function response<Body>(
    name: Operation,
    body: unknown,
    options: LocalRequestOptions,
  ): Promise<LocalResponse<Body>> {
    const { path, method = 'POST', contentType, ...usual }: OperationOnWire = operations[name]
    const { timeout, timeoutRetry = 0, failRetry = 0 } = { ...usual, ...options }
    const retries = { timeout: timeoutRetry, fail: failRetry }
    for (;;) {
      try {
        const { status, body: data } = await send({
          url: serverConfig.LOCALDEBUG_SERVER_URL + path,
          method,
          headers: contentType ? { 'Content-Type': contentType } : undefined,
          body,
          timeout,
        }).reply
        return { statusCode: status, data: data as Body }
      } catch (error) {
        const message = error instanceof Error ? error.message : ''
        if (message === HttpFailure.ABORT) throw new LinkCancelled(message, { cause: error })
        const timedOut = message === HttpFailure.TIMEOUT
        if (retries[timedOut ? 'timeout' : 'fail']-- <= 0) {
          throw new LinkTimeout(message, { cause: error })
        }
        await delay(timedOut ? TIMEOUT_WAIT : FAIL_WAIT)
      }
    }
  }

  return {
    response,
    /** The body of the reply; anything but a 2xx status is a refusal. */
    async body<Body>(name: Operation, body?: unknown, options: LocalRequestOptions = {}): Promise<Body> {
      const { statusCode, data } = await response<Body>(name, body, options)
      if (statusCode < 200 || statusCode > 299) throw new DeviceRefusal(`The device answered ${statusCode}`)
      return data
    },
  }
}

export const localDebugHttp = createLocalDebugHttp((request) => phone.http.request(request))
