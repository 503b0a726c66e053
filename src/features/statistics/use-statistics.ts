import { isEqual } from 'es-toolkit'
import { ref, shallowRef, watchEffect } from 'vue'
import { getDictDetailByLabelNameApi } from '@/api/dictionary'
import { getPlantPowerPercentageApi } from '@/api/plant'
import { timezoneApi } from '@/api/settings'
import {
  getChartDataByPowerPlantIdApi,
  getChartDataByUserIdApi,
  getDeviceLineChartApi,
  getDeviceParamCurveApi,
} from '@/api/statistics'
import type { EnergyChartDetails } from '@/components/charts/energy-charts'
import { assignAxes, type ParameterChart } from '@/components/charts/parameter-curves'
import { ChartDateType, ChartRank } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import type { DictEntry } from '@/core/records/dictionary'
import type { StoragePlantKwh } from '@/core/records/plant'
import { newestOnly } from '@/core/requests/newest-only'
import { useUsersStore } from '@/core/session/users-store'
import { phoneDates } from './phone-dates'
import { useCurveParameters, type ChartDevice } from './use-curve-parameters'

export interface StatisticsProps {
  chartRank: ChartRank
  deviceDetail: ChartDevice
  stationId: string
  defaultSelectParams: string[]
}

interface ChartDetails extends EnergyChartDetails {
  paramListBO?: ParameterChart | null
  moneyUnit?: number | string | null
  /** The user sees earnings. */
  moneyUnitFlag?: boolean
}

interface Asked {
  type: ChartDateType
  dateStr: string
}
/** A reply with the question that it answers, so that no figure ever stands under another date. */
interface Reading extends Asked {
  chartDetails: ChartDetails
  /** The plant has a battery. */
  isStorageFlag?: boolean
  /** Missing when it didn't arrive. */
  energyStoragePlantKwhInfo?: Partial<StoragePlantKwh>
}

