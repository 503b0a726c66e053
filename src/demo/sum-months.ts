/*
 * Adds up the energy flows of each plant for each finished month, under keys such as a plant's id
 * followed by '2026-11'.
 */
import dayjs from 'dayjs'
import { ChartDateType } from '@/core/enums'
import { plants } from './data/plants/plants'
import type { Flows } from './energy'
import { energyChart } from './energy-chart'
import { plantSource } from './plant-records'

/** What a build writes into `data/finished-months.ts`. */
export function sumMonths(now: Date): Record<string, Flows> {
  const months: Record<string, Flows> = {}
  for (const source of plants.map(plantSource)) {
    const first = dayjs(source.since).startOf('month')
    // Stops before the month of `now`, which still grows; a plant connected in that month gets no
    // entry.
    for (let month = first; month.isBefore(now, 'month'); month = month.add(1, 'month')) {
      const name = month.format('YYYY-MM')
      months[`${source.id} ${name}`] = energyChart([source], ChartDateType.MONTH, name, now)!.total!
    }
  }
  return months
}
