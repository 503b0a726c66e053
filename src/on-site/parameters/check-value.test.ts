/*
 * Checks what typed text turns into: a value ready for the register, or a problem that says why it
 * is refused.
 */
import { expect, test } from 'vitest'
import type { ParamFormat } from '@/core/enums'
import { checkTypedValue } from './check-value'

const check = (paramFormat: string, scale: string, input: string, range = '[-1000,1000]') =>
  checkTypedValue({ paramFormat: paramFormat as ParamFormat, scale, count: '2' }, input, range)

// A number is multiplied by its scale, so 12.3 at scale 10 becomes 123, and spaces around it are
// dropped.
test.each([
  ['int16', '10', ' 12.3 ', 123],
  ['int16', '10', '-0.5', -5],
  ['float', '1', '2.75', 2.75],
  ['ver', '1', '201.003.007', 201_003_007],
  ['string2', '1', 'AB 1', 'AB 1'],
])('an %s of scale %s takes "%s"', (format, scale, input, value) => {
  expect(check(format, scale, input)).toEqual({ value })
})

// The range holds for the number as typed, so 1001 is too much. 400 lies within it, but at scale
// 100 makes 40000, more than an int16 holds.
test.each([
  ['int16', '10', '', 'timesrttingTips1'],
  ['int16', '10', '007', 'specialNumber'],
  ['int16', '10', '1001', 'timesettingTips'],
  ['int16', '100', '400', 'timesettingTips'],
  ['int16', '10', '12.34', 'decimalPlaces'],
  ['int16', '1', '12.3', 'onlyInt'],
  ['ver', '1', '1.2.3', 'versionErr'],
  ['string2', '1', '逆', 'specialCharacter'],
  ['string2', '1', 'ABCDE', 'timesettingTips'],
])('an %s of scale %s refuses "%s": %s', (format, scale, input, reason) => {
  expect(check(format, scale, input).problem).toContain(reason)
})
