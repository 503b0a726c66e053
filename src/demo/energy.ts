import { round, sum } from 'es-toolkit'
import { daylightOf, SLOTS, type Daylight } from './sun'

/** An inverter with what hangs on it. */
export interface Branch {
  sn: string
  /** Installed kWp, less what the place of its modules costs. */
  kwp: number
  /** kWh that its battery holds. */
  battery: number
  /** The most that is used behind it, kW. */
  load: number
}

/** What generates, stores and uses energy together: an inverter, or all those of a plant. */
export interface Source {
  id: string
  branches: Branch[]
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

/** Consumption by the hour, as a share of the most. */
const habits = [
  0.35, 0.35, 0.35, 0.35, 0.35, 0.4, 0.55, 0.7, 0.75, 0.7, 0.7, 0.75, 0.8, 0.7, 0.7, 0.7, 0.75, 0.85, 1, 1, 1,
  0.9, 0.7, 0.5,
].flatMap((share) => Array<number>(SLOTS / 24).fill(share))

const RESERVE = 0.1
const USABLE = 0.85
/** How much of what is left over goes into the battery. */
const FILLING = 0.3

/**
 * What is left over fills the battery and goes to the grid; what is missing comes from the battery, then from the grid. Each day
 * begins with an empty battery: the evening takes all that it holds.
 */
function run({ battery, kwp, load }: Branch, { power }: Daylight, slots: number) {
  const usable = battery * USABLE
  const [now, until] = [
    { charge: 0, discharge: 0, feedIn: 0, purchase: 0 },
    { charge: 0, discharge: 0, feedIn: 0, purchase: 0 },
  ]
  let stored = 0
  for (let slot = 0; slot < slots; slot++) {
    const left = kwp * power[slot]! - load * habits[slot]!
    now.charge = left > 0 ? Math.min(left * FILLING, (usable - stored) * 6) : 0
    now.discharge = left < 0 ? Math.min(-left, stored * 6) : 0
    now.feedIn = Math.max(left - now.charge, 0)
    now.purchase = Math.max(-left - now.discharge, 0)
    stored = Math.max(stored + (now.charge - now.discharge) / 6, 0)
    until.charge += now.charge / 6
    until.discharge += now.discharge / 6
    until.feedIn += now.feedIn / 6
    until.purchase += now.purchase / 6
  }
  return { now, until, stored }
}

/** The load takes what the rounding leaves: nothing gets lost, and no branch buys while another sells. */
function balanced(
  { load }: Branch,
  exact: Pick<Flows, 'generation' | 'charge' | 'discharge' | 'feedIn' | 'purchase'>,
  price: number,
): Flows {
  const flows = rounded({ ...NO_ENERGY, ...exact, earnings: cents(exact.generation) * price })
  if (!load) return { ...flows, feedIn: flows.generation }
  const { charge, discharge, feedIn, generation, purchase } = flows
  return { ...flows, load: cents(generation + discharge + purchase - charge - feedIn) }
}

/** kW in a slot of the day. */
export function powerAt({ branches, price }: Source, date: string, slot: number): Flows {
  const sun = daylightOf(date)
  return together(
    branches.map((branch) => {
      const { now } = run(branch, sun, slot + 1)
      return balanced(branch, { ...now, generation: branch.kwp * (sun.power[slot] ?? 0) }, price)
    }),
  )
}

/** kWh of the whole day, or of its first slots. */
export function energyOfDay({ branches, price, since }: Source, date: string, slots = SLOTS): Flows {
  if (date < since || slots < 1) return NO_ENERGY
  const sun = daylightOf(date)
  return together(
    branches.map((branch) => {
      const { until } = run(branch, sun, slots)
      return balanced(branch, { ...until, generation: branch.kwp * sun.energy[slots - 1]! }, price)
    }),
  )
}

/** kWh that fit into all batteries. */
export const batteryOf = ({ branches }: Source): number => sum(branches.map(({ battery }) => battery))

/** State of charge in %, of all batteries together, when the slot begins: what has been counted is what was stored. */
export function chargedTo(source: Source, date: string, slot: number): number {
  const sun = daylightOf(date)
  const stored = sum(source.branches.map((branch) => run(branch, sun, slot).stored))
  return round(100 * (RESERVE + stored / (batteryOf(source) || 1)), 1)
}
