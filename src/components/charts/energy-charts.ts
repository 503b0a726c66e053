import { ChartDateType, periodNames } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import type { ChartValues } from '@/core/records/chart'
import { chartColors } from '@/core/theme/chart-colors'
import { unitText } from '@/core/units'
import type { ChartContent, ChartCurve, Points } from './chart-option'
import { commonScale, toPoints } from './scale'

type Values = ChartValues | null

/** Power or energy over a period, as the replies for users, plants and devices and the devices on site give it. */
export interface EnergyChartDetails {
  timeList?: string[] | null
  /** Power in kW. */
  powerList?: Values
  batteryPowerList?: Values
  powerGridList?: Values
  loadPowerList?: Values
  /** Energy in kWh. */
  kwhList?: Values
  earningsList?: Values
  /** The currency of the earnings. */
  moneyUnitName?: string | null
  /** Lists for plants with a battery, sums for devices. */
  chargeKwh?: Values | number | string
  dischargeKwh?: Values | number | string
  chargeKwhList?: Values
  dischargeKwhList?: Values
  purchaseKwhList?: Values
  feedKwhList?: Values
  loadKwhList?: Values
  /** What a meter counted in each direction. */
  forwardActiveKwhList?: Values
  reverseActiveKwhList?: Values
  productModelCode?: string | null
}

type Row = [label: keyof typeof labels, values: unknown, color: string]

const labels = {
  generation: 'solvane.app.component.brokenline.GeneratingCapacity',
  charged: 'solvane.app.component.brokenline.chargingCapacity',
  earnings: 'solvane.app.component.brokenline.profit',
  charge: 'solvane.app.component.brokenline.batteryCharging',
  discharge: 'solvane.app.component.brokenline.batteryDischarge',
  bought: 'solvane.app.component.brokenline.purchaseKwh',
  load: 'solvane.app.component.brokenline.loadKwh',
  fed: 'solvane.app.component.brokenline.feedKwh',
  pvPower: 'solvane.app.component.brokenline.photovoltaicPower',
  batteryPower: 'solvane.app.component.brokenline.batteryPower',
  gridPower: 'solvane.app.component.brokenline.powerGrid',
  loadPower: 'solvane.app.component.brokenline.loadPower',
}
const isBattery = (details: EnergyChartDetails) => details.productModelCode === 'EMS_PCS'
const listOf = (values: unknown): Points => toPoints(Array.isArray(values) ? values : [])

function drawTogether(rows: Row[], base: 'kW' | 'kWh', kind: ChartCurve['kind']) {
  const lists = rows.map(([, values]) => listOf(values))
  const scale = commonScale(lists, base)
  const curves = rows.map(([label, , color], index): ChartCurve => {
    return { label: t(labels[label]), color, kind, values: scale.plot(lists[index]!), read: scale.read }
  })
  return { curves, unit: scale.unit }
}

/** The power of a day; for a plant with a battery also where it went. */
export function powerCurves(details: EnergyChartDetails, storage: boolean): ChartContent {
  const rows: Row[] = [
    [isBattery(details) ? 'batteryPower' : 'pvPower', details.powerList, chartColors.amber],
  ]
  if (storage) {
    rows.push(
      ['batteryPower', details.batteryPowerList, chartColors.green],
      ['gridPower', details.powerGridList, chartColors.blue],
      ['loadPower', details.loadPowerList, chartColors.red],
    )
  }
  const { curves, unit } = drawTogether(rows, 'kW', 'area')
  return { categories: details.timeList ?? [], curves, axes: [{ name: unit }], interval: 23 }
}

/** The tooltip keeps the whole date. */
const columnLabels = (details: EnergyChartDetails, period: ChartDateType) => ({
  categories: details.timeList ?? [],
  shortLabel: period === ChartDateType.TOTAL ? undefined : (label: string) => label.slice(-2),
  interval: 'auto' as const,
})

/** Five steps with some air above the highest value. */
export const axisStep = (values: Points): number =>
  Math.ceil(Math.floor(1.2 * Math.max(0, ...values.map(Number))) / 5) || 1

const earningsOf = (details: EnergyChartDetails) => listOf(details.earningsList)

