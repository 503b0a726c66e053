/*
 * Runs `useCreation` against a pretended cloud whose answers are scripted in advance. Each call of
 * `create` uses up one answer, while `find` looks into what that cloud has stored, unless a test
 * overrides it for a call. The tests then count requests and arrivals and read the toast.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { HttpFailure } from '@/phone'
import { hideToast } from '@/runtime'
import { toast } from '@/runtime/overlays'
import { useCreation } from './create-once'
import type { Note } from './unanswered'

const reply = (code: number, result: unknown) => ({
  success: code === 10000,
  code,
  message: '',
  result,
  timestamp: 0,
})

/** A cloud that answers each wish as told, and knows what it has made. */
function setUp(answers: ('done' | 'refused' | 'unheard' | 'never arrived')[], note?: () => Note) {
  const cloud = new Set<string>()
  const create = vi.fn(async (name: string) => {
    const answer = answers.shift()
    // 'unheard' stores the name and then fails with the same timeout as 'never arrived', so `find`
    // alone can tell the two apart.
    if (answer === 'done' || answer === 'unheard') cloud.add(name)
    if (answer === 'done') return reply(10000, name)
    if (answer === 'refused') return reply(10001, null)
    throw { message: HttpFailure.TIMEOUT, config: {} }
  })
  const find = vi.fn(async (name: string): Promise<string | null | undefined> =>
    cloud.has(name) ? name : null,
  )
  const arrive = vi.fn()
  return { create, find, arrive, ...useCreation({ create: create as never, find, arrive, note }) }
}

beforeEach(() => setActivePinia(createPinia()))
/** The next one waits for the one before. */
function readToasts(): void {
  while (toast.value) hideToast()
}
// The toast is shared by all tests here: one left standing would spoil the next check for none.
afterEach(readToasts)

it('finds what was made though the answer got lost', async () => {
  const { create, arrive, submit } = setUp(['unheard'])
  await submit('roof')
  expect(arrive).toHaveBeenCalledWith('roof', 'roof')
  expect(toast.value).toBeUndefined()
  // The page that it leads to didn't open: the second tap tries that again.
  await submit('roof')
  expect(create).toHaveBeenCalledTimes(1)
  expect(arrive).toHaveBeenCalledTimes(2)
})

it('sends again only what the cloud knows nothing of', async () => {
  const { create, find, arrive, submit } = setUp(['never arrived', 'done'])
  await submit('roof')
  expect(toast.value?.text).toContain('networkError')
  // Undefined means that the cloud couldn't be asked, so the second tap may neither create nor
  // arrive. At the third, `find` says null and the wish is sent again.
  find.mockResolvedValueOnce(undefined)
  await submit('roof')
  expect([create, arrive].map((call) => call.mock.calls.length)).toEqual([1, 0])
  await submit('roof')
  expect([create, arrive].map((call) => call.mock.calls.length)).toEqual([2, 1])
})

it('takes a refusal for one, unless the first wish was still on its way', async () => {
  const { find, arrive, submit } = setUp(['refused', 'never arrived', 'refused'])
  await submit('roof')
  expect(find).not.toHaveBeenCalled()
  await submit('roof')
  // Nothing is found before the third sending, but after its refusal the earlier wish turns up,
  // and that one is arrived at.
  find.mockResolvedValueOnce(null).mockResolvedValueOnce('roof')
  await submit('roof')
  expect(arrive).toHaveBeenCalledTimes(1)
})

it('tells who has corrected his wish since that the earlier one was made', async () => {
  const { create, find, arrive, submit } = setUp(['unheard'], () => ({ key: 'plant', trace: null }))
  find.mockResolvedValueOnce(undefined).mockResolvedValueOnce('roof')
  await submit('roof')
  // Drops the first attempt's toast, so that the last check reads the one of the second.
  readToasts()
  await submit('roof, corrected')
  expect(create).toHaveBeenCalledTimes(1)
  expect(arrive).toHaveBeenCalledWith('roof', 'roof, corrected')
  expect(toast.value?.text).toContain('earlierArrived')
})
