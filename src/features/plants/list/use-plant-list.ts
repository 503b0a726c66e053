import { storeToRefs } from 'pinia'
import { computed, hasInjectionContext, inject, reactive, ref, shallowRef, watch } from 'vue'
import { commStatusListApi, devicePageApi, deviceStatusListApi } from '@/api/device'
import { getAppPlantMatrixApi, getPlantStatusApi } from '@/api/plant'
import { SHARE_TYPE_ACCESSIBLE, SHARE_TYPE_MANAGED } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { isInternationalSite, useLocaleStore } from '@/core/locale/locale-store'
import { useStationStore } from '@/core/plants/station-store'
import type { DeviceRecord } from '@/core/records/device'
import type { PlantListItem, PlantListQuery } from '@/core/records/plant'
import { newestOnly } from '@/core/requests/newest-only'
import { usePagedList } from '@/core/requests/paged-list'
import { steadyPages } from '@/core/requests/steady-pages'
import { hasButtonPermission } from '@/core/session/permissions'
import { useUsersStore } from '@/core/session/users-store'
import { pageKey } from '@/runtime'
import { communicationSeriesList, isPlants, tabsOf } from './series'

const PAGE_SIZE = 10

type PlantFilter = Required<Omit<PlantListQuery, 'pageNo' | 'pageSize' | 'plantName' | 'plantStatus'>>
const noKinds = () => ({
  kwpMax: '',
  kwpMin: '',
  plantTypeList: [],
  networkTypeList: [],
  paymentTypeList: [],
})
const noRatedPower = () => ({ minRatedPower: '', maxRatedPower: '' })

