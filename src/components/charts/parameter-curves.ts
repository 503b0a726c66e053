import type { ParamCurveRecord, ChartSeries } from '@/core/records/chart'
import { chartColors, curveColors } from '@/core/theme/chart-colors'
import { unitText } from '@/core/units'
import type { ChartContent } from './chart-option'
import { toPoints } from './scale'

/** Curves with the axis that each is drawn against. */
export interface ParameterChart {
  timeList?: string[] | null
  paramListValue?: (ChartSeries & { yAxisIndex?: number })[] | null
  yAxisLeftUnit?: string
  /** Empty when all curves share the left axis. */
  yAxisRightUnit?: string
}

/** Colour of the curve at a position. */
export const curveColor = (index: number, international: boolean): string =>
  international && index % curveColors.length === 0
    ? chartColors.periwinkle
    : curveColors[index % curveColors.length]!

/** Curves in the unit of the first one stand against the left axis, all others against the right one. */
export function assignAxes(curves: ParamCurveRecord['paramListBO']): ParameterChart {
  const all = curves.paramListValue ?? []
  const left = all[0]?.paramUnit ?? ''
  const others = all.filter((curve) => (curve.paramUnit ?? '') !== left)
  return {
    ...curves,
    paramListValue: all.map((curve) => ({ ...curve, yAxisIndex: others.includes(curve) ? 1 : 0 })),
    yAxisLeftUnit: left,
    yAxisRightUnit: others.at(-1)?.paramUnit ?? '',
  }
}

export function parameterCurves(
  chart: ParameterChart,
  interval: number,
  international: boolean,
): ChartContent {
  const { timeList, paramListValue, yAxisLeftUnit, yAxisRightUnit } = chart
  return {
    categories: timeList ?? [],
    interval,
    curves: (paramListValue ?? []).map((curve, index) => ({
      label: curve.paramName,
      color: curveColor(index, international),
      kind: 'area',
      values: toPoints(curve.paramValue),
      read: (value) => `${value} ${unitText(curve.paramUnit)}`.trim(),
      onRight: Boolean(yAxisRightUnit) && curve.yAxisIndex === 1,
    })),
    axes: [{ name: unitText(yAxisLeftUnit) }, ...(yAxisRightUnit ? [{ name: yAxisRightUnit }] : [])],
  }
}
