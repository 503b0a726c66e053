interface UnitMagnitude {
  unit: string
  /** Names of the steps 0 to 3. */
  unitCN: readonly [string, string, string, string]
  unitEn: readonly [string, string, string, string]
}

export const unitMagnitudeTable: readonly UnitMagnitude[] = [
  { unit: 'kW', unitCN: ['kW', '万kW', '亿kW', '万亿kW'], unitEn: ['kW', 'MW', 'GW', 'TW'] },
  { unit: 'kWh', unitCN: ['度', '万度', '亿度', '万亿度'], unitEn: ['kWh', 'MWh', 'GWh', 'TWh'] },
  { unit: 'kWp', unitCN: ['kWp', '万kWp', '亿kWp', '万亿kWp'], unitEn: ['kWp', 'MWp', 'GWp', 'TWp'] },
  { unit: 'kg', unitCN: ['kg', 't', 'kt', 'mt'], unitEn: ['kg', 't', 'kt', 'mt'] },
  { unit: 'h', unitCN: ['h', '万h', '亿h', '万亿h'], unitEn: ['h', 'Kh', 'Mh', 'Gh'] },
  { unit: 'A', unitCN: ['A', '万A', '亿A', '万亿A'], unitEn: ['A', 'KA', 'MA', 'GA'] },
  { unit: 'V', unitCN: ['V', '万V', '亿V', '万亿V'], unitEn: ['V', 'KV', 'MV', 'GV'] },
  { unit: 'rest', unitCN: ['', '万', '亿', '万亿'], unitEn: ['', 'K', 'M', 'G'] },
]

/** Money, counts and units that the table lacks scale like "rest". */
export const getUnitMagnitude = (unit: string): UnitMagnitude =>
  unitMagnitudeTable.find((row) => row.unit === unit) ?? (unitMagnitudeTable.at(-1) as UnitMagnitude)

/** Values come as numbers, as their texts, or as "--" for none. */
export type Measured = number | string | null | undefined

export interface ScaledValue {
  num: number | string
  /** The unit's name. */
  company: string
}

export interface ScaledText {
  value: number | string
  suffix: string
}

/** A zero has no minus. */
const fixed = (value: number, decimals = 2): string => {
  const text = value.toFixed(decimals)
  return Number(text) ? text : text.replace('-', '')
}

/** Cut, not rounded. The inner rounding takes back what binary fractions lose: 0.29 × 100 is 28.999… */
const cut = (value: number) => fixed(Math.trunc(Number((value * 100).toPrecision(15))) / 100)

const withoutZeros = (num: number | string) => String(Number(num))

function getDataConver(value: Measured, unit = '', chinese = false, decimals = 2, trim = false): ScaledValue {
  const names = getUnitMagnitude(unit)[chinese ? 'unitCN' : 'unitEn']
  const step = chinese && unit.toLowerCase() !== 'kg' ? 10000 : 1000
  let num: number | string = Number(value) ? fixed(Number(value), decimals) : 0
  let level = 0
  // Each step starts from the rounded number of the one before; the first from the value itself.
  for (let rest = Number(value); Math.abs(rest) > step && level < 3; rest = Number(num)) {
    num = fixed(rest / step, decimals)
    level++
  }
  return { num: trim ? withoutZeros(num) : num, company: names[level] ?? '' }
}

/** One unit for a whole chart. Entries of 0 and gaps stay as they are. */
function getArrayConver(
  list: readonly (number | null | undefined)[] | null | undefined,
  unit: string,
  chinese = false,
): { data: (number | string | null | undefined)[]; unit: string } {
  const inChinese = chinese && ['kW', 'kWh', 'rest'].includes(unit)
  const step = inChinese ? 10000 : 1000
  const values = list ?? []
  const largest = values.reduce<number>((most, value) => Math.max(most, Math.abs(value ?? 0)), 0)
  const level = [3, 2, 1].find((power) => largest > 10 * step ** power) ?? 0
  return {
    data: values.map((value) => (value ? fixed(value / step ** level) : value)),
    unit: getUnitMagnitude(unit)[inChinese ? 'unitCN' : 'unitEn'][level] ?? '',
  }
}

/** Stays in a unit up to ten thousand of it. */
function rate(value: Measured, unit: 'kW' | 'kWh'): ScaledText {
  const names = getUnitMagnitude(unit).unitEn
  const number = Number(value)
  if (!number) return { value: 0, suffix: ` ${unit}` }
  const level = [0, 1, 2].find((power) => Math.abs(number) / 1000 ** power < 10000) ?? 3
  return { value: cut(number / 1000 ** level), suffix: ` ${names[level]}` }
}

function getVolumeRate(value: Measured): ScaledText {
  const names = getUnitMagnitude('kWp').unitEn
  let number = Number(value) || 0
  let level = 0
  for (; number > 1000 && level < 3; level++) number = Number((number / 1000).toFixed(2))
  return { value: number, suffix: names[level] ?? '' }
}

const money =
  (...steps: [limit: number, size: number, prefix: string][]) =>
  (amount: Measured, currency: string): { value: Measured; suffix: string } => {
    const number = Number(amount)
    if (!number) return { value: amount, suffix: currency }
    const [, size, prefix] = steps.find(([limit]) => Math.abs(number) < limit) ?? [0, 1, '']
    return { value: cut(number / size), suffix: prefix + currency }
  }

/** "万元" is one word, "K CNY" are two. */
export const unitOfMoney = (step: string, currency?: string | null): string =>
  [step, currency].filter(Boolean).join(/^\w/.test(currency ?? '') ? ' ' : '')

/** Short counts for badges. */
function formatNumber(count: number, lang: string): number | string {
  const steps: [above: number, size: number, mark: string][] =
    lang === 'zh_CN'
      ? [
          [1e8, 1e8, '亿+'],
          [1e5, 1e4, '万+'],
        ]
      : [
          [1e6, 1e6, 'M+'],
          [1e4, 1e3, 'K+'],
        ]
  const step = steps.find(([above]) => count > above)
  return step ? Math.floor(count / step[1]) + step[2] : count
}

/** Power in kW, energy in kWh, capacity in kWp and money, scaled for reading. */
export const unitConverter = {
  getDataConver,
  getArrayConver,
  getTimerRate: (power: Measured) => rate(power, 'kW'),
  getElecEnRate: (energy: Measured) => rate(energy, 'kWh'),
  getVolumeRate,
  getMoneyUnit: money([1e4, 1, ''], [1e8, 1e4, '万'], [1e12, 1e8, '亿'], [Infinity, 1e12, '万亿']),
  getMoneyUnitEn: money([1e3, 1, ''], [1e6, 1e3, 'K'], [1e9, 1e6, 'M'], [Infinity, 1e9, 'B']),
  formatNumber,
}
