import { endpoint, type Endpoint, type EndpointOptions } from '@/core/http/endpoint'
import { formText } from '@/core/http/form-text'

interface Wire {
  query?: Record<string, unknown>
  body?: unknown
}

/** An endpoint that sends its request otherwise than callers give it: with more fields, or part of it in the address. */
export function reshapedEndpoint<Request, Result>(
  path: string,
  write: (request: Request) => Wire,
  options: EndpointOptions<Request, Result> = {},
): Endpoint<Request, Result> {
  const { demo } = options
  const call = (request: Request, code?: string) => {
    const { query, body } = write(request)
    const text = formText(query ?? {})
    const address = text ? `${path}?${text}` : path
    return endpoint<unknown, Result>(address, {
      ...options,
      demo: demo && ((_body, moment) => demo(request, moment)),
    })(body, code)
  }
  return Object.assign(call, { path, demo }) as Endpoint<Request, Result>
}

/** For paths that want an empty object where there is nothing to say. */
export const emptyBody = (): Wire => ({ body: {} })

/** For paths that want the same in the address and in the body. */
export const alsoInQuery = (request: object): Wire => ({ query: { ...request }, body: request })
