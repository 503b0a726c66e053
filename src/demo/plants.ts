import dayjs from 'dayjs'
import { ChartDateType, DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { AddressOption, WeatherRecord } from '@/core/records/place'
import type { EnergyFlowRecord, PlantListQuery, PlantStatistics, StoragePlantKwh } from '@/core/records/plant'
import { noAnswer, nothing, paged } from './answers'
import { plantOf, plants } from './data/plants/plants'
import { forecast, mainlandForecast } from './data/plants/weather'
import { chineseOrEnglish, labelsOf } from './labels'
import { cents, figuresOf, invertersOf, plantListItem, plantRecord, YUAN, yearKwh } from './plant-records'

interface OfPlant {
  plantId: string
}

/** Searches and filters other than that of the state show all plants. */
export async function getAppPlantMatrix(query: PlantListQuery, moment: DemoMoment) {
  const records = await Promise.all(plants.map((plant) => plantListItem(plant, moment)))
  const { plantStatus = '' } = query
  return paged(
    records.filter(({ status }) => plantStatus === '' || status === Number(plantStatus)),
    query,
  )
}

export const getPlantStatus = () => ({
  sumNumber: plants.length,
  onlineNumber: plants.length,
  offlineNumber: 0,
  alarmNumber: 0,
  unboundNumber: 0,
})

export async function getPlantById({ plantId }: OfPlant, moment: DemoMoment) {
  const plant = plantOf(plantId)
  return plant ? plantRecord(plant, moment) : noAnswer(moment.now)
}

export function plantStatistics(plantId: string): PlantStatistics | undefined {
  const plant = plantOf(plantId)
  if (!plant) return undefined
  const { power, today, month, total } = figuresOf(plant)
  return {
    nowPower: power,
    nowKwp: plant.userKwp,
    todayKwh: today,
    todayEarnings: today,
    monthKwh: month,
    monthEarnings: month,
    totalKwh: total,
    totalEarnings: total,
    todayReduction: cents(today * 0.997),
    todayCoalSaving: cents(today * 0.4),
    monthReduction: cents(month * 0.997),
    monthCoalSaving: cents(month * 0.4),
    totalReduction: cents(total * 0.997),
    totalCoalSaving: cents(total * 0.4),
    treePlanting: cents(total * 0.054),
    moneyUnit: YUAN,
  }
}

export function getPlantDataById({ plantId }: OfPlant, { now }: DemoMoment) {
  const plant = plantOf(plantId)
  const statistics = plantStatistics(plantId)
  if (!plant || !statistics) return noAnswer(now)
  const year = yearKwh(plant, now)
  return { ...statistics, yearKwh: year, yearEarnings: year }
}

/** Inverters only. */
export function getEquStatusByPlantId({ plantId }: OfPlant, { now }: DemoMoment) {
  const count = invertersOf(plantId).length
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

const stores = (plantId: string) =>
  invertersOf(plantId).some(({ productTypeCode }) => productTypeCode === DeviceType.HYBRID_INVERTER)

/** The batteries rest: what the plant doesn't use goes to the grid. */
function energyFlow(plantId: string): EnergyFlowRecord | undefined {
  const plant = plantOf(plantId)
  if (!plant) return undefined
  const { power } = figuresOf(plant)
  const pcsInstalled = stores(plantId)
  return {
    hasDevice: 1,
    realTimePower: power,
    ratedPower: plant.userKwp,
    networkType: plant.networkType,
    monetaryUnit: YUAN,
    pcsInstalled,
    batteryStatus: pcsInstalled ? (plant.batteryStatus ?? 4) : null,
    batteryChargePower: 0,
    batteryDischargePower: 0,
    batteryPower: pcsInstalled ? 163.62 : null,
    batteryCapacitySum: pcsInstalled ? 0 : null,
    soc: pcsInstalled ? 0 : null,
    gridConnectedAp: null,
    takeElectricityGridAp: null,
    gridFinalAp: cents(power - plant.load),
    chargingPileRealTimePower: null,
    loadConsume: plant.load,
    invTotalPower: power,
  }
}

export const getEnergyFlowChart = ({ plantId }: OfPlant, { now }: DemoMoment) =>
  energyFlow(plantId) ?? noAnswer(now)

/** Splits the energy that the chart shows as the power flows now. */
export async function getPlantPowerPercentage(
  { plantId, type = ChartDateType.DAY, dateStr = '' }: OfPlant & { type?: number; dateStr?: string },
  moment: DemoMoment,
) {
  const flow = energyFlow(plantId)
  if (!flow) return noAnswer(moment.now)
  const { getChartDataByPowerPlantId } = await import('./charts')
  const chart = getChartDataByPowerPlantId({ plantId, type: type as ChartDateType, dateStr }, moment)
  const generated = ('plantKwh' in chart && chart.plantKwh) || 0
  const used = generated && (flow.loadConsume ?? 0) / (flow.realTimePower ?? 1)
  const toLoad = cents(generated * used)
  return {
    id: plantId,
    isStorageFlag: flow.pcsInstalled,
    powerGeneration: generated,
    powerConsumption: toLoad,
    toGrid: cents(generated - toLoad),
    toGridPct: generated && cents(100 - used * 100),
    toBattery: 0,
    toBatteryPct: 0,
    toLoad,
    toLoadPct: cents(used * 100),
    fromGrid: 0,
    fromGridPct: 0,
    fromBattery: 0,
    fromBatteryPct: 0,
    fromPv: toLoad,
    fromPvPct: toLoad && 100,
  } satisfies StoragePlantKwh
}

export const getBackflowPreventionEquipments = () => ({
  backFlowPreventionFlag: 0,
  statistic: null,
  equipmentList: null,
})

export async function getPlantWeatherMoreV1(
  _body: unknown,
  { lang, now }: DemoMoment,
): Promise<WeatherRecord[]> {
  const labels = await labelsOf('plants', lang)
  return (lang === 'zh_CN' ? mainlandForecast : forecast).map(
    ([tempMax, tempMin, sky, windDirection, windPower], index) => ({
      date: dayjs(now).add(index, 'day').format('YYYY-MM-DD'),
      tempMax: String(tempMax),
      tempMin: String(tempMin),
      describe: labels[sky] ?? sky,
      temp: '0',
      icon: 'WeatherCloudy',
      windDirection: String(windDirection),
      windPower,
    }),
  )
}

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
