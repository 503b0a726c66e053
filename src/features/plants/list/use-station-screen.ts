import { cloneDeep } from 'es-toolkit'
import { computed, reactive, ref, toRaw, watch } from 'vue'
import { t } from '@/core/locale/i18n'
import { useLocaleStore } from '@/core/locale/locale-store'
import { refusedOnDemoSite } from '@/core/requests/change'
import { useUsersStore } from '@/core/session/users-store'
import { decimalText } from '@/core/validate'
import { useDictionary } from '@/app/use-dictionary'
import { useRegion } from '../detail/use-regions'
import { showToast } from '@/runtime'
import { boundsOfSlider, capacityLabel, capacityPresets } from './capacity'
import { isPlants } from './series'
import { noKinds, noRatedPower } from './use-list-filter'

export interface StationScreenProps {
  /** What the list shows: "PowerPlant" or a product series. */
  deviceType: string
  /** The user's own plants or all that he may visit: as chosen, and without a choice. */
  shareType: number | string
  defaultShareType: number | string
}

export interface StationScreenEvents {
  'update-screen-parameter': [values: object]
  confirm: []
}
type Emit = <Name extends keyof StationScreenEvents>(name: Name, ...args: StationScreenEvents[Name]) => void

type KindList = 'plantTypeList' | 'networkTypeList' | 'paymentTypeList'

const nothingChosen = () => ({ ...noKinds(), ...noRatedPower() })

/** Choices of the filter sheet. They reach the list only when they are confirmed, and stay while the sheet is closed. */
export function useStationScreen(props: StationScreenProps, emit: Emit) {
  const toast = (key: string) => showToast(t(`solvane.app.${key}`))

  const screenTypeVisible = ref(false)
  const screenMenuParameters = reactive({ share: props.shareType, ...nothingChosen() })
  const { region, label: regionLabel, pick: onGoToRegionPage, clear: clearRegion } = useRegion()
  const installedCapacityType = ref<number>()
  const sliderRange = ref<[number, number]>([0, 100])
  const capacityRangeLabel = computed(
    () => capacityLabel(screenMenuParameters) || t('solvane.app.component.screen.unlimited'),
  )

  const dictionaries: ReturnType<typeof useDictionary>[] = []
  function choicesOf(dictKey: string) {
    const dictionary = useDictionary(dictKey)
    dictionaries.push(dictionary)
    return dictionary.entries
  }
  function onShowPopup(): void {
    if (refusedOnDemoSite()) return
    screenTypeVisible.value = !screenTypeVisible.value
    // The sheet lives as long as the home page: choices that failed to come are asked for again.
    for (const { entries, load } of dictionaries) if (!entries.value.length) void load()
  }
  const onClosePopup = () => void (screenTypeVisible.value = false)

  /** The last kind can't be taken off, only all be reset. */
  function chooseKinds(list: KindList, kinds: number[]): void {
    if (kinds.length) screenMenuParameters[list] = kinds
    else toast('component.screen.stationScreenTips4')
  }
  function chooseCapacity(index: number): void {
    const { kwpMin, kwpMax, range } = capacityPresets[index]!
    installedCapacityType.value = index
    Object.assign(screenMenuParameters, { kwpMin, kwpMax })
    sliderRange.value = range
  }
  function onChangeSlider({ leftWidth, rightWidth }: { leftWidth: number; rightWidth: number }): void {
    Object.assign(screenMenuParameters, boundsOfSlider(leftWidth, rightWidth))
    sliderRange.value = [leftWidth, rightWidth]
    installedCapacityType.value = undefined
  }

  function cleanPower(typed: string): string {
    if (/[-−]/.test(typed)) toast('common.layout.cannotBeNegative')
    return decimalText(typed)
  }

  function refusalOfRatedPower(): string | undefined {
    const { minRatedPower: min, maxRatedPower: max } = screenMenuParameters
    if (!min) return 'component.screen.stationScreenTips6'
    if (!max) return 'component.screen.stationScreenTips7'
    return Number(min) >= Number(max) ? 'component.screen.stationScreenTips8' : undefined
  }

  function send(): void {
    // A copy: later taps in the sheet must not reach the list's own filter.
    emit('update-screen-parameter', cloneDeep({ ...region, ...toRaw(screenMenuParameters), pageNo: 1 }))
    emit('confirm')
    onClosePopup()
  }

  function onConfirm(): void {
    const refusal = isPlants(props.deviceType) ? undefined : refusalOfRatedPower()
    if (refusal) toast(refusal)
    else send()
  }

  function clearChoices(): void {
    Object.assign(screenMenuParameters, nothingChosen(), { share: props.defaultShareType })
    installedCapacityType.value = undefined
    sliderRange.value = [0, 100]
  }
  function onReset(): void {
    clearChoices()
    clearRegion()
    send()
  }

  // Another series starts without these choices; the region stays with the plants.
  watch(
    () => props.deviceType,
    () => (clearChoices(), onClosePopup()),
  )
  watch(
    () => props.shareType,
    (share) => (screenMenuParameters.share = share),
  )
  // The region's names are in the language before.
  watch(
    () => useLocaleStore().lang,
    () => {
      if (!useUsersStore().token) return
      clearRegion()
      emit('update-screen-parameter', { ...region, pageNo: 1 })
    },
  )

  return {
    screenTypeVisible,
    choicesOf,
    screenMenuParameters,
    installedCapacityType,
    sliderRange,
    regionLabel,
    capacityRangeLabel,
    onShowPopup,
    onClosePopup,
    chooseKinds,
    chooseCapacity,
    onChangeSlider,
    onGoToRegionPage,
    cleanPower,
    onConfirm,
    onReset,
  }
}
