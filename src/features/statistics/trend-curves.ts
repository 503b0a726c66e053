import type { ChartContent } from '@/components/charts/chart-option'
import { commonScale, toPoints } from '@/components/charts/scale'
import { ChartDateType } from '@/core/enums'
import type { ParamCurveRecord } from '@/core/records/chart'
import { chartColors } from '@/core/theme/chart-colors'

/** Where the energy comes from and goes to, in the order of the legend. */
const colors = {
  activePower: chartColors.amber,
  discharge: chartColors.sky,
  charge: chartColors.green,
  feedNw: chartColors.blue,
  purchased: chartColors.red,
  /** Only a plant has a load. */
  load: chartColors.violet,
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
      color: colors[paramName as keyof typeof colors] ?? chartColors.periwinkle,
      kind: isDay ? 'area' : 'bar',
      values: scale.plot(lists[index]!),
      read: scale.read,
    })),
  }
}
