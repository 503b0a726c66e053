// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest'
import { createNavigator, type NavigatorOptions } from './navigator'
import type { GuardRule, RouteDef } from './types'

/**
 * Two tab pages, so that one can be switched to while the other stays alive. The `memory` entry of
 * Secret keeps `password` out of its address, and keeps the page from being opened by address at
 * all.
 */
const routes: Record<string, RouteDef> = {
  Home: { path: 'pages/home', tabBar: true },
  Mine: { path: 'pages/mine', tabBar: true },
  List: { path: 'pages/list' },
  Detail: { path: 'pages/detail' },
  Secret: { path: 'pages/secret', memory: ['password'] },
  Login: { path: 'pages/login' },
}

/**
 * The default `load` gives an empty object because `fetchPage` takes a missing component for a
 * failed move. `options` come last, so a test can put its own `load` in place.
 */
function setUp(options: Partial<NavigatorOptions> = {}) {
  const log: string[] = []
  const navigator = createNavigator({ routes, load: async () => ({}), ...options })
  /** Writes down what happens to the page on top from now on. */
  const follow = () => {
    // The hooks go on the page that is on top right now, so call this after the push has been
    // awaited. That page's first "show" has passed by then and stays out of the log.
    const page = navigator.top()!
    for (const hook of ['show', 'hide', 'unload'] as const)
      page.hooks[hook].add(() => void log.push(`${page.name} ${hook}`))
    return page
  }
  const names = () => navigator.stack.map((page) => page.name).join(' ')
  return { navigator, log, follow, names }
}

describe('page stack', () => {
  it('keeps pages below alive and shows them again on the way back', async () => {
    const { navigator, log, follow, names } = setUp()
    await navigator.push('Home')
    follow()
    await navigator.push('Detail', { id: 1 })
    follow()
    await navigator.push('Detail', { id: 2 })
    follow()
    expect(names()).toBe('Home Detail Detail')
    // Three pages less five would be below zero; the depth is held at 1, so Home stays and both
    // Detail pages go.
    expect(await navigator.back(5)).toBe('done')
    expect(names()).toBe('Home')
    // The upper Detail is hidden and unloaded first. The lower one was hidden when the upper one
    // opened, so only its unload follows.
    expect(log).toEqual([
      'Home hide',
      'Detail hide',
      'Detail hide',
      'Detail unload',
      'Detail unload',
      'Home show',
    ])
    expect(await navigator.back()).toBe('refused')
    // Taken down a moment later, even if nothing is painted.
    await vi.waitFor(() => expect(navigator.pages.value).toHaveLength(1))
  })

  it('takes any move to a tab page as a tab switch, which unloads the pages above', async () => {
    const { navigator, log, follow, names } = setUp()
    await navigator.push('Home')
    const home = follow()
    await navigator.push('List')
    follow()
    // The route decides, not the kind of move: a push to a tab page ends in `showTab`. List is
    // unloaded there, while Home is only taken off the stack and stays in `tabs`.
    await navigator.push('Mine')
    follow()
    expect(names()).toBe('Mine')
    expect(log).toEqual(['Home hide', 'List hide', 'List unload'])
    await navigator.switchTab('Home')
    expect(navigator.top()).toBe(home)
    // Home goes with the stack, then Mine, which was alive only in `tabs`. Unloading takes a page
    // out of `tabs`, so Home isn't unloaded twice.
    await navigator.replaceAll('List')
    expect(log.filter((line) => line.endsWith('unload'))).toEqual([
      'List unload',
      'Home unload',
      'Mine unload',
    ])
    expect(navigator.pages.value).toHaveLength(1)
  })

  it('makes one move at a time and drops the second tap', async () => {
    const { navigator, names } = setUp()
    await navigator.push('Home')
    // All three are asked for before the first is made. The second has the same kind, name and
    // parameters as one still waiting and is refused at once; List differs and takes its turn.
    const results = await Promise.all([
      navigator.push('Detail', { id: 1 }),
      navigator.push('Detail', { id: 1 }),
      navigator.push('List'),
    ])
    expect(results).toEqual(['done', 'refused', 'done'])
    expect(names()).toBe('Home Detail List')
  })

  it('takes paths with a query and leaves the stack as it was for unknown names and lost pages', async () => {
    const lost = vi.fn()
    const load = async (path: string) => {
      if (path === 'pages/list') throw new Error('offline')
      return {}
    }
    const { navigator, names } = setUp({ load, onLoadFailed: lost })
    await navigator.push('/pages/detail?id=7')
    expect(navigator.top()!.params).toEqual({ id: '7' })
    // An unknown name is refused before anything is loaded, so `lost` hears only of List.
    expect(await navigator.push('Nowhere')).toBe('refused')
    expect(await navigator.push('List')).toBe('refused')
    expect(lost).toHaveBeenCalledOnce()
    expect(names()).toBe('Detail')
  })
})

