import { shallowRef, watch } from 'vue'
import { getDictDetailFirstPageApi } from '@/api/dictionary'
import { isSuccess } from '@/core/http/envelope'
import { useLocaleStore } from '@/core/locale/locale-store'
import type { DictEntry } from '@/core/records/dictionary'

/** A dictionary in the language of the app; what stood there stays when a new one fails to come. */
export function useDictionary(dictKey: string) {
  const entries = shallowRef<DictEntry[]>([])
  async function load(): Promise<void> {
    const reply = await getDictDetailFirstPageApi({ dictKey }).catch(() => undefined)
    if (isSuccess(reply)) entries.value = reply?.result?.records ?? []
  }
  watch(() => useLocaleStore().lang, load, { immediate: true })
  return { entries, load }
}
