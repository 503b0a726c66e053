/*
 * Runs the codec in both directions: raw register numbers become what a page shows, and typed or
 * picked input becomes raw numbers again. Most display cases go through `show`, which builds one
 * parameter around `formatParamValue`, and the round-trip tests feed the encoders' output back
 * into it. Decimals, versions, bits and range formulas are called directly. The tests share no
 * state except the time zone, which the clock tests replace and then restore.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import type { ParamFormat } from '@/core/enums'
import { tableLanguages, type LanguageTextMap } from '@/on-site/tables/types'
import {
  divideRounded,
  encodeParamValue,
  encodePickedValue,
  exceedsDecimalPlaces,
  fitsRegister,
  formatParamValue,
  getDecimalPlaces,
  getSetBitIndexes,
  hasSpecialCharacter,
  isValueInRange,
  multiplyExact,
  numberToVersion,
  packClockValue,
  rangeReferences,
  resolveRange,
  versionToNumber,
  type DisplayMode,
  type RawValueMap,
} from '.'

/**
 * Each language has its own text, so an expected "Run en_US" also proves that the language was
 * respected.
 */
const run = Object.fromEntries(tableLanguages.map((lang) => [lang, `Run ${lang}`])) as LanguageTextMap

/**
 * The parameter stands at address 100 and its one option is 3; a value that spans registers
 * continues at 101 in `values`.
 */
const show = (
  format: string,
  values: RawValueMap,
  { scale = '1', count = '1', mode = undefined as DisplayMode | undefined } = {},
) =>
  formatParamValue(
    {
      modbus_addr: '100',
      param_format: format as ParamFormat,
      scale,
      count,
      children: [{ enum_bit16: '3', description: run }],
    },
    values,
    'en_US',
    mode,
  )

// The point is removed before multiplying: "-0.07" gives -7 with two places, and -7 * 100 / 100 is
// exactly -7. Texts ignore the scale.
test.each([
  ['uint16', '10', '12.3', 123],
  ['int16', '100', '-0.07', -7],
  ['ver', '1', '201.003.007', 201_003_007],
  ['string2', '10', '12', '12'],
])('a typed %s of scale %s: %s', (format, scale, input, raw) => {
  expect(encodeParamValue(format, scale, input)).toBe(raw)
})

test('a picked value comes back as it was picked', () => {
  expect(show('clock', { 100: encodePickedValue('clock', '13:05:09') })).toBe('13:05:09')
  expect(show('enum', { 100: encodePickedValue('enum', '3') })).toBe('3-Run en_US')
})

// Formats without limits of their own, such as `ver`, take whatever their bytes hold, here up to
// 4294967295. Two `string2` registers hold four characters. 1e39 is finite as a double but becomes
// infinite as a 32-bit float.
test.each([
  ['int16', '1', 40_000, false],
  ['int16', '1', -32_768, true],
  ['uint8', '1', 256, false],
  ['uint32', '1', 4_294_967_295, true],
  ['uint16', '1', 1.5, false],
  ['uint16', '1', Number.NaN, false],
  ['float', '1', 1e39, false],
  ['float', '1', -2.5, true],
  ['ver', '1', 201_003_007, true],
  ['string2', '2', 'ABCD', true],
  ['string2', '2', 'ABCDE', false],
  ['string2', '2', '逆', false],
])('an %s of %s registers and %s: fits %s', (param_format, count, value, fits) => {
  expect(fitsRegister({ param_format, count }, value)).toBe(fits)
})

describe('what a register shows', () => {
  // The format decides the sign: 65535 as `int16` is -1, shown as -0.1 at scale 10. `int8` looks
  // at the lowest byte only, an unknown format is read as `uint16`, and floats ignore the scale.
  test.each([
    ['int16', 65535, '10', -0.1],
    ['int16', 32767, '1', 32767],
    ['int16', -5, '1', -5],
    ['int8', 0xff, '1', -1],
    ['int8', 0xffff, '1', -1],
    ['int32', 4294967295, '100', -0.01],
    ['int32', -1, '1', -1],
    ['uint32', -1, '1', 4294967295],
    ['UINT16', 12345, '1000', 12.345],
    ['uint16', 0, '10', 0],
    ['uint16', 7, '', 0],
    ['unheard-of', 70, '10', 7],
    ['bit16', 5, '', '0000000000000101'],
    ['enum', 3, '', '3-Run en_US'],
    ['enum', 4, '', '--'],
    ['clock', packClockValue(12, 30, 5), '', '12:30:05'],
    ['ver', 201_003_007, '1', '201.003.007'],
    ['float', 0x41480000, '10', 12.5],
    ['string1', 'as it came', '', 'as it came'],
    ['uint16', Number.NaN, '1', '--'],
    ['uint16', '', '1', '--'],
  ])('%s %s with scale "%s": %s', (format, raw, scale, shown) => {
    expect(show(format, { 100: raw }, { scale })).toBe(shown)
  })

  test.each(['10', '100', '1000'])(
    'all that the register of scale %s holds, so that confirming it changes nothing',
    (scale) => {
      // 995 at scale 1000 must show 0.995; rounded to two decimals it would show 1 and be written
      // back as 1000.
      for (const raw of [995, 994, 5, 12_345, 65_535]) {
        expect(encodeParamValue('uint16', scale, String(show('uint16', { 100: raw }, { scale })))).toBe(raw)
      }
    },
  )

  test('nothing where the device answered nothing', () => expect(show('enum', {})).toBe('--'))

  test('an enumeration by its value alone, known or not, or by its name alone', () => {
    expect(show('enum', { 100: 4 }, { mode: 'value' })).toBe(4)
    expect(show('enum', { 100: 3 }, { mode: 'describe' })).toBe('Run en_US')
  })

  test('texts and doubles that stand in several registers', () => {
    // The lowest byte comes first, so 0x4241 reads "AB"; the zero byte in 0x4300 is dropped.
    expect(show('string2', { 100: 0x4241, 101: 0x4300 }, { count: '2' })).toBe('ABC')
    // These bytes spell "NULL", which counts as no text.
    expect(show('string4', { 100: 0x4c4c554e }, { count: '1' })).toBe('--')
    expect(show('string1', { 100: 0 }, { count: '4' })).toBe('--')
    // The lower half of a double stands in the first register, the upper half in the next.
    expect(show('double', { 100: 0, 101: 0x40040000 })).toBe(2.5)
  })
})

