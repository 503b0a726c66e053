/*
 * Plays several starts of the app in one test to check who is told of a lost answer, and when.
 * Each `start` loads the modules anew and hands over only what the phone had stored, so whatever
 * was held in memory is lost, as when the app is closed.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { useUsersStore } from '@/core/session/users-store'
import { HttpFailure } from '@/phone'

const signIn = (id: string) => useUsersStore().$patch({ token: `of ${id}`, userInformation: { id } })

/** The app anew, with what the phone has kept of the one before. */
async function start(kept?: unknown) {
  // Without this the second start would still see `notes` and `earlier` of the first, which live
  // in module variables.
  vi.resetModules()
  const { phone } = await import('@/phone')
  phone.storage.set('unanswered', kept ?? [])
  const { tellUnanswered, unanswered } = await import('./unanswered')
  const { useCreation } = await import('./create-once')
  const { dialogs } = await import('@/runtime/overlays')
  return {
    create: (send: () => Promise<unknown>, find: () => Promise<string | null>, arrive = vi.fn()) =>
      useCreation({
        create: send as never,
        find,
        arrive,
        note: (name: string) => ({ key: unanswered.keyOf('plant', name), trace: [], title: name }),
      }).submit('Roof'),
    told: () => {
      tellUnanswered()
      // The titles follow the first line of the text, so the last line is the one title these
      // tests expect. Taking the dialogs out keeps the next call from seeing them again.
      return dialogs.splice(0).map((one) => (one.kind === 'modal' ? one.content?.split('\n').at(-1) : ''))
    },
    kept: () => phone.storage.get('unanswered'),
  }
}

beforeEach(() => {
  setActivePinia(createPinia())
  signIn('1')
})

it('whoever closed the app before the answer came is told at the next start, and makes no second one', async () => {
  const first = await start()
  // This call also fixes the list of earlier keys, still empty here, so the note made next isn't
  // told within the same start.
  expect(first.told()).toEqual([])
  void first.create(
    () => new Promise(() => undefined),
    async () => null,
  )
  expect(first.told()).toEqual([])

  const second = await start(first.kept())
  signIn('2')
  expect(second.told()).toEqual([])
  signIn('1')
  expect([second.told(), second.told()]).toEqual([['Roof'], []])
  const [send, arrive] = [vi.fn(), vi.fn()]
  await second.create(send, async () => 'p1', arrive)
  expect(send).not.toHaveBeenCalled()
  expect(arrive).toHaveBeenCalledWith('p1', 'Roof')
  expect((await start(second.kept())).told()).toEqual([])
})

it.each([
  ['refused', async () => ({ code: 10001, message: 'No' }), []],
  ['done', async () => ({ code: 10000, result: 'p1' }), []],
  ['lost', () => Promise.reject(Object.assign(new Error(HttpFailure.TIMEOUT), { config: {} })), ['Roof']],
])(
  'at the next start, what was %s is told only if nobody knows what became of it',
  async (_what, send, told) => {
    const first = await start()
    await first.create(send, async () => null)
    expect((await start(first.kept())).told()).toEqual(told)
  },
)
