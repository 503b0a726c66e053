/*
 * Holds the month in view and the chosen day or range in one reactive state, and derives the list
 * of days from that state and the options. A tap on a day goes through choose and a change of
 * month through turn; both write to the state, from which days is then worked out again. init runs
 * once at creation and can be called again to put the month and the range back to their defaults.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { computed, reactive, toRefs } from 'vue'

interface CalendarOptions {
  mode: 'date' | 'range'
  minYear: number
  maxYear: number
  /** "YYYY-MM-DD", with or without leading zeros; a missing month or day is the first. */
  minDate: string
  /** Today when empty. */
  maxDate: string
  defaultStartDate: string
  defaultEndDate: string
  isActiveCurrent: boolean
}

export interface CalendarDay {
  date: Dayjs
  disabled: boolean
  /** The chosen date, or an end of the range. */
  chosen: boolean
  inRange: boolean
  start: boolean
  end: boolean
}

function readDate(text: string): Dayjs | undefined {
  // "2024-5" splits into 2024 and 5 with no day, which gives 1 May 2024 at local midnight. Date
  // counts months from 0, hence the minus one.
  const [year, month, day] = text.split(/\D+/).map(Number)
  if (!text.trim()) return undefined
  return dayjs(new Date(year || 1920, (month || 1) - 1, day || 1))
}

/** A month of days, of which one date or a range can be chosen. */
export function useCalendar(options: CalendarOptions) {
  const today = () => dayjs().startOf('day')
  const state = reactive({
    month: today().startOf('month'),
    date: undefined as Dayjs | undefined,
    start: undefined as Dayjs | undefined,
    end: undefined as Dayjs | undefined,
    /** The next tap begins a new range. */
    complete: true,
  })

  function init(): void {
    state.month = today().startOf('month')
    state.start = readDate(options.defaultStartDate)
    state.end = readDate(options.defaultEndDate)
    state.complete = true
    if (!state.start && !state.end) state.date = today()
  }
  init()

  const limits = computed(() => ({
    lower: readDate(options.minDate),
    upper: readDate(options.maxDate) ?? today(),
  }))
  const same = (one?: Dayjs, other?: Dayjs) => Boolean(one && other?.isSame(one, 'day'))

  const days = computed(() =>
    Array.from({ length: state.month.daysInMonth() }, (_, index): CalendarDay => {
      const date = state.month.date(index + 1)
      const { lower, upper } = limits.value
      const isRange = options.mode === 'range'
      const start = isRange && same(state.start, date)
      const end = isRange && same(state.end, date)
      // Both limits can themselves be chosen. inRange asks for both ends first, because dayjs
      // takes undefined for the present moment.
      return {
        date,
        disabled: Boolean(lower && date.isBefore(lower, 'day')) || date.isAfter(upper, 'day'),
        chosen: start || end || (options.isActiveCurrent && same(state.date, date)),
        inRange:
          isRange &&
          Boolean(state.start && state.end) &&
          date.isAfter(state.start, 'day') &&
          date.isBefore(state.end, 'day'),
        start,
        end,
      }
    }),
  )

  // In a range, taps on the 10th and the 12th give 10 to 12, and a second tap on the 10th a range
  // of one day. A tap on the 5th after the 10th starts anew at the 5th.
  function choose({ date, disabled }: CalendarDay): void {
    if (disabled) return
    if (options.mode === 'date') {
      state.date = date
    } else if (state.complete || !state.start || date.isBefore(state.start, 'day')) {
      Object.assign(state, { start: date, end: undefined, date: undefined, complete: false })
    } else {
      state.end = date
      state.complete = true
    }
  }

  /** False when the month lies beyond the years that may be shown. */
  function turn(count: number, unit: 'month' | 'year'): boolean {
    const next = state.month.add(count, unit)
    if (next.year() < options.minYear || next.year() > options.maxYear) return false
    state.month = next
    return true
  }

  // toRefs keeps the fields reactive when a caller takes the result apart.
  return { ...toRefs(state), days, init, choose, turn }
}
