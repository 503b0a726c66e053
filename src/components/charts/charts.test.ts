// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { ref } from 'vue'
import { ChartDateType } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { chartOption, type ChartContent } from './chart-option'
import { axisStep, energyColumns, energyWithEarnings, powerCurves } from './energy-charts'
import { useLegend } from './legend'
import { assignAxes, parameterCurves } from './parameter-curves'

// A new store for each test, because some tests switch the language to zh_CN and the next one
// would otherwise start with it.
beforeEach(() => {
  setActivePinia(createPinia())
  useLocaleStore().lang = 'en_US'
})

/**
 * Keeps the last part of a dotted label, so that the expected lists stay short.
 */
const names = (content: ChartContent) => content.curves.map(({ label }) => label.split('.').at(-1))
const look = { line: '', text: '', tooltip: '', font: '', animation: false, fade: (color: string) => color }
interface Drawn {
  series: { id: string; data: unknown[] }[]
  yAxis: { min: unknown; max: unknown }[]
}
/**
 * Shows all curves unless flags are given. The cast opens up the parts of the option that the
 * tests look into.
 */
const draw = (content: ChartContent, shown = content.curves.map(() => true)) =>
  chartOption(content, shown, look) as unknown as Drawn

// 12,000 kW puts the shared axis in MW, so 3.25 kW is plotted as 0.00325.
test('curves that share an axis share its unit; small values keep their digits', () => {
  const day = { timeList: ['00:00', '00:10'], powerList: [null, 12_000], batteryPowerList: [3.25, -1500] }
  const { curves, axes } = powerCurves(day, true)
  expect(axes).toEqual([{ name: 'MW' }])
  expect(curves.slice(0, 2).map(({ values }) => values)).toEqual([
    [null, 12],
    [0.00325, -1.5],
  ])
  // read takes a value as plotted, here in MW, and picks the unit for the text by itself: 0.00325
  // becomes 3.25 kW again.
  expect([0.00325, -1.5, 12].map(curves[1]!.read)).toEqual(['3.25 kW', '-1.50 MW', '12.00 MW'])
  useLocaleStore().lang = 'zh_CN'
  expect(powerCurves(day, true).axes).toEqual([{ name: 'kW' }])
})

// The first axis stays in kW although 5027.23 reads as 5.03 MW. In the second chart 4,972,457 kWh
// are plotted as 4972.457 MWh, which reads as 4.97 GWh.
test('a value reads as the headline writes it, whatever the axis is in', () => {
  const [power] = powerCurves({ powerList: [5027.23] }, false).curves
  expect([5027.23, 0, -1500].map(power!.read)).toEqual(['5.03 MW', '0 kW', '-1.50 MW'])
  const { axes, curves } = energyWithEarnings({ kwhList: [4_972_457] }, ChartDateType.TOTAL, '')
  expect([axes[0]!.name, curves[0]!.read(4972.457)]).toEqual(['MWh', '4.97 GWh'])
})

// The product code changes the label of the first curve, whose values still come from powerList.
// Curves are listed even when the reply has no values for them.
test('a converter names its curve after the battery', () => {
  expect(names(powerCurves({ productModelCode: 'EMS_PCS' }, false))).toEqual(['batteryPower'])
  expect(names(powerCurves({}, true))).toEqual([
    'photovoltaicPower',
    'batteryPower',
    'powerGrid',
    'loadPower',
  ])
})

// The step is a fifth of 1.2 times the highest value, rounded down before the division and up
// after it: 187.5 gives 225 and then 45, while 5 gives 6, then 1.2 and so 2. Where that comes to
// 0, as for an empty list or 0.8, the step is 1.
test.each([
  [[], 1],
  [[null, 0], 1],
  [[0.8], 1],
  [[0.9], 1],
  [[5], 2],
  [[187.5, null], 45],
])('the axis over %j has steps of %d and room for all', (values, step) => {
  expect(axisStep(values)).toBe(step)
  // Number turns null into 0, and the leading 0 covers the empty list.
  expect(5 * step).toBeGreaterThanOrEqual(Math.max(0, ...values.map(Number)))
})

