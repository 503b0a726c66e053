import { accepted, type ApiEnvelope, type PagedResult } from '@/core/http/envelope'

/** All that the cloud lists: only then something that isn't among it is gone. */
export async function wholeList<T>(
  fetch: (page: {
    pageNo: number
    pageSize: number
  }) => Promise<ApiEnvelope<Pick<PagedResult<T>, 'records' | 'total'> | null>>,
): Promise<T[]> {
  const found: T[] = []
  for (let pageNo = 1; ; pageNo++) {
    const { records = [], total = 0 } = accepted(await fetch({ pageNo, pageSize: 100 })) ?? {}
    found.push(...records)
    if (!records.length || found.length >= total) return found
  }
}
