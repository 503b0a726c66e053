/*
 * Checks sums, prices and texts of money; an amount that isn't known counts as 0 but reads "--".
 */
import { expect, it } from 'vitest'
import { moneyText, priceOf, sumOf } from './money'

it('counts in cents', () => {
  expect(sumOf([0.07, '0.05', null])).toBe(0.12)
  expect([priceOf(9.9, 3), priceOf('25.5', 10), priceOf(undefined, 2)]).toEqual([29.7, 255, 0])
  expect([29.7, '20', 0, '', undefined, 'x'].map(moneyText)).toEqual([
    '29.70',
    '20',
    '0.00',
    '--',
    '--',
    '--',
  ])
})