// 120 kWh give 144 and a step of 28.8, rounded up to 29. The 25,000 are plotted as 25 thousands,
// which give 30 and a step of 6.
test('earnings have an axis in their own currency', () => {
  const month = { timeList: ['2024-05-01'], kwhList: [120], earningsList: [25_000] }
  const { axes, curves, shortLabel } = energyWithEarnings(month, ChartDateType.MONTH, 'EUR')
  expect(axes).toEqual([
    { name: 'kWh', step: 29 },
    { name: 'K EUR', step: 6 },
  ])
  expect(curves[1]!.read(25)).toBe('25.00 K EUR')
  expect(shortLabel!('2024-05-01')).toBe('01')
  expect(energyWithEarnings(month, ChartDateType.TOTAL, '').shortLabel).toBeUndefined()
  // A negative value leaves the money axis without a step. Its minimum is then null and ECharts
  // fits the axis to the values, where a fixed 0 would cut the line off.
  const loss = energyWithEarnings({ ...month, earningsList: [-4] }, ChartDateType.MONTH, '')
  expect(draw(loss).yAxis[1]!.min).toBeNull()
})

// Earnings come second, right after generation, and bring the second axis with them. The default
// period is a month, for which they are left out, so the last case asks for a year.
test.each([
  [{}, ['GeneratingCapacity']],
  [{ hybrid: true }, ['GeneratingCapacity', 'batteryCharging', 'batteryDischarge']],
  [
    { storage: true },
    ['GeneratingCapacity', 'batteryCharging', 'batteryDischarge', 'purchaseKwh', 'loadKwh', 'feedKwh'],
  ],
  [
    { storage: true, period: ChartDateType.YEAR },
    [
      'GeneratingCapacity',
      'profit',
      'batteryCharging',
      'batteryDischarge',
      'purchaseKwh',
      'loadKwh',
      'feedKwh',
    ],
  ],
])('columns of %j', (options, expected) => {
  const settled = { period: ChartDateType.MONTH, hybrid: false, storage: false, moneyUnit: 'EUR', ...options }
  // chargeKwh is a list for plants but can be a plain sum for devices. One value in each list is
  // enough here, since the names and axes do not depend on the values.
  const content = energyColumns({ kwhList: [1], chargeKwh: [2], chargeKwhList: [3] }, settled)
  expect(names(content)).toEqual(expected)
  expect(content.axes).toHaveLength(expected.includes('profit') ? 2 : 1)
})

test('curves of other units than the first go to the right axis', () => {
  const curve = (paramName: string, paramUnit: string) => ({ paramName, paramUnit, paramValue: [1.5, null] })
  const timeList = ['00:00', '00:05']
  // With one unit throughout, the right unit is empty and no second axis is made.
  const one = assignAxes({ timeList, paramListValue: [curve('a', 'kWh'), curve('b', 'kWh')] })
  expect(one.yAxisRightUnit).toBe('')
  useLocaleStore().lang = 'zh_CN'
  expect(parameterCurves(one, 23, false).axes).toEqual([{ name: '度' }])

  // Both A and ℃ differ from the first unit, V, so they share the right axis, which is named after
  // the last of them. The tooltip still gives each curve's own unit.
  const three = assignAxes({ timeList, paramListValue: [curve('a', 'V'), curve('b', 'A'), curve('c', '℃')] })
  const content = parameterCurves(three, 23, true)
  expect(content.curves.map(({ onRight }) => onRight)).toEqual([false, true, true])
  expect(content.axes).toEqual([{ name: 'V' }, { name: '℃' }])
  expect(content.curves[1]!.read(1.5)).toBe('1.5 A')
})

// The 5 has null on both sides, so no line could reach it and it becomes an object with a symbol.
// With its curve hidden, the axis has no values to go by and runs from 0 to 5.
test('gaps stay gaps, a lone value gets a point, an axis without values still has a height', () => {
  const content = powerCurves({ timeList: ['a', 'b', 'c', 'd'], powerList: [null, 5, null, null] }, false)
  expect(draw(content).series[0]!.data).toEqual([null, { value: 5, symbol: 'circle' }, null, null])
  expect(draw(content).yAxis[0]).toMatchObject({ min: null, max: null })
  expect(draw(content, [false])).toMatchObject({ series: [], yAxis: [{ min: 0, max: 5 }] })
})

// Two flags for three curves: the third counts as shown. A toggle reports the whole list, filled
// up to the number of curves, so the host can hand it back as it is.
test('a legend keeps what its host remembers, by position', () => {
  const told: boolean[][] = []
  const props = { legendStatus: [true, false], legendClick: true }
  const count = ref(3)
  const { shown, toggle } = useLegend(
    props,
    () => count.value,
    (status) => told.push(status),
  )
  expect(shown.value).toEqual([true, false, true])
  toggle(2)
  expect(told).toEqual([[true, false, false]])
  // legendClick is read at each toggle, so switching it off takes effect at once and the flags
  // stay as they were.
  props.legendClick = false
  toggle(0)
  expect(shown.value).toEqual([true, false, false])
})
