/*
 * Answers the chart requests of the demo site, for all plants together or for a single one. The
 * plants become sources, energyOf turns their flows in the asked period into lists, and the
 * exported functions lay these out in the shape of each response. A day is drawn as power, a
 * longer period as energy, and the lists that don't apply are null. Where no chart comes back for
 * the query, the answer is noAnswer.
 */
import { ChartDateType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ChartQuery, EnergyChartRecord, ParamCurveRecord } from '@/core/records/chart'
import { noAnswer } from './answers'
import { plantOf, plants } from './data/plants/plants'
import { batteryOf, cents, type Flows, type Source } from './energy'
import { energyChart } from './energy-chart'
import { labelsOf } from './labels'
import { capacityOf, plantSource, YUAN } from './plant-records'

type OfPlant = ChartQuery & { plantId: string }

const allPlants = () => plants.map(plantSource)

/**
 * An unknown id gives an empty list, not undefined, so a trend still goes through energyOf with no
 * sources.
 */
const plantsOf = (plantId: string): Source[] => {
  const plant = plantOf(plantId)
  return plant ? [plantSource(plant)] : []
}

/**
 * Returns `list` beside the finished lists, so that callers can draw further flows from the same
 * values and all of them keep the positions of timeList.
 */
function energyOf(sources: Source[], { type, dateStr }: ChartQuery, now: Date) {
  const chart = energyChart(sources, type, dateStr, now)
  if (!chart) return undefined
  const { period, total, values } = chart
  // A point without flows stays as it is and isn't passed to `value`, which takes the flows apart
  // and would throw on null.
  const list = (value: (flows: Flows) => number) => values.map((flows) => flows && cents(value(flows)))
  const generated = list(({ generation }) => generation)
  const isDay = type === ChartDateType.DAY
  return {
    total,
    list,
    isDay,
    lists: {
      timeList: period.labels,
      powerList: isDay ? generated : null,
      kwhList: isDay ? null : generated,
      earningsList: isDay ? null : list(({ earnings }) => earnings),
      moneyUnit: YUAN,
    },
  }
}

/**
 * `total` may be empty while the chart exists, hence the checks before its fields are read.
 */
export function getChartDataByUserId(query: ChartQuery, { now }: DemoMoment) {
  const energy = energyOf(allPlants(), query, now)
  if (!energy) return noAnswer(now)
  const { lists, total } = energy
  const chart: EnergyChartRecord = {
    userId: null,
    userKwh: total && total.generation,
    userEarnings: total && total.earnings,
    ...lists,
    moneyUnitFlag: true,
  }
  return chart
}

export function getChartDataByPowerPlantId(query: OfPlant, { now }: DemoMoment) {
  const plant = plantOf(query.plantId)
  // An unknown plant and an unreadable period both leave `energy` empty and end in the same
  // noAnswer.
  const energy = plant && energyOf([plantSource(plant)], query, now)
  if (!energy) return noAnswer(now)
  const { isDay, list, lists, total } = energy
  // The signs carry the direction: charging with 3 and discharging 1 gives -2, and feeding in 5
  // while purchasing 2 gives 3. The lists are worked out for every plant, but only one with a
  // battery gets them below.
  const battery = {
    batteryPowerList: isDay ? list(({ charge, discharge }) => discharge - charge) : null,
    powerGridList: isDay ? list(({ feedIn, purchase }) => feedIn - purchase) : null,
    loadPowerList: isDay ? list(({ load }) => load) : null,
    // A plant with a battery has lists where others have sums.
    chargeKwh: (isDay ? null : list(({ charge }) => charge)) as never,
    dischargeKwh: (isDay ? null : list(({ discharge }) => discharge)) as never,
    purchaseKwhList: isDay ? null : list(({ purchase }) => purchase),
    feedKwhList: isDay ? null : list(({ feedIn }) => feedIn),
    loadKwhList: isDay ? null : list(({ load }) => load),
  }
  // Without a battery the last spread is of `false`, which adds no keys at all: loadKwhList is
  // then absent, not null. It comes last, so its fields would win over equal names above. fullHour
  // divides generation by capacity: 60 kWh from 30 kW are 2 hours.
  const chart: EnergyChartRecord & { plantId: string; moneyUnitName: string } = {
    plantId: plant.id,
    plantKwh: total && total.generation,
    plantEarnings: total && total.earnings,
    fullHour: total && cents(total.generation / capacityOf(plant)),
    moneyUnitName: 'CNY',
    ...lists,
    ...(batteryOf(plantSource(plant)) > 0 && battery),
  }
  return chart
}

/** The curves of a trend, each with its label. */
const trends: [label: string, flow: keyof Flows][] = [
  ['activePower', 'generation'],
  ['discharge', 'discharge'],
  ['charge', 'charge'],
  ['feedNw', 'feedIn'],
  ['purchased', 'purchase'],
]

/**
 * The labels are loaded only once there is energy to show. Each entry of `trends` becomes one
 * curve, in that order, and a label that the language lacks becomes an empty name.
 */
async function trendCurve(sources: Source[], query: ChartQuery, { lang, now }: DemoMoment) {
  const energy = energyOf(sources, query, now)
  if (!energy) return noAnswer(now)
  const labels = await labelsOf('charts', lang)
  const record: ParamCurveRecord = {
    id: null,
    paramListBO: {
      timeList: energy.lists.timeList,
      paramListValue: trends.map(([label, flow]) => ({
        paramName: label,
        i18nName: labels[label] ?? '',
        paramValue: energy.list((flows) => flows[flow]),
        paramUnit: energy.isDay ? 'kW' : 'kWh',
      })),
    },
  }
  return record
}

export const getUserTrendCurve = (query: ChartQuery, moment: DemoMoment) =>
  trendCurve(allPlants(), query, moment)
export const getPlantTrendCurve = (query: OfPlant, moment: DemoMoment) =>
  trendCurve(plantsOf(query.plantId), query, moment)

export { getDeviceParamCurve } from './device-curves'
export { getDeviceLineChart } from './device-energy'
export { getBatteryCurveParamList } from './inverters'
export { getMeterDayCurveBySn, getMeterLineChart } from './meters'
