import type { ApiEnvelope } from './envelope'

/** What a demo answer may depend on. */
export interface DemoMoment {
  /** UI language code such as "zh_CN". */
  lang: string
  now: Date
}

export type DemoAnswer<Body, Result> = (
  body: Body,
  moment: DemoMoment,
) => Result | ApiEnvelope<Result> | Promise<Result | ApiEnvelope<Result>>

export interface EndpointOptions<Body, Result> {
  /** Default operation name, sent in the `permissionCode` header; the caller may give another. */
  code?: string
  /** "form" sends the body form-encoded. */
  as?: 'json' | 'form'
  /** The demo site's answer. Without one the demo site asks the cloud too. */
  demo?: DemoAnswer<Body, Result>
  /** What is refused or does more the second time it comes: never sent again after a time-out. */
  once?: boolean
  timeout?: number
}

/** A server path as a function: body in, envelope out. */
export type Endpoint<Body, Result> = ((
  ...args: undefined extends Body ? [body?: Body, code?: string] : [body: Body, code?: string]
) => Promise<ApiEnvelope<Result>>) & { path: string; demo?: DemoAnswer<Body, Result> }

type Send = (
  path: string,
  body: unknown,
  options: EndpointOptions<never, unknown> & { code?: string },
) => Promise<ApiEnvelope<unknown>>

let send: Send = () => Promise.reject(new Error('The HTTP client is not installed.'))
let demoMoment: () => DemoMoment | undefined = () => undefined

/** `moment` answers only while the demo site is on. */
export function installEndpoints(client: Send, moment: () => DemoMoment | undefined): void {
  send = client
  demoMoment = moment
}

const isEnvelope = (value: unknown): value is ApiEnvelope =>
  typeof value === 'object' && value !== null && 'code' in value && 'result' in value && 'success' in value

export function endpoint<Body, Result>(
  path: string,
  options: EndpointOptions<Body, Result> = {},
): Endpoint<Body, Result> {
  const call = async (body?: Body, code = options.code): Promise<ApiEnvelope<Result>> => {
    const moment = options.demo && demoMoment()
    if (options.demo && moment) {
      const answer = await options.demo(body as Body, moment)
      if (isEnvelope(answer)) return answer as ApiEnvelope<Result>
      return { success: true, message: '', code: 10000, result: answer, timestamp: moment.now.getTime() }
    }
    return (await send(path, body, { ...options, code } as never)) as ApiEnvelope<Result>
  }
  return Object.assign(call, { path, demo: options.demo }) as Endpoint<Body, Result>
}
