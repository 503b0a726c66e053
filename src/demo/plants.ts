import dayjs from 'dayjs'
import type { DemoMoment } from '@/core/http/endpoint'
import type { AddressOption } from '@/core/records/place'
import type { PlantStatistics } from '@/core/records/plant'
import { fresh, noAnswer, nothing, unfilled } from './answers'
import { chineseOrEnglish } from './labels'
import { energyFlows, forecasts, inverterCounts, statistics } from './data/plants/figures'

interface OfPlant {
  plantId: string
}

export const getAppPlantMatrix = unfilled
export const getPlantById = unfilled
export const getPlantPowerPercentage = unfilled

export const getPlantStatus = () => ({
  sumNumber: 6,
  onlineNumber: 6,
  offlineNumber: 0,
  alarmNumber: 0,
  unboundNumber: 0,
})

export function plantStatistics(plantId: string): PlantStatistics | undefined {
  const row = statistics[plantId]
  if (!row) return undefined
  const [
    nowPower = 0,
    nowKwp = 0,
    todayKwh = 0,
    monthKwh = 0,
    totalKwh = 0,
    reduction = 0,
    coal = 0,
    trees = 0,
  ] = row
  return {
    nowPower,
    nowKwp,
    todayKwh,
    todayEarnings: todayKwh,
    monthKwh,
    monthEarnings: monthKwh,
    totalKwh,
    totalEarnings: totalKwh,
    todayReduction: 0,
    todayCoalSaving: 0,
    monthReduction: 0,
    monthCoalSaving: 0,
    totalReduction: reduction,
    totalCoalSaving: coal,
    treePlanting: trees,
    moneyUnit: 7,
  }
}

export const getPlantDataById = ({ plantId }: OfPlant, { now }: DemoMoment) =>
  plantStatistics(plantId) ?? noAnswer(now)

export function getEquStatusByPlantId({ plantId }: OfPlant, { now }: DemoMoment) {
  const count = inverterCounts[plantId]
  if (!count) return noAnswer(now)
  return {
    sumNumber: count,
    runCount: String(count),
    standByCount: null,
    faultCount: '0',
    offlineCount: '0',
    alarmCount: '0',
  }
}

export const getEnergyFlowChart = ({ plantId }: OfPlant, { now }: DemoMoment) =>
  fresh(energyFlows[plantId]) ?? noAnswer(now)

export const getBackflowPreventionEquipments = () => ({
  backFlowPreventionFlag: 0,
  statistic: null,
  equipmentList: null,
})

export const getPlantWeatherMoreV1 = (_body: unknown, { lang, now }: DemoMoment) =>
  forecasts[lang === 'zh_CN' ? 'zh_CN' : 'en_US'].map(
    ([tempMax, tempMin, describe, windDirection, windPower], index) => ({
      date: dayjs(now).add(index, 'day').format('YYYY-MM-DD'),
      tempMax: String(tempMax),
      tempMin: String(tempMin),
      describe: String(describe),
      temp: '0',
      icon: 'WeatherCloudy',
      windDirection: String(windDirection),
      windPower: String(windPower),
    }),
  )

export function getAddressMessage(_body: unknown, { lang }: DemoMoment): AddressOption[] {
  const [all, china] =
    chineseOrEnglish(lang) === 'zh_CN' ? (['不限', '中国'] as const) : (['No restriction', 'China'] as const)
  return [
    { name: all, code: null, type: 0, i18nKey: null },
    { name: china, code: '156', type: 0, i18nKey: 'solvane.server.device.geo.lib.code.156' },
  ]
}

export const getDistributorIdByName = () => []

export const guestPermissionQuery = nothing
export const checkSharePower = nothing