/** Energy as columns and what it earned as a line. */
export function energyWithEarnings(
  details: EnergyChartDetails,
  period: ChartDateType,
  moneyUnit: string,
): ChartContent {
  const { curves, unit } = drawTogether([['generation', details.kwhList, chartColors.amber]], 'kWh', 'bar')
  const money = commonScale([earningsOf(details)], 'rest', moneyUnit)
  const earnings = money.plot(earningsOf(details))
  return {
    ...columnLabels(details, period),
    curves: [
      ...curves,
      {
        label: t(labels.earnings),
        color: chartColors.sand,
        kind: 'line',
        values: earnings,
        read: money.read,
        onRight: true,
      },
    ],
    axes: [
      { name: unit, step: axisStep(curves[0]!.values) },
      // At negative prices a plant pays: the axis goes below zero with the line.
      {
        name: money.unit,
        step: earnings.some((value) => value && value < 0) ? undefined : axisStep(earnings),
      },
    ],
  }
}

/** What energy earned, as columns. */
export function earningsColumns(
  details: EnergyChartDetails,
  period: ChartDateType,
  moneyUnit: string,
): ChartContent {
  const money = commonScale([earningsOf(details)], 'rest', moneyUnit)
  return {
    ...columnLabels(details, period),
    curves: [
      {
        label: t(labels.earnings),
        color: chartColors.amber,
        kind: 'bar',
        values: money.plot(earningsOf(details)),
        read: money.read,
      },
    ],
    axes: [{ name: money.unit, fine: true }],
  }
}

interface ColumnOptions {
  period: ChartDateType
  /** The plant has a battery. */
  storage: boolean
  /** The device is a hybrid inverter. */
  hybrid: boolean
  moneyUnit: string
}

export function energyColumns(details: EnergyChartDetails, options: ColumnOptions): ChartContent {
  const { period, storage, hybrid, moneyUnit } = options
  const charge = storage ? details.chargeKwh : details.chargeKwhList
  const discharge = storage ? details.dischargeKwh : details.dischargeKwhList
  const rows: Row[] = [[isBattery(details) ? 'charged' : 'generation', details.kwhList, chartColors.amber]]
  if (hybrid) {
    rows.push(['charge', charge, chartColors.green], ['discharge', discharge, chartColors.sky])
  }
  if (storage) {
    rows.push(
      ['charge', charge, chartColors.leaf],
      ['discharge', discharge, chartColors.fir],
      ['bought', details.purchaseKwhList, chartColors.green],
      ['load', details.loadKwhList, chartColors.red],
      ['fed', details.feedKwhList, chartColors.blue],
    )
  }
  const { curves, unit } = drawTogether(rows, 'kWh', 'bar')
  const content = { ...columnLabels(details, period), curves, axes: [{ name: unit, fine: true }] }
  if (!storage || period === ChartDateType.MONTH) return content

  // Money has an axis of its own: a thousand euros are not a thousand kilowatt-hours.
  const money = commonScale([earningsOf(details)], 'rest', moneyUnit)
  content.axes.push({ name: money.unit, fine: true })
  content.curves.splice(hybrid ? 3 : 1, 0, {
    label: t(labels.earnings),
    color: chartColors.sand,
    kind: 'bar',
    values: money.plot(earningsOf(details)),
    read: money.read,
    onRight: true,
  })
  return content
}

/** What a meter's two directions are called over a period. */
export function meterTitles(period: ChartDateType) {
  const word = periodNames[period]
  return {
    forward: `solvane.app.ammeterDetails.${word}ForwardActiveEnergy`,
    reverse: `solvane.app.ammeterDetails.${word}ReverseActiveEnergy`,
  }
}

/** In kWh as the meter counts, so that they can be compared with its own display. */
export function meterColumns(details: EnergyChartDetails, period: ChartDateType): ChartContent {
  const { forward, reverse } = meterTitles(period)
  const unit = unitText('kWh')
  const column = (title: string, color: string, values: Values | undefined): ChartCurve => ({
    label: t(title),
    color,
    kind: 'bar',
    values: listOf(values),
    read: (value) => `${value.toFixed(2)} ${unit}`,
  })
  return {
    ...columnLabels(details, period),
    curves: [
      column(forward, chartColors.amber, details.forwardActiveKwhList),
      column(reverse, chartColors.mint, details.reverseActiveKwhList),
    ],
    axes: [{ name: unit, fine: true }],
  }
}
