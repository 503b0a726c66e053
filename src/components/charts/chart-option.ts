import type { EChartsCoreOption } from 'echarts/core'
import { chartColors } from '@/core/theme/chart-colors'

/** Null where there is no value: the curve has a gap there. */
export type Points = readonly (number | null)[]

export interface ChartCurve {
  /** Names the curve in the legend and the tooltip. */
  label: string
  color: string
  kind: 'area' | 'line' | 'bar'
  values: Points
  /** A value with its unit, for the tooltip. */
  read: (value: number) => string
  /** Drawn against the right axis. */
  onRight?: boolean
}

interface ChartAxis {
  /** The unit. */
  name: string
  /** Height of each of five steps from 0; without it the values decide. */
  step?: number
  /** Steps may be smaller than 1. */
  fine?: boolean
}

export interface ChartContent {
  /** Whole labels, one a point; `shortLabel` cuts them for the axis. */
  categories: readonly string[]
  shortLabel?: (label: string) => string
  curves: readonly ChartCurve[]
  /** Left, and right if there are two. */
  axes: readonly ChartAxis[]
  /** A label every n + 1 points. */
  interval: number | 'auto'
}

interface ChartLook {
  line: string
  text: string
  tooltip: string
  font: string
  animation: boolean
  fade: (color: string, alpha: number) => string
}

const STEPS = 5
/** Points of all curves that still move smoothly, and of one that may lie out of sight. */
const MANY = 1000
const LONG = 500

interface TooltipSize {
  contentSize: [number, number]
  viewSize: [number, number]
}

/**
 * At the upper left, unless it would lie on what the finger points at. One that would hide most of the curves stands below
 * them, over the legend: that names the same.
 */
function tooltipPlace(x: number, { contentSize, viewSize }: TooltipSize): [number, number] {
  const [width, height] = contentSize
  const right = Math.max(0, viewSize[0] - width - 12)
  if (2 * width * height > viewSize[0] * viewSize[1]) return [0, viewSize[1]]
  return [x > 45 + width ? 45 : right, 0]
}

const isPoint = (value: number | null | undefined): value is number => typeof value === 'number'

/** Without symbols a value between two gaps would be invisible. */
const withLonePoints = (values: Points) =>
  values.map((value, index) =>
    isPoint(value) && !isPoint(values[index - 1]) && !isPoint(values[index + 1])
      ? { value, symbol: 'circle' }
      : value,
  )

function drawCurve(curve: ChartCurve, index: number, { fade }: ChartLook, count: number) {
  const { kind, color, label, read } = curve
  const shared = {
    // Keeps the curve's identity while others are hidden.
    id: String(index),
    name: label,
    yAxisIndex: curve.onRight ? 1 : 0,
    itemStyle: { color },
    emphasis: { disabled: true },
    silent: true,
    tooltip: {
      valueFormatter: (value: unknown) => (typeof value === 'number' ? read(value) : '--'),
    },
  }
  if (kind === 'bar') {
    const itemStyle = { color, borderRadius: [3, 3, 0, 0] }
    return { ...shared, type: 'bar', data: curve.values, barMaxWidth: 30, itemStyle }
  }
  const stops = [
    // Many grounds over each other turn to mud.
    { offset: 0, color: fade(color, count > 4 ? 0.12 : 0.4) },
    { offset: 1, color: fade(color, 0) },
  ]
  const data = withLonePoints(curve.values)
  return {
    ...shared,
    type: 'line',
    data,
    symbol: 'none',
    // Without lone points, thousands need not be looked through for them with each move of the finger.
    showSymbol: data.some((point) => typeof point === 'object' && point !== null),
    symbolSize: 5,
    showAllSymbol: true,
    lineStyle: { color, width: 1.5 },
    smooth: kind === 'area' && 0.4,
    ...(kind === 'area' && {
      areaStyle: { color: { type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops: stops } },
    }),
  }
}

function drawAxis(axis: ChartAxis, right: boolean, curves: readonly ChartCurve[], look: ChartLook) {
  const own = curves.filter((curve) => Boolean(curve.onRight) === right)
  const isEmpty = !own.some((curve) => curve.values.some(isPoint))
  const top = axis.step ? axis.step * STEPS : isEmpty ? STEPS : null
  return {
    type: 'value',
    name: axis.name,
    nameGap: 10,
    nameTextStyle: { color: chartColors.axis, fontSize: 12, align: right ? 'right' : 'left' },
    min: top === null ? null : 0,
    max: top,
    interval: axis.step ?? null,
    splitNumber: STEPS,
    minInterval: axis.fine ? null : 1,
    alignTicks: right && !axis.step,
    axisLine: { show: true, lineStyle: { color: look.line } },
    axisTick: { show: false },
    axisLabel: { color: chartColors.axis, fontSize: 11 },
    splitLine: { show: !right, lineStyle: { type: 'dashed', color: look.line } },
  }
}

/** `shown` holds a flag for each curve. */
export function chartOption(
  { categories, shortLabel, curves, axes, interval }: ChartContent,
  shown: readonly boolean[],
  look: ChartLook,
): EChartsCoreOption {
  const visible = curves.filter((_, index) => shown[index])
  return {
    // So many points would move in jerks.
    animation: look.animation && visible.length * categories.length < MANY,
    animationDuration: 400,
    animationDurationUpdate: 250,
    textStyle: { fontFamily: look.font },
    grid: {
      left: 4,
      right: 12,
      top: 32,
      bottom: 4,
      outerBoundsMode: 'same',
      outerBoundsContain: 'axisLabel',
    },
    xAxis: {
      type: 'category',
      data: categories,
      axisPointer: { triggerEmphasis: false },
      boundaryGap: curves.some((curve) => curve.kind === 'bar'),
      axisLine: { lineStyle: { color: look.line } },
      axisTick: { show: false },
      splitLine: { show: false },
      axisLabel: {
        color: chartColors.axis,
        fontSize: 11,
        interval,
        showMinLabel: true,
        showMaxLabel: true,
        hideOverlap: true,
        formatter: shortLabel ?? null,
      },
    },
    yAxis: axes.map((axis, index) => drawAxis(axis, index > 0, visible, look)),
    series: curves
      .map((curve, index) => drawCurve(curve, index, look, visible.length))
      .filter((_, index) => shown[index]),
    dataZoom: [
      // Fingers that move up or down scroll the page.
      {
        type: 'inside',
        // Points out of sight stay in place: the curves and the tooltip go by their position.
        filterMode: categories.length > LONG ? 'empty' : 'none',
        throttle: 0,
        minValueSpan: 1,
        zoomOnMouseWheel: 'ctrl',
        preventDefaultMouseMove: false,
      },
    ],
    tooltip: {
      trigger: 'axis',
      transitionDuration: 0,
      borderWidth: 0,
      padding: [2, 5],
      backgroundColor: look.tooltip,
      textStyle: { color: look.text, fontSize: 12 },
      extraCssText: 'z-index: 2',
      // ChartPlot draws the line, or all curves would be painted again with each move of the finger.
      axisPointer: { type: 'none' },
      position: ([x]: number[], _: unknown, __: unknown, ___: unknown, size: TooltipSize) =>
        tooltipPlace(x!, size),
    },
  }
}
