/*
 * Sends requests by `fetch` and runs them, like uploads, as tasks that the caller or a timeout can
 * end. The caller gets the promise of a reply and an abort function at once. Any HTTP status
 * resolves; failures reject with a `PhoneError`.
 */
import { PhoneError } from '../capability'
import { HttpFailure, readJson, type Http, type HttpReply, type HttpRequest } from '../http'

const failure = (message: string) =>
  new PhoneError(message === HttpFailure.ABORT ? 'cancelled' : 'failed', message)

/** Runs work that can be aborted, by the caller or by the clock, and names its failure. */
export function task<T>(work: (signal: AbortSignal) => Promise<T>, timeout?: number) {
  const controller = new AbortController()
  let reason: PhoneError | undefined
  const abort = (message: string) => {
    // The first cause wins: an abort after the timeout doesn't change the text.
    reason ??= failure(message)
    controller.abort()
  }
  // A timeout of 0 means no limit, as does none.
  const timer = timeout ? setTimeout(abort, timeout, HttpFailure.TIMEOUT) : undefined
  const reply = work(controller.signal)
    .catch((error: unknown) => {
      // The noted reason goes first, as the error of an aborted `fetch` wouldn't tell a timeout
      // from the caller's abort. A `PhoneError` from the work itself, such as a missing file,
      // passes through.
      throw reason ?? (error instanceof PhoneError ? error : failure(HttpFailure.UNREACHABLE))
    })
    .finally(() => clearTimeout(timer))
  return { reply, abort: () => abort(HttpFailure.ABORT) }
}

function isRaw(body: unknown): body is BodyInit {
  return (
    typeof body === 'string' ||
    body instanceof Blob ||
    body instanceof ArrayBuffer ||
    ArrayBuffer.isView(body) ||
    body instanceof FormData
  )
}

async function send(request: HttpRequest, signal: AbortSignal): Promise<HttpReply> {
  const { url, method = 'GET', body, responseType = 'json' } = request
  const headers = new Headers(request.headers)
  // `fetch` throws on a GET or HEAD with a body, so theirs is dropped.
  const hasBody = body !== undefined && body !== null && !/^(get|head)$/i.test(method)
  // Raw bodies get no type here: for a `FormData`, `fetch` has to add its own with the boundary.
  if (hasBody && !isRaw(body) && !headers.has('content-type')) headers.set('content-type', 'application/json')
  const reply = await fetch(url, {
    method,
    headers,
    body: hasBody ? (isRaw(body) ? body : JSON.stringify(body)) : undefined,
    signal,
  })
  const answer = { status: reply.status, headers: Object.fromEntries(reply.headers) }
  if (responseType === 'bytes') return { ...answer, body: new Uint8Array(await reply.arrayBuffer()) }
  const text = await reply.text()
  return { ...answer, body: responseType === 'json' ? readJson(text) : text }
}

export const http: Http = {
  request: (request) => task((signal) => send(request, signal), request.timeout),
  upload: (upload) =>
    task(async (signal) => (await import('./upload')).upload(upload, signal), upload.timeout),
}
