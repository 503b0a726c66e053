import { isEqual, range } from 'es-toolkit'
import type { PriceDateRange, PricePeriod, PriceSetting } from '@/core/records/plant'
import { decimalText, endedDecimal } from '@/core/validate'

/** What the grid pays for, and what it is paid for; the numbers are the cloud's. */
export const PriceKind = { FEED_IN: 1, PURCHASE: 2 } as const
export type PriceKind = (typeof PriceKind)[keyof typeof PriceKind]
export const priceKinds = Object.values(PriceKind)

/** Translation keys. */
export const priceNames: Record<PriceKind, string> = {
  [PriceKind.FEED_IN]: 'solvane.app.index.createstation.onGridPrice',
  [PriceKind.PURCHASE]: 'solvane.app.index.createstation.electricityPrice',
}

/** Ranges and periods keep whatever else the cloud gave them. */
export interface Period extends Partial<Omit<PricePeriod, 'price'>> {
  price: string
  /** "HH:mm"; the day ends at "24:00". */
  startTime: string
  endTime: string
}
export interface DateRange extends Omit<PriceDateRange, 'priceTimeDivisionList'> {
  priceTimeDivisionList: Period[]
}
interface Tariff {
  isTimeOfUse: boolean
  fixedPrice: string
  ranges: DateRange[]
}
export type Prices = Record<PriceKind, Tariff>

export const newPeriod = (): Period => ({ startTime: '00:00', endTime: '24:00', price: '' })
export const newRange = (): DateRange => ({
  startDate: '01-01',
  endDate: '12-31',
  priceTimeDivisionList: [newPeriod()],
})
const newTariff = (): Tariff => ({ isTimeOfUse: false, fixedPrice: '', ranges: [newRange()] })

/** What is stored isn't being typed: nothing of it is cut. */
const storedPrice = (price?: PricePeriod['price'] | null): string =>
  typeof price === 'number' ? decimalText(price) : (price ?? '')

/** A plant without prices gets those of a new one. */
export function readPrices(stored?: Partial<PriceSetting> | null): Prices {
  const tariffOf = (kind: PriceKind): Tariff => {
    const own = (stored?.priceTimeDivisionBOList ?? [])
      .map((dates) => ({
        ...dates,
        priceTimeDivisionList: (dates.priceTimeDivisionList ?? []).filter(
          (period) => Number(period.powerPriceType) === kind,
        ),
      }))
      .filter((dates) => dates.priceTimeDivisionList.length)
    const fixed = own.flatMap((dates) => dates.priceTimeDivisionList).find((one) => !Number(one.isTimePrice))
    const ranges = own
      .map((dates) => ({
        ...dates,
        priceTimeDivisionList: dates.priceTimeDivisionList
          .filter((period) => Number(period.isTimePrice))
          .map((period) => ({
            ...period,
            price: storedPrice(period.price),
            startTime: period.startTime ?? '',
            endTime: period.endTime ?? '',
          })),
      }))
      .filter((dates) => dates.priceTimeDivisionList.length)
    return {
      ...newTariff(),
      fixedPrice: storedPrice(fixed?.price),
      ...(ranges.length && { isTimeOfUse: true, ranges }),
    }
  }
  return {
    [PriceKind.FEED_IN]: tariffOf(PriceKind.FEED_IN),
    [PriceKind.PURCHASE]: tariffOf(PriceKind.PURCHASE),
  }
}

/** What the cloud keeps. An empty price means that none is set. */
function writeKind(prices: Prices, powerPriceType: PriceKind): PriceDateRange[] {
  const { isTimeOfUse, fixedPrice, ranges } = prices[powerPriceType]
  if (!isTimeOfUse) {
    const period = { powerPriceType, isTimePrice: 0, price: endedDecimal(fixedPrice) } as PricePeriod
    return [{ startDate: '01-01', endDate: '12-31', priceTimeDivisionList: [period] }]
  }
  return ranges.map((dates) => ({
    ...dates,
    priceTimeDivisionList: dates.priceTimeDivisionList.map((period) => ({
      ...period,
      price: endedDecimal(period.price),
      powerPriceType,
      isTimePrice: 1,
    })),
  }))
}

/** Whose prices differ from the stored ones. */
export function changedKinds(prices: Prices, stored?: Partial<PriceSetting> | null): PriceKind[] {
  const before = readPrices(stored)
  return priceKinds.filter((kind) => !isEqual(writeKind(prices, kind), writeKind(before, kind)))
}

/** The prices for the cloud; those that nobody has changed go back as they came. */
export function writePrices(prices: Prices, stored?: Partial<PriceSetting> | null): PriceDateRange[] {
  const before = stored?.priceTimeDivisionBOList
  return before?.length && !changedKinds(prices, stored).length
    ? before
    : priceKinds.flatMap((kind) => writeKind(prices, kind))
}

