/*
 * Times three stages of the demo's arithmetic, daylight per day, energy per plant and day, then
 * the chart figures, and prints milliseconds without asserting anything.
 */
import { it } from 'vitest'
import dayjs from 'dayjs'
import { daylightOf } from './sun'
import { energyOfDay } from './energy'
import { plantSource } from './plant-records'
import { plants } from './data/plants/plants'
import { figuresOf } from './energy-chart'
it('x', () => {
  const t0 = performance.now()
  // The last day is 2026-12-27, five past the moment given to `figuresOf`.
  const days = Array.from({ length: 1720 }, (_, i) => dayjs('2022-04-13').add(i, 'day').format('YYYY-MM-DD'))
  const t1 = performance.now()
  days.forEach(daylightOf)
  const t2 = performance.now()
  const sources = plants.map(plantSource)
  for (const s of sources) {
    const a = performance.now()
    for (const d of days) energyOfDay(s, d)
    console.log(s.id, (performance.now() - a).toFixed(0))
  }
  // The energy span includes building the sources.
  const t3 = performance.now()
  figuresOf(sources, new Date('2026-12-22T12:00:00'))
  console.log('days', t1 - t0, 'light', t2 - t1, 'energy', t3 - t2, 'figures', performance.now() - t3)
})
