/** How often a message suffers what: 0 never, 1 always. May be changed while the link is open. */
export interface FaultRates {
  lose?: number
  repeat?: number
  /** Arrives after the message that follows it. */
  reorder?: number
  /** Only its beginning arrives. */
  cut?: number
  /** One bit turns over. */
  damage?: number
  delay?: number
  /** ms; 300 by default. */
  longestDelay?: number
}

/** Hands a message on as the air leaves it: whole, changed, late, twice or not at all. */
export type Faults = (message: Uint8Array, deliver: (message: Uint8Array) => void) => void

export const noFaults: Faults = (message, deliver) => deliver(message)

/** The same seed brings the same faults. */
export function createFaults(rates: FaultRates, seed = 1): Faults {
  const random = seededRandom(seed)
  const below = (end: number) => Math.floor(random() * end)
  const hits = (rate = 0) => random() < rate
  let heldBack: (() => void) | undefined

  return (message, deliver) => {
    if (hits(rates.lose)) return
    let arriving = message
    if (hits(rates.cut)) arriving = arriving.slice(0, below(arriving.length))
    if (hits(rates.damage) && arriving.length) {
      arriving = arriving.slice()
      arriving[below(arriving.length)]! ^= 1 << below(8)
    }
    const arrive = () => deliver(arriving)
    if (hits(rates.reorder) && !heldBack) {
      const release = () => {
        if (heldBack !== release) return
        heldBack = undefined
        arrive()
      }
      heldBack = release
      setTimeout(release, rates.longestDelay ?? 300)
      return
    }
    if (hits(rates.delay)) setTimeout(arrive, below(rates.longestDelay ?? 300))
    else arrive()
    if (hits(rates.repeat)) arrive()
    heldBack?.()
  }
}

/** Numbers from 0 up to 1, the same row of them for the same seed. */
export function seededRandom(seed: number): () => number {
  let state = seed >>> 0
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}
