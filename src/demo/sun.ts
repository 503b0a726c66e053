import { memoize } from 'es-toolkit'

/** The sky over the demo plants. Whoever asks for the same moment finds the same sky. */

/** Ten minutes each, counted from midnight. */
export const SLOTS = 144

const RADIANS = Math.PI / 180
const LATITUDE = 31.3 * RADIANS
const TILT = 20 * RADIANS
/** Heat, dust and cables. */
const PERFORMANCE = 0.8

const YEAR = 365.2422
const SPRING = 79
const dayNumber = (date: string) => Date.parse(`${date}T00:00:00Z`) / 86_400_000
/** 0 at the beginning of spring. */
const season = (day: number) => ((day - SPRING) / YEAR) * 2 * Math.PI

/** From 0 to 1, always the same for the same whole number. */
export function chance(seed: number): number {
  // Small and neighbouring numbers hardly differ in their bits until they are spread.
  const spread = Math.imul(seed + 1, 0x6d2b79f5)
  let bits = Math.imul(spread ^ (spread >>> 15), spread | 1)
  bits ^= bits + Math.imul(bits ^ (bits >>> 7), bits | 61)
  return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32
}

/** For each slot of the day, from 0 in the dark. The same in every year. */
const clearSky = memoize((dayOfYear: number): number[] => {
  const declination = 23.44 * RADIANS * Math.sin(season(dayOfYear))
  const height = (latitude: number) => {
    const [still, moving] = [
      Math.sin(latitude) * Math.sin(declination),
      Math.cos(latitude) * Math.cos(declination),
    ]
    return (hour: number) => still + moving * Math.cos(hour)
  }
  const [above, facing] = [height(LATITUDE), height(LATITUDE - TILT)]
  return Array.from({ length: SLOTS }, (_, slot) => {
    const hour = ((slot + 0.5) / SLOTS - 0.5) * 2 * Math.PI
    const sun = above(hour)
    return sun > 0 ? Math.max(facing(hour), 0) * Math.exp(-0.15 / sun) : 0
  })
})

/** From 0 under thick clouds to 1 under a clear sky. */
export const clearnessOf = (date: string): number => chance(dayNumber(date)) ** 0.6

export interface Daylight {
  /** kW of each installed kWp. */
  power: number[]
  /** kWh of each installed kWp until the end of the slot. */
  energy: number[]
}

const known = new Map<string, Daylight>()

export function daylightOf(date: string): Daylight {
  let daylight = known.get(date)
  if (!daylight) {
    const day = dayNumber(date)
    const clouds = 0.75 * (1 - clearnessOf(date))
    const power = clearSky(Math.round(day % YEAR)).map((light, slot) => {
      if (!light) return 0
      const passing = chance(day * 24 + Math.floor(slot / 6)) + chance(day * SLOTS + slot)
      return PERFORMANCE * light * Math.max(1 - clouds * passing, 0.08)
    })
    let sum = 0
    daylight = { power, energy: power.map((value) => (sum += value / 6)) }
    known.set(date, daylight)
  }
  return daylight
}

/** Air in the shade, ℃: coldest in late January and before dawn. */
export function temperatureAt(date: string, slot: number): number {
  const day = dayNumber(date)
  const warmest = 88
  return (
    17 -
    11.5 * Math.cos(season(day) + (55 / YEAR) * 2 * Math.PI) +
    4 * Math.cos(((slot - warmest) / SLOTS) * 2 * Math.PI) +
    5 * (chance(-day) - 0.5)
  )
}

/** From hour to hour between 0 and 1, each quantity by its own number. */
export function wandering(date: string, slot: number, quantity: number): number {
  const hour = dayNumber(date) * 24 + Math.floor(slot / 6)
  const [from, to] = [hour, hour + 1].map((one) => chance(one + quantity * 1e7)) as [number, number]
  return from + ((to - from) * (slot % 6)) / 6
}
