/*
 * Answers the requests about plants: list, details, live figures, energy flow, energy split and
 * weather. Handlers for a single plant look it up by id and give noAnswer when it isn't there;
 * otherwise plantSource turns it into the input for the energy functions, which are asked for the
 * moment of the request. Because the list, the details, the flow and the split draw on the same
 * source, their numbers fit together. The remaining handlers return fixed answers for features
 * that the demo plants don't use.
 */
import dayjs from 'dayjs'
import { range } from 'es-toolkit'
import { ChartDateType, DeviceStatus } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import { ResponseCode, type ApiEnvelope } from '@/core/http/envelope'
import type { AddressOption, WeatherRecord } from '@/core/records/place'
import type { EnergyFlowRecord, PlantListQuery, PlantStatistics, StoragePlantKwh } from '@/core/records/plant'
import { noAnswer, nothing, paged } from './answers'
import { plantTime, presentOf } from './clock'
import { plantOf, plants } from './data/plants/plants'
import { statusOf } from './device-records'
import { batteryOf, cents, chargedTo, NO_ENERGY, powerAt, type Flows } from './energy'
import { energyChart, figuresOf } from './energy-chart'
import { chineseOrEnglish, labelsOf } from './labels'
import {
  capacityOf,
  invertersOf,
  plantListItem,
  plantRecord,
  plantSource,
  savedByKwh,
  YUAN,
} from './plant-records'
import { chance, clearnessOf, temperatureAt } from './sun'

interface OfPlant {
  plantId: string
}

