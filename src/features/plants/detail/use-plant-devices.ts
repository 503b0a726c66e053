/*
 * Keeps the tabs and the paged list of a plant's devices in step. The counts yield the series
 * tabs, the chosen series yields the state tabs, and both together form the list's query. What the
 * user chose is held as codes, and the index and the value in force are computed from the tabs
 * that exist now. A refresh can therefore drop a tab, and the watcher then starts the list again
 * without it.
 */
import { computed, ref, watch } from 'vue'
import { deviceCountByPlantIdApi, devicePageByPlantIdApi } from '@/api/device'
import { CommStatus, DeviceName, DeviceStatus } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isInternationalSite, useLocaleStore } from '@/core/locale/locale-store'
import type { DeviceCountEntry } from '@/core/records/device'
import { usePagedList } from '@/core/requests/paged-list'
import { useAnswer } from '@/core/requests/reading'
import { useSeriesNames } from '@/features/devices/use-series-names'

type StatusCount = keyof NonNullable<DeviceCountEntry['deviceStatusCountBO']>

const states: Record<StatusCount, { text: string; status: number | ''; color?: string }> = {
  sumNumber: { text: 'all', status: '' },
  alarmNumber: { text: 'alarm', status: DeviceStatus.ALARM, color: 'warning' },
  faultNumber: { text: 'alarmSecond', status: DeviceStatus.FAULT, color: 'danger' },
  offlineNumber: { text: 'offline', status: DeviceStatus.OFFLINE, color: 'text-tertiary' },
  runningNumber: { text: 'run', status: DeviceStatus.RUN, color: 'success' },
  standbyNumber: { text: 'halt', status: DeviceStatus.STANDBY, color: 'accent' },
  onlineNumber: { text: 'onlineSecond', status: CommStatus.ONLINE, color: 'success' },
}
/** Up to here a glance shows which device is in which state. */
const FEW = 10

/** A plant's devices by series and, where there are many of one, by state. */
export function usePlantDevices(plantId: string) {
  const counts = useAnswer(() => deviceCountByPlantIdApi({ plantId }), [])
  const countOf = (code: string) => counts.data.value?.find(({ parentCode }) => parentCode === code)
  const { deviceTypeList } = useSeriesNames()

  /** Their codes: tabs come and go with their devices. */
  const chosenSeries = ref('')
  const chosenStatus = ref<number | ''>('')

  const titled = (text: string, count: number) => `${text}(${count})`
  // Empty until the counts are known; after that "all" comes first, even for a plant without
  // devices.
  const seriesTabs = computed(() => {
    if (!counts.data.value) return []
    // International follows the catalogue, China the answer.
    const order = isInternationalSite()
      ? deviceTypeList.value.map(({ value }) => value)
      : counts.data.value.map(({ parentCode }) => parentCode)
    const all = {
      code: '',
      name: titled(t('solvane.app.common.layout.all'), countOf('total')?.deviceCount ?? 0),
    }
    // A series needs both a count and a name to get a tab, so its tab waits until the names are
    // there. `EMS_PCS` is counted as 0 and never gets one.
    const own = order.flatMap((code) => {
      const count = code === DeviceName.EMS_PCS ? 0 : (countOf(code)?.deviceCount ?? 0)
      const name = deviceTypeList.value.find(({ value }) => value === code)?.text
      return count && name ? [{ code, name: titled(name, count) }] : []
    })
    return [all, ...own]
  })
  // `findIndex` gives -1 for a series that has gone, and `Math.max` turns this into 0, the tab for
  // all.
  const seriesIndex = computed(() =>
    Math.max(
      0,
      seriesTabs.value.findIndex(({ code }) => code === chosenSeries.value),
    ),
  )
  // Without any tabs yet, the code that was chosen is used as it is.
  const series = computed(() => seriesTabs.value[seriesIndex.value]?.code ?? chosenSeries.value)

  // With 10 devices of a series there are no state tabs, with 11 there are. The tab for all series
  // has none either, as its code is empty.
  const statusTabs = computed(() => {
    const { deviceCount = 0, deviceStatusCountBO } = (series.value && countOf(series.value)) || {}
    if (deviceCount <= FEW || !deviceStatusCountBO) return []
    // States without devices are left out, and so are keys that `states` doesn't know, which would
    // break the lookup below.
    return (Object.entries(deviceStatusCountBO) as [StatusCount, number][])
      .filter(([key, count]) => count && key in states)
      .map(([key, count]) => {
        const { text, status, color } = states[key]
        return { status, color, name: titled(t(`solvane.app.common.layout.${text}`), count) }
      })
  })
  const statusIndex = computed(() =>
    Math.max(
      0,
      statusTabs.value.findIndex(({ status }) => status === chosenStatus.value),
    ),
  )
  // Falls back to all states when there are no tabs, so a small series is never filtered by a
  // state chosen earlier.
  const status = computed(() => statusTabs.value[statusIndex.value]?.status ?? '')

  const list = usePagedList({
    followPage: false,
    query: () => ({ plantId, parentCode: series.value, deviceStatus: status.value }),
    fetch: devicePageByPlantIdApi,
  })
  // The list starts also when the chosen tab has gone, or its state with the last device in it.
  watch([series, status], () => void list.start())
  void list.reload()
  watch(
    () => useLocaleStore().lang,
    () => void list.reload(),
  )

  return {
    list,
    seriesTabs,
    seriesIndex,
    statusTabs,
    statusIndex,
    // The state is cleared as well, since it was chosen among those of the former series. Both
    // change in one tick, so the watcher starts the list once.
    chooseSeries(index: number): void {
      chosenStatus.value = ''
      chosenSeries.value = seriesTabs.value[index]?.code ?? ''
    },
    chooseStatus(index: number): void {
      chosenStatus.value = statusTabs.value[index]?.status ?? ''
    },
    refresh: () => Promise.all([counts.reload(), list.reload()]),
  }
}