const noDates = { dateStr: '', yearMonthStr: '', yearStr: '' }
/** Energy statistics of a user, a plant, a device or a battery: period, date and what the cloud answers for them. */
export function useStatistics(props: StatisticsProps) {
  const ofUser = props.chartRank === ChartRank.USER_CHART_RANK
  const ofPlant = props.chartRank === ChartRank.STATION_CHART_RANK
  const ofBattery = props.chartRank === ChartRank.HYBRID_INVERTER_BATTERY
  const userId = () => useUsersStore().userInformation.id ?? ''
  const sn = () => props.deviceDetail.sn ?? ''

  const period = ref<ChartDateType>(ChartDateType.DAY)
  const dateStr = ref(phoneDates().dateStr)
  /** Today, this month and this year where the plants stand; empty while only the phone's are known. */
  const timezoneDate = ref(noDates)
  const chartDataShow = ref(false)
  const reading = shallowRef<Reading>()
  const dictionary = shallowRef<DictEntry[]>([])
  const moneyUnit = ref('')

  const parameters = useCurveParameters(props, () => queryChartData())

  let today = ''
  /** With a new day the card goes to the present; until then the chosen date stays. */
  function beginDay(now: typeof noDates): void {
    if (now.dateStr === today) return
    today = now.dateStr
    if (period.value === ChartDateType.TOTAL) return
    chartDataShow.value = false
    dateStr.value = { 1: now.dateStr, 2: now.yearMonthStr, 3: now.yearStr }[period.value]
  }

  async function queryZoneDates(): Promise<void> {
    const target = ofUser
      ? ({ type: 'userId', target: String(userId()) } as const)
      : ofPlant
        ? ({ type: 'plantId', target: props.stationId } as const)
        : ({ type: 'sn', target: sn() } as const)
    const reply = await timezoneApi(target).catch(() => undefined)
    const { dateStr: day, yearMonthStr, yearStr } = (isSuccess(reply) && reply?.result) || noDates
    if (day && yearMonthStr && yearStr) {
      const now = { dateStr: day, yearMonthStr, yearStr }
      // The date stepper follows every new record.
      if (!isEqual(now, timezoneDate.value)) timezoneDate.value = now
      beginDay(now)
    } else if (!timezoneDate.value.dateStr) beginDay(phoneDates())
  }

  async function queryMoneyUnit(): Promise<void> {
    const reply = await getDictDetailByLabelNameApi({ dictKey: 'monetaryUnit', pageNo: 1, pageSize: 999 })
    if (isSuccess(reply)) dictionary.value = reply.result?.records ?? []
  }
  watchEffect(() => {
    const code = reading.value?.chartDetails.moneyUnit
    if (code === undefined || code === null || code === '') return
    const entry = dictionary.value.find(({ dictValue }) => Number(dictValue) === Number(code))
    if (entry) moneyUnit.value = entry.labelName
  })

  let lastStorageFlag = false
  async function askPlant(asked: Asked): Promise<Omit<Reading, keyof Asked> | undefined> {
    const [split, reply] = await Promise.all([
      getPlantPowerPercentageApi({ ...asked, plantId: props.stationId }).catch(() => undefined),
      getChartDataByPowerPlantIdApi({ ...asked, plantId: props.stationId }),
    ])
    if (!isSuccess(reply)) return undefined
    const info: Partial<StoragePlantKwh> | undefined = isSuccess(split) ? (split?.result ?? {}) : undefined
    // A plant with a battery stays one, also when its energy split doesn't arrive.
    const isStorageFlag = info ? Boolean(info.isStorageFlag) : lastStorageFlag
    lastStorageFlag = isStorageFlag
    return { chartDetails: { ...reply.result }, isStorageFlag, energyStoragePlantKwhInfo: info }
  }

  async function askDeviceDay(day: string): Promise<ChartDetails | undefined> {
    const keys = parameters.selectedKeys.value
    // Without the device's list nobody knows whether it has curves.
    if (!keys.length) return parameters.known.value ? {} : undefined
    const reply = await getDeviceParamCurveApi({ dateStr: day, dataModelParamKeyList: keys, sn: sn() })
    if (!isSuccess(reply)) return undefined
    const curves = reply.result?.paramListBO
    return { ...reply.result, paramListBO: curves && assignAxes(curves) }
  }

  async function ask(asked: Asked): Promise<Omit<Reading, keyof Asked> | undefined> {
    if (ofPlant) return askPlant(asked)
    if (!ofUser && asked.type === ChartDateType.DAY) {
      const chartDetails = await askDeviceDay(asked.dateStr)
      return chartDetails && { chartDetails }
    }
    const reply = ofUser
      ? await getChartDataByUserIdApi({ ...asked, userId: userId() })
      : await getDeviceLineChartApi({ ...asked, sn: sn() })
    return isSuccess(reply) ? { chartDetails: { ...reply.result } } : undefined
  }

  const read = newestOnly(async () => {
    await prepared
    const asked = { type: period.value, dateStr: dateStr.value }
    const answer = await ask(asked).catch(() => undefined)
    return { asked, answer }
  })

  async function queryChartData(quietly = false): Promise<void> {
    if (!quietly || !reading.value) chartDataShow.value = false
    const newest = await read()
    if (!newest) return
    const { asked, answer } = newest
    const { type, dateStr: date } = reading.value ?? {}
    if (answer) reading.value = { ...asked, ...answer }
    // A chart of another date than the chosen one would be taken for its own.
    else if (type !== asked.type || date !== asked.dateStr) reading.value = undefined
    chartDataShow.value = true
  }

  function handleSwitchTab(type: ChartDateType): void {
    period.value = type
    // For the other periods the date stepper answers with their date.
    if (type !== ChartDateType.TOTAL) return
    dateStr.value = ''
    void queryChartData()
  }

  function handleChangeDate(date: string): void {
    dateStr.value = date
    void queryChartData()
  }

  const ofDevice = props.chartRank === ChartRank.DEVICE_CHART_RANK
  /** A chart needs today's date and a device's parameters; all else may come later. */
  const prepare = () =>
    Promise.all([queryZoneDates(), ofDevice && !parameters.known.value && parameters.loadParameters()])
  let prepared = prepare()
  if (ofBattery) void parameters.loadParameters()
  queryMoneyUnit().catch(() => undefined)
  void queryChartData()

  /** Brings the figures of the chosen date up to now, which stay on view meanwhile. */
  function refresh(): Promise<void> {
    prepared = prepare()
    return queryChartData(true)
  }

  return {
    period,
    dateStr,
    timezoneDate,
    chartDataShow,
    reading,
    moneyUnit,
    parameters,
    refresh,
    handleSwitchTab,
    handleChangeDate,
  }
}
