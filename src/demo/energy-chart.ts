import dayjs from 'dayjs'
import { ChartDateType } from '@/core/enums'
import { periodOf, presentOf, type Period } from './clock'
import { energyOfDay, NO_ENERGY, powerAt, together, type Flows, type Source } from './energy'
import { SLOTS } from './sun'

const finished = new Map<string, Flows>()

function energyOfMonth(source: Source, month: string, now: Date): Flows {
  const key = `${source.id} ${month}`
  const isFinished = month < presentOf(now).date.slice(0, 7)
  const remembered = isFinished && finished.get(key)
  if (remembered) return remembered
  const energy = energyChart([source], ChartDateType.MONTH, month, now)?.total ?? NO_ENERGY
  if (isFinished) finished.set(key, energy)
  return energy
}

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
  const today = (date: string) => (date === present.date ? present.slot + 1 : SLOTS)
  const day = type === ChartDateType.DAY ? dayjs(dateStr).format('YYYY-MM-DD') : ''
  const valueOf = {
    [ChartDateType.DAY]: (source: Source, _label: string, slot: number) => powerAt(source, day, slot),
    [ChartDateType.MONTH]: (source: Source, date: string) => energyOfDay(source, date, today(date)),
    [ChartDateType.YEAR]: (source: Source, month: string) => energyOfMonth(source, month, now),
    [ChartDateType.TOTAL]: (source: Source, year: string) =>
      energyChart([source], ChartDateType.YEAR, year, now)?.total ?? NO_ENERGY,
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
  const total = day ? connected(day).map((source) => energyOfDay(source, day, today(day))) : known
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
export const energyBefore = (source: Source, date: string): Flows =>
  energyChart([source], ChartDateType.TOTAL, '', dayjs(date).subtract(1, 'minute').toDate())?.total ??
  NO_ENERGY
