// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { defineComponent, h, nextTick, ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { createNavigator } from './navigator'
import { navigatorKey, onHide, onLoad, onPullDownRefresh, onShow, onUnload, pageKey, usePage } from './page'

const routes = { Home: { path: 'pages/home', tabBar: true }, Form: { path: 'pages/form' } }

/** A page on top of the stack, with a part that may come and go. */
async function setUp() {
  const navigator = createNavigator({ routes, load: async () => ({}) })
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
    own = usePage()
    return () => (withPart.value ? h(Part) : null)
  })
  const page = navigator.top()!
  mount(Page, { global: { provide: { [pageKey as symbol]: page, [navigatorKey as symbol]: navigator } } })
  return { navigator, page, log, withPart, own: own! }
}

it('a part made late is told at once what it missed, and nothing after it is gone', async () => {
  const { navigator, page, log, withPart } = await setUp()
  withPart.value = true
  await nextTick()
  expect(log).toEqual(['load 7', 'show'])
  expect(page.canPull.value).toBe(true)

  await navigator.push('Form')
  withPart.value = false
  await nextTick()
  await navigator.back()
  expect(log).toEqual(['load 7', 'show', 'hide'])
  expect(page.canPull.value).toBe(false)
})

it('a part made on a hidden page waits for its show', async () => {
  const { navigator, log, withPart } = await setUp()
  await navigator.push('Form')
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
  setTimeout(() => void own.back().then((result) => moves.push(result)), 1000)
  await navigator.back()
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  expect(moves).toEqual(['refused'])
  expect(navigator.top()!.name).toBe('Home')
})
