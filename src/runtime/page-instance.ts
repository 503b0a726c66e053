import { markRaw, shallowRef, type Component, type ShallowRef } from 'vue'
import type { BackSource, Destination, Params, RouteDef } from './types'

export interface PageHooks {
  show: () => void
  hide: () => void
  unload: () => void
  pullDownRefresh: () => unknown
  reachBottom: () => void
  scroll: (top: number) => void
  /** True holds the move. */
  backPress: (from: { from: BackSource }) => boolean | void
}

type HookSets = { [K in keyof PageHooks]: Set<PageHooks[K]> }

/** One page on the stack. The same route can stand there more than once. */
export interface PageInstance {
  key: number
  name: string
  route: RouteDef
  params: Params
  component: Component
  visible: ShallowRef<boolean>
  /** Whether its listeners were last told of a show: false also while the app is in the background. */
  isShown: boolean
  hooks: HookSets
  /** Open popups, innermost last; back closes them before the page is asked. */
  layers: Array<() => void>
  /** Counts listeners so that the frame knows whether a pull does anything. */
  canPull: ShallowRef<boolean>
  scroller?: HTMLElement
  settle?: Destination['settle']
  /** Whether its user would lose something if it closed now. */
  isInUse?: () => boolean
  /** Whose page it is; nothing where nobody was signed in. */
  session?: unknown
  /** What its title bar says. */
  title?: string
  /** Gives what the page is about, such as a serial number: its title is the same for every device. */
  subject?: () => string | undefined
  /** The page itself has led to the one that is on top, not its user. */
  hasLedOn?: boolean
  /** What it gives to the page that opened it. */
  answer?: unknown
}

let nextKey = 1
let isAway = false

export function createPage(to: Destination, component: Component, visible: boolean): PageInstance {
  return {
    key: nextKey++,
    name: to.name,
    route: to.route,
    params: to.params,
    settle: to.settle,
    component: markRaw(component),
    visible: shallowRef(visible),
    isShown: visible && !isAway,
    canPull: shallowRef(false),
    layers: [],
    hooks: {
      show: new Set(),
      hide: new Set(),
      unload: new Set(),
      pullDownRefresh: new Set(),
      reachBottom: new Set(),
      scroll: new Set(),
      backPress: new Set(),
    },
  }
}

export function callHooks<K extends keyof PageHooks>(
  page: PageInstance,
  hook: K,
  ...args: Parameters<PageHooks[K]>
): unknown[] {
  return [...page.hooks[hook]].map((handler) => {
    try {
      return (handler as (...a: unknown[]) => unknown)(...args)
    } catch (error) {
      // One faulty listener must not stop the move or the other listeners.
      reportError(error)
      return undefined
    }
  })
}

export function setVisible(page: PageInstance, visible: boolean): void {
  page.visible.value = visible
  if (visible) page.hasLedOn = false
  tell(page)
}

/** The app's own hide and show reach the page on top. Where a move is made meanwhile, nobody is told twice. */
export function setAway(away: boolean, top?: PageInstance): void {
  isAway = away
  if (top) tell(top)
}

function tell(page: PageInstance): void {
  const shows = page.visible.value && !isAway
  if (page.isShown === shows) return
  page.isShown = shows
  callHooks(page, shows ? 'show' : 'hide')
}
