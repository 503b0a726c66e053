export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  /** Texts, bytes and blobs go as they are, anything else as JSON. */
  body?: unknown
  /** ms; none by default. */
  timeout?: number
  /** "json", the default, gives the text itself when it is no JSON. */
  responseType?: 'json' | 'text' | 'bytes'
}

export interface HttpReply {
  status: number
  /** Names in lower case. */
  headers: Record<string, string>
  body: unknown
}

export interface HttpTask {
  /** Any HTTP status is a reply. Rejects with an `HttpFailure` text as its message. */
  readonly reply: Promise<HttpReply>
  abort(): void
}

export interface HttpUpload {
  url: string
  headers?: Record<string, string>
  /** Field name of the file. */
  name: string
  /** A path of `phone.files` or `phone.media`, or the file itself. Several go under the same name. */
  file: string | Blob | (string | Blob)[]
  fileName?: string
  fields?: Record<string, string>
  timeout?: number
  onProgress?: (sent: number, total: number) => void
}

export const HttpFailure = {
  TIMEOUT: 'request:fail timeout',
  ABORT: 'request:fail abort',
  UNREACHABLE: 'request:fail abort statusCode:-1',
} as const

/** What a text holds as JSON; a text that is none, and whatever is no text, stays as it is. */
export function readJson(value: unknown): unknown {
  if (typeof value !== 'string') return value
  try {
    return JSON.parse(value)
  } catch {
    return value
  }
}

export interface Http {
  request(request: HttpRequest): HttpTask
  upload(upload: HttpUpload): HttpTask
}
