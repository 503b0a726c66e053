/*
 * Works out what a grid meter shows from the energy flows of its plant: counters, present values
 * of the phases, the day's register curve and bars for longer periods. The handlers pass the
 * plant's source to the energy functions and read purchase as forward and feed-in as reverse. A
 * device that is no meter gets a refusal, an empty list or null, depending on the handler.
 */
import dayjs from 'dayjs'
import { ChartDateType, DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ChartQuery, MeterEnergyBarRecord, ParamCurveRecord } from '@/core/records/chart'
import type { MeterKwhDetail, RealTimeDataRow } from '@/core/records/device-values'
import { noAnswer } from './answers'
import { periodOf, presentOf, upToNow } from './clock'
import type { DemoDevice } from './data/devices/devices'
import { plantOf } from './data/plants/plants'
import { deviceOf } from './device-records'
import { cents, energyOfDay, powerAt, type Flows } from './energy'
import { energyBefore, energyChart, figuresOf } from './energy-chart'
import { labelsOf } from './labels'
import { plantSource } from './plant-records'
import { decimalsOf, gridAt, phases } from './readings'
import { SLOTS } from './sun'

interface OfMeter {
  sn: string
}

const meterOf = (sn: string) => {
  const device = deviceOf(sn)
  return device?.productTypeCode === DeviceType.AMMETER ? device : undefined
}

/** A meter stands where its plant meets the grid: forward is what the plant draws, reverse what it feeds in. */
export const meteredSource = ({ powerPlantId }: DemoDevice) => plantSource(plantOf(powerPlantId)!)

const kwh = (value: number) => value.toFixed(2)

export function getMeterKwhDetailBySn({ sn }: OfMeter, { now }: DemoMoment) {
  const meter = meterOf(sn)
  if (!meter) return noAnswer(now)
  // One set of figures feeds both directions, and its total fills two fields in each.
  const { today, month, year, total } = figuresOf([meteredSource(meter)], now)
  const detail: MeterKwhDetail = {
    sn,
    status: meter.deviceStatus,
    forwardActiveEnergy: kwh(total.purchase),
    todayForwardKwh: kwh(today.purchase),
    monthForwardKwh: kwh(month.purchase),
    yearForwardKwh: kwh(year.purchase),
    totalForwardKwh: kwh(total.purchase),
    reverseActiveEnergy: kwh(total.feedIn),
    todayReverseKwh: kwh(today.feedIn),
    monthReverseKwh: kwh(month.feedIn),
    yearReverseKwh: kwh(year.feedIn),
    totalReverseKwh: kwh(total.feedIn),
  }
  return detail
}

/** Empty for what is no meter. */
export async function realTimeData({ sn }: OfMeter, { lang, now }: DemoMoment): Promise<RealTimeDataRow[]> {
  const meter = meterOf(sn)
  if (!meter) return []
  const { date, slot } = presentOf(now)
  const { feedIn, purchase } = powerAt(meteredSource(meter), date, slot)
  // Signed, and positive when drawing: 3 kW fed in with none bought give -3, shown as -1.00 on
  // each of three phases.
  const power = purchase - feedIn
  const grid = gridAt(date, slot, power)
  const labels = await labelsOf('params', lang)
  const row = (label: string, values: number[], decimals = 2): RealTimeDataRow => ({
    key: labels[label] ?? '',
    valList: values.map((value) => value.toFixed(decimals)),
  })
  const ofPhases = (key: (phase: string) => string) => phases.map((phase) => grid[key(phase)] ?? 0)
  return [
    row(
      'voltageCurves',
      ofPhases((phase) => `${phase.toLowerCase()}PhaseVol`),
      decimalsOf('aPhaseVol'),
    ),
    row(
      'currentCurves',
      ofPhases((phase) => `grid${phase}PhaseCurrentI${phase.toLowerCase()}`),
    ),
    row(
      'powerCurves',
      phases.map(() => power / 3),
    ),
    row('frequencyCurves', [grid.gridFrequency ?? 0]),
  ]
}

/** The register's readings, every five minutes. */
export async function getMeterDayCurveBySn(
  { sn, dateStr }: OfMeter & { dateStr: string },
  { lang, now }: DemoMoment,
) {
  const period = periodOf(ChartDateType.DAY, dateStr, now, 5)
  const meter = meterOf(sn)
  if (!meter || !period) return noAnswer(now)
  // A day still to come is answered with null, not with a refusal.
  if (period.back < 0) return null
  const labels = await labelsOf('meters', lang)
  const source = meteredSource(meter)
  const date = dayjs(dateStr).format('YYYY-MM-DD')
  // The register runs on from day to day, so the curve starts from what had been counted before
  // this date.
  const before = energyBefore(source, date)
  // Energy of the day after 0, 1 and so on up to `SLOTS` slots. The one entry more than there are
  // slots is there because rounding up below may reach it.
  const readings = Array.from({ length: SLOTS + 1 }, (_, slots) => energyOfDay(source, date, slots))
  const series = (direction: string, flow: keyof Flows) => ({
    paramName: labels[direction] ?? '',
    paramValue: upToNow(
      period.labels.map((_, index) => {
        // Points come every five minutes, slots every ten: an even index hits a reading, an odd
        // one takes the middle of its neighbours. Index 7 averages readings 3 and 4; with 2 and 3
        // kWh there and 100 before the day, it gives 102.5.
        const [from, to] = [readings[Math.floor(index / 2)]!, readings[Math.ceil(index / 2)]!]
        return cents(before[flow] + (from[flow] + to[flow]) / 2)
      }),
      period,
    ),
    paramUnit: 'kWh',
  })
  // The day's own energy, without what came before: the whole day if it is past, else up to the
  // present slot.
  const counted = readings[period.back ? SLOTS : presentOf(now).slot]!
  const curve: ParamCurveRecord = {
    sn,
    paramListBO: {
      timeList: period.labels,
      paramListValue: [series('forward', 'purchase'), series('reverse', 'feedIn')],
    },
    forwardActiveEnergy: kwh(counted.purchase),
    reverseActiveEnergy: kwh(counted.feedIn),
  }
  return curve
}

/** Without bars for a day, which has a curve. */
export function getMeterLineChart({ sn, type, dateStr }: OfMeter & ChartQuery, { now }: DemoMoment) {
  const meter = meterOf(sn)
  // Stops at the first condition that fails, so a query for a day does not reach `energyChart`.
  const chart = meter && type !== ChartDateType.DAY && energyChart([meteredSource(meter)], type, dateStr, now)
  if (!chart || !chart.total) return null
  // Entries without flows pass through unchanged, which keeps the later ones at their index.
  const list = (flow: keyof Flows) => chart.values.map((flows) => flows && flows[flow])
  const bars: MeterEnergyBarRecord = {
    timeList: chart.period.labels,
    forwardActiveKwhList: list('purchase'),
    reverseActiveKwhList: list('feedIn'),
    forwardActiveKwh: chart.total.purchase,
    reverseActiveKwh: chart.total.feedIn,
  }
  return bars
}
