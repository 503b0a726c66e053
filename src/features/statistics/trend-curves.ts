import type { ChartContent } from '@/components/charts/chart-option'
import { commonScale, toPoints } from '@/components/charts/scale'
import { ChartDateType } from '@/core/enums'
import type { ParamCurveRecord } from '@/core/records/chart'

/** Where the energy comes from and goes to, in the order of the legend. */
const colors = {
  activePower: '#FFB848',
  discharge: '#6DD5FA',
  charge: '#31CD5F',
  feedNw: '#1890FF',
  purchased: '#EE6666',
  /** Only a plant has it. */
  load: '#9A60B4',
}
export const plantTrendKeys = Object.keys(colors)
export const trendKeys = plantTrendKeys.filter((key) => key !== 'load')

/** Power over a day as an area, energy over a longer time as columns; the axis is made for the curves that are shown. */
export function trendCurves(
  record: ParamCurveRecord | undefined,
  period: ChartDateType,
  shown: readonly boolean[],
): ChartContent {
  const { timeList, paramListValue } = record?.paramListBO ?? {}
  const series = paramListValue ?? []
  const isDay = period === ChartDateType.DAY
  const lists = series.map(({ paramValue }) => toPoints(paramValue))
  const scale = commonScale(
    lists.filter((_, index) => shown[index]),
    isDay ? 'kW' : 'kWh',
  )
  return {
    categories: timeList ?? [],
    // The tooltip keeps the whole date.
    shortLabel: isDay || period === ChartDateType.TOTAL ? undefined : (label) => label.slice(-2),
    interval: isDay ? 23 : 'auto',
    axes: [{ name: scale.unit, fine: true }],
    curves: series.map(({ paramName, i18nName }, index) => ({
      label: i18nName || paramName,
      color: colors[paramName as keyof typeof colors] ?? '#648EEF',
      kind: isDay ? 'area' : 'bar',
      values: scale.plot(lists[index]!),
      read: scale.read,
    })),
  }
}
