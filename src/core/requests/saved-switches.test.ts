// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { delay } from 'es-toolkit'
import { defineComponent } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { createNavigator, navigatorKey, pageKey } from '@/runtime'
import { useUsersStore } from '@/core/session/users-store'
import { useSavedSwitches } from './saved-switches'

// A new store for each test, so that the token changed in one of them does not reach the next.
beforeEach(() => setActivePinia(createPinia()))

type Push = Record<'month' | 'year', boolean>

/** A cloud that keeps two switches, and answers each change as told. */
async function setUp(answers: ('taken' | 'late' | 'refused' | 'unheard')[]) {
  const cloud: Push = { month: false, year: true }
  // Holds every attempt, also a refused one, whereas `cloud` changes only when an attempt is
  // taken.
  const written: Push[] = []
  // Hands out a copy: with the cloud's own object, a write would also alter what the switches hold
  // as saved, and the difference that drives the next write would vanish.
  const read = vi.fn(async (): Promise<Push | undefined> => ({ ...cloud }))
  const navigator = createNavigator({ routes: { Page: { path: 'page' } }, load: async () => ({}) })
  await navigator.push('Page')
  let switches!: ReturnType<typeof useSavedSwitches<keyof Push>>
  const Page = defineComponent(() => {
    switches = useSavedSwitches<keyof Push>({
      read,
      async write(values) {
        written.push(values)
        const answer = answers.shift()
        if (answer === 'late') await delay(20)
        // Stored before the throw below, so 'unheard' is a change that took effect although its
        // answer got lost.
        if (answer !== 'refused') Object.assign(cloud, values)
        if (answer === 'unheard') throw new Error('request:fail timeout')
        return {
          success: true,
          code: answer === 'refused' ? 10001 : 10000,
          message: '',
          result: null,
          timestamp: 0,
        }
      },
    })
    return () => null
  })
  const provide = { [pageKey as symbol]: navigator.top(), [navigatorKey as symbol]: navigator }
  async function open(): Promise<typeof switches> {
    mount(Page, { global: { provide } })
    // Waits for the first read to end either way, since `change` does nothing as long as no saved
    // values are known.
    await vi.waitFor(() => expect(switches.known.value || switches.failed.value).toBe(true))
    return switches
  }
  return { cloud, written, read, open, switches: await open() }
}

it('shows a tap at once, and what the cloud has taken in the end', async () => {
  const { cloud, written, read, switches } = await setUp(['taken', 'refused', 'unheard', 'taken'])
  const first = switches.change('month', true)
  // Already true before any answer: `change` sets the value ahead of its first await. The tap on
  // `year` then only sets its value, and the running loop sends it as a second write. That one is
  // refused, so `year` goes back to true.
  expect(switches.values.value).toEqual({ month: true, year: true })
  // While the first is under way.
  await switches.change('year', false)
  await first
  expect(written).toEqual([
    { month: true, year: true },
    { month: true, year: false },
  ])
  expect(switches.values.value).toEqual({ month: true, year: true })

  // Another tap while the cloud is asked what it has taken.
  read.mockImplementationOnce(async () => {
    // The lost write was { month: true, year: false }. This tap makes `month` differ from it, so
    // the value read from the cloud does not replace the tap, and the loop sends { month: false,
    // year: false } next.
    void switches.change('month', false)
    return { ...cloud }
  })
  await switches.change('year', false)
  expect(switches.values.value).toEqual({ month: false, year: false })
  expect(cloud).toEqual(switches.values.value)
})

it('follows the last tap, also when the answer to the first gets lost', async () => {
  const { cloud, switches } = await setUp(['unheard', 'taken'])
  const first = switches.change('year', false)
  // The look after the lost answer finds `year` false in the cloud, but the tap says true and
  // differs from what was sent, so it stands and is written.
  void switches.change('year', true)
  await first
  expect([switches.values.value.year, cloud.year]).toEqual([true, true])
})

it('shows who left and came back while a change was under way what it led to', async () => {
  const { open, switches } = await setUp(['late'])
  void switches.change('month', true)
  // The second mount has the same page name, so its read waits for the delayed write. Had it
  // overtaken that write, it would show `month` as false.
  expect((await open()).values.value.month).toBe(true)
})

it('leaves what waited for its turn undone once somebody else is signed in', async () => {
  const { written, switches } = await setUp(['late'])
  const first = switches.change('month', true)
  await switches.change('year', false)
  // Lets the first write start under the old user. With the token changed earlier, the check
  // before the write would stop that one too, and `written` would be empty.
  await delay(0)
  useUsersStore().updateToken('next')
  await first
  expect(written).toEqual([{ month: true, year: true }])
})

it('changes nothing that it could not read', async () => {
  const { written, read, switches } = await setUp(['unheard'])
  // The read on opening is over, so this empty answer goes to the look that follows the lost
  // write. It leaves no saved values, and the next `change` returns before it writes.
  read.mockResolvedValueOnce(undefined)
  await switches.change('month', true)
  expect([switches.known.value, switches.failed.value]).toEqual([false, true])
  await switches.change('month', false)
  expect(written).toHaveLength(1)
})
