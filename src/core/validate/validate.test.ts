/*
 * Tries the validators on texts that lie just inside and just outside each rule, then the decimal
 * field, emptiness, versions and the platform tests. All but the last test work on values alone.
 * The last one writes `systemInfo` to the phone's storage and leaves it there, so a test added
 * after it must set its own record.
 */
import { expect, it } from 'vitest'
import { phone } from '@/phone'
import {
  compareVersion,
  decimalText,
  hasNoWhitespace,
  isAndroid,
  isEmail,
  isEmpty,
  isHarmonyOS,
  isIOS,
  isPasswordValid,
  isPhoneNumber,
  isSignedDecimal,
  isSixDigitCode,
  isUserNameLengthValid,
  regRules,
} from '.'

// Each row holds a check, the texts it must take and those it must refuse. The closing line break
// is refused because `$` without the `m` flag matches only at the very end. An ideograph counts
// twice: 阳ab makes 4, 阳a only 3.
it.each([
  [isPhoneNumber, ['13912345678'], ['12912345678', '139123456789', '+8613912345678', '13912345678\n']],
  [
    isEmail,
    ['a.b@mail.example', '"a b"@x-1.example', 'a@[1.2.3.999]'],
    ['a..b@mail.example', '.a@mail.example', 'a@mail.e', 'a@mail', 'a b@mail.example'],
  ],
  [isSignedDecimal, ['0', '-0.5', '+12.30'], ['', '01', '.5', '5.', '1e3', ' 1']],
  [isSixDigitCode, ['012345'], ['12345', '1234567']],
  [hasNoWhitespace, ['', 'ab'], ['a b', 'a\n']],
  [isUserNameLengthValid, ['太阳', '阳ab', 'abcd'], ['abc', '阳a']],
  [isPasswordValid, ['sunny-day7'], ['12345678', 'sunnydays', 'sunny day 7', 'sun7']],
  [regRules.checkDecimalRegRule, ['12', '12.', '12.345'], ['', '12.3456', '1.2.3']],
])('%o tells good texts from bad ones', (accepts, good, bad) => {
  // Comparing the leftovers with an empty list makes a failure name the texts that were judged
  // wrongly.
  expect(good.filter((text) => !accepts(text))).toEqual([])
  expect(bad.filter((text) => accepts(text))).toEqual([])
})

it('takes a decimal as people type it', () => {
  // "1250," keeps its point so that typing can go on. 5e-7 is a number, not typed text, so the
  // limit of three decimals doesn't touch it.
  const typed = ['0,08', '1250,', '12.5.', '1,2345', '.5', '7 kW', '-3', '', null, 5e-7, 1234567.25]
  const taken = ['0.08', '1250.', '12.5', '1.234', '0.5', '7', '3', '', '', '0.0000005', '1234567.25']
  expect(typed.map((text) => decimalText(text))).toEqual(taken)
  // In "12.5," no digit follows the comma, so the point is kept as the decimal mark.
  const pasted = ['1.234,5', '1,234.5', '1.234.567,89', '12.5,']
  expect(pasted.map((text) => decimalText(text))).toEqual(['1234.5', '1234.5', '1234567.89', '12.5'])
  // A lone minus has to survive, or nobody could begin a negative number. A minus behind the
  // digits is dropped.
  expect(['-', '-3,15', '2-'].map((text) => decimalText(text, { signed: true, decimals: 1 }))).toEqual([
    '-',
    '-3.1',
    '2',
  ])
})

it('knows what is empty', () => {
  expect(['', [], {}, new Map(), new Set()].every(isEmpty)).toBe(true)
  expect([0, null, undefined, false, 'a', [0], { a: 1 }, new Date()].some(isEmpty)).toBe(false)
})

// With equal parts the longer version is the newer. "2" beats "10" because texts compare by their
// first character.
it.each([
  ['1.2', '1.2.0', -1],
  ['1.2.0', '1.2', 1],
  ['2.0', '10.0', 1],
  ['001.010.000', '001.009.000', 1],
  ['1.2', '1.2', 0],
])('compares version %s with %s', (a, b, expected) => {
  expect(compareVersion(a, b)).toBe(expected)
})

it('knows the phone from its stored record', () => {
  phone.storage.remove('systemInfo')
  // A function, since the record is read anew at each call and the same tests run before and after
  // it is stored.
  const tests = () => [isAndroid(), isIOS(), isHarmonyOS()]
  expect(tests()).toEqual([false, false, false])
  phone.storage.set('systemInfo', { osName: 'harmonyos' })
  expect(tests()).toEqual([false, false, true])
})
