/*
 * Holds the selections, filters, guide flags and search history that several pages read and change
 * through one store. Part of it is saved between runs, by the names listed under `pick`; the rest
 * starts from the initial values below. A new ref therefore has to be returned, and also picked if
 * it should outlive a restart.
 */
import { ref } from 'vue'
import { defineStore } from 'pinia'
import { DeviceName } from '@/core/enums'

/** What the plant pages and the pages they lead to share. */
export const useStationStore = defineStore(
  'station',
  () => {
    // Not picked for saving, like the device type below: a restart goes back to index 0 and to the
    // power plant.
    const curSelectStatusIndex = ref(0)
    const stationPageDeviceType = ref<string>(DeviceName.POWERPLANT)
    const sortItem = ref<{ sort?: number | string; order?: number | string }>({})
    const regionItem = ref<
      Partial<Record<'countryCode' | 'provinceCode' | 'cityCode' | 'districtCode', string>>
    >({})
    // Saved together with regionItem, so that a restored region filter still has its labels.
    const selectedRegionLabels = ref<string[]>([])
    const customCombinationParameterIds = ref<string[]>([])
    const customCombinationParameterTitle = ref<string[]>([])

    // Lasts for the current run only, whereas the "no more reminder" flag below is saved and keeps
    // its value after a restart.
    const classisStationGuideHasShow = ref(false)
    const classisStationGuideNoMoreReminder = ref(false)
    const addMobilePhoneNumberHasShow = ref(false)

    /** Keywords by "PowerPlant" or product series, newest first. */
    const searchHistoryMap = ref<Record<string, string[]>>({
      PowerPlant: [],
      Gateway: [],
      Meter: [],
      Charger: [],
      PCS: [],
      DTU: [],
      Inverter: [],
      Meteorograph: [],
      PackagedSubstation: [],
    })

    // Pinia takes only returned refs as state, so one left out here could not be saved even if it
    // were picked.
    return {
      curSelectStatusIndex,
      stationPageDeviceType,
      sortItem,
      regionItem,
      selectedRegionLabels,
      customCombinationParameterIds,
      customCombinationParameterTitle,
      classisStationGuideHasShow,
      classisStationGuideNoMoreReminder,
      addMobilePhoneNumberHasShow,
      searchHistoryMap,
      updateCurSelectStatusIndex: (index: number) => void (curSelectStatusIndex.value = index),
      updateDeviceType: (series: string) => void (stationPageDeviceType.value = series),
      updateClassisStationGuideHasShow: (shown: boolean) => void (classisStationGuideHasShow.value = shown),
      updateClassisStationGuideNoMoreReminde: (never: boolean) =>
        void (classisStationGuideNoMoreReminder.value = never),
      updateAddMobilePhoneNumberHasShow: (shown: boolean) => void (addMobilePhoneNumberHasShow.value = shown),
      // Replaces the whole list of one type and leaves the others: (['b', 'a'], 'Meter') drops the
      // earlier Meter keywords. Order, duplicates and length are up to the caller.
      updateSearchHistoryMap: (list: string[], type: string) => void (searchHistoryMap.value[type] = list),
    }
  },
  {
    persist: {
      pick: [
        'classisStationGuideNoMoreReminder',
        'searchHistoryMap',
        'customCombinationParameterIds',
        'customCombinationParameterTitle',
        'sortItem',
        'regionItem',
        'selectedRegionLabels',
      ],
    },
  },
)
