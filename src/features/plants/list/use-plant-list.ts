import { storeToRefs } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { commStatusListApi, devicePageApi, deviceStatusListApi } from '@/api/device'
import { getAppPlantMatrixApi, getPlantStatusApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useStationStore } from '@/core/plants/station-store'
import type { DeviceRecord, DeviceStatusCount } from '@/core/records/device'
import type { PlantListItem, PlantStatusCount } from '@/core/records/plant'
import { newestOnly } from '@/core/requests/newest-only'
import { usePagedList } from '@/core/requests/paged-list'
import { resultOr } from '@/core/requests/reading'
import { letClientTell } from '@/core/requests/who-tells'
import { hasButtonPermission } from '@/core/session/permissions'
import { afterPaint } from '@/runtime'
import { communicationSeriesList, isPlants, tabsOf } from './series'
import { useListFilter } from './use-list-filter'

/** The user's plants, or his devices of one series: as the station store says, which other pages set, too. */
export function usePlantList() {
  const store = useStationStore()
  const { stationPageDeviceType: series, curSelectStatusIndex } = storeToRefs(store)

  const filter = useListFilter(series)
  const { ratedPower, plantListQuery, wantedPlants, isFiltered } = filter

  const tabs = computed(() => tabsOf(series.value))
  const statusIndex = computed(() =>
    tabs.value[curSelectStatusIndex.value] ? curSelectStatusIndex.value : 0,
  )
  const status = computed(() => tabs.value[statusIndex.value]!.status)

  /** Whose plants the list began with: what its first answer tells must take none of them out at the next return. */
  let share = plantListQuery.share
  const askedPlants = () => ({ ...wantedPlants.value, share, plantStatus: status.value })
  const plants = usePagedList({
    query: askedPlants,
    async fetch(query) {
      const reply = await getAppPlantMatrixApi(query, 'PowerPlantPage')
      if (!isSuccess(reply)) return reply
      const first = reply.result?.records?.[0]
      // A tab without plants tells nothing about whose they are.
      if (first || status.value === '') filter.settleShare(first)
      return reply
    },
    followPage: false,
  })
  const devices = usePagedList({
    query: () => ({ deviceStatus: Number(status.value), parentCode: series.value, ...ratedPower }),
    fetch: (query) => devicePageApi(query, 'DevicePage'),
    followPage: false,
  })
  const list = computed(() => (isPlants(series.value) ? plants : devices))

  /** Plants or devices of each tab; missing until they are known. */
  const counts = shallowRef<(number | undefined)[]>([])
  const askCounts = newestOnly(async (): Promise<(number | undefined)[] | undefined> => {
    if (isPlants(series.value)) {
      const reply = await getPlantStatusApi(askedPlants())
      const found = resultOr<Partial<PlantStatusCount>>(reply, {})
      const { sumNumber, onlineNumber, offlineNumber, alarmNumber, unboundNumber } = found
      return [sumNumber, onlineNumber, offlineNumber, alarmNumber, unboundNumber].map((sum) => sum ?? 0)
    }
    const ask = communicationSeriesList.includes(series.value) ? commStatusListApi : deviceStatusListApi
    const reply = await ask({ productTypeCode: series.value, ...ratedPower })
    const found = resultOr<Partial<DeviceStatusCount>>(reply, {})
    const { sumNumber, online, normal, offline, shutdown, alarm } = found
    const sums =
      ask === commStatusListApi ? [sumNumber, online, offline] : [sumNumber, normal, offline, shutdown, alarm]
    return sums.map((sum) => sum ?? 0)
  })
  async function count(): Promise<void> {
    const answer = await askCounts().catch(letClientTell)
    if (answer) counts.value = answer
  }

  /** What is listed is no longer what was chosen. */
  let isStale = true
  const chosen = [series, curSelectStatusIndex, () => store.sortItem, () => store.regionItem]
  watch([...chosen, () => useLocaleStore().lang], () => (isStale = true), { flush: 'sync' })
  watch(series, () => (counts.value = []), { flush: 'sync' })

  /** Lists anew what has been chosen. */
  async function start(): Promise<void> {
    isStale = false
    share = plantListQuery.share
    await Promise.all([list.value.start(), count()])
  }

  const reopenShare = () => {
    if (isPlants(series.value)) filter.reopenShare(counts.value[0] !== 0 || isFiltered.value)
    // A list that was narrowed to some may be opened to all; the other way it waits for `start`.
    share &&= plantListQuery.share
  }

  /** For every return to the list: what is on the screen stays until there is something newer. */
  async function refresh(): Promise<void> {
    if (isStale) return start()
    await new Promise<void>(afterPaint)
    if (list.value.isFirstLoad.value) return
    reopenShare()
    const [before] = counts.value
    await Promise.all([list.value.reload(), count()])
    // A user who has deleted his last plant may still visit others.
    if (before && counts.value[0] === 0) await reload()
  }

  async function reload(): Promise<void> {
    reopenShare()
    await Promise.all([list.value.reload(), count()])
  }

  function chooseStatus(index: number): void {
    store.updateCurSelectStatusIndex(index)
    void start()
  }

  function chooseSeries(next: string): void {
    if (next === series.value) return
    store.updateDeviceType(next)
    store.updateCurSelectStatusIndex(0)
    filter.clear()
    void start()
  }

  /** Takes over what the list can be filtered by; `start` then shows it. */
  function setFilter(values: object): void {
    filter.set(values)
    isStale = true
  }

  return {
    series,
    tabs,
    statusIndex,
    counts,
    /** Plants, or devices: as `series` says. */
    rows: computed<readonly (PlantListItem | DeviceRecord)[]>(() => list.value.rows.value),
    state: computed(() => list.value.state.value),
    problem: computed(() => list.value.problem.value),
    hasMore: computed(() => list.value.hasMore.value),
    plantListQuery,
    defaultShareType: filter.defaultShareType,
    filterCount: filter.filterCount,
    isFiltered,
    /** The user owns no plant yet, may create one, and hasn't been told how. */
    ownerModeGuideVisible: computed(
      () =>
        isPlants(series.value) &&
        counts.value[0] === 0 &&
        !isFiltered.value &&
        hasButtonPermission('ToCreateStationPage') &&
        !store.classisStationGuideHasShow &&
        !store.classisStationGuideNoMoreReminder,
    ),
    start,
    refresh,
    reload,
    loadMore: () => list.value.loadMore(),
    chooseStatus,
    chooseSeries,
    setFilter,
  }
}
