/*
 * Feeds the number and byte formatters plain inputs and compares the exact text or number and the
 * unit that come back. All are imported through the folder's index, so `formatTextSize` here is
 * the one in `bytes.ts`. Most rows sit on a threshold, where a change from `>` to `>=` or from
 * cutting to rounding shows at once.
 */
import { describe, expect, it } from 'vitest'
import { formatBytes, formatTextSize, unitConverter, unitOfMoney } from '.'

const {
  getDataConver,
  getArrayConver,
  getTimerRate,
  getVolumeRate,
  getMoneyUnit,
  getMoneyUnitEn,
  formatNumber,
} = unitConverter

describe('a single value', () => {
  // 1000 stays in kWh because a step is taken only above the limit. 5e16 kW stops at the third
  // step, 5e16 / 1000³ = 50000000 TW. Wh isn't in the table, so it scales like "rest" and has no
  // name below 1000. Without trimming, a missing value gives the number 0; trimming turns even
  // that into the text "0".
  it.each<[Parameters<typeof getDataConver>, number | string, string]>([
    [[1000, 'kWh'], '1000.00', 'kWh'],
    [[1500, 'kWh'], '1.50', 'MWh'],
    [['1500', 'kWh'], '1.50', 'MWh'],
    [[1500, 'kWh', true], '1500.00', '度'],
    [[25000, 'kWh', true], '2.50', '万度'],
    [[2_500_000, 'kW'], '2.50', 'GW'],
    [[5e16, 'kW'], '50000000.00', 'TW'],
    [[5000, 'kg', true], '5.00', 't'],
    [[500, 'Wh'], '500.00', ''],
    [[-5000, 'kW'], '-5.00', 'MW'],
    [[-123456789.5, 'rest', true], '-1.23', '亿'],
    [[-0.001, 'kW'], '0.00', 'kW'],
    [['--', 'kW'], 0, 'kW'],
    [[null, 'kW'], 0, 'kW'],
    [[1500, 'kWh', false, 2, true], '1.5', 'MWh'],
    [[2000.0001, 'kWh', false, 2, true], '2', 'MWh'],
    [[0, 'rest', false, 2, true], '0', ''],
  ])('scales %j to %s %s', (args, num, company) => {
    expect(getDataConver(...args)).toEqual({ num, company })
  })
})

it('scales a chart by its largest value and keeps the gaps', () => {
  expect(getArrayConver([0, null, 12000], 'kW')).toEqual({ data: [0, null, '12.00'], unit: 'MW' })
  // In Chinese a kW step is 10000 and is taken only above ten times that, so 12000 stays. Hours
  // aren't among the units that charts scale in Chinese, hence Kh.
  expect(getArrayConver([0, null, 12000], 'kW', true)).toEqual({ data: [0, null, '12000.00'], unit: 'kW' })
  expect(getArrayConver([12000], 'h', true)).toEqual({ data: ['12.00'], unit: 'Kh' })
  expect(getArrayConver([10000], 'kW').unit).toBe('kW')
  expect(getArrayConver(undefined, 'kWh', true)).toEqual({ data: [], unit: '度' })
})

// These digits are cut: 12345.678 / 1000 = 12.345678 gives 12.34. `getVolumeRate` returns a number
// instead, so 2.5 has no closing zero.
it.each([
  [getTimerRate(9999.999), '9999.99', ' kW'],
  [getTimerRate(12345.678), '12.34', ' MW'],
  [getTimerRate(20_000_000), '20.00', ' GW'],
  [getTimerRate('--'), 0, ' kW'],
  [getTimerRate(0.29), '0.29', ' kW'],
  [getTimerRate(-12345.678), '-12.34', ' MW'],
  [getVolumeRate(2_500_000), 2.5, 'GWp'],
  [getVolumeRate(800), 800, 'kWp'],
  [getMoneyUnit(0, '元'), 0, '元'],
  [getMoneyUnit(234567, '元'), '23.45', '万元'],
  [getMoneyUnit(-234567, '元'), '-23.45', '万元'],
  [getMoneyUnit(-0.001, '元'), '0.00', '元'],
  [getMoneyUnitEn(2_500_000, 'EUR'), '2.50', 'MEUR'],
  [getMoneyUnitEn(5e12, 'EUR'), '5000.00', 'BEUR'],
])('rate %#: %j', (result, value, suffix) => {
  expect(result).toEqual({ value, suffix })
})

it('sets a currency of letters apart from the step before it', () => {
  expect(unitOfMoney('万', '元')).toBe('万元')
  expect(unitOfMoney('K', 'EUR')).toBe('K EUR')
  expect(unitOfMoney('', 'EUR')).toBe('EUR')
  expect(unitOfMoney('K', null)).toBe('K')
})

it('shortens counts', () => {
  // 100000 isn't above its limit and stays a number; 100001 / 10000 is floored to 10.
  expect([100_000, 100_001, 2.5e8].map((count) => formatNumber(count, 'zh_CN'))).toEqual([
    100_000,
    '10万+',
    '2亿+',
  ])
  expect(formatNumber(10_001, 'en_US')).toBe('10K+')
  // Only zh_CN counts in 万 and 亿; Traditional Chinese gets K and M.
  expect(formatNumber(150_000, 'zh_TW')).toBe('150K+')
})

it('writes bytes in the largest unit that fits', () => {
  expect([0, 1023, 1024, 1536, 1024 ** 2, 1024 ** 3].map(formatBytes)).toEqual([
    '0B',
    '1023B',
    '1.00KB',
    '1.50KB',
    '1.00MB',
    '1.00GB',
  ])
  // The object's JSON adds 8 characters to the 2040, which makes 2048 bytes.
  expect(['电', { a: 'b'.repeat(2040) }].map((value) => formatTextSize(value))).toEqual(['3B', '2.00KB'])
  expect(formatTextSize('电', 'UTF-16')).toBe('2B')
})
