import { cloneDeep } from 'es-toolkit'
import { ResponseCode, type ApiEnvelope, type PagedResult } from '@/core/http/envelope'
import type { DemoAnswer } from '@/core/http/endpoint'

/** Pages write into what they receive, so a table is never handed out itself. */
export const fresh = cloneDeep

/** For what the demo world doesn't hold: pages keep what they showed before. */
export const noAnswer = (now: Date): ApiEnvelope<never> => ({
  success: false,
  message: '',
  code: ResponseCode.FAIL,
  result: null as never,
  timestamp: now.getTime(),
})

/** What the demo site has none of. */
export const nothing: DemoAnswer<unknown, never> = (_body, { now }) => noAnswer(now)

export function paged<T>(
  records: readonly T[],
  { pageNo = 1, pageSize = 10 }: { pageNo?: number; pageSize?: number } = {},
): PagedResult<T> {
  return {
    records: fresh(records.slice((pageNo - 1) * pageSize, pageNo * pageSize)),
    total: records.length,
    size: pageSize,
    current: pageNo,
    orders: [],
    optimizeCountSql: true,
    hitCount: false,
    countId: null,
    maxLimit: null,
    searchCount: true,
    pages: Math.ceil(records.length / pageSize),
  }
}
