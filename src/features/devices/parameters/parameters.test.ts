/*
 * Checks the rules for typed parameter values, the bit arithmetic behind options and the following
 * of a sent batch. The first two call plain functions with table rows or literals. For the third,
 * `follow` puts canned answers in place of the network, starts `followBatch` and drives fake
 * timers until it has settled. The real endpoints, request builder and status mapping therefore
 * run together, and only the transport and the clock are replaced.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RenderType } from '@/core/enums'
import { installEndpoints } from '@/core/http/endpoint'
import type { CloudParamItem } from '@/core/records/parameter'
import { bitsToNumber, setBits } from '@/features/device-kit/parameters/bits'
import { typedLimits } from './cloud-parameters'
import { followBatch } from './follow-batch'

const item = (fields: Partial<CloudParamItem>): CloudParamItem => ({
  name: 'Limit',
  paramKey: 'limit',
  renderType: RenderType.INT,
  ...fields,
})
/**
 * Open at the bottom only: 20 itself is out, 30 is in.
 */
const open = { minValue: 20, maxValue: 30, minOpen: true, maxOpen: false }
const closed = { minValue: 0, maxValue: 10, minOpen: false, maxOpen: false }

// Text, item fields, and the last part of the expected key, or undefined where the text passes.
// Rows with a `rangeList` also set `minValue: 90`, which would refuse 25: it passes because the
// list replaces the single bounds. `ratio` sets the decimals: 1 allows none, 10 allows one, null
// any number.
test.each<[string, Partial<CloudParamItem>, string | undefined]>([
  ['', {}, 'timesrttingTips1'],
  ['007', {}, 'specialNumber'],
  ['5.', {}, 'specialNumber'],
  ['+3', {}, undefined],
  // An empty bound is none.
  ['-5', { minValue: null, maxValue: '' }, undefined],
  ['-5', { minValue: '-4', maxValue: '' }, 'timesettingTips'],
  ['20', { rangeList: [closed, open], minValue: 90 }, 'timesettingTips'],
  ['25', { rangeList: [closed, open], minValue: 90 }, undefined],
  ['1.5', { ratio: 1 }, 'decimalLimit'],
  ['1.5', { ratio: '10' }, undefined],
  ['1.55', { ratio: 10 }, 'decimalLimit'],
  ['1.555', { ratio: null }, undefined],
  ['1.0', { renderType: RenderType.VER }, 'versionErr'],
  ['001.000.000', { renderType: RenderType.VER }, undefined],
  // Nobody has changed it.
  ['Roof ', { renderType: RenderType.TEXT, paramValue: 'Roof ' }, undefined],
])('the typed text "%s" for %o', (text, fields, problem) => {
  const key = `solvane.app.component.deviceDetails.setting.${problem}`
  // A text that passes comes back as typed, so "+3" keeps its sign and "Roof " its space.
  expect(typedLimits(item(fields)).check(text)).toEqual(problem ? { problem: key } : { value: text })
})

test('a change of the listed bits leaves those that no option stands for', () => {
  // Bit 0 is the rightmost digit, so "1010" has bits 1 and 3 set.
  expect(setBits('1010')).toEqual([1, 3])
  // Three options cover bits 0 to 2. The low 101 becomes 010, while the 1 in bit 4 stays: 10010.
  expect(bitsToNumber('10101', new Set([1]), 3)).toBe(0b10010)
  expect(bitsToNumber('', new Set([0, 2]), 3)).toBe(5)
  // Bit 31 must come out positive; JavaScript's signed 32-bit operators would make it negative.
  expect(bitsToNumber(`1${'0'.repeat(31)}`, new Set(), 3)).toBe(2 ** 31)
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const device = { sn: 'S1', productTypeCode: '202' }
const record = (status: string, reasonStatusName = '') => ({ records: [{ status, reasonStatusName }] })

/** What the cloud answers, question by question; an error is a lost connection. */
async function follow(answers: (object | Error)[], patience = { questions: 3, interval: 2000 }, more = {}) {
  let asked = 0
  installEndpoints(
    async () => {
      // The last answer repeats once the list is used up, so a single record can stand for a
      // device that never gets further.
      const result = answers[Math.min(asked++, answers.length - 1)]
      if (result instanceof Error) throw result
      return { code: 10000, success: true, message: '', result, timestamp: 0 }
    },
    () => undefined,
  )
  const end = followBatch('B1', device, { ...patience, ...more })
  // The timers must run before `end` is awaited: under the fake clock the pauses between questions
  // would otherwise never pass.
  await vi.runAllTimersAsync()
  return { ...(await end), asked }
}

test('a batch is followed until the device has answered', async () => {
  expect(await follow([{ records: [] }, record('1'), record('2')])).toEqual({ state: 'written', asked: 3 })
  // A lost connection uses up a question but doesn't end the following.
  expect(await follow([new Error('No line'), record('3', 'In standby')])).toEqual({
    state: 'refused',
    reason: 'In standby',
    asked: 2,
  })
  expect(await follow([record('1')])).toEqual({ state: 'unconfirmed', asked: 3 })
  expect(await follow([record('4'), record('2')])).toMatchObject({ state: 'refused' })
  // `undefined` brings in the default patience. Status 4 then counts as still open, and the second
  // answer decides.
  expect(await follow([record('4'), record('2')], undefined, { waitsForRetry: true })).toMatchObject({
    state: 'written',
  })
  // The newest record of all would be another command's.
  expect(await followBatch('', device, { interval: 2000 })).toEqual({ state: 'unconfirmed' })
})
