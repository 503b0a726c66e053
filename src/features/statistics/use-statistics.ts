import { ref, shallowRef, watch, watchEffect } from 'vue'
import { getDeviceEnergyListApi } from '@/api/device'
import { getDictDetailByLabelNameApi } from '@/api/dictionary'
import { getPlantPowerPercentageApi } from '@/api/plant'
import {
  getChartDataByPowerPlantIdApi,
  getChartDataByUserIdApi,
  getDeviceLineChartApi,
  getDeviceParamCurveApi,
  getMeterDayCurveBySnApi,
  getMeterLineChartApi,
} from '@/api/statistics'
import type { EnergyChartDetails } from '@/components/charts/energy-charts'
import { assignAxes, type ParameterChart } from '@/components/charts/parameter-curves'
import { ChartDateType, ChartRank } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { useLocaleStore } from '@/core/locale/locale-store'
import type { ChartQuery, ParamCurveRecord } from '@/core/records/chart'
import type { DeviceEnergyListRecord } from '@/core/records/device-values'
import type { DictEntry } from '@/core/records/dictionary'
import type { StoragePlantKwh } from '@/core/records/plant'
import { newestOnly } from '@/core/requests/newest-only'
import { letClientTell } from '@/core/requests/who-tells'
import { useUsersStore } from '@/core/session/users-store'
import { useCurveParameters, type ChartDevice } from './use-curve-parameters'
import { todayOf, usePeriod } from './use-period'

export interface StatisticsProps {
  chartRank: ChartRank
  deviceDetail: ChartDevice
  stationId: string
  defaultSelectParams: string[]
  /** Answers for a device on site, which knows no cloud. */
  ask?: (asked: ChartQuery) => Promise<EnergyChartDetails | undefined>
}

interface ChartDetails extends EnergyChartDetails {
  paramListBO?: ParameterChart | null
  moneyUnit?: number | string | null
  /** The user sees earnings. */
  moneyUnitFlag?: boolean
}

interface Statistics {
  chartDetails: ChartDetails
  /** The plant has a battery. */
  isStorageFlag?: boolean
  /** Missing when it didn't arrive. */
  energyStoragePlantKwhInfo?: Partial<StoragePlantKwh>
  /** Asked for in place of a chart. */
  list?: DeviceEnergyListRecord
}

