/*
 * Turns a time text into six numbers and those numbers into the options of picker columns. Reading
 * starts from the current time, overwrites what the text holds and ends in clamp. The options come
 * from the same ranges, so a clamped value is found among them.
 */
import dayjs from 'dayjs'

/**
 * The order matters: readTime slices date and clock by position, and clamp needs year and month
 * settled before the day.
 */
export const timeFields = ['year', 'month', 'day', 'hour', 'minute', 'second'] as const
export type TimeField = (typeof timeFields)[number]
export type TimeParts = Record<TimeField, number>

const FIRST_YEAR = 1950
const LAST_YEAR = 2099

export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Reads "YYYY-MM-DD HH:mm:ss", any beginning of it, or "HH:mm:ss"; what is missing or wrong is now. */
export function readTime(text: string | undefined, now = dayjs()): TimeParts {
  const parts = {
    year: now.year(),
    month: now.month() + 1,
    day: now.date(),
    hour: now.hour(),
    minute: now.minute(),
    second: now.second(),
  }
  // Both groups are optional: "12:30" fills hour and minute only, and an unreadable text changes
  // nothing.
  const [, date, clock] =
    /^\s*(\d{4}(?:[-/]\d{1,2}){0,2})?\s*T?\s*(\d{1,2}(?::\d{1,2}){1,2})?/.exec(text ?? '') ?? []
  const put = (fields: readonly TimeField[], numbers: string[] | undefined) =>
    numbers?.forEach((number, index) => (parts[fields[index]!] = Number(number)))
  put(timeFields.slice(0, 3), date?.split(/[-/]/))
  put(timeFields.slice(3), clock?.split(':'))
  return clamp(parts)
}

/**
 * Day 0 is the day before the next month begins: year 2024 and month 2 give 29.
 */
const lastDay = ({ year, month }: TimeParts) => new Date(year, month, 0).getDate()

const range = (field: TimeField, parts: TimeParts): [number, number] =>
  ({
    year: [Math.min(FIRST_YEAR, parts.year), Math.max(LAST_YEAR, parts.year)],
    month: [1, 12],
    day: [1, lastDay(parts)],
    hour: [0, 23],
    minute: [0, 59],
    second: [0, 59],
  })[field] as [number, number]

/** The 31st becomes the last day of a shorter month. */
export function clamp(parts: TimeParts): TimeParts {
  const result = { ...parts }
  for (const field of timeFields) {
    const [from, to] = range(field, result)
    result[field] = Math.min(Math.max(result[field], from), to)
  }
  return result
}

export const optionsOf = (field: TimeField, parts: TimeParts) => {
  const [from, to] = range(field, parts)
  return Array.from({ length: to - from + 1 }, (_, index) => ({
    text: twoDigits(from + index),
    value: from + index,
  }))
}
