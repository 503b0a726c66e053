import type { PagedResult } from '@/core/http/envelope'
import type { DictEntry } from '@/core/records/dictionary'
import type { Call } from './call'

/** An entry's name in a dictionary of the demo site. */
export async function labelOf(call: Call<never>, dictKey: string, value: unknown): Promise<string> {
  const entries = await call.demo<PagedResult<DictEntry>>('/sys/sysDictModel/getDictDetailByLabelName', {
    dictKey,
  })
  return entries?.records.find(({ dictValue }) => Number(dictValue) === Number(value))?.labelName ?? '--'
}
