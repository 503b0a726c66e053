/*
 * Plays the opened page and the user's return by hand, to check that a question ends with an
 * answer, a return without one or a refused move, and that another can be asked after it.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { pageEvents } from '@/core/events'
import { useAskPage } from './ask-page'

const shows: (() => void)[] = []
vi.mock('@/runtime', async (original) => ({
  ...(await original<object>()),
  onShow: (handler: () => void) => shows.push(handler),
}))
// Makes shows[0] the handler of the running test's own `useAskPage`.
beforeEach(() => void (shows.length = 0))

it('hands over what was picked, also after a double tap', async () => {
  const ask = useAskPage()
  const first = ask<string>('picked', async () => 'done')
  const second = ask<string>('picked', async () => 'refused')
  expect(await second).toBeUndefined()
  pageEvents.emit('picked', 'roof')
  shows[0]!()
  expect(await first).toBe('roof')
})

it('asks anew after the user came back without an answer, or when no page opened', async () => {
  const ask = useAskPage()
  const left = ask('picked', async () => 'done')
  // Lets the move finish, which clears `isOpening`; a show before that is ignored, and `left`
  // would never settle.
  await nextTick()
  shows[0]!()
  expect(await left).toBeUndefined()
  expect(await ask('picked', async () => 'refused')).toBeUndefined()
  const last = ask('picked', async () => 'done')
  // From another app, before the page has come.
  shows[0]!()
  pageEvents.emit('picked', 'roof')
  expect(await last).toBe('roof')
})
