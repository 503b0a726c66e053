import { delay } from 'es-toolkit'
import { HttpFailure, readJson } from '@/phone'
import type { PageInstance } from '@/runtime'
import { ResponseCode, type ApiEnvelope } from './envelope'
import { formText } from './form-text'
import { takeOver, whoAsks, type Asker } from './telling'

export type Method = 'get' | 'post' | 'put' | 'delete'

export interface RequestConfig {
  method: Method
  path: string
  body?: unknown
  /** Becomes the query of a GET. */
  params?: unknown
  headers?: Record<string, unknown>
  /** The page on top when it was asked. */
  page?: PageInstance
  /** Nobody where the user waits for it. */
  asker?: Asker
  /** The caller's headers and the page that asked: a re-send keeps them, and takes the others afresh. */
  ownHeaders?: Record<string, unknown>
  timeout?: number
  /** A change that must not happen twice. */
  once?: boolean
  /** Re-sends allowed after time-outs and after network failures. */
  timeoutRetry?: number
  failRetry?: number
  timeoutRetryCount?: number
  failRetryCount?: number
  /** Whether the phone had a network at the first attempt. */
  initNetwortStatus?: boolean
  baseURL?: string
}

export interface WireRequest {
  url: string
  method: string
  headers: Record<string, string>
  body?: unknown
  timeout: number
}

/** What the platform says of a request: a reply, or an error text such as "request:fail timeout". */
export interface ClientResponse {
  status?: number
  body?: unknown
  message: string
  config: RequestConfig
  /** Nothing has left the phone. */
  notSent?: boolean
}

export interface WireTask {
  abort: () => void
  reply: Promise<{ status: number; body: unknown }>
}

export interface HttpClientOptions {
  send: (request: WireRequest) => WireTask
  baseUrl: () => string
  headers: () => Record<string, unknown>
  topPage: () => PageInstance | undefined
  hasNetwork: () => Promise<boolean>
  /** A device's access point leads nowhere else: nothing is sent while this is true. */
  onAccessPoint: () => Promise<boolean>
  /** Ends the sign-in. Called once for a token, however many requests it failed. */
  onTokenInvalid: (token: string) => void
  /** Tells a refusal or failure, unless whoever asked deals with it. */
  tell: (answer: Partial<ApiEnvelope> | ClientResponse) => void
}

export const REQUEST_TIME_OUT = 30000

const toasted = new Set<number>([
  ResponseCode.FAIL,
  ResponseCode.OVER_REQUEST_LIMIT,
  ResponseCode.PERMISSION_DENIED,
  ResponseCode.SERVER_ERROR,
  ResponseCode.INTERNAL_SERVER_ERROR,
  ResponseCode.BAD_GATE_ERROR,
  ResponseCode.SERVICE_TEMPORARILY_UNAVAILABLE,
  ResponseCode.URL_NOT_FOUND,
  ResponseCode.ORDER_STATUS_ERROR,
])

/** Pages that talk to devices on site have no cloud to miss. */
export const isOnSitePage = (route: string): boolean =>
  /local-debug|wifi-config|quick-install\/(deviceManagement|gridCodeSetting)/.test(route)

/** Two requests with the same method, path and body are the same request. */
export function getRequestKey(config?: RequestConfig): string {
  if (!config) return ''
  const content = readJson(config.body ?? config.params)
  const text = typeof content === 'object' && content !== null ? formText(content) : content
  return [config.method, config.path, text].filter(Boolean).join('&')
}

