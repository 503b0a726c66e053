import { round, sum } from 'es-toolkit'
import type { DemoDevice } from './data/devices/devices'
import { chance, daylightOf, SLOTS, type Daylight } from './sun'

interface Battery {
  /** kWh. */
  capacity: number
  /** Installed kWp that charge it. */
  kwp: number
}

/** What generates, stores and uses energy together: an inverter, or a plant. */
export interface Source {
  id: string
  /** Installed kWp of each inverter, less what the place of its modules costs. */
  kwps: number[]
  batteries: Battery[]
  /** The most that it uses itself, kW. */
  load: number
  /** What a generated kWh earns. */
  price: number
  /** The day of its connection. */
  since: string
}

/** Power in kW, or energy in kWh and what it earned. What comes in is used, stored or goes out. */
export interface Flows {
  generation: number
  charge: number
  discharge: number
  load: number
  feedIn: number
  purchase: number
  earnings: number
}

export const cents = (value: number) => round(value, 2)

export function sourceOf(inverters: readonly DemoDevice[], rest: Omit<Source, 'kwps' | 'batteries'>): Source {
  const all = inverters.map(({ batteryCapacity, id, userKwp }) => ({
    capacity: batteryCapacity ?? 0,
    kwp: (userKwp ?? 0) * (0.94 + 0.06 * chance(Number(id.slice(-4)))),
  }))
  return { ...rest, kwps: all.map(({ kwp }) => kwp), batteries: all.filter(({ capacity }) => capacity) }
}

export const NO_ENERGY: Flows = {
  generation: 0,
  charge: 0,
  discharge: 0,
  load: 0,
  feedIn: 0,
  purchase: 0,
  earnings: 0,
}
const fields = Object.keys(NO_ENERGY) as (keyof Flows)[]

function rounded(flows: Flows): Flows {
  for (const field of fields) flows[field] = cents(flows[field])
  return flows
}

export function together(all: readonly Flows[]): Flows {
  const flows = { ...NO_ENERGY }
  for (const one of all) for (const field of fields) flows[field] += one[field]
  return rounded(flows)
}

/** Half of the sun fills a battery by day; it serves the evening. */
const EVENING = 108
const RESERVE = 0.1
const USABLE = 0.85

const storedBy = ({ capacity, kwp }: Battery, { energy }: Daylight, slot: number) =>
  Math.min(capacity * USABLE, (kwp * (energy[Math.min(slot, EVENING - 1)] ?? 0)) / 2)

const servedBy = (slot: number) => Math.max(slot + 1 - EVENING, 0) / (SLOTS - EVENING)

/** In kW: above 0 it charges. */
const chargeAt = (battery: Battery, sun: Daylight, slot: number) =>
  slot < EVENING
    ? (storedBy(battery, sun, slot) - storedBy(battery, sun, slot - 1)) * 6
    : (-storedBy(battery, sun, slot) * 6) / (SLOTS - EVENING)

/** `chargeAt` of all batteries and slots at once: five years of days are summed up when the app opens. */
function chargingOf(batteries: Battery[], { energy }: Daylight, slots: number): Float64Array {
  const charging = new Float64Array(slots)
  for (const { capacity, kwp } of batteries) {
    let stored = 0
    for (let slot = 0; slot < slots; slot++) {
      if (slot >= EVENING) {
        charging[slot]! -= (stored * 6) / (SLOTS - EVENING)
        continue
      }
      const full = Math.min(capacity * USABLE, (kwp * energy[slot]!) / 2)
      charging[slot]! += (full - stored) * 6
      stored = full
    }
  }
  return charging
}

/** State of charge in %, of all batteries together, when the slot begins: what has been counted is what was stored. */
export function chargedTo({ batteries }: Source, date: string, slot: number): number {
  const sun = daylightOf(date)
  const stored = sum(batteries.map((battery) => storedBy(battery, sun, slot - 1))) * (1 - servedBy(slot - 1))
  return round(100 * (RESERVE + stored / (sum(batteries.map(({ capacity }) => capacity)) || 1)), 1)
}

/** Consumption by the hour, as a share of the most. */
const habits = [
  0.35, 0.35, 0.35, 0.35, 0.35, 0.4, 0.55, 0.7, 0.75, 0.7, 0.7, 0.75, 0.8, 0.7, 0.7, 0.7, 0.75, 0.85, 1, 1, 1,
  0.9, 0.7, 0.5,
].flatMap((share) => Array<number>(SLOTS / 24).fill(share))

/** The grid gives what is missing and takes what is left. */
export function powerAt(source: Source, date: string, slot: number): Flows {
  const sun = daylightOf(date)
  const generation = sum(source.kwps.map((kwp) => cents(kwp * (sun.power[slot] ?? 0))))
  const charging = sum(source.batteries.map((battery) => chargeAt(battery, sun, slot)))
  const load = source.load * (habits[slot] ?? 0)
  const missing = load + charging - generation
  return rounded({
    generation,
    charge: Math.max(charging, 0),
    discharge: Math.max(-charging, 0),
    load,
    feedIn: Math.max(-missing, 0),
    purchase: Math.max(missing, 0),
    earnings: generation * source.price,
  })
}

/** Of the whole day, or of its first slots. */
export function energyOfDay(source: Source, date: string, slots = SLOTS): Flows {
  if (date < source.since || slots < 1) return NO_ENERGY
  const sun = daylightOf(date)
  const { batteries, kwps, price } = source
  let generation = 0
  for (const kwp of kwps) generation += cents(kwp * sun.energy[slots - 1]!)
  const energy = { ...NO_ENERGY, generation, earnings: generation * price }
  if (!source.load && !batteries.length) return rounded({ ...energy, feedIn: generation })

  const kwp = sum(kwps)
  const charging = chargingOf(batteries, sun, slots)
  for (let slot = 0; slot < slots; slot++) {
    const load = source.load * habits[slot]!
    const missing = load + charging[slot]! - kwp * sun.power[slot]!
    energy.load += load / 6
    if (missing > 0) energy.purchase += missing / 6
    else energy.feedIn -= missing / 6
  }
  for (const battery of batteries) {
    const stored = cents(storedBy(battery, sun, slots - 1))
    energy.charge += stored
    energy.discharge += cents(stored * servedBy(slots - 1))
  }
  return rounded(energy)
}
