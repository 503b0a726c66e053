/*
 * Covers how a reading fails, explains a refusal, recovers on reload and passes on who asks. A
 * reading starts as soon as it is set up, so the first two tests wait for that run to settle
 * before they reload.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { ResponseCode } from '@/core/http/envelope'
import { whoAsks } from '@/core/http/telling'
import { resultOr, useReading } from './reading'
import { tellOnce } from './who-tells'

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['a bug', new TypeError('x is undefined'), 1],
  ['a lost answer', { message: 'request:fail timeout' }, 0],
])('what fails for %s can be read again, and only a bug is reported', async (_, error, reports) => {
  vi.stubGlobal('reportError', vi.fn())
  // Only the automatic first read rejects; the reload falls through to 7.
  const read = vi.fn(async () => 7).mockRejectedValueOnce(error)
  const { data: value, state, reload } = useReading(read)
  await vi.waitFor(() => expect(state.value).toBe('failed'))
  expect(reportError).toHaveBeenCalledTimes(reports)
  await reload()
  expect([value.value, state.value]).toEqual([7, 'loaded'])
})

it('says why the cloud refused, and whether asking again can help, until something is read', async () => {
  const reply = (code: number, message = '') => ({ code, message, result: 7, success: false, timestamp: 0 })
  const answers = [
    reply(ResponseCode.FAIL, 'It was deleted'),
    reply(ResponseCode.PERMISSION_DENIED, 'Not yours'),
    reply(ResponseCode.SUCCESS),
  ]
  // Each read takes one answer off the list, so the order is the automatic read, then the two
  // reloads. The last success also has to clear `problem`.
  const { state, problem, reload } = useReading(async () => resultOr(answers.shift()!, 0))
  await vi.waitFor(() => expect(state.value).toBe('failed'))
  expect(problem.value).toMatchObject({ message: 'It was deleted', isFinal: false })
  await reload()
  expect(problem.value).toMatchObject({ message: 'Not yours', isFinal: true })
  await reload()
  expect([state.value, problem.value]).toEqual(['loaded', undefined])
})

it('asks before it waits for anything: the request must know who asks', async () => {
  const askers: unknown[] = []
  const { reload } = useReading(async () => askers.push(whoAsks()))
  // The automatic read ran outside `tellOnce`, hence the first undefined. An await ahead of
  // `read()` in `reload` would lose the second asker too.
  await tellOnce()(reload)
  expect(askers).toEqual([undefined, { isTold: false }])
})