describe('going back', () => {
  it('closes an open popup first, then asks the page', async () => {
    const { navigator } = setUp()
    await navigator.push('Home')
    await navigator.push('Detail')
    const page = navigator.top()!
    // The layer has to take itself off the list: `holdsBack` just calls the last one, and would
    // call it again on the next back.
    const closePopup = vi.fn(() => void page.layers.pop())
    page.layers.push(closePopup)
    const asked = vi.fn(() => true)
    page.hooks.backPress.add(asked)

    // The source matters: with the default "app", layers are passed over and the page is asked
    // straight away.
    expect(await navigator.back(1, 'key')).toBe('refused')
    expect(closePopup).toHaveBeenCalledOnce()
    expect(asked).not.toHaveBeenCalled()

    expect(await navigator.back(1, 'key')).toBe('refused')
    expect(asked).toHaveBeenCalledWith({ from: 'key' })
    page.hooks.backPress.delete(asked)
    expect(await navigator.back(1, 'key')).toBe('done')
  })
})

describe('guards', () => {
  it('lead elsewhere, and no two of them chase each other', async () => {
    const toLogin: GuardRule = (to) => (to.name === 'Login' ? true : { kind: 'push', to: 'Login' })
    const awayFromLogin: GuardRule = (to) =>
      to.name === 'Login' ? { kind: 'replaceAll', to: 'Detail' } : true
    // List leads to Login by the first rule, Login to Detail by the second. Both are skipped by
    // then, so Detail opens, and its replaceAll leaves it alone on the stack.
    const { navigator, names } = setUp({ guards: [toLogin, awayFromLogin] })
    expect(await navigator.push('List')).toBe('redirected')
    expect(names()).toBe('Detail')
  })
})

describe('addresses', () => {
  it('open nothing that is kept from the user', async () => {
    const { navigator, names } = setUp({ opensByAddress: async ({ name }) => name !== 'Detail' })
    // "done" speaks of the home page, which opens even though Detail is denied. A typed address
    // has no such fallback and is refused.
    expect(await navigator.openAddress('#/pages/detail?id=3', 'Home')).toBe('done')
    expect(await navigator.openTyped('#/pages/detail?id=3')).toBe('refused')
    expect(names()).toBe('Home')
  })

  it('lead nobody away who has gone elsewhere before the answer came', async () => {
    // `answer` gets the real resolver once `openAddress` asks, which it does before it opens Home.
    let answer: (may: boolean) => void = () => undefined
    const opensByAddress = () => new Promise<boolean>((resolve) => (answer = resolve))
    const { navigator, names } = setUp({ opensByAddress })
    const open = navigator.openAddress('#/pages/detail?id=3', 'Home')
    await vi.waitFor(() => expect(names()).toBe('Home'))
    await navigator.push('List')
    answer(true)
    await open
    expect(names()).toBe('Home List')
  })

  it('show harmless parameters only, and a page that needs more opens the home page', async () => {
    const onMoved = vi.fn()
    const { navigator, names } = setUp({ onMoved })
    await navigator.openAddress('#/pages/detail?id=3', 'Home')
    expect(names()).toBe('Home Detail')
    expect(onMoved).toHaveBeenLastCalledWith(1, '/pages/detail?id=3')
    // `password` is left out by the route's `memory`, `record` because it is no string, number or
    // boolean.
    await navigator.push('Secret', { sn: 'A1', password: 'x', record: { a: 1 } })
    expect(onMoved).toHaveBeenLastCalledWith(2, '/pages/secret?sn=A1')
    await navigator.openAddress('#/pages/secret?sn=A1', 'Home')
    expect(names()).toBe('Home')
  })
})
