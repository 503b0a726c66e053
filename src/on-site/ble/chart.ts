import dayjs from 'dayjs'
import { range } from 'es-toolkit'
import { ChartDateType } from '@/core/enums'
import { DamagedFrame } from '@/on-site/errors'
import type { DeviceChart } from '@/on-site/parameters/chart'
import { hexToBuffer } from './hex'

/** `count` and `firstYear` matter for the whole life only. */
export function getDateArrays(period: ChartDateType, date: string, count = 0, firstYear = 0): string[] {
  const two = (number: number) => String(number).padStart(2, '0')
  switch (period) {
    case ChartDateType.DAY:
      return range(0, 1440, 10).map((minute) => `${two(Math.floor(minute / 60))}:${two(minute % 60)}`)
    case ChartDateType.MONTH: {
      const month = dayjs(date)
      return range(1, month.daysInMonth() + 1).map((day) => `${month.format('YYYY-M')}-${two(day)}`)
    }
    case ChartDateType.YEAR:
      return range(1, 13).map((month) => `${date.slice(0, 4)}-${two(month)}`)
    default:
      return range(firstYear, firstYear + count).map(String)
  }
}

/** The reply holds the sum, the first year, the number of values and the values, sums and values as floats. */
export function parseChartHex(hex: string, period: ChartDateType, date: string): DeviceChart {
  const view = new DataView(hexToBuffer(hex).buffer)
  const count = view.byteLength < 8 ? Number.NaN : view.getUint16(6, true)
  if (view.byteLength !== 8 + count * 4) throw new DamagedFrame('A chart is cut off')
  const timeX = getDateArrays(period, date, count, view.getUint16(4, true))
  return {
    timeX,
    // The device knows only the beginning of the current period.
    dataY: timeX.map((_, i) => (i < count ? readFloat(view, 8 + i * 4) : undefined)),
    sumValue: readFloat(view, 0),
  }
}

const readFloat = (view: DataView, at: number) => Math.round(view.getFloat32(at, true) * 100) / 100
