/**
 * Ranges such as "[0,10]&&[20,p[4096]*2]": intervals, any of which may hold the value. A bound may refer to
 * other parameters' values.
 */
interface Interval {
  open: string
  bounds: [lower: string, upper: string]
  close: string
}

function readInterval(text: string): Interval | undefined {
  const [, open, lower, upper, close] = /^\s*([[(])([^,]*),([^,]*)([\])])\s*$/.exec(text) ?? []
  return open && close ? { open, bounds: [lower!.trim(), upper!.trim()], close } : undefined
}

const references = /p\[([^[\]]*)\]/gi

/** Addresses that a formula refers to, each once. An empty reference means the parameter itself. */
export const rangeReferences = (formula: string, own: string): string[] => [
  ...new Set(Array.from(formula.matchAll(references), ([, address]) => address!.trim() || own)),
]

/** The formula with every bound that refers to a parameter worked out; "--" where a value is missing. */
export const resolveRange = (formula: string, own: string, values: Record<string, number | string>): string =>
  formula
    .split('&&')
    .map((part) => {
      const interval = readInterval(part)
      if (!interval) return part.trim()
      const bounds = interval.bounds.map((bound) => {
        if (!/p\[/i.test(bound)) return bound
        const result = evalRangeBound(bound, own, values)
        return Number.isFinite(result) ? String(result) : '--'
      })
      return interval.open + bounds.join(',') + interval.close
    })
    .join('&&')

/** Numbers, references, + - * / and brackets. Not a number when a value is missing or the text makes no sense. */
export function evalRangeBound(
  expression: string,
  own: string,
  values: Record<string, number | string>,
): number {
  const tokens = expression.match(/p\[[^[\]]*\]|\d+(?:\.\d+)?|[^\s]/gi) ?? []
  let at = 0

  const sum = (): number => {
    let result = product()
    while (tokens[at] === '+' || tokens[at] === '-') result += tokens[at++] === '+' ? product() : -product()
    return result
  }
  const product = (): number => {
    let result = value()
    while (tokens[at] === '*' || tokens[at] === '/') {
      if (tokens[at++] === '*') result *= value()
      else result /= value()
    }
    return result
  }
  const value = (): number => {
    const token = tokens[at++] ?? ''
    if (token === '-') return -value()
    if (token === '+') return value()
    if (token === '(') {
      const inner = sum()
      return tokens[at++] === ')' ? inner : Number.NaN
    }
    if (/^p\[/i.test(token)) return Number.parseFloat(String(values[token.slice(2, -1).trim() || own]))
    return Number.parseFloat(token)
  }

  const result = sum()
  return at === tokens.length ? Number(result.toPrecision(12)) : Number.NaN
}

/** An empty bound is open; a bound that could not be worked out admits nothing. */
export function isValueInRange(range: string, input: number | string): boolean {
  const value = Number(input)
  return range.split('&&').some((part) => {
    const interval = readInterval(part)
    if (!interval || Number.isNaN(value)) return false
    const [lower, upper] = interval.bounds
    const aboveLower = !lower || (interval.open === '[' ? value >= Number(lower) : value > Number(lower))
    const belowUpper = !upper || (interval.close === ']' ? value <= Number(upper) : value < Number(upper))
    return aboveLower && belowUpper
  })
}