const HALF_HOURS = 48

/** "HH:mm" as a place on the half-hour grid; a quarter counts with the half hour it cuts. */
export function halfHour(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return hours * 2 + (minutes ? 1 : 0)
}
export const halfHourLabel = (place: number): string =>
  `${String(Math.floor(place / 2)).padStart(2, '0')}:${place % 2 ? '30' : '00'}`

const monthLengths = [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31]
const DAYS = 365
const dayBefore = (wanted: number) => monthLengths.slice(0, wanted - 1).reduce((sum, days) => sum + days, 0)
const parts = (date: string) => date.split('-').map(Number) as [number, number]

/** Days of the year from 1. February 29 is no day of its own: a range may end with it, or begin after it. */
function daysOf({ startDate, endDate }: PriceDateRange | DateRange): number[] {
  const [startMonth, startDay] = parts(startDate)
  const [endMonth, endDay] = parts(endDate)
  const first = dayBefore(startMonth) + startDay
  const last = dayBefore(endMonth) + Math.min(endDay, monthLengths[endMonth - 1] ?? 0)
  return first <= last ? range(first, last + 1) : [...range(first, DAYS + 1), ...range(1, last + 1)]
}

/** Whether something is left out, or there twice. A gap comes first: closing it may also end the overlap. */
function coverage(places: number[], all: number): 'full' | 'gap' | 'overlap' {
  if (new Set(places).size < all) return 'gap'
  return places.length > all ? 'overlap' : 'full'
}

const halfHoursOf = ({ priceTimeDivisionList }: DateRange): number[] =>
  priceTimeDivisionList.flatMap(({ startTime, endTime }) => {
    if (!startTime || !endTime) return []
    const [start, end] = [halfHour(startTime), halfHour(endTime)]
    return start < end ? range(start, end) : [...range(start, HALF_HOURS), ...range(0, end)]
  })

export function overlaps(dates: DateRange): boolean {
  const covered = halfHoursOf(dates)
  return new Set(covered).size < covered.length
}

export const TOO_HIGH = 'solvane.app.index.createstation.maxInputValue'

const dayFaults = {
  [PriceKind.FEED_IN]: 'solvane.app.index.createstation.onGridPriceSettingIsNotCover24Hours',
  [PriceKind.PURCHASE]: 'solvane.app.index.createstation.electricityPriceSettingIsNotCover24Hours',
}

function dayFault(kind: PriceKind, { ranges }: Tariff): string | undefined {
  const days = ranges.map((dates) => coverage(halfHoursOf(dates), HALF_HOURS))
  if (days.includes('gap')) return dayFaults[kind]
  return days.includes('overlap') ? 'solvane.app.index.createstation.checkTimeConflictTips' : undefined
}

function yearFault({ ranges }: Tariff): string | undefined {
  const year = coverage(ranges.flatMap(daysOf), DAYS)
  if (year === 'gap') return 'solvane.app.index.createstation.dateNotCoverFullYearTips'
  return year === 'overlap' ? 'solvane.app.index.createstation.dateCrossingTips' : undefined
}

interface PriceFault {
  kind: PriceKind
  /** A translation key. */
  message: string
}

/** Why prices of these kinds can't be saved: the first reason. */
export function priceFault(
  prices: Prices,
  ceiling = Infinity,
  kinds: readonly PriceKind[] = priceKinds,
): PriceFault | undefined {
  const pricesOf = ({ isTimeOfUse, fixedPrice, ranges }: Tariff) =>
    isTimeOfUse
      ? ranges.flatMap((dates) => dates.priceTimeDivisionList.map(({ price }) => price))
      : [fixedPrice]
  const checks: ((kind: PriceKind, tariff: Tariff) => string | undefined)[] = [
    (_kind, tariff) => (pricesOf(tariff).some((price) => Number(price) > ceiling) ? TOO_HIGH : undefined),
    (kind, tariff) => (tariff.isTimeOfUse ? dayFault(kind, tariff) : undefined),
    (_kind, tariff) => (tariff.isTimeOfUse ? yearFault(tariff) : undefined),
  ]
  for (const check of checks) {
    for (const kind of kinds) {
      const message = check(kind, prices[kind])
      if (message) return { kind, message }
    }
  }
  return undefined
}

export type DateEnd = 'startDate' | 'endDate'

/** Why a range can't begin or end there: the key of the reason. */
export function dateRefusal(dates: DateRange, end: DateEnd, picked: string): string | undefined {
  // The last day of February is another one each fourth year.
  if (/^02-2[89]/.test(picked)) return 'solvane.app.index.createstation.dateUnavailableTips'
  const next = { ...dates }
  next[end] = picked
  return next.startDate > next.endDate ? 'solvane.app.index.createstation.addDateTips' : undefined
}
