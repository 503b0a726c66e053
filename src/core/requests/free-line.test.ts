/*
 * Steps `freeLine` through fake time, with a fake observer whose callback the test calls through
 * `arrive`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { freeLine } from './free-line'

let arrive = () => {}
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal(
    'PerformanceObserver',
    class {
      constructor(told: () => void) {
        arrive = told
      }
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// Arrivals come every 100 ms before `busyUntil`: with 3000 the last is at 2900, and 1000 quiet
// ones later makes 3900.
it.each([
  ['nothing arrives', 0, 1000],
  ['the page takes three seconds', 3000, 3900],
  ['the page never rests', Infinity, 10_000],
])('%s', async (_, busyUntil, freeAt) => {
  const start = performance.now()
  let free = 0
  void freeLine().then(() => (free = performance.now() - start))
  for (let now = 100; now < 12_000; now += 100) {
    await vi.advanceTimersByTimeAsync(100)
    if (now < busyUntil) arrive()
  }
  expect(free).toBe(freeAt)
})
