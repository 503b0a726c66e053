/*
 * Works out the charts of a simulated device from the model sun, so the same clock and rated power
 * give the same figures. Each period builds its labels in full but, for day, month and year, only
 * the values that have begun by the device's own time. The inner chart function adds up the values
 * unless it is given a sum.
 */
import { sunAt, type SimDevice } from './device'

export interface SimChart {
  labels: string[]
  /** kW of a day, kWh of every other period; of the current one only what has passed. */
  values: number[]
  /** kWh */
  sum: number
  firstYear: number
}

const two = (value: number) => String(value).padStart(2, '0')
const serviceYears = 4

/** Periods: 1 day, 2 month, 3 year, 4 the whole life. `date` may lack its month and day. */
export function simChart(device: SimDevice, period: number, date: string): SimChart {
  const now = device.now()
  // Empty parts are dropped before the defaults apply: "2026-07" means its first day, and an empty
  // text the current year.
  const [year = now.getFullYear(), month = 1, day = 1] = date.split('-').filter(Boolean).map(Number)
  const firstYear = now.getFullYear() - serviceYears + 1
  const energyAt = (time: Date) => device.ratedPower * sunAt(time).hours
  // At 18:00 the sun is down and the day's energy complete: 50 kW give about 382 kWh.
  const fullDay = energyAt(new Date(year, 0, 1, 18))
  const passed = (start: Date) => start <= now
  // Today counts up to now, a past day up to its sunset.
  const soonest = (time: Date) => (time < now ? time : now)
  const chart = (labels: string[], values: number[], sum = values.reduce((a, b) => a + b, 0)): SimChart => ({
    labels,
    values,
    sum,
    firstYear,
  })

  if (period === 1) {
    const moments = Array.from({ length: 144 }, (_, i) => new Date(year, month - 1, day, 0, i * 10))
    const known = moments.filter(passed)
    // The values are kW, so their total would be no energy; the sum comes from the last moment
    // passed.
    return chart(
      moments.map((time) => `${two(time.getHours())}:${two(time.getMinutes())}`),
      known.map((time) => device.ratedPower * sunAt(time).power),
      known.length ? energyAt(known.at(-1)!) : 0,
    )
  }
  if (period === 2) {
    const days = Array.from({ length: new Date(year, month, 0).getDate() }, (_, i) => i + 1)
    return chart(
      days.map((own) => `${year}-${month}-${two(own)}`),
      days
        .filter((own) => passed(new Date(year, month - 1, own)))
        .map((own) => energyAt(soonest(new Date(year, month - 1, own, 18)))),
    )
  }
  if (period === 3) {
    const months = Array.from({ length: 12 }, (_, i) => i)
    return chart(
      months.map((own) => `${year}-${two(own + 1)}`),
      months.filter((own) => passed(new Date(year, own, 1))).map(() => fullDay * 30),
    )
  }
  const years = Array.from({ length: serviceYears }, (_, i) => firstYear + i)
  return chart(
    years.map(String),
    years.map(() => fullDay * 365),
  )
}
