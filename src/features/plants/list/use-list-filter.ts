import { computed, reactive, ref, watch, type Ref } from 'vue'
import { SHARE_TYPE_ACCESSIBLE, SHARE_TYPE_MANAGED } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { useStationStore } from '@/core/plants/station-store'
import type { PlantListItem, PlantListQuery } from '@/core/records/plant'
import { useUsersStore } from '@/core/session/users-store'
import { isPlants } from './series'

type PlantFilter = Required<Omit<PlantListQuery, 'pageNo' | 'pageSize' | 'plantName' | 'plantStatus'>>
export const noKinds = () => ({
  plantTypeList: [] as number[],
  networkTypeList: [] as number[],
  paymentTypeList: [] as number[],
  kwpMax: '' as number | '',
  kwpMin: '' as number | '',
})
export const noRatedPower = () => ({ minRatedPower: '', maxRatedPower: '' })

/** What the plants, or the devices of a series, are narrowed down by. */
export function useListFilter(series: Ref<string>) {
  const store = useStationStore()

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
  /** What the user sees as long as he hasn't chosen: his own plants, or all that he may visit if he has none. */
  const defaultShareType = ref<number | ''>('')
  watch(
    () => useUsersStore().token,
    () => (plantListQuery.share = defaultShareType.value = ''),
  )
  /** The China site remembers order and region, which stand outside the sheet of filters there. */
  const wantedPlants = computed(() =>
    isInternationalSite() ? plantListQuery : { ...plantListQuery, ...store.regionItem, ...store.sortItem },
  )
  /** How many filters of the sheet are set. */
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

  return {
    plantListQuery,
    ratedPower,
    defaultShareType,
    wantedPlants,
    filterCount,
    isFiltered: computed(
      () => filterCount.value > 0 || (isPlants(series.value) && Boolean(wantedPlants.value.countryCode)),
    ),
    /** A user without a plant of his own may have created one since, or be a guest of another: the next answer tells. */
    reopenShare(hasPlants: boolean): void {
      if (plantListQuery.share !== defaultShareType.value) return
      if (hasPlants && plantListQuery.share === SHARE_TYPE_MANAGED) return
      plantListQuery.share = defaultShareType.value = ''
    },
    /** The first plant that comes tells whether the user has plants of his own. */
    settleShare(first: PlantListItem | undefined): void {
      if (plantListQuery.share !== '') return
      plantListQuery.share = first?.isOnlyVisitor ? SHARE_TYPE_ACCESSIBLE : SHARE_TYPE_MANAGED
      defaultShareType.value ||= plantListQuery.share
    },
    set(values: object): void {
      for (const [name, value] of Object.entries(values)) {
        for (const query of [plantListQuery, ratedPower]) {
          if (name in query) Object.assign(query, { [name]: value ?? '' })
        }
      }
    },
    /** For another series; the region stays. */
    clear(): void {
      Object.assign(plantListQuery, noKinds(), { share: defaultShareType.value })
      Object.assign(ratedPower, noRatedPower())
    },
  }
}
