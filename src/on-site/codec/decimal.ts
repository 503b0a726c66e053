type Decimal = number | string | null | undefined

/** The digits as a whole number, and how many of them stand after the point. */
function digitsOf(value: Decimal): [digits: number, places: number] {
  const text = String(value ?? '')
  return [Number(text.replace('.', '')), text.split('.')[1]?.length ?? 0]
}

/** The quotient as it is shown: two decimals unless told otherwise, a half going up. 0 without a scale. */
export function divideRounded(value: Decimal, scale: Decimal, decimals = 2): number {
  const [digits, places] = digitsOf(value ?? Number.NaN)
  const [scaleDigits, scalePlaces] = digitsOf(scale)
  if (scaleDigits === 0) return 0
  const steps = 10 ** decimals
  const rounded = Math.round((digits * steps * 10 ** scalePlaces) / (scaleDigits * 10 ** places))
  // Adding 0 keeps a minus from standing before a nothing.
  return rounded / steps + 0
}

/** The product as it is on paper, without binary residue. An empty factor is no scaling. */
export function multiplyExact(value: Decimal, factor: Decimal): number {
  const [digits, places] = digitsOf(value)
  const [factorDigits, factorPlaces] = digitsOf(factor === '' ? 1 : factor)
  return (digits * factorDigits) / 10 ** (places + factorPlaces)
}

/** Decimals that a value may have so that the device gets a whole number. */
export const getDecimalPlaces = (scale: number | string): number =>
  Number(scale) > 1 ? Math.floor(Math.log10(Number(scale))) : 0

/** What a register shows: all that it holds, or confirming the shown value would change it. */
export const unscaled = (raw: Decimal, scale: number | string): number =>
  divideRounded(raw, scale, Math.max(2, getDecimalPlaces(scale)))

export const exceedsDecimalPlaces = (input: string, places: number): boolean =>
  (input.split('.')[1]?.length ?? 0) > places
