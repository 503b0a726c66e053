/*
 * Checks on fake timers that stopping the effect scope ends a countdown and a poll, and that
 * neither starts again afterwards.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useCountdown, usePolling } from './timers'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('nothing counts or asks once its page has gone, also when a late answer starts it', async () => {
  const scope = effectScope()
  const step = vi.fn(async () => false)
  const { countdown, polling } = scope.run(() => ({
    countdown: useCountdown(30),
    polling: usePolling(step, 1000),
  }))!
  countdown.start()
  void polling.start()
  await vi.advanceTimersByTimeAsync(2500)
  // Ticks fell at 1 and 2 seconds, so 28 are left; questions went out at 0, 1 and 2 seconds.
  expect([countdown.left.value, step.mock.calls.length]).toEqual([28, 3])

  scope.stop()
  countdown.start()
  void polling.start()
  await vi.advanceTimersByTimeAsync(5000)
  expect([countdown.left.value, step.mock.calls.length]).toEqual([0, 3])
  expect(vi.getTimerCount()).toBe(0)
})
