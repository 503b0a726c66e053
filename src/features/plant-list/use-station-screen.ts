/*
 * Holds the draft of a list's filter and hands it over on confirm or reset. Taps, slider moves,
 * typed text and the region picked on another page all write to two reactive objects, one for the
 * choices and one for the region. `onConfirm` checks the rated power bounds unless the list shows
 * plants, then `send` emits a merged copy and closes the sheet. A new `deviceType` clears the
 * choices without telling the list, while a new language clears the region and tells the list at
 * once.
 */
import { cloneDeep, pick } from 'es-toolkit'
import { computed, nextTick, reactive, ref, shallowRef, toRaw, watch } from 'vue'
import { getDictDetailFirstPageApi } from '@/api/dictionary'
import { pageEvents } from '@/core/events'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useLocaleStore } from '@/core/locale/locale-store'
import { usePage } from '@/core/navigation/page'
import type { DictEntry } from '@/core/records/dictionary'
import { isDemoMode } from '@/core/session/demo-site'
import { useUsersStore } from '@/core/session/users-store'
import { onShow, showToast } from '@/runtime'
import { boundsOfSlider, capacityLabel, capacityPresets } from './capacity'
import { isPlants } from './series'

export interface StationScreenProps {
  /** What the list shows: "PowerPlant" or a product series. */
  deviceType: string
  /** Whose plants it shows now, and without a choice. */
  shareType: number | string
  defaultShareType: number | string
}

export interface StationScreenEvents {
  'update-screen-parameter': [values: object]
  confirm: []
}
type Emit = <Name extends keyof StationScreenEvents>(name: Name, ...args: StationScreenEvents[Name]) => void

type KindList = 'plantTypeList' | 'networkTypeList' | 'paymentTypeList'

/**
 * The order is that of the label, from the smallest area to the largest, and the names also form
 * the keys of `Region`.
 */
const levels = ['district', 'city', 'province', 'country'] as const
type Level = (typeof levels)[number]
type Region = Record<Level | `${Level}Code`, string | null>
const anywhere = (): Region => ({
  countryCode: '',
  provinceCode: '',
  cityCode: '',
  districtCode: '',
  country: '',
  province: '',
  city: '',
  district: '',
})
const regionFields = Object.keys(anywhere()) as (keyof Region)[]
/**
 * A function rather than a constant, because `toggleKind` pushes into and splices these arrays in
 * place; shared arrays would carry old choices into the next reset.
 */
const nothingChosen = () => ({
  plantTypeList: [] as number[],
  networkTypeList: [] as number[],
  paymentTypeList: [] as number[],
  kwpMax: '' as number | '',
  kwpMin: '' as number | '',
  minRatedPower: '',
  maxRatedPower: '',
})

/** A dictionary in the language of the app; what stood there stays when a new one fails to come. */
function useDictionary(dictKey: string) {
  const entries = shallowRef<DictEntry[]>([])
  async function load(): Promise<void> {
    // A rejected request becomes undefined here, so the watcher that calls `load` leaves no
    // unhandled rejection. A successful reply without records does empty the list.
    const reply = await getDictDetailFirstPageApi({ dictKey }).catch(() => undefined)
    if (isSuccess(reply)) entries.value = reply?.result?.records ?? []
  }
  watch(() => useLocaleStore().lang, load, { immediate: true })
  return entries
}

