/*
 * Measures and empties the app's cache, together with remembered searches. `clear` drops the
 * searches first, then the phone's files, and measures at the end so that `cacheSize` tells what
 * is left.
 */
import { ref } from 'vue'
import { recordLogApi } from '@/api/settings'
import { DeviceName } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import { useStationStore } from '@/core/plants/station-store'
import { formatBytes } from '@/core/units'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'
import { showToast } from '@/runtime'

/** What the app keeps only to be quicker, and what the user searched for. */
export function useCache() {
  const cacheSize = ref('')

  async function measure(): Promise<void> {
    // A phone that can't tell gives undefined, and the size shown before stays.
    const bytes = await phone.files.cacheSize().catch(() => undefined)
    if (bytes !== undefined) cacheSize.value = formatBytes(bytes)
  }

  async function clear(): Promise<void> {
    recordLogApi('MyCleanCache')
    const station = useStationStore()
    for (const series of Object.keys(station.searchHistoryMap)) {
      if (series !== DeviceName.PACKAGED_SUBSTATION) station.updateSearchHistoryMap([], series)
    }
    // Words that alarms were searched for.
    phone.storage.remove('warningList')
    if (isInternationalSite()) useWifiStore().clearHomeWiFiInfo()
    try {
      await phone.files.clearCache()
      showToast(t('solvane.app.my.setup.CacheCleanupComplete'))
    } finally {
      // Runs after a failure too, since some files may be gone by then; the error still reaches
      // the caller.
      await measure()
    }
  }

  return { cacheSize, measure, clear }
}