test('decimals are those of paper', () => {
  expect([divideRounded(1, '3'), divideRounded(2.5, 0.5), divideRounded(1005, 1000)]).toEqual([0.33, 5, 1.01])
  // `toBe` tells -0 from 0, so this fails if the rounded -0.1 keeps its minus.
  expect(divideRounded(-1, 1000)).toBe(0)
  expect(divideRounded('--', '50')).toBeNaN()
  expect([multiplyExact(1.1, 100), multiplyExact('0.1', 3), multiplyExact(0.07, '100')]).toEqual([
    110, 0.3, 7,
  ])
  expect(multiplyExact('12', '')).toBe(12)
  expect(['1', '10', '1000', '2.5', '0.1'].map(getDecimalPlaces)).toEqual([0, 1, 3, 0, 0])
  expect(exceedsDecimalPlaces('12.34', 1)).toBe(true)
  expect(exceedsDecimalPlaces('12.3', 1)).toBe(false)
})

test('versions keep their order as numbers, and come back', () => {
  const versions = ['000.000.001', '100.000.000', '201.000.000', '600.000.000']
  const numbers = versions.map(versionToNumber)
  // Sorting a copy matters: `sort` works in place and would otherwise compare the array with
  // itself.
  expect(numbers).toEqual([...numbers].sort((a, b) => a - b))
  expect(numbers.map(numberToVersion)).toEqual(versions)
  expect(versionToNumber('1.2.3')).toBeNaN()
})

describe('the clock of a device', () => {
  // Without this the Berlin zone would leak into later tests.
  afterEach(() => vi.unstubAllEnvs())
  // The second is skipped by clocks in Berlin.
  test.each(['2026-07-01 08:30:00', '2026-03-29 02:30:00'])('reads %s as it was set', (time) => {
    vi.stubEnv('TZ', 'Europe/Berlin')
    const register = encodePickedValue('time', time)
    // Checks the count itself in UTC; the round trip alone would miss an error that both
    // directions share.
    expect(new Date(register * 1000).toISOString()).toBe(`${time.replace(' ', 'T')}.000Z`)
    expect(show('time', { 100: register })).toBe(time)
  })
})

test('bits by number, from the value or from what is shown', () => {
  expect(getSetBitIndexes(5)).toEqual([0, 2])
  expect(getSetBitIndexes('0000000000000101')).toEqual([0, 2])
  expect(getSetBitIndexes(0x8000)).toEqual([15])
})

test('device texts take single bytes that can be read', () => {
  // A line break is a single byte but lies below the space, where the accepted characters begin.
  expect(['SN-01 a', 'Müller', '逆变器', 'a\n'].map(hasSpecialCharacter)).toEqual([false, true, true, true])
})

describe('ranges', () => {
  // "--" becomes NaN, which fails every comparison, whereas an empty bound sets no limit.
  test.each([
    ['[0,10]&&[20,30]', '15', false],
    ['[0,10]&&[20,30]', '25', true],
    ['[0,10)', 10, false],
    ['(0,10]', 10, true],
    [' [ -5 , 5 ] ', '-5', true],
    ['[3,]', '99', true],
    ['[--,100]', '50', false],
    ['', '1', false],
  ])('%s holds %s: %s', (range, input, held) => expect(isValueInRange(range, input)).toBe(held))

  // With 7 holding 10 and the parameter's own 4096 holding 40, (10 + 2) * 40 / 4 gives 120.
  // "3-Run" counts as 3, and a missing value or unreadable formula spoils only its own bound.
  test.each([
    ['[p[ ],100]', '[40,100]'],
    ['[0,(p[7] + 2) * P[4096] / 4]&&[200,300]', '[0,120]&&[200,300]'],
    ['[-p[7]*0.1,p[8]]', '[-1,3]'],
    ['[p[9],100]', '[--,100]'],
    ['[p[7]+,5]', '[--,5]'],
    ['[0,alert(p[7])]', '[0,--]'],
  ])('%s becomes %s', (formula, resolved) => {
    expect(resolveRange(formula, '4096', { 4096: 40, 7: 10, 8: '3-Run' })).toBe(resolved)
  })

  test('name each parameter once', () => {
    // The empty reference resolves to 4096 before duplicates are dropped, and first appearance
    // sets the order.
    expect(rangeReferences('[p[],P[7]]&&[p[7],p[4096]]', '4096')).toEqual(['4096', '7'])
  })
})