export function createHttpClient(options: HttpClientOptions) {
  const inFlightRequestMap = new Map<string, WireTask>()
  const failRetryWaitMap = new Map<string, () => void>()
  /** The last one on its way to each path that must not happen twice. */
  const changes = new Map<string, { key: string; answer: Promise<ApiEnvelope> }>()
  /** Those on their way, each with the identical one that took its place. */
  const newest = new Map<string, { newer?: Promise<ApiEnvelope> }>()
  let cancels = 0

  /** Whether the user who asked has signed out since. */
  const isOfOther = ({ headers }: RequestConfig) =>
    Boolean(headers?.userId) && String(headers!.userId) !== String(options.headers().userId)

  const keyOfUser = (config: RequestConfig) => `${String(options.headers().token)} ${getRequestKey(config)}`

  /**
   * An identical newer request cuts this one short, and its answer is this one's, too: two pages may read the same, and who left
   * one of them still waits to hear how his change ended.
   */
  function requestInstance<T = unknown>(config: RequestConfig): Promise<ApiEnvelope<T>> {
    const key = keyOfUser(config)
    const own: { newer?: Promise<ApiEnvelope> } = {}
    const request = attempt(config).catch((error: ClientResponse) => {
      if (error.message !== HttpFailure.ABORT || !own.newer) throw error
      return own.newer
    })
    const older = newest.get(key)
    if (older) older.newer = request
    newest.set(key, own)
    const forget = () => void (newest.get(key) === own && newest.delete(key))
    request.then(forget, forget)
    return request as Promise<ApiEnvelope<T>>
  }

  async function attempt(config: RequestConfig): Promise<ApiEnvelope> {
    const key = getRequestKey(config)
    inFlightRequestMap.get(key)?.abort()
    inFlightRequestMap.delete(key)
    // An older one that waits for its next try would take the place of this one then.
    failRetryWaitMap.get(key)?.()
    failRetryWaitMap.delete(key)

    // Taken before anything is waited for: the page that asks may be gone by then.
    config.page ??= options.topPage()
    config.asker ??= whoAsks()
    config.ownHeaders ??= { routerUrl: config.page?.route.path, ...config.headers }
    config.headers = { ...options.headers(), ...config.ownHeaders }
    config.baseURL = options.baseUrl()
    const before = cancels
    const accessPoint = await options.onAccessPoint()
    if (accessPoint) return fail(key, { message: 'on a device access point', config, notSent: true })
    config.initNetwortStatus ??= await options.hasNetwork().catch(() => undefined)
    if (before !== cancels) return fail(key, { message: HttpFailure.ABORT, config })

    const task = options.send(toWire(config))
    // Another identical request may have started while this one waited.
    inFlightRequestMap.get(key)?.abort()
    inFlightRequestMap.set(key, task)
    const done = () => {
      if (inFlightRequestMap.get(key) === task) inFlightRequestMap.delete(key)
      failRetryWaitMap.delete(key)
    }
    try {
      const reply = await task.reply
      done()
      // Nor to read, nor to go on with. What has been made or paid must be known all the same.
      if (isOfOther(config) && !config.once) throw new Error(HttpFailure.ABORT)
      return answer(reply.body, config) as ApiEnvelope
    } catch (error) {
      done()
      // Whoever would send it once more would do so in the next user's name.
      return fail(key, { message: isOfOther(config) ? HttpFailure.ABORT : errorText(error), config })
    }
  }

  function answer(body: unknown, config: RequestConfig): unknown {
    // Not the cloud's own answer: a gateway's, or the web page of a hotel's WiFi, and that with success.
    const reply = (typeof body === 'object' && body !== null ? body : {}) as Partial<ApiEnvelope>
    const code = reply.code ?? ResponseCode.SERVER_ERROR
    if (code === ResponseCode.TOKEN_INVALID) {
      takeOver(reply)
      options.onTokenInvalid(String(config.headers?.token ?? ''))
    }
    const isFailure = toasted.has(code)
    // Who has only looked and gone on needs no word of it; a change is told by whoever sent it.
    if (isFailure && config.page === options.topPage()) tell(reply, config)
    if (!isFailure && config.asker) config.asker.isTold = false
    return reply
  }

  /** What asks by itself goes on asking: the user hears of it once. */
  function tell(answer: Partial<ApiEnvelope> | ClientResponse, { asker }: RequestConfig): void {
    if (asker?.isTold) return
    if (asker) asker.isTold = true
    options.tell(answer)
  }

  function giveUp(error: ClientResponse): Promise<never> {
    tell(error, error.config)
    return Promise.reject(error)
  }

  function fail(key: string, error: ClientResponse): Promise<never> {
    const top = options.topPage()
    const isOnSite = isOnSitePage(top?.route.path ?? '')
    const { config, message, notSent } = error
    if (notSent && !isOnSite) return giveUp(error)
    if (notSent || message === HttpFailure.ABORT || config.page !== top || isOnSite)
      return Promise.reject(error)
    if (message === HttpFailure.TIMEOUT) return retryRequest(key, error, 'timeout')
    if (message.includes(HttpFailure.UNREACHABLE) && config.initNetwortStatus)
      return retryRequest(key, error, 'fail')
    return giveUp(error)
  }

  async function retryRequest(key: string, error: ClientResponse, kind: 'timeout' | 'fail'): Promise<never> {
    const { config } = error
    const limit = kind === 'timeout' ? (config.timeoutRetry ?? 2) : (config.failRetry ?? 10)
    const count = (kind === 'timeout' ? config.timeoutRetryCount : config.failRetryCount) ?? 0
    if (count >= limit) return giveUp(error)
    if (kind === 'timeout') config.timeoutRetryCount = count + 1
    else config.failRetryCount = count + 1
    // The waits add up to a minute: a user before an empty page learns early why.
    if (kind === 'fail' && count === 1) tell(error, config)
    await Promise.race([
      delay(kind === 'timeout' ? 1000 : 5000),
      // A request that is cancelled during the wait ends like an aborted one.
      new Promise((_, reject) =>
        failRetryWaitMap.set(key, () => reject({ ...error, message: HttpFailure.ABORT })),
      ),
    ])
    // What one account wanted is not for the next to do.
    if (isOfOther(config)) return Promise.reject({ ...error, message: HttpFailure.ABORT })
    return (await requestInstance(config)) as never
  }

  /**
   * Who has left a page and does the same again gets the answer to the first: cutting that one short would not keep the cloud
   * from doing both. Once another change has gone the same way, the first one's values no longer hold.
   */
  function joined<T>(config: RequestConfig): Promise<ApiEnvelope<T>> {
    const key = keyOfUser(config)
    const last = changes.get(config.path)
    if (last?.key === key) return last.answer as Promise<ApiEnvelope<T>>
    const answer = requestInstance<T>(config).finally(() => {
      if (changes.get(config.path)?.answer === answer) changes.delete(config.path)
    })
    changes.set(config.path, { key, answer })
    return answer
  }

  const withBody = (method: Method) => {
    return <T = unknown>(path: string, body?: unknown, config: Partial<RequestConfig> = {}) =>
      (config.once ? joined : requestInstance)<T>({ ...config, method, path, body })
  }

  return {
    requestInstance,
    get: <T = unknown>(path: string, params?: unknown, config: Partial<RequestConfig> = {}) =>
      requestInstance<T>({ ...config, method: 'get', path, params }),
    post: withBody('post'),
    put: withBody('put'),
    delete: withBody('delete'),
    cancel(): void {
      cancels++
      for (const task of inFlightRequestMap.values()) task.abort()
      inFlightRequestMap.clear()
      for (const reject of failRetryWaitMap.values()) reject()
      failRetryWaitMap.clear()
    },
  }
}

function toWire(config: RequestConfig): WireRequest {
  const base = config.baseURL ?? ''
  const address = config.path.includes(base) && base ? config.path : base + config.path
  const query = config.method === 'get' && config.params ? formText(config.params) : ''
  return {
    url: query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address,
    method: config.method.toUpperCase(),
    headers: wireHeaders(config.headers),
    body: readJson(config.body),
    timeout: config.timeout ?? REQUEST_TIME_OUT,
  }
}

export function wireHeaders(headers: Record<string, unknown> = {}): Record<string, string> {
  const known = Object.entries(headers).filter(([, value]) => value !== undefined && value !== null)
  return Object.fromEntries(known.map(([name, value]) => [name, encodeHeader(String(value))]))
}

/** Phone models can carry letters that a header can't. */
const encodeHeader = (value: string) => (/^[\x20-\x7e]*$/.test(value) ? value : encodeURIComponent(value))

const errorText = (error: unknown) =>
  typeof error === 'object' && error !== null && 'message' in error ? String(error.message) : String(error)
