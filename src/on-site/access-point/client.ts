import { serverConfig } from '@/core/http/http-client'
import { DamagedFrame, DeviceRefusal, LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { pause } from '@/on-site/waiting'
import { HttpFailure, phone, type Http } from '@/phone'
import { DEVICE_BUSY, operations, type Operation, type OperationOnWire } from './operations'

export interface LocalRequestOptions {
  /** ms */
  timeout?: number
  /** How often the request is sent again after a time-out, and after a failure of the link. */
  timeoutRetry?: number
  failRetry?: number
  /** Gives the whole response, whatever its status. */
  needCompleteResponseBody?: boolean
  /** Ends the request, its repetitions included. */
  signal?: AbortSignal
}

export interface LocalResponse<Body = unknown> {
  statusCode: number
  data: Body
}

const TIMEOUT_WAIT = 1000
const FAIL_WAIT = 5000

/** Modules pass a file on over a serial line, slower than they take it. */
const fileTime = (bytes: number) => 120_000 + bytes / 4

const isGood = (status: number) => status >= 200 && status <= 299

/** The HTTP client of a device's access point: its own address, its own retries and no toasts. */
function createLocalDebugHttp(send: Http['request']) {
  async function ask(
    { path, method = 'POST', contentType, record }: OperationOnWire,
    body: unknown,
    timeout: number | undefined,
    signal: AbortSignal | undefined,
  ): Promise<LocalResponse> {
    if (signal?.aborted) throw new LinkCancelled()
    const request = send({
      url: serverConfig.LOCALDEBUG_SERVER_URL + path,
      method,
      headers: contentType ? { 'Content-Type': contentType } : undefined,
      body,
      timeout: timeout ?? (body instanceof Uint8Array ? fileTime(body.length) : undefined),
    })
    signal?.addEventListener('abort', request.abort)
    try {
      const { status, body: data } = await request.reply
      const isRecord = typeof data === 'object' && data !== null
      if (record && isGood(status) && !isRecord && data !== DEVICE_BUSY) {
        throw new DamagedFrame('A reply is cut off')
      }
      return { statusCode: status, data }
    } finally {
      signal?.removeEventListener('abort', request.abort)
    }
  }

  async function response<Body>(
    name: Operation,
    body: unknown,
    options: LocalRequestOptions,
  ): Promise<LocalResponse<Body>> {
    const operation: OperationOnWire = operations[name]
    const { timeout, timeoutRetry = 0, failRetry = 0, signal } = { ...operation, ...options }
    const retries = { timeout: timeoutRetry, fail: failRetry }
    for (;;) {
      try {
        return (await ask(operation, body, timeout, signal)) as LocalResponse<Body>
      } catch (error) {
        const message = error instanceof Error ? error.message : ''
        if (error instanceof LinkCancelled || message === HttpFailure.ABORT) {
          throw new LinkCancelled(message, { cause: error })
        }
        const timedOut = message === HttpFailure.TIMEOUT
        if (retries[timedOut ? 'timeout' : 'fail']-- <= 0) {
          throw error instanceof DamagedFrame ? error : new LinkTimeout(message, { cause: error })
        }
        await pause(timedOut || error instanceof DamagedFrame ? TIMEOUT_WAIT : FAIL_WAIT, signal)
      }
    }
  }

  return {
    response,
    /** The body of the reply; anything but a 2xx status is a refusal. */
    async body<Body>(name: Operation, body?: unknown, options: LocalRequestOptions = {}): Promise<Body> {
      const { statusCode, data } = await response<Body>(name, body, options)
      if (!isGood(statusCode)) throw new DeviceRefusal(`The device answered ${statusCode}`)
      return data
    },
  }
}

export const localDebugHttp = createLocalDebugHttp((request) => phone.http.request(request))
