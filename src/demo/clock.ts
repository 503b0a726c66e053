import dayjs, { type ManipulateType } from 'dayjs'
import { ChartDateType } from '@/core/enums'

/** The asked day, month, year or lifetime of a chart, seen from the present moment. */
export interface Period {
  /** A label a point: "HH:mm", "YYYY-MM-DD", "YYYY-MM" or "YYYY". */
  labels: string[]
  /** How many days, months or years ago it was: 0 is still running, below 0 is yet to come. */
  back: number
  /** How many of the labels the present moment has reached. */
  reached: number
}

const units: Record<number, ManipulateType> = {
  [ChartDateType.DAY]: 'day',
  [ChartDateType.MONTH]: 'month',
  [ChartDateType.YEAR]: 'year',
}

const two = (value: number) => String(value).padStart(2, '0')

const listed = (prefix: string, count: number) =>
  Array.from({ length: count }, (_, index) => `${prefix}-${two(index + 1)}`)

export const monthsOf = (year: string): string[] => listed(year, 12)
export const datesOf = (month: string): string[] => listed(month, dayjs(month).daysInMonth())

/** "00:00" to "24:00", both included. */
export const dayLabels = (minutes = 10): string[] =>
  Array.from({ length: 1440 / minutes + 1 }, (_, index) => {
    const minute = index * minutes
    return `${two(Math.floor(minute / 60))}:${two(minute % 60)}`
  })

/** The first of the demo plants was connected. */
const FIRST_YEAR = 2022

/** Undefined when the date can't be read. The lifetime needs none: it is the last five years, or more since the first. */
export function periodOf(type: number, dateStr: string, now: Date, minutes = 10): Period | undefined {
  const today = dayjs(now)
  if (type === ChartDateType.TOTAL) {
    const first = Math.min(today.year() - 4, FIRST_YEAR)
    const labels = Array.from({ length: today.year() - first + 1 }, (_, index) => String(first + index))
    return { labels, back: 0, reached: labels.length }
  }
  const unit = units[type]
  const start = dayjs(dateStr)
  if (!unit || !start.isValid()) return undefined

  const [labels, present] = {
    day: () => [dayLabels(minutes), Math.floor((today.hour() * 60 + today.minute()) / minutes) + 1] as const,
    month: () => [datesOf(start.format('YYYY-MM')), today.date()] as const,
    year: () => [monthsOf(start.format('YYYY')), today.month() + 1] as const,
  }[unit as 'day' | 'month' | 'year']()
  const back = today.startOf(unit).diff(start.startOf(unit), unit)
  return { labels, back, reached: back > 0 ? labels.length : back < 0 ? 0 : present }
}

/** One value a label; null where there is none, and for all that is yet to come. */
export const upToNow = (values: readonly (number | null)[], { labels, reached }: Period): (number | null)[] =>
  labels.map((_, index) => (index < reached ? (values[index] ?? null) : null))

export interface Present {
  date: string
  /** Ten-minute slots since midnight. */
  slot: number
}

export function presentOf(now: Date): Present {
  const time = dayjs(now)
  return { date: time.format('YYYY-MM-DD'), slot: time.hour() * 6 + Math.floor(time.minute() / 10) }
}

export const PLANT_ZONE = '+08:00'

/** The plants' clocks show the phone's hour, wherever it is: or it would be night there while the visitor looks at noon. */
export const plantTime = (now: Date): number =>
  Date.parse(dayjs(now).format(`YYYY-MM-DDTHH:mm:ss[${PLANT_ZONE}]`))

export const formatCurrentTime = (now: Date): string => dayjs(now).format('YYYY-MM-DD HH:mm:ss')
