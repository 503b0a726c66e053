/*
 * Checks when a lost request goes out a second time and on whose behalf. The failure alone
 * decides: its config, its message and whether it was sent.
 */
import { expect, it, vi } from 'vitest'
import { whoAsks } from '@/core/http/telling'
import { HttpFailure } from '@/phone'
import { sendAgain } from './send-again'
import { askQuietly } from './who-tells'

const config = { method: 'post', path: '/a' }

// The last column counts all calls, so 2 means one repeat. A request marked `once` is still
// repeated here, because `sendAgain` does not look at that mark.
it.each([
  ['whose page was left', { config, message: 'request:fail broken' }, 2],
  ['that the client never repeats', { config: { ...config, once: true }, message: 'x' }, 2],
  ['that the client has repeated enough', { config: { ...config, timeoutRetryCount: 2 }, message: 'x' }, 1],
  ['of somebody who signed out', { config, message: HttpFailure.ABORT }, 1],
  ['that never left the phone', { config, message: 'x', notSent: true }, 1],
])('a request %s', async (_what, failure, times) => {
  const request = vi.fn().mockRejectedValue(failure)
  await expect(sendAgain(request)).rejects.toBe(failure)
  expect(request).toHaveBeenCalledTimes(times)
})

it('what was asked quietly is asked quietly again', async () => {
  const askers: unknown[] = []
  await askQuietly(() =>
    sendAgain(() => {
      askers.push(whoAsks())
      // The failure carries its asker in `config`, from which the repeat takes it.
      return Promise.reject({ config: { ...config, asker: whoAsks() }, message: 'x' })
    }),
  )
  expect(askers).toEqual([{ isTold: true }, { isTold: true }])
})
