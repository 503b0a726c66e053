/** Body of every cloud reply. */
export interface ApiEnvelope<T = unknown> {
  success: boolean
  message: string
  code: number
  result: T
  timestamp: number
}

/** The `result` of every paged query. Requests carry `pageNo` (from 1) and `pageSize`. */
export interface PagedResult<T> {
  records: T[]
  total: number
  size: number
  current: number
  pages: number
  orders: unknown[]
  optimizeCountSql: boolean
  hitCount: boolean
  countId: string | null
  maxLimit: number | null
  searchCount: boolean
}

export const ResponseCode = {
  SUCCESS: 10000,
  FAIL: 10001,
  OVER_REQUEST_LIMIT: 10002,
  THREE_PASSWORD_ERROR: 40001,
  TOKEN_INVALID: 40002,
  PERMISSION_DENIED: 40003,
  SERVER_ERROR: 50001,
  INTERNAL_SERVER_ERROR: 500,
  BAD_GATE_ERROR: 502,
  SERVICE_TEMPORARILY_UNAVAILABLE: 503,
  URL_NOT_FOUND: 404,
  ORDER_STATUS_ERROR: 60001,
} as const

export const isSuccess = (envelope: { code?: number } | undefined | null): boolean =>
  envelope?.code === ResponseCode.SUCCESS

/** Thrown for an answer that is a refusal. Its message is the cloud's reason, for the user. */
export class Refused extends Error {
  /** True when asking again would bring the same answer. */
  readonly isFinal: boolean
  constructor(readonly reply: Partial<ApiEnvelope>) {
    super(reply.message ?? '')
    this.isFinal = reply.code === ResponseCode.PERMISSION_DENIED || reply.code === ResponseCode.TOKEN_INVALID
  }
}

/** What the cloud gave. A refusal ends the work that needed it; `useSubmit` tells why. */
export function accepted<T>(reply: ApiEnvelope<T>): T {
  if (!isSuccess(reply)) throw new Refused(reply)
  return reply.result
}