/** Choices of the filter sheet. They reach the list only when they are confirmed, and stay while the sheet is closed. */
export function useStationScreen(props: StationScreenProps, emit: Emit) {
  const page = usePage()
  const toast = (key: string) => showToast(t(`solvane.app.${key}`))

  const screenTypeVisible = ref(false)
  const screenMenuParameters = reactive({ share: props.shareType, ...nothingChosen() })
  const addressParams = reactive(anywhere())
  const installedCapacityType = ref<number>()
  const sliderRange = ref<[number, number]>([0, 100])
  // A level appears only when it has both a code and a name, so gaps leave no stray slash: a city
  // and a country alone give "Lyon/France".
  const regionLabel = computed(() =>
    levels
      .map((level) => addressParams[`${level}Code`] && addressParams[level])
      .filter(Boolean)
      .join('/'),
  )
  const capacityRangeLabel = computed(
    () => capacityLabel(screenMenuParameters) || t('solvane.app.component.screen.unlimited'),
  )

  function onShowPopup(): void {
    if (isDemoMode()) return toast('common.layout.indexTips1')
    screenTypeVisible.value = !screenTypeVisible.value
  }
  const onClosePopup = () => void (screenTypeVisible.value = false)

  /** One of several kinds; the last one can't be taken off, only all be reset. */
  function toggleKind(list: KindList, value: number): void {
    const chosen = screenMenuParameters[list]
    if (!chosen.includes(value)) chosen.push(value)
    else if (chosen.length > 1) chosen.splice(chosen.indexOf(value), 1)
    else toast('component.screen.stationScreenTips4')
  }
  // `index` must be a place in `capacityPresets`. The preset sets the bounds and also moves the
  // slider, so that both show the same range.
  function chooseCapacity(index: number): void {
    const { kwpMin, kwpMax, range } = capacityPresets[index]!
    installedCapacityType.value = index
    Object.assign(screenMenuParameters, { kwpMin, kwpMax })
    sliderRange.value = range
  }
  function onChangeSlider({ leftWidth, rightWidth }: { leftWidth: number; rightWidth: number }): void {
    Object.assign(screenMenuParameters, boundsOfSlider(leftWidth, rightWidth))
    sliderRange.value = [leftWidth, rightWidth]
    // A dragged range belongs to no preset, so none stays marked.
    installedCapacityType.value = undefined
  }

  let stopWaiting: (() => void) | undefined
  /** Whoever returns without a region is not waiting for that of another page. */
  onShow(() => stopWaiting?.())
  function onGoToRegionPage(): void {
    // Ends an earlier wait first; otherwise opening the page twice would leave two listeners for
    // one choice.
    stopWaiting?.()
    // All fields are blanked before the new ones are copied, so a region chosen only down to its
    // province doesn't keep the city of the last one. `pick` keeps anything else in the event out
    // of the filter.
    stopWaiting = pageEvents.once('onWatchRegionSelect', (region) =>
      Object.assign(addressParams, anywhere(), pick(region as Region, regionFields)),
    )
    const current = Object.fromEntries(
      Object.entries(addressParams).map(([name, value]) => [name, value ?? '']),
    )
    void page.push('SelectRegion', current)
  }

  async function validateInput(text: string, field: 'minRatedPower' | 'maxRatedPower'): Promise<void> {
    screenMenuParameters[field] = text
    if (!text.includes('-')) return
    toast('common.layout.cannotBeNegative')
    // The field must have taken the text to notice that it changes.
    await nextTick()
    // "-5" thus ends as "5".
    screenMenuParameters[field] = text.replaceAll('-', '')
  }

  // Gives the key of the message to show, or undefined when the bounds will do. Blank text is
  // tested apart, since `Number('')` is 0 and would pass as a number. Equal bounds are refused
  // too: 5 and 5 give the last message.
  function refusalOfRatedPower(): string | undefined {
    const { minRatedPower: min, maxRatedPower: max } = screenMenuParameters
    const isNumber = (text: string) => text.trim() !== '' && Number.isFinite(Number(text))
    if (!isNumber(min)) return 'component.screen.stationScreenTips6'
    if (!isNumber(max)) return 'component.screen.stationScreenTips7'
    return Number(min) >= Number(max) ? 'component.screen.stationScreenTips8' : undefined
  }

  function send(): void {
    // A copy: later taps in the sheet must not reach the list's own filter.
    emit(
      'update-screen-parameter',
      cloneDeep({ ...addressParams, ...toRaw(screenMenuParameters), pageNo: 1 }),
    )
    // Comes after the values, so whoever acts on `confirm` has already been given them.
    emit('confirm')
    onClosePopup()
  }

  function onConfirm(): void {
    const refusal = isPlants(props.deviceType) ? undefined : refusalOfRatedPower()
    if (refusal) toast(refusal)
    else send()
  }

  function clearChoices(): void {
    // `share` is no part of `nothingChosen`, so it is set apart, and to the default rather than to
    // what the list shows now.
    Object.assign(screenMenuParameters, nothingChosen(), { share: props.defaultShareType })
    installedCapacityType.value = undefined
    sliderRange.value = [0, 100]
  }
  // Goes to `send` directly: the emptied power bounds would be refused by `onConfirm` for a
  // product series.
  function onReset(): void {
    clearChoices()
    Object.assign(addressParams, anywhere())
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
      Object.assign(addressParams, anywhere())
      // Only the blank region and the first page are sent; choices not yet confirmed stay in the
      // sheet.
      emit('update-screen-parameter', { ...addressParams, pageNo: 1 })
    },
  )

  return {
    screenTypeVisible,
    stationOwnershipList: useDictionary('shareType'),
    powerPlantTypeList: useDictionary('powerPlantType'),
    networkTypeList: useDictionary('networkType'),
    screenMenuParameters,
    installedCapacityType,
    sliderRange,
    regionLabel,
    capacityRangeLabel,
    onShowPopup,
    onClosePopup,
    toggleKind,
    chooseCapacity,
    onChangeSlider,
    onGoToRegionPage,
    validateInput,
    onConfirm,
    onReset,
  }
}
