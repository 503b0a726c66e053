// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { defineComponent, h, nextTick, ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { createNavigator } from './navigator'
import { loading, openLoading, showModal, shownDialogs, showToast, toast } from './overlays'
import { navigatorKey, onHide, onLoad, onPullDownRefresh, onShow, onUnload, pageKey, usePage } from './page'
import type { PageLoader } from './types'

const routes = {
  Home: { path: 'pages/home', tabBar: true },
  Form: { path: 'pages/form' },
  Result: { path: 'pages/result' },
  Other: { path: 'pages/other' },
}

/** A page on top of the stack, with a part that may come and go. */
async function setUp(load: PageLoader = async () => ({})) {
  const navigator = createNavigator({ routes, load })
  // Home lies beneath Form, so one `back()` from Form lands on Home. The tests count stack lengths
  // from these two entries.
  await navigator.push('Home')
  await navigator.push('Form', { id: 7 })
  const log: string[] = []
  const withPart = ref(false)
  let own: ReturnType<typeof usePage> | undefined
  const Part = defineComponent(() => {
    onLoad<{ id: number }>(({ id }) => log.push(`load ${id}`))
    onShow(() => log.push('show'))
    onHide(() => log.push('hide'))
    onUnload(() => log.push('unload'))
    onPullDownRefresh(() => undefined)
    return () => null
  })
  const Page = defineComponent(() => {
    // `usePage` injects the page, which works only during setup, so its result is kept here for
    // the tests to call later.
    own = usePage()
    return () => (withPart.value ? h(Part) : null)
  })
  const page = navigator.top()!
  // Page is mounted by hand with the stack's top entry provided, and no PageStack renders the
  // others. It therefore stays mounted after its entry has left the stack, which lets a test call
  // `own` for a page that is already gone.
  mount(Page, { global: { provide: { [pageKey as symbol]: page, [navigatorKey as symbol]: navigator } } })
  return { navigator, page, log, withPart, own: own! }
}

it('a part made late is told at once what it missed, and nothing after it is gone', async () => {
  const { navigator, page, log, withPart } = await setUp()
  // The part's hooks are registered only now, long after Form was shown. `onLoad` and `onShow`
  // catch up in `onBeforeMount`, the latter because `isShown` is already true.
  withPart.value = true
  await nextTick()
  expect(log).toEqual(['load 7', 'show'])
  expect(page.canPull.value).toBe(true)

  await navigator.push('Form')
  // The push has logged `hide`. Unmounting now takes the part's handlers out of the page's sets,
  // so the show that `back()` brings reaches nobody, and `canPull` turns false because no pull
  // handler is left.
  withPart.value = false
  await nextTick()
  await navigator.back()
  expect(log).toEqual(['load 7', 'show', 'hide'])
  expect(page.canPull.value).toBe(false)
})

it('a part made on a hidden page waits for its show', async () => {
  const { navigator, log, withPart } = await setUp()
  await navigator.push('Form')
  // Form is covered, so `isShown` is false and only `load` runs on mounting. The first `back()`
  // uncovers Form and gives `show`; the second removes it and gives `hide`, then `unload`.
  withPart.value = true
  await nextTick()
  expect(log).toEqual(['load 7'])
  await navigator.back()
  await navigator.back()
  expect(log).toEqual(['load 7', 'show', 'hide', 'unload'])
})

it('a page that goes back after its toast does nothing once the user has left it', async () => {
  vi.useFakeTimers()
  const { navigator, own } = await setUp()
  const moves: string[] = []
  // `own.back` is bound to Form's entry. When the timer fires Home is on top, so the move is
  // refused instead of acting on a page that didn't ask for it.
  setTimeout(() => void own.back().then((result) => moves.push(result)), 1000)
  await navigator.back()
  // The async variant also lets promise callbacks run, so `moves` is filled before it is checked.
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  expect(moves).toEqual(['refused'])
  expect(navigator.top()!.name).toBe('Home')
})

it('an outcome waits for the notice that lies over its page, and is dropped with the page', async () => {
  const { navigator, own } = await setUp()
  // The notice is still on its way when the outcome comes.
  const notice = navigator.push('Form')
  // `whenOnTop` tries at once, but `whenSettled` puts the try off until the push is through. By
  // then the notice is on top, so the action stays among Form's show listeners and runs when
  // `back()` uncovers Form.
  own.whenOnTop(() => void own.replace('Result'))
  await notice
  expect(navigator.top()!.name).toBe('Form')
  await navigator.back()
  await vi.waitFor(() => expect(navigator.top()!.name).toBe('Result'))

  const late = vi.fn()
  // Form was replaced by Result, so its entry can't be on top again and the action never runs,
  // whatever is shown next.
  own.whenOnTop(late)
  await navigator.back()
  expect(late).not.toHaveBeenCalled()
})

