import { range } from 'es-toolkit'
import type { ChartContent } from '@/components/charts/chart-option'
import { colon } from '@/core/locale/i18n'
import { inChinese } from '@/core/locale/locale-store'
import { unitConverter } from '@/core/units'

export type Values = readonly (number | null)[]

/** A period's values under its name. */
interface ReportSeries {
  values?: Values
  name?: string
}

export const seriesColors = ['#1890ff', '#91cb74']

const digits = (value: number) => String(Math.round(value)).length

/** A unit between the smallest and the largest value; none when there is nothing to show. */
export function chooseScale(
  values: Values = [],
  kind: string,
): { divisor: number; unit: string } | undefined {
  const known = values.map(Number).filter(Boolean)
  if (!known.length) return undefined
  const shortest = digits(Math.min(...known))
  const longest = digits(Math.max(...known))
  const reference = 10 ** (Math.floor((longest - shortest) / 2) + shortest)
  const { num, company } = unitConverter.getDataConver(reference, kind, inChinese())
  return { divisor: reference / Number(num), unit: company }
}

const round = (value: number) => Math.round(value * 10000) / 10000

interface ChartOptions {
  draw: 'bar' | 'line'
  /** Kind of unit: "kWh", "rest" for money, "h". */
  kind: string
  /** What the axis counts. */
  title: string
  /** Follows the scaled unit. */
  currency?: string
  /** Points on the x axis; else as many as the current period has. */
  points?: number
}

/** A chart of the current period beside another; undefined while the current one has nothing to show. */
export function compareSeries(
  current: ReportSeries | undefined,
  other: ReportSeries | undefined,
  { draw, kind, title, currency = '', points = current?.values?.length ?? 0 }: ChartOptions,
): ChartContent | undefined {
  const scale = chooseScale(current?.values, kind)
  if (!scale) return undefined
  const { divisor } = scale
  const named = (company: string) => [company, currency].filter(Boolean).join(inChinese() ? '' : ' ')
  const unit = named(scale.unit)
  return {
    categories: range(1, points + 1).map(String),
    curves: [current, other]
      .filter((series) => series !== undefined)
      .map((series, index) => ({
        label: series.name ?? '',
        color: seriesColors[index]!,
        kind: draw,
        values: (series.values ?? []).map((value) => (value ? round(value / divisor) : 0)),
        // As the headline above the chart writes it.
        read: (value) => {
          const { num, company } = unitConverter.getDataConver(value * divisor, kind, inChinese())
          return `${num} ${named(company)}`.trim()
        },
      })),
    axes: [{ name: `${title}${colon()}${unit}`, fine: true }],
    // A month shows every fifth day, which ends at the 31st.
    interval: points > 12 ? 4 : 0,
  }
}

/** End of the ranking's axis: the next ten above the largest value. */
export function rankingEnd(values: readonly number[]): number {
  const most = Math.max(0, ...values)
  return most < 10 ? 10 : Math.floor(most / 10) * 10 + 10
}
