import { afterEach, expect, it, vi } from 'vitest'
import { useReading } from './reading'

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['a bug', new TypeError('x is undefined'), 1],
  ['a lost answer', { message: 'request:fail timeout' }, 0],
])('what fails for %s can be read again, and only a bug is reported', async (_, error, reports) => {
  vi.stubGlobal('reportError', vi.fn())
  const read = vi.fn(async () => 7).mockRejectedValueOnce(error)
  const { value, state, reload } = useReading(read)
  await vi.waitFor(() => expect(state.value).toBe('failed'))
  expect(reportError).toHaveBeenCalledTimes(reports)
  await reload()
  expect([value.value, state.value]).toEqual([7, 'loaded'])
})
