import dayjs from 'dayjs'
import { range } from 'es-toolkit'
import { ChartDateType } from '@/core/enums'
import { datesOf, monthsOf, periodOf, presentOf, type Period, type Present } from './clock'
import { finishedMonths } from './data/finished-months'
import { energyOfDay, NO_ENERGY, powerAt, together, type Flows, type Source } from './energy'
import { SLOTS } from './sun'

/** A running day, month or year counts until now. */
const ofDay = (source: Source, date: string, { date: today, slot }: Present) =>
  date > today ? NO_ENERGY : energyOfDay(source, date, date === today ? slot : SLOTS)

/** Months that are over, by the id of the source and the month. */
const finished = new Map<string, Flows>(Object.entries(finishedMonths))

function ofMonth(source: Source, month: string, present: Present): Flows {
  const key = `${source.id} ${month}`
  const thisMonth = present.date.slice(0, 7)
  if (month > thisMonth || month < source.since.slice(0, 7)) return NO_ENERGY
  const remembered = month < thisMonth && finished.get(key)
  if (remembered) return remembered
  const energy = together(datesOf(month).map((date) => ofDay(source, date, present)))
  if (month < thisMonth) finished.set(key, energy)
  return energy
}

const ofYear = (source: Source, year: string, present: Present) =>
  together(monthsOf(year).map((month) => ofMonth(source, month, present)))

export interface EnergyChart {
  period: Period
  /** kW within a day, else kWh. Null before the connection and for what is yet to come. */
  values: (Flows | null)[]
  /** kWh. Null when there is no value. */
  total: Flows | null
}

/** Undefined when the date can't be read. */
export function energyChart(
  sources: readonly Source[],
  type: ChartDateType,
  dateStr: string,
  now: Date,
): EnergyChart | undefined {
  const period = periodOf(type, dateStr, now)
  if (!period) return undefined
  const present = presentOf(now)
  const day = type === ChartDateType.DAY ? dayjs(dateStr).format('YYYY-MM-DD') : ''
  const valueOf = {
    [ChartDateType.DAY]: (source: Source, _label: string, slot: number) => powerAt(source, day, slot),
    [ChartDateType.MONTH]: (source: Source, date: string) => ofDay(source, date, present),
    [ChartDateType.YEAR]: (source: Source, month: string) => ofMonth(source, month, present),
    [ChartDateType.TOTAL]: (source: Source, year: string) => ofYear(source, year, present),
  }[type]
  const connected = (label: string) =>
    sources.filter(({ since }) => (day || label) >= since.slice(0, (day || label).length))
  const values = period.labels.map((label, index) => {
    const reached = index < period.reached && !(day && index === SLOTS)
    const found = reached ? connected(label) : []
    return found.length ? together(found.map((source) => valueOf(source, label, index))) : null
  })
  const known = values.filter((value) => value !== null)
  if (!known.length) return { period, values, total: null }
  const total = day ? connected(day).map((source) => ofDay(source, day, present)) : known
  return { period, values, total: together(total) }
}

/** Power now, and the energy of today, this month, this year and since the connection. */
export function figuresOf(sources: readonly Source[], now: Date) {
  const { date, slot } = presentOf(now)
  const energy = (type: ChartDateType, length = 0) =>
    energyChart(sources, type, date.slice(0, length), now)?.total ?? NO_ENERGY
  return {
    power: together(sources.map((source) => powerAt(source, date, slot))),
    today: energy(ChartDateType.DAY, 10),
    month: energy(ChartDateType.MONTH, 7),
    year: energy(ChartDateType.YEAR, 4),
    total: energy(ChartDateType.TOTAL),
  }
}

/** Since the connection, until the day begins. */
export function energyBefore(source: Source, date: string): Flows {
  const before = { date: dayjs(date).subtract(1, 'day').format('YYYY-MM-DD'), slot: SLOTS }
  const [first, last] = [source.since, before.date].map((day) => Number(day.slice(0, 4))) as [number, number]
  return together(range(first, last + 1).map((year) => ofYear(source, String(year), before)))
}
