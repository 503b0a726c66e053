/*
 * Runs one sender through scripted answers and looks, to check when a request may go out again and
 * what the user is told. A send gives `{ result }` for an answer, `{}` when a look finds that it
 * has arrived, and undefined when it has not or nobody knows. The sender remembers a lost answer
 * between calls, so the order of the sends matters in each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { takeOver } from '@/core/http/telling'
import { tellOf } from '@/core/navigation/page-subject'
import { onceSender } from './send-once'

vi.mock('@/core/navigation/page-subject', () => ({ isOfOther: () => false, tellOf: vi.fn() }))
vi.mock('@/core/locale/i18n', () => ({ t: (key: string) => key }))

const done = () => Promise.resolve({ success: true, code: 10000, message: '', result: 7, timestamp: 0 })
const lost = () => Promise.reject(new Error('request:fail timeout'))
const request = vi.fn(done)
beforeEach(() => void request.mockReset())
/**
 * `t` is mocked to return its key, so the last part of the key tells which text was used.
 */
const told = () => vi.mocked(tellOf).mock.lastCall?.[1].split('.').at(-1)

it('sends once, and not again before it is known what became of a lost answer', async () => {
  const look = vi.fn<() => Promise<boolean | undefined>>()
  const send = onceSender()
  request.mockImplementationOnce(lost)
  // The rejected look follows the lost answer, the undefined one precedes the second send. Both
  // leave the outcome open, so the request count stays at 1.
  look.mockRejectedValueOnce(new Error('no network')).mockResolvedValueOnce(undefined)
  expect([await send(request, look), told()]).toEqual([undefined, 'mayHaveWorked'])
  expect(await send(request, look)).toBeUndefined()
  expect(request).toHaveBeenCalledTimes(1)
  look.mockResolvedValueOnce(true)
  expect(await send(request, look)).toEqual({})
  expect(request).toHaveBeenCalledTimes(1)
})

it('sends again what surely has not happened', async () => {
  const look = vi.fn(() => Promise.resolve(false))
  const send = onceSender()
  request.mockImplementationOnce(lost).mockImplementationOnce(done)
  expect([await send(request, look), told()]).toEqual([undefined, 'networkError'])
  // The loss is still remembered, so this send looks once more before it requests.
  expect(await send(request, look)).toEqual({ result: 7 })
  expect(request).toHaveBeenCalledTimes(2)
})

it('is done without a word of refusal when the first one has arrived after all', async () => {
  const refused = { success: false, code: 20001, message: 'Name in use', result: 0, timestamp: 0 }
  // Three looks in order: after the loss, before the second request, and after its refusal. Only
  // the third finds the first request arrived, which turns the refusal into `{}`.
  const look = vi
    .fn(async () => true)
    .mockResolvedValueOnce(false)
    .mockResolvedValueOnce(false)
  const send = onceSender()
  request.mockImplementationOnce(lost)
  await send(request, look)
  vi.mocked(tellOf).mockClear()
  request.mockResolvedValueOnce(refused)
  expect(await send(request, look)).toEqual({})
  // Nor does the HTTP client say anything.
  expect([vi.mocked(tellOf).mock.calls, takeOver(refused)]).toEqual([[], false])
})

it('says that an earlier version has arrived to who has corrected it since', async () => {
  const look = vi.fn<() => Promise<boolean | undefined>>().mockResolvedValueOnce(undefined)
  const send = onceSender()
  request.mockImplementationOnce(lost)
  await send(request, look, { address: 'Roof' })
  vi.mocked(tellOf).mockClear()
  look.mockResolvedValueOnce(true)
  // 'Roof' was sent and 'Roof 1' is wanted now. The contents differ, so the user hears that the
  // earlier one arrived, and the correction is not sent.
  expect(await send(request, look, { address: 'Roof 1' })).toEqual({})
  expect(vi.mocked(tellOf).mock.calls).toEqual([[undefined, 'solvane.app.common.layout.earlierArrived']])
})
