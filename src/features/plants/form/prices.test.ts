/*
 * Checks how prices are read, judged, compared and written back, mostly by round trips between the
 * stored form and the edited one. Cases of the year and the day are written as short texts, which
 * a helper turns into prices of kind 1. Each test builds its own prices and may change them in
 * place, so none depends on another.
 */
import { expect, it } from 'vitest'
import type { PriceDateRange, PricePeriod, PriceSetting } from '@/core/records/plant'
import {
  changedKinds,
  dateRefusal,
  newRange,
  overlaps,
  priceFault,
  readPrices,
  writePrices,
  type Prices,
} from './prices'

const tip = (name: string) => `solvane.app.index.createstation.${name}`

/** Prices by time for what is fed in: "01-01 12-31 00:00-12:00 12:00-24:00". */
const dated = (...ranges: string[]): Prices => {
  // Starts from a plant without prices: kind 2 keeps an empty fixed price, which has no fault, so
  // a fault found in the table belongs to kind 1.
  const prices = readPrices()
  prices[1] = {
    isTimeOfUse: true,
    fixedPrice: '',
    ranges: ranges.map((range) => {
      // A range without periods gets the whole day, which leaves the dates as the one thing under
      // test.
      const [startDate = '', endDate = '', ...periods] = range.split(' ')
      return {
        startDate,
        endDate,
        priceTimeDivisionList: (periods.length ? periods : ['00:00-24:00']).map((period) => {
          // A lone '-' splits into two empty times; such a period covers nothing and leaves a gap.
          const [startTime = '', endTime = ''] = period.split('-')
          return { startTime, endTime, price: '0.08' }
        }),
      }
    }),
  }
  return prices
}

// Times count in half hours, 48 a day: 07:15 is place 15, so the periods around it cover 15 and
// 33, which is full. 00:00-12:30 and 12:00-24:00 cover 25 and 24, one too many. Where May 31 is
// there twice and June 30 is missing, the gap is told first.
it.each([
  [[], undefined],
  [['01-01 12-31 00:00-07:15 07:15-24:00'], undefined],
  [['01-01 12-31 22:00-06:00 06:00-22:00'], undefined],
  [['03-01 10-31', '11-01 02-29'], undefined],
  [['01-01 02-28', '02-29 12-31'], undefined],
  [['11-01 01-31', '02-01 10-31'], undefined],
  [['01-01 06-29', '07-01 12-31'], 'dateNotCoverFullYearTips'],
  [['01-01 06-30', '06-30 12-31'], 'dateCrossingTips'],
  [['01-01 05-31', '05-31 06-29', '07-01 12-31'], 'dateNotCoverFullYearTips'],
  [['01-01 12-31 00:00-12:00 12:30-24:00'], 'onGridPriceSettingIsNotCover24Hours'],
  [['01-01 12-31 00:00-12:30 12:00-24:00'], 'checkTimeConflictTips'],
  [['01-01 12-31 - 12:00-24:00'], 'onGridPriceSettingIsNotCover24Hours'],
  // What one range covers twice doesn't make up for what another leaves out.
  [['01-01 06-30 00:00-24:00 00:00-12:00', '07-01 12-31 12:00-24:00'], 'onGridPriceSettingIsNotCover24Hours'],
])('%j: %s', (ranges, fault) => {
  // The empty case stands for fixed prices, where neither day nor year is checked.
  const prices = ranges.length ? dated(...ranges) : readPrices()
  expect(priceFault(prices)).toEqual(fault && { kind: 1, message: tip(fault) })
})

it('knows the highest price of either kind', () => {
  const prices = readPrices()
  prices[2].fixedPrice = '1.01'
  // The ceiling itself is still allowed: 1.01 isn't above 1.01.
  expect(priceFault(prices, 1.01)).toBeUndefined()
  expect(priceFault(prices, 1)).toEqual({ kind: 2, message: tip('maxInputValue') })
  // What is hidden isn't sent.
  prices[2].isTimeOfUse = true
  // With prices by time the fixed 1.01 is no longer looked at, and the empty price of the new
  // range counts as 0.
  expect(priceFault(prices, 1)).toBeUndefined()
})

it('minds only the kinds that were changed, whatever is wrong with the others', () => {
  // June 30 is left out, so what is stored is already faulty before anything is changed.
  const gap = writePrices(dated('01-01 06-29', '07-01 12-31'))
  const stored = { priceTimeDivisionBOList: gap }
  const prices = readPrices(stored)
  expect(changedKinds(prices, stored)).toEqual([])
  prices[2].fixedPrice = '0.3'
  expect(changedKinds(prices, stored)).toEqual([2])
  // Kind 1 still has its gap, but isn't among the kinds asked for; without that list both are
  // checked.
  expect(priceFault(prices, 1, [2])).toBeUndefined()
  expect(priceFault(prices, 1)).toEqual({ kind: 1, message: tip('dateNotCoverFullYearTips') })
})

