/*
 * Keeps the choice of curves in two copies: a working list that the panel edits, and a confirmed
 * one from which the selected keys are taken. Loading fills both from the cloud. Opening the panel
 * copies the confirmed list over the working one, and confirming copies it back and calls `draw`.
 * Each crossing makes a deep copy, so ticks that were not confirmed never reach the chart.
 */
import { cloneDeep, isEqual } from 'es-toolkit'
import { computed, ref } from 'vue'
import { deviceParamTreeApi, getBatteryCurveParamListApi } from '@/api/statistics'
import { ChartRank } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { DeviceModelCodes } from '@/core/records/device'
import { showToast } from '@/runtime'
import {
  checkedKeys,
  groupsOfBattery,
  groupsOfTree,
  toggleParameter,
  type ParamScreenGroup,
  type ParamScreenItem,
} from './curve-choice'

export interface ChartDevice extends Partial<DeviceModelCodes> {
  sn?: string
}

/** Which parameters of a device or battery the day's chart draws. */
export function useCurveParameters(
  props: { chartRank: ChartRank; deviceDetail: ChartDevice; defaultSelectParams: string[] },
  draw: () => unknown,
) {
  const ofBattery = props.chartRank === ChartRank.HYBRID_INVERTER_BATTERY
  const isUnlimited = ofBattery && !isInternationalSite()
  const defaultKeys = ref([...props.defaultSelectParams])
  const selectedKeys = ref([...defaultKeys.value])
  /** What the panel shows and edits; the chart follows `confirmed`. */
  const paramsScreenList = ref<ParamScreenGroup[]>([])
  const confirmed = ref<ParamScreenGroup[]>([])
  const paramsScreenListShow = ref(false)
  /** The cloud has answered with a list, be it an empty one. */
  const known = ref(false)
  const paramsScreenVisible = ref(false)

  // The panel gets the groups themselves and `confirmed` a deep copy; sharing one object would let
  // a tick count before it is confirmed.
  function setGroups(groups: ParamScreenGroup[]): void {
    paramsScreenList.value = groups
    confirmed.value = cloneDeep(groups)
    known.value = true
  }

  async function queryDeviceParamTree(): Promise<void> {
    const { sn = '', dataSourceCode, productModelCode, productTypeCode } = props.deviceDetail
    const codes = { dataSourceCode, productModelCode, productTypeCode } as DeviceModelCodes
    const reply = await deviceParamTreeApi({ ...codes, snList: [sn] })
    // A refused reply leaves groups, keys and `known` as they were.
    if (!isSuccess(reply)) return
    setGroups(groupsOfTree(reply.result))
    // The tree brings its own ticks, which replace the defaults from the props, so a later reset
    // returns to these.
    defaultKeys.value = checkedKeys(confirmed.value)
    selectedKeys.value = [...defaultKeys.value]
  }

  async function onQueryBatteryParameter(): Promise<void> {
    const reply = await getBatteryCurveParamListApi({ sn: props.deviceDetail.sn ?? '' })
    // Here the ticks come from the keys selected so far, and the defaults stay those of the props.
    if (isSuccess(reply)) setGroups(groupsOfBattery(reply.result, selectedKeys.value))
  }

  /** Never fails: without a list the panel offers to ask again. */
  async function loadParameters(): Promise<void> {
    const load = ofBattery ? onQueryBatteryParameter : queryDeviceParamTree
    paramsScreenListShow.value = false
    await load().catch(() => undefined)
    paramsScreenListShow.value = true
  }
  /** The chart may have waited for the list, too. */
  async function loadAgain(): Promise<void> {
    // Spread into a new array, so that the state before and after can be compared by content; a
    // reload that changes neither `known` nor the keys draws nothing.
    const drawn = () => [known.value, ...selectedKeys.value]
    const before = drawn()
    await loadParameters()
    if (!isEqual(drawn(), before)) draw()
  }

  function handleOpenPopup(): void {
    paramsScreenList.value = cloneDeep(confirmed.value)
    paramsScreenVisible.value = true
  }

  function handleCheckbox(item: ParamScreenItem): void {
    const refusal = toggleParameter(paramsScreenList.value, item, isUnlimited ? Infinity : undefined)
    if (refusal) showToast(t(refusal))
  }

  async function handleReset(): Promise<void> {
    paramsScreenVisible.value = false
    // Must precede the reload, since a battery's list is ticked from these keys. The chart is
    // drawn at once, and a second time only if the reload changes something.
    selectedKeys.value = [...defaultKeys.value]
    draw()
    await loadAgain()
  }

  function handleConfirm(): void {
    paramsScreenVisible.value = false
    confirmed.value = cloneDeep(paramsScreenList.value)
    selectedKeys.value = checkedKeys(confirmed.value)
    draw()
  }

  return {
    selectedKeys: computed(() => selectedKeys.value),
    paramsScreenList,
    paramsScreenListShow,
    known,
    paramsScreenVisible,
    loadParameters,
    loadAgain,
    handleOpenPopup,
    handleCheckbox,
    handleReset,
    handleConfirm,
  }
}