/** Energy statistics of a user, a plant, a device or its battery, a meter or a weather instrument. */
export function useStatistics(props: StatisticsProps) {
  const rank = props.chartRank
  const ofUser = rank === ChartRank.USER_CHART_RANK
  const ofPlant = rank === ChartRank.STATION_CHART_RANK
  const ofMeter = rank === ChartRank.METER_CHART_RANK
  const userId = () => useUsersStore().userInformation.id ?? ''
  const sn = () => props.deviceDetail.sn ?? ''

  const parameters = useCurveParameters(props, () => statistics.load())
  /** Without the device's list nobody knows which curves it has. */
  const listParameters = async () => {
    if (rank === ChartRank.DEVICE_CHART_RANK && !parameters.known.value) await parameters.loadParameters()
  }
  let listed = listParameters()
  if (rank === ChartRank.HYBRID_INVERTER_BATTERY) void parameters.loadParameters()

  const period = usePeriod(async () => {
    if (props.ask) return undefined
    if (ofUser) return todayOf({ type: 'userId', target: String(userId()) })
    return todayOf(ofPlant ? { type: 'plantId', target: props.stationId } : { type: 'sn', target: sn() })
  })

  let lastStorageFlag = false
  async function askPlant(asked: ChartQuery): Promise<Statistics | undefined> {
    const [split, reply] = await Promise.all([
      getPlantPowerPercentageApi({ ...asked, plantId: props.stationId }).catch(letClientTell),
      getChartDataByPowerPlantIdApi({ ...asked, plantId: props.stationId }),
    ])
    if (!isSuccess(reply)) return undefined
    const info: Partial<StoragePlantKwh> | undefined = isSuccess(split) ? (split?.result ?? {}) : undefined
    // A plant with a battery stays one, also when its energy split doesn't arrive.
    const isStorageFlag = info ? Boolean(info.isStorageFlag) : lastStorageFlag
    lastStorageFlag = isStorageFlag
    return { chartDetails: { ...reply.result }, isStorageFlag, energyStoragePlantKwhInfo: info }
  }

  const withAxes = (record: ParamCurveRecord | null): ChartDetails => ({
    ...record,
    paramListBO: record?.paramListBO && assignAxes(record.paramListBO),
  })

  async function askDeviceDay(dateStr: string): Promise<ChartDetails | undefined> {
    await listed
    const keys = parameters.selectedKeys.value
    if (!keys.length) return parameters.known.value ? {} : undefined
    const reply = ofMeter
      ? await getMeterDayCurveBySnApi({ dateStr, keyList: keys, sn: sn() })
      : await getDeviceParamCurveApi({ dateStr, dataModelParamKeyList: keys, sn: sn() })
    return isSuccess(reply) ? withAxes(reply.result) : undefined
  }

  const showsList = ref(false)
  async function ask(asked: ChartQuery): Promise<Statistics | undefined> {
    if (props.ask) {
      const chartDetails = await props.ask(asked)
      return chartDetails && { chartDetails }
    }
    if (ofPlant) return askPlant(asked)
    if (!ofUser && asked.type === ChartDateType.DAY) {
      const chartDetails = await askDeviceDay(asked.dateStr)
      return chartDetails && { chartDetails }
    }
    if (showsList.value) {
      const reply = await getDeviceEnergyListApi({ ...asked, sn: sn() })
      const none = { timeKwhList: [], sumKwh: null }
      return isSuccess(reply) ? { chartDetails: {}, list: { ...none, ...reply.result } } : undefined
    }
    const reply = ofUser
      ? await getChartDataByUserIdApi({ ...asked, userId: userId() })
      : await (ofMeter ? getMeterLineChartApi : getDeviceLineChartApi)({ ...asked, sn: sn() })
    return isSuccess(reply) ? { chartDetails: { ...reply.result } } : undefined
  }
  const statistics = period.answers(ask)

  /** Months and years of a device as figures. */
  async function showList(shows: boolean): Promise<void> {
    showsList.value = shows
    await statistics.load()
    // A list that didn't come leaves the chart.
    const { reading, awaited } = statistics
    if (!awaited.value && reading.value) showsList.value = Boolean(reading.value.answer.list)
  }

  const dictionary = shallowRef<DictEntry[]>([])
  const moneyUnit = ref('')
  const readCurrencies = newestOnly(() =>
    getDictDetailByLabelNameApi({ dictKey: 'monetaryUnit', pageNo: 1, pageSize: 999 }),
  )
  async function queryMoneyUnit(): Promise<void> {
    const reply = await readCurrencies().catch(letClientTell)
    if (isSuccess(reply)) dictionary.value = reply?.result?.records ?? []
  }
  watchEffect(() => {
    const code = statistics.reading.value?.answer.chartDetails.moneyUnit
    if (code === undefined || code === null || code === '') return
    const entry = dictionary.value.find(({ dictValue }) => Number(dictValue) === Number(code))
    if (entry) moneyUnit.value = entry.labelName
  })
  // The currencies have their names in the user's language.
  const hasMoney = ofUser || ofPlant
  if (hasMoney) watch(() => useLocaleStore().lang, queryMoneyUnit, { immediate: true })

  function refresh(): Promise<void> {
    listed = listParameters()
    // Earnings would stay without their currency after one lost answer.
    if (hasMoney && !dictionary.value.length) void queryMoneyUnit()
    return period.refresh()
  }

  return { period: { ...period, refresh }, statistics, moneyUnit, parameters, showsList, showList }
}