/** Searches and filters other than that of the state show all plants. */
export async function getAppPlantMatrix(query: PlantListQuery, moment: DemoMoment) {
  // Promise.all keeps the order of plants, whichever item is ready first.
  const records = await Promise.all(plants.map((plant) => plantListItem(plant, moment)))
  const { plantStatus = '' } = query
  // The empty string has to be tested before the conversion, since Number('') is 0 and would
  // filter for state 0. Filtering comes before paging, so the total counts the matches only.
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

export function getPlantDataById({ plantId }: OfPlant, { now }: DemoMoment) {
  const plant = plantOf(plantId)
  if (!plant) return noAnswer(now)
  const { power, today, month, year, total } = figuresOf([plantSource(plant)], now)
  // Takes the period first, so that the day, the month and the lifetime share one formula: 100 kWh
  // at the coal factor of 0.4 save 40.
  const saved = ({ generation }: Flows, factor: number) => cents(generation * factor)
  const { coal, emission, trees } = savedByKwh
  const statistics: PlantStatistics & { yearKwh: number; yearEarnings: number } = {
    nowPower: power.generation,
    nowKwp: capacityOf(plant),
    todayKwh: today.generation,
    todayEarnings: today.earnings,
    monthKwh: month.generation,
    monthEarnings: month.earnings,
    yearKwh: year.generation,
    yearEarnings: year.earnings,
    totalKwh: total.generation,
    totalEarnings: total.earnings,
    todayReduction: saved(today, emission),
    todayCoalSaving: saved(today, coal),
    monthReduction: saved(month, emission),
    monthCoalSaving: saved(month, coal),
    totalReduction: saved(total, emission),
    totalCoalSaving: saved(total, coal),
    treePlanting: saved(total, trees),
    moneyUnit: YUAN,
  }
  return statistics
}

/** Inverters only. Those that stand by are told of when there are some. */
export function getEquStatusByPlantId({ plantId }: OfPlant, { now }: DemoMoment) {
  const states = invertersOf(plantId).map((inverter) => statusOf(inverter, now))
  // An unknown plant ends here as well, since invertersOf finds nothing for it.
  if (!states.length) return noAnswer(now)
  const running = states.filter((state) => state === DeviceStatus.RUN).length
  // Whatever isn't running counts as standing by: with two of three running, runCount is "2" and
  // standByCount "1". When all run, standByCount is null and not "0".
  return {
    sumNumber: states.length,
    runCount: String(running),
    standByCount: running < states.length ? String(states.length - running) : null,
    faultCount: '0',
    offlineCount: '0',
    alarmCount: '0',
  }
}

/** The page draws day or night by the hour of the plant. */
const toldThere = <T>(result: T, now: Date): ApiEnvelope<T> => ({
  success: true,
  message: '',
  code: ResponseCode.SUCCESS,
  result,
  timestamp: plantTime(now),
})

/**
 * The codes are 2 for charging, 3 for discharging and 4 for neither; charging wins if both are
 * above 0.
 */
const batteryStatus = ({ charge, discharge }: Flows) => (charge ? 2 : discharge ? 3 : 4)

export function getEnergyFlowChart({ plantId }: OfPlant, { now }: DemoMoment) {
  const plant = plantOf(plantId)
  if (!plant) return noAnswer(now)
  const source = plantSource(plant)
  // The power and the battery's charge level are read at the same date and slot, so that they
  // describe one moment.
  const { date, slot } = presentOf(now)
  const power = powerAt(source, date, slot)
  const battery = batteryOf(source)
  // A plant without battery capacity gets null for status, power, capacity and charge level, which
  // differs from an empty battery at 0.
  const pcsInstalled = battery > 0
  // gridFinalAp is positive while the plant sells and negative while it buys: a purchase of 1.2
  // without feed-in gives -1.2. invTotalPower is what leaves the inverters, so 5 generated with 2
  // going into the battery give 3.
  const flow: EnergyFlowRecord = {
    hasDevice: 1,
    realTimePower: power.generation,
    ratedPower: capacityOf(plant),
    networkType: plant.networkType,
    monetaryUnit: YUAN,
    pcsInstalled,
    batteryStatus: pcsInstalled ? batteryStatus(power) : null,
    batteryChargePower: power.charge,
    batteryDischargePower: power.discharge,
    batteryPower: pcsInstalled ? power.charge + power.discharge : null,
    batteryCapacitySum: pcsInstalled ? battery : null,
    soc: pcsInstalled ? chargedTo(source, date, slot) : null,
    gridConnectedAp: null,
    takeElectricityGridAp: null,
    gridFinalAp: cents(power.feedIn - power.purchase),
    chargingPileRealTimePower: null,
    loadConsume: power.load,
    invTotalPower: cents(power.generation + power.discharge - power.charge),
  }
  return toldThere(flow, now)
}

/** Splits the energy that the chart shows. */
export function getPlantPowerPercentage(
  { plantId, type = ChartDateType.DAY, dateStr = '' }: OfPlant & { type?: number; dateStr?: string },
  { now }: DemoMoment,
) {
  const plant = plantOf(plantId)
  // An unknown plant passes as undefined through this line and the next, so the one check after
  // them covers both a missing plant and a missing chart.
  const source = plant && plantSource(plant)
  const chart = source && energyChart([source], type as ChartDateType, dateStr, now)
  if (!chart) return noAnswer(now)
  // A chart without a total counts as zero energy, so a day still to come gets an answer full of
  // zeros instead of a refusal.
  const { generation, load, feedIn, purchase, charge, discharge } = chart.total ?? NO_ENERGY
  // What neither the grid nor the battery supplied must have come straight from the panels: a load
  // of 10 with 3 bought and 2 discharged leaves 5. The lower bound keeps small differences from
  // turning negative.
  const toLoad = cents(Math.max(load - purchase - discharge, 0))
  // A whole of 0 is returned as it is, which avoids dividing by zero; 5 of 20 gives 25.
  const share = (part: number, whole: number) => whole && cents((part / whole) * 100)
  // Shares named "to" are parts of the generation, those named "from" parts of the load. toLoad
  // and fromPv are therefore the same energy with different percentages: 5 kWh are 25% of 20
  // generated but 50% of 10 used.
  return {
    id: plantId,
    isStorageFlag: batteryOf(source) > 0,
    powerGeneration: generation,
    powerConsumption: load,
    toGrid: feedIn,
    toGridPct: share(feedIn, generation),
    toBattery: charge,
    toBatteryPct: share(charge, generation),
    toLoad,
    toLoadPct: share(toLoad, generation),
    fromGrid: purchase,
    fromGridPct: share(purchase, load),
    fromBattery: discharge,
    fromBatteryPct: share(discharge, load),
    fromPv: toLoad,
    fromPvPct: share(toLoad, load),
  } satisfies StoragePlantKwh
}

/**
 * Agrees with the flag of 0 in plantRecord; the two should change together.
 */
export const getBackflowPreventionEquipments = () => ({
  backFlowPreventionFlag: 0,
  statistic: null,
  equipmentList: null,
})

/**
 * Ordered from dark to clear, as the forecast uses the clearness as an index. The words are also
 * the label keys, so changing one loses its translation.
 */
const skies = ['overcast clouds', 'broken clouds', 'scattered clouds', 'few clouds']

/** The sky that the plants' power follows. */
export async function getPlantWeatherMoreV1(
  _body: unknown,
  { lang, now }: DemoMoment,
): Promise<WeatherRecord[]> {
  const labels = await labelsOf('plants', lang)
  const mainland = lang === 'zh_CN'
  // Simplified Chinese gets four days, other languages six. Index 0 is today.
  return range(mainland ? 4 : 6).map((index) => {
    const day = dayjs(now).add(index, 'day')
    const date = day.format('YYYY-MM-DD')
    // Derived from the day of the month alone, so the month plays no part in the wind.
    const wind = chance(day.date())
    // A clearness of 0.6 times four skies is 2.4, which picks index 2, "scattered clouds". An
    // index past the end or a missing label falls back to an empty text. Outside zh_CN, a wind
    // chance of 0.5 gives direction "180" and power "4.00".
    return {
      date,
      tempMax: String(Math.round(temperatureAt(date, 88))),
      tempMin: String(Math.round(temperatureAt(date, 16))),
      describe: labels[skies[Math.floor(clearnessOf(date) * skies.length)] ?? ''] ?? '',
      temp: '0',
      icon: 'WeatherCloudy',
      windDirection: mainland ? '无风向' : String(Math.floor(wind * 360)),
      windPower: mainland ? '1-3' : (1 + wind * 6).toFixed(2),
    }
  })
}

export function getAddressMessage(_body: unknown, { lang }: DemoMoment): AddressOption[] {
  // Traditional Chinese gets these Chinese names as well, unlike in the forecast, where only zh_CN
  // counts as mainland.
  const [all, china] =
    chineseOrEnglish(lang) === 'zh_CN' ? (['不限', '中国'] as const) : (['No restriction', 'China'] as const)
  // The null code is the choice without restriction; 156 is the same country code that regionOf
  // puts before its place codes.
  return [
    { name: all, code: null, type: 0, i18nKey: null },
    { name: china, code: '156', type: 0, i18nKey: 'solvane.server.device.geo.lib.code.156' },
  ]
}

export const getDistributorIdByName = () => []

/** A demo plant has no guests; without an answer it would look like a failure. */
export const guestPermissionQuery = () => paged([])
export const checkSharePower = nothing
