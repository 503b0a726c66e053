import dayjs from 'dayjs'
import { ChartDateType } from '@/core/enums'

/** A device's energy over a period: power by the moment for a day, energy for the others. */
export interface DeviceChart {
  timeX: string[]
  dataY: (number | undefined)[]
  /** kWh of the whole period. */
  sumValue?: number
}

/**
 * What the device answered as it is drawn. `date` as "YYYY-MM-DD", "YYYY-MM" or "YYYY"; empty for the whole life.
 * The future has no values.
 */
export function chartToDraw(chart: DeviceChart, period: ChartDateType, date: string): DeviceChart {
  const { timeX, dataY, sumValue } = chart
  if (date && dayjs(date).isAfter(dayjs())) return { timeX, dataY: [], sumValue }
  if (period === ChartDateType.DAY) {
    // A device may know only the beginning of today.
    const values = [...timeX.map((_, i) => dataY[i]), undefined]
    fillDayChartData(date, values)
    return { timeX: [...timeX, '24:00'], dataY: values, sumValue }
  }
  if (period !== ChartDateType.TOTAL) return chart
  const first = dataY.findIndex((value) => Number(value ?? 0) !== 0)
  if (first < 0) return chart
  // A device whose clock lags behind has not begun the year.
  const thisYear = timeX.findIndex((label) => Number(label) === dayjs().year())
  const end = thisYear < 0 ? undefined : thisYear + 1
  return { timeX: timeX.slice(first, end), dataY: dataY.slice(first, end), sumValue }
}

/** Takes off what a chart of today shows beyond now. */
export function fillDayChartData(date: string, dataY: unknown[]): void {
  const now = dayjs()
  if (date !== now.format('YYYY-MM-DD')) return
  const passed = (now.hour() * 60 + now.minute()) / 1440
  dataY.fill(undefined, Math.floor(passed * (dataY.length - 1)) + 1)
}
