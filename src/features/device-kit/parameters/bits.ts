/** Places of the set bits in binary digits, bit 0 last. */
export const setBits = (digits: string): number[] =>
  [...digits].reverse().flatMap((digit, bit) => (digit === '1' ? [bit] : []))

/** The first `count` bits as chosen. Those above have no option in the list and stay as they are. */
export function bitsToNumber(present: string, chosen: ReadonlySet<number>, count: number): number {
  const kept = setBits(present).filter((bit) => bit >= count)
  const own = [...chosen].filter((bit) => bit < count)
  return [...kept, ...own].reduce((sum, bit) => sum + 2 ** bit, 0)
}