it('gives the cloud back what it gave, each period under its own kind', () => {
  // One stored range holds periods of both kinds, which reading has to part.
  const period = { isTimePrice: 1, price: 0.0815, tenantId: '7' }
  const stored = {
    priceTimeDivisionBOList: [
      {
        startDate: '01-01',
        endDate: '12-31',
        powerPriceId: '5',
        priceTimeDivisionList: [
          { ...period, powerPriceType: 2, startTime: '07:15', endTime: '18:45' },
          { ...period, powerPriceType: 2, startTime: '18:45', endTime: '07:15' },
          { ...period, powerPriceType: 1, isTimePrice: 0, price: 5e-7, startTime: null, endTime: null },
        ],
      } as PriceDateRange,
    ],
  } satisfies Partial<PriceSetting>
  const prices = readPrices(stored)
  expect(prices[1]).toMatchObject({ isTimeOfUse: false, fixedPrice: '0.0000005' })
  // Without the stored prices as a second argument, so that they are written out anew and not
  // handed back. The kinds come in order, here with one range each.
  const [feedIn, purchase] = writePrices(prices)
  // A fixed price is written as a new period over the whole year, so the range's powerPriceId
  // isn't in it.
  expect(feedIn).toEqual({
    startDate: '01-01',
    endDate: '12-31',
    priceTimeDivisionList: [{ powerPriceType: 1, isTimePrice: 0, price: '0.0000005' }],
  })
  expect(purchase).toMatchObject({
    powerPriceId: '5',
    priceTimeDivisionList: [
      { startTime: '07:15', endTime: '18:45', price: '0.0815', powerPriceType: 2, tenantId: '7' },
      { startTime: '18:45', endTime: '07:15' },
    ],
  })
})

it('sends stored prices back untouched, and of changed ones only what was changed', () => {
  // No start time makes it a fixed price, a start time one by time.
  const period = (price: number | string, startTime: string | null) =>
    ({
      powerPriceType: 2,
      isTimePrice: startTime ? 1 : 0,
      startTime,
      endTime: startTime,
      price,
    }) as PricePeriod
  const stored = (...priceTimeDivisionList: PricePeriod[]) => ({
    priceTimeDivisionBOList: [{ startDate: '01-01', endDate: '12-31', priceTimeDivisionList }],
  })
  for (const price of ['-0.0125', '0.3199', '', 0.123456, 0]) {
    for (const one of [stored(period(price, null)), stored(period(price, '00:00'))]) {
      // toBe asks for the very same array, not for an equal copy, even where a price is negative,
      // empty or has many decimals.
      expect(writePrices(readPrices(one), one)).toBe(one.priceTimeDivisionBOList)
    }
  }
  const times = stored(period('-0.0125', '00:00'), period('0.3199', '12:00'))
  const prices = readPrices(times)
  prices[2].ranges[0]!.priceTimeDivisionList[1]!.price = '0.4'
  // Kind 1 has nothing stored but is written too, as an empty fixed price, and comes first.
  const [, purchase] = writePrices(prices, times)
  expect(purchase!.priceTimeDivisionList.map(({ price }) => price)).toEqual(['-0.0125', '0.4'])
})

it('tells an overlap at once, and a date that no range can have', () => {
  const dates = newRange()
  dates.priceTimeDivisionList[0]!.endTime = '12:00'
  // Half a day is a gap, which is no overlap.
  expect(overlaps(dates)).toBe(false)
  dates.priceTimeDivisionList.push({ startTime: '11:30', endTime: '24:00', price: '' })
  // 11:30 to 12:00 is there twice: 24 and 25 half hours make 49, of which 48 differ.
  expect(overlaps(dates)).toBe(true)

  const summer = { ...newRange(), startDate: '05-10', endDate: '09-20' }
  // A range of a single day is allowed.
  expect(dateRefusal(summer, 'endDate', '05-10')).toBeUndefined()
  expect(dateRefusal(summer, 'endDate', '05-09')).toBe(tip('addDateTips'))
  // Refused for the date itself, though it lies before the end of the range.
  expect(dateRefusal(summer, 'startDate', '02-28')).toBe(tip('dateUnavailableTips'))
})
