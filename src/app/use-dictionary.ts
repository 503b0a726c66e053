import { shallowRef, watch } from 'vue'
import { getDictDetailFirstPageApi } from '@/api/dictionary'
import { isSuccess } from '@/core/http/envelope'
import { useLocaleStore } from '@/core/locale/locale-store'
import type { DictEntry } from '@/core/records/dictionary'
import { newestOnly } from '@/core/requests/newest-only'
import { letClientTell } from '@/core/requests/who-tells'

/** A dictionary in the language of the app; what stood there stays when a new one fails to come. */
export function useDictionary(dictKey: string) {
  const entries = shallowRef<DictEntry[]>([])
  // The language can change while an answer in the old one is on its way.
  const read = newestOnly(() => getDictDetailFirstPageApi({ dictKey }))
  async function load(): Promise<void> {
    const reply = await read().catch(letClientTell)
    if (isSuccess(reply)) entries.value = reply?.result?.records ?? []
  }
  watch(() => useLocaleStore().lang, load, { immediate: true })
  return { entries, load }
}
