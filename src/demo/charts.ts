import { sum } from 'es-toolkit'
import { ChartDateType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ChartQuery, ChartValues } from '@/core/records/chart'
import { getStatisticsDataByUserId } from './account'
import { noAnswer, unfilled } from './answers'
import { periodOf, recordingOf, upToNow, type Period } from './clock'
import * as plant from './data/charts/plant'
import * as user from './data/charts/user'
import { plantOf } from './data/plants/plants'
import { labelsOf } from './labels'
import { plantStatistics } from './plants'

/** Energy of a plant, or of all plants of the user. */
interface Recordings {
  days: { first: number; values: number[] }[]
  months: Record<number, number[]>
  years: number[][]
  total: ChartValues
  /** What the power curve shows at night. */
  night: number | null
  /** Earnings of a kWh. */
  price: number
  /** What the asked plant generates, measured by the recorded one. */
  share: number
}

const ofUser: Recordings = { ...user, night: 0, price: 0.4, share: 1 }
const ofPlant = (plantId: string): Recordings => ({
  ...plant,
  night: null,
  price: 0.36,
  share: plantOf(plantId)?.share ?? 1,
})

const cents = (value: number) => Math.round(value * 100) / 100
const scaled = (values: ChartValues, factor: number): ChartValues =>
  values.map((value) => value && cents(value * factor))

function powerOf({ days, night }: Recordings, period: Period): ChartValues {
  const { first, values } = recordingOf(days, period)
  return upToNow(
    period.labels.map((_, index) => values[index - first] ?? night),
    period,
  )
}

function energyOf({ months, years, total }: Recordings, type: number, period: Period): ChartValues {
  if (type === ChartDateType.MONTH) return upToNow(months[period.labels.length] ?? [], period)
  return upToNow(type === ChartDateType.YEAR ? recordingOf(years, period) : total, period)
}

function energyChart(recordings: Recordings, type: number, period: Period) {
  const { price, share } = recordings
  const isDay = type === ChartDateType.DAY
  const recorded = isDay ? powerOf(recordings, period) : energyOf(recordings, type, period)
  const kwh = period.reached ? cents(sum(recorded.map(Number)) * (isDay ? 1 / 6 : 1) * share) : null
  const values = scaled(recorded, share)
  return {
    kwh,
    earnings: kwh && cents(kwh * price),
    timeList: period.labels,
    powerList: isDay ? values : null,
    kwhList: isDay ? null : values,
    earningsList: isDay ? null : scaled(values, price),
  }
}

/** The running day, month and year bear the figures that the overview shows beside the chart. */
export function getChartDataByUserId({ type, dateStr }: ChartQuery, { now }: DemoMoment) {
  const period = periodOf(type, dateStr, now)
  if (!period) return noAnswer(now)
  const { kwh, earnings, ...lists } = energyChart(ofUser, type, period)
  const figures = getStatisticsDataByUserId()
  const running = {
    [ChartDateType.DAY]: [figures.dayKwh, figures.dayEarnings],
    [ChartDateType.MONTH]: [figures.monthKwh, figures.monthEarnings],
    [ChartDateType.YEAR]: [figures.yearKwh, figures.yearEarnings],
    [ChartDateType.TOTAL]: [figures.totalKwh, figures.totalEarnings],
  }[type]
  const [userKwh = null, userEarnings = null] = (period.back === 0 && running) || [kwh, earnings]
  return { userId: null, userKwh, userEarnings, ...lists, moneyUnit: 7, moneyUnitFlag: true }
}

/** All plants share the recordings; the running day and month and the lifetime bear the plant's own figures. */
export function getChartDataByPowerPlantId(
  { type, dateStr, plantId }: ChartQuery & { plantId: string },
  { now }: DemoMoment,
) {
  const period = periodOf(type, dateStr, now)
  if (!period) return noAnswer(now)
  const recordings = ofPlant(plantId)
  const { kwh, earnings, ...lists } = energyChart(recordings, type, period)
  const figures = plantStatistics(plantId)
  const running = {
    [ChartDateType.DAY]: [figures?.todayKwh, figures?.todayEarnings],
    [ChartDateType.MONTH]: [figures?.monthKwh, figures?.monthEarnings],
    // They hold none of the year: its bars give it.
    [ChartDateType.YEAR]: [kwh, earnings],
    [ChartDateType.TOTAL]: [figures?.totalKwh, figures?.totalEarnings],
  }[type]
  const [plantKwh = null, plantEarnings = null] = (period.back === 0 && running) || [kwh, earnings]
  return {
    plantId,
    plantKwh,
    plantEarnings,
    fullHour: kwh && cents(kwh / (25 * recordings.share)),
    moneyUnitName: 'CNY',
    ...lists,
    batteryPowerList: null,
    chargeKwh: null,
    dischargeKwh: null,
    moneyUnit: 7,
  }
}

const series = ['activePower', 'discharge', 'charge', 'feedNw', 'purchased']

/** Generation beside battery and grid, which the demo world leaves idle. */
async function trendCurve(recordings: Recordings, { type, dateStr }: ChartQuery, { lang, now }: DemoMoment) {
  const period = periodOf(type, dateStr, now)
  if (!period) return noAnswer(now)
  const isDay = type === ChartDateType.DAY
  const recorded = isDay ? powerOf(recordings, period) : energyOf(recordings, type, period)
  const generation = scaled(recorded, recordings.share)
  const labels = await labelsOf('charts', lang)
  return {
    id: null,
    paramListBO: {
      timeList: period.labels,
      paramListValue: series.map((paramName, index) => ({
        paramName,
        i18nName: labels[paramName] ?? '',
        paramValue: index ? generation.map((value) => (value === null ? null : 0)) : generation,
        paramUnit: isDay ? 'kW' : 'kWh',
      })),
    },
  }
}

export const getUserTrendCurve = (body: ChartQuery, moment: DemoMoment) => trendCurve(ofUser, body, moment)
export const getPlantTrendCurve = (body: ChartQuery & { plantId: string }, moment: DemoMoment) =>
  trendCurve(ofPlant(body.plantId), body, moment)

export { getDeviceParamCurve } from './device-curves'
export { getDeviceLineChart } from './device-energy'
export { getBatteryCurveParamList } from './inverters'
export { getMeterDayCurveBySn, getMeterLineChart } from './meters'

export const deviceParamTree = unfilled
