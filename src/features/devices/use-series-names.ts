/*
 * Fetches the product series from the cloud and offers them, after a fixed entry for power plants,
 * as text and value pairs. The list is computed, so its texts follow both the language and the
 * last good answer.
 */
import { computed, ref, watch } from 'vue'
import { selectAllProductApi } from '@/api/device'
import { DeviceName } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useLocaleStore } from '@/core/locale/locale-store'
import type { ProductSeriesRecord } from '@/core/records/device'
import { newestOnly } from '@/core/requests/newest-only'
import { letClientTell } from '@/core/requests/who-tells'

/** What a list or a search can be about: plants, and the product series by the names that the cloud gives them. */
export function useSeriesNames() {
  const products = ref<ProductSeriesRecord[]>([])
  const ask = newestOnly(selectAllProductApi)

  async function load(): Promise<void> {
    const reply = await ask().catch(letClientTell)
    // An answer without success leaves the former names standing.
    if (isSuccess(reply)) products.value = reply?.result ?? []
  }
  // The names are asked for in the current language, at once and again after each change of it.
  watch(() => useLocaleStore().lang, load, { immediate: true })

  const deviceTypeList = computed(() => [
    { text: t('solvane.app.common.device.powerStations'), value: DeviceName.POWERPLANT as string },
    ...products.value.map(({ productName, productTypeCode }) => ({
      text: productName,
      value: productTypeCode,
    })),
  ])
  // Gives undefined for a series that is not in the list, as before the first answer.
  const nameOf = (series: string) => deviceTypeList.value.find(({ value }) => value === series)?.text

  return { deviceTypeList, nameOf, load }
}