/** The user's plants, or his devices of one series: as the station store says, which other pages set, too. */
export function usePlantList() {
  const store = useStationStore()
  const { stationPageDeviceType: series, curSelectStatusIndex } = storeToRefs(store)

  const plantListQuery = reactive<PlantFilter>({
    countryCode: '',
    provinceCode: '',
    cityCode: '',
    districtCode: '',
    order: '',
    sort: '',
    share: '',
    ...noKinds(),
  })
  const ratedPower = reactive<Record<'minRatedPower' | 'maxRatedPower', number | string>>(noRatedPower())
  /** Whose plants the user sees as long as he hasn't chosen: his own, or all that he may visit if he has none. */
  const defaultShareType = ref<number | ''>('')
  /** The China site remembers order and region, which stand outside the sheet of filters there. */
  const wantedPlants = computed(() =>
    isInternationalSite() ? plantListQuery : { ...plantListQuery, ...store.regionItem, ...store.sortItem },
  )
  /** Of those in the sheet. */
  const filterCount = computed(() => {
    if (!isPlants(series.value)) return ratedPower.minRatedPower === '' ? 0 : 1
    const { share, plantTypeList, networkTypeList, paymentTypeList, kwpMin, kwpMax } = plantListQuery
    const set = [
      share !== '' && share !== defaultShareType.value,
      ...[plantTypeList, networkTypeList, paymentTypeList].map(({ length }) => length > 0),
      kwpMin !== '' || kwpMax !== '',
    ]
    return set.filter(Boolean).length
  })
  const isFiltered = computed(
    () => filterCount.value > 0 || (isPlants(series.value) && Boolean(wantedPlants.value.countryCode)),
  )

  const tabs = computed(() => tabsOf(series.value))
  const statusIndex = computed(() =>
    tabs.value[curSelectStatusIndex.value] ? curSelectStatusIndex.value : 0,
  )
  const status = computed(() => tabs.value[statusIndex.value]!.status)

  function settleShare(first: PlantListItem | undefined): void {
    // A tab without plants tells nothing about whose they are.
    if (plantListQuery.share !== '' || (!first && status.value !== '')) return
    plantListQuery.share = first?.isOnlyVisitor ? SHARE_TYPE_ACCESSIBLE : SHARE_TYPE_MANAGED
    defaultShareType.value ||= plantListQuery.share
  }
  const plantPage = steadyPages(
    () => ({ ...wantedPlants.value, plantStatus: status.value }),
    async (query) => {
      const reply = await getAppPlantMatrixApi(query, 'PowerPlantPage')
      if (isSuccess(reply)) settleShare(reply.result?.records?.[0])
      return reply
    },
  )
  const devicePage = steadyPages(
    () => ({ deviceStatus: Number(status.value), parentCode: series.value, ...ratedPower }),
    (query) => devicePageApi(query, 'DevicePage'),
  )
  const plants = usePagedList<PlantListItem>({ fetch: plantPage, pageSize: PAGE_SIZE, followPage: false })
  const devices = usePagedList<DeviceRecord>({ fetch: devicePage, pageSize: PAGE_SIZE, followPage: false })
  const list = computed(() => (isPlants(series.value) ? plants : devices))

  /** In the order of the tabs; missing until they are known. */
  const counts = shallowRef<(number | undefined)[]>([])
  const askCounts = newestOnly(async (): Promise<(number | undefined)[] | undefined> => {
    if (isPlants(series.value)) {
      const reply = await getPlantStatusApi({ ...wantedPlants.value, plantStatus: status.value })
      if (!isSuccess(reply)) return undefined
      const { sumNumber, onlineNumber, offlineNumber, alarmNumber, unboundNumber } = reply.result
      return [sumNumber, onlineNumber, offlineNumber, alarmNumber, unboundNumber]
    }
    const ask = communicationSeriesList.includes(series.value) ? commStatusListApi : deviceStatusListApi
    const reply = await ask({ productTypeCode: series.value, ...ratedPower })
    if (!isSuccess(reply)) return undefined
    const { sumNumber, online, normal, offline, shutdown, alarm } = reply.result
    return ask === commStatusListApi
      ? [sumNumber, online, offline]
      : [sumNumber, normal, offline, shutdown, alarm]
  })
  async function count(): Promise<void> {
    const answer = await askCounts().catch(() => undefined)
    if (answer) counts.value = answer
  }

  /** What is listed is no longer what was chosen. */
  let isStale = true
  const chosen = [series, curSelectStatusIndex, () => store.sortItem, () => store.regionItem]
  watch([...chosen, () => useLocaleStore().lang], () => (isStale = true), { flush: 'sync' })
  watch(series, () => (counts.value = []), { flush: 'sync' })
  watch(
    () => useUsersStore().token,
    () => (plantListQuery.share = defaultShareType.value = ''),
  )

  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  /** Lists anew what has been chosen. */
  async function start(): Promise<void> {
    isStale = false
    page?.scroller?.scrollTo({ top: 0 })
    store.updateIsSelfManagedStation(true)
    list.value.rows.value = []
    await Promise.all([list.value.reload(), count()])
  }

  /** Position of the row that the user has opened. */
  let opened = 0

  /** For every return to the list: what is on the screen stays until there is something newer. */
  async function refresh(): Promise<void> {
    if (isStale) return start()
    if (list.value.state.value === 'loading') return
    store.updateIsSelfManagedStation(true)
    await Promise.all([list.value.refreshOpened(opened), count()])
  }

  async function pullDown(): Promise<void> {
    await Promise.all([list.value.reload(), count()])
  }

  /** After a failed first page there is no next one. */
  const loadMore = () => (list.value.rows.value.length ? list.value.loadMore() : Promise.resolve())

  function chooseStatus(index: number): void {
    store.updateCurSelectStatusIndex(index)
    void start()
  }

  function chooseSeries(next: string): void {
    if (next === series.value) return
    store.updateDeviceType(next)
    store.updateCurSelectStatusIndex(0)
    Object.assign(plantListQuery, noKinds(), { share: defaultShareType.value })
    Object.assign(ratedPower, noRatedPower())
    void start()
  }

  /** Takes over what the list can be filtered by; `start` then shows it. */
  function setFilter(values: object): void {
    for (const [name, value] of Object.entries(values)) {
      for (const query of [plantListQuery, ratedPower]) {
        if (name in query) Object.assign(query, { [name]: value ?? '' })
      }
    }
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
    hasMore: computed(() => list.value.hasMore.value),
    plantListQuery,
    defaultShareType,
    filterCount,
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
    pullDown,
    loadMore,
    chooseStatus,
    chooseSeries,
    setFilter,
    setOpened: (index: number) => void (opened = index),
  }
}
