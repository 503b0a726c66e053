import { isSuccess, type ApiEnvelope, type PagedResult } from '@/core/http/envelope'
import type { PageRequest } from './paged-list'

/** Asks for later pages as for the first one, whatever has been chosen since: else rows would be missed or come twice. */
export function steadyPages<Query extends object, Row>(
  query: () => Query,
  ask: (request: Query & PageRequest) => Promise<ApiEnvelope<PagedResult<Row>>>,
) {
  let newest: Query | undefined
  let listed: Query | undefined
  return async (page: PageRequest) => {
    const isFirst = page.pageNo === 1
    const own = isFirst ? (newest = query()) : (listed ??= query())
    const reply = await ask({ ...own, ...page })
    if (isFirst && own === newest && isSuccess(reply)) listed = own
    return reply
  }
}