it('what is picked goes to the page that asked, and to no other one of its kind', async () => {
  const { navigator, own } = await setUp()
  // The top page is looked up at each call. The two answers below are started together, so both
  // speak for the same upper Result: the first closes it and the second is refused.
  const answer = (value: unknown) => navigator.movesOf(navigator.top()!).answer(value)
  const first = own.ask('Result')
  // A second question while the first is still opening its page gets undefined and opens nothing.
  expect(await own.ask('Result')).toBeUndefined()
  await vi.waitFor(() => expect(navigator.top()!.name).toBe('Result'))

  await navigator.push('Form')
  const above = navigator.movesOf(navigator.top()!).ask('Result')
  // Home, Form, Result, Form, Result: two askers of the same route, each with its own Result above
  // it.
  await vi.waitFor(() => expect(navigator.stack).toHaveLength(5))
  expect(await Promise.all([answer('for the upper one'), answer('a second tap')])).toEqual([
    'done',
    'refused',
  ])
  expect(await above).toBe('for the upper one')

  // The first step removes the upper Form, the second the lower Result. That one leaves without an
  // answer, so the first asker gets undefined and not the value picked for the upper one.
  await navigator.back()
  await navigator.back()
  expect(await first).toBeUndefined()
})

it('several taps make one move, and going back ends the wait for a page', async () => {
  // Pages other than Home and Form stay in loading until `arrive` is called, which keeps a move
  // pending for as long as a test needs. It holds the resolver of the latest load only.
  let arrive = (): void => undefined
  const load = (path: string) =>
    path === 'pages/home' || path === 'pages/form'
      ? Promise.resolve({})
      : new Promise<object>((resolve) => (arrive = () => resolve({})))
  const { navigator, own } = await setUp(load)
  // The three are started in the same tick. The first is under way and the others are refused, not
  // queued, so the stack grows from 2 to 3.
  const moves = [own.push('Result'), own.push('Other'), own.back()]
  await vi.waitFor(() => expect(navigator.fetching.value).toBe(true))
  arrive()
  expect(await Promise.all(moves)).toEqual(['done', 'refused', 'refused'])
  expect(navigator.stack).toHaveLength(3)

  const goBack = async (back: () => Promise<string>) => {
    const unwanted = navigator.push('Other')
    await vi.waitFor(() => expect(navigator.fetching.value).toBe(true))
    return [await back(), await unwanted, navigator.top()!.name]
  }
  // The phone's key only ends the wait: nothing is closed and Result stays on top. The page's own
  // `back()` in the next check ends the wait and also leaves Result, so the order of these two
  // checks matters.
  expect(await goBack(() => navigator.back(1, 'key'))).toEqual(['refused', 'refused', 'Result'])
  expect(await goBack(() => navigator.movesOf(navigator.top()!).back())).toEqual(['done', 'refused', 'Form'])
})

it('what stands over a page goes with it and comes back with it', async () => {
  const { navigator } = await setUp()
  const close = openLoading('Sending')
  const answer = showModal({ title: 'Sure?' })
  await navigator.push('Form')
  // Both belong to the Form they were opened on, so covering it empties what is shown without
  // settling the dialog.
  expect([loading.value, shownDialogs.value]).toEqual([undefined, []])
  await navigator.back()
  expect([loading.value?.text, shownDialogs.value.length]).toEqual(['Sending', 1])
  await navigator.back()
  expect(await answer).toBe(false)
  expect(loading.value).toBeUndefined()
  // Called last, so that it is the page's leaving, not this call, that has cleared `loading`
  // above.
  close()
})

it('what is said while the phone is in the pocket waits for the user', async () => {
  const { navigator } = await setUp()
  vi.useFakeTimers()
  navigator.appHidden()
  showToast('Sent')
  // A minute in the background uses up none of the toast's time. It is still there 1 second after
  // the app returns and gone after 2.
  vi.advanceTimersByTime(60_000)
  navigator.appShown()
  vi.advanceTimersByTime(1000)
  expect(toast.value?.text).toBe('Sent')
  vi.advanceTimersByTime(1000)
  expect(toast.value).toBeUndefined()
  vi.useRealTimers()
})

it('a sentence stays long enough to be read, and lets touches through after a moment', () => {
  vi.useFakeTimers()
  showToast('The connection was lost. Your order may have been placed: please check before you order again.')
  expect(toast.value?.mask).toBe(true)
  vi.advanceTimersByTime(1000)
  // Said once more it doesn't block for longer.
  showToast(toast.value!.text)
  // This is 1600 ms after the first showing but 600 ms after the repeat, and the mask is already
  // off. The text's time does start again: it is still there 2600 ms after the repeat and gone at
  // 3600 ms.
  vi.advanceTimersByTime(600)
  expect(toast.value).toMatchObject({ mask: false, text: expect.stringContaining('check') })
  vi.advanceTimersByTime(2000)
  expect(toast.value).toBeDefined()
  vi.advanceTimersByTime(1000)
  expect(toast.value).toBeUndefined()
  vi.useRealTimers()
})

it('a page that comes while the app is in the background is shown once, with the app', async () => {
  const { navigator, log, withPart } = await setUp()
  withPart.value = true
  await nextTick()
  navigator.appHidden()
  // `appHidden` has already logged `hide`. Covering and uncovering Form in the background changes
  // `visible`, but `isShown` stays false, so `tell` returns early. Only `appShown` makes it true
  // again, which gives a single `show`.
  await navigator.push('Result')
  await navigator.back()
  expect(log).toEqual(['load 7', 'show', 'hide'])
  navigator.appShown()
  expect(log).toEqual(['load 7', 'show', 'hide', 'show'])
})
