import { computed, shallowReactive, shallowRef } from 'vue'
import { answerTap } from './after-paint'
import { callHooks, createPage, setAway, setVisible, type PageInstance } from './page-instance'
import { readAddress, resolveTarget, writeAddress } from './address'
import { closeDialog, dropDialogs, followAway, followTop } from './overlays'
import type {
  BackSource,
  Destination,
  GuardRule,
  MoveKind,
  MoveResult,
  PageLoader,
  Params,
  RouteDef,
} from './types'

export interface NavigatorOptions {
  routes: Record<string, RouteDef>
  load: PageLoader
  guards?: GuardRule[]
  /** Whether a page may be opened by its address alone, which anybody can write. */
  opensByAddress?: (to: Destination) => boolean | Promise<boolean>
  /** The page could not be fetched, for example because the connection was lost. */
  onLoadFailed?: (error: unknown) => void
  /** Names whoever is signed in. */
  session?: () => unknown
  /** Told after each move, so that the address can follow. */
  onMoved?: (depth: number, address: string) => void
}

/** The page stack. Moves are made one at a time, in the order they were asked for. */
export function createNavigator(options: NavigatorOptions) {
  /** Bottom to top. Only the bottom page can be a tab page. */
  const stack = shallowReactive<PageInstance[]>([])
  /** Tab pages stay alive until the whole stack is replaced. */
  const tabs = shallowReactive(new Map<string, PageInstance>())
  /** Left a moment ago; taken down once the page beneath is in sight. */
  const leaving = shallowReactive(new Set<PageInstance>())
  const pages = computed(() => [...new Set([...tabs.values(), ...stack, ...leaving])])
  const top = () => stack.at(-1)
  followTop(top)

  let queue: Promise<unknown> = Promise.resolve()
  let underWay = 0
  const waiting = new Set<string>()

  function inTurn<T>(move: () => Promise<T>): Promise<T> {
    underWay++
    const run = queue.then(move)
    queue = run.catch(() => undefined).finally(() => underWay--)
    return run
  }

  /** Acts at once, or when the moves under way are made. */
  function whenSettled(action: () => void): void {
    if (underWay) void queue.then(() => whenSettled(action))
    else action()
  }

  const isGone = (page: PageInstance | undefined) => page !== undefined && top() !== page

  const moved = () => {
    const page = top()
    if (page) options.onMoved?.(stack.length - 1, writeAddress(page))
  }

  function unload(page: PageInstance): void {
    setVisible(page, false)
    callHooks(page, 'unload')
    dropDialogs(page)
    tabs.delete(page.name)
    page.settle?.(page.answer)
  }

  function dropFrom(index: number, keepTabs: boolean): void {
    for (const page of stack.splice(index).reverse()) {
      if (keepTabs && page.route.tabBar) setVisible(page, false)
      else unload(page)
    }
  }

  /** True while a page is on its way. */
  const fetching = shallowRef(false)
  let giveUp: (() => void) | undefined
  /** Gives up the page that is on its way; true when there was one. */
  function endWait(): boolean {
    const waits = giveUp !== undefined
    giveUp?.()
    return waits
  }

  async function fetchPage(to: Destination, kind?: MoveKind): Promise<PageInstance | undefined> {
    const left = new Promise<undefined>((resolve) => {
      // Other moves end something, and are made.
      if (kind === 'push') giveUp = () => resolve(undefined)
    })
    fetching.value = true
    try {
      const component = await Promise.race([options.load(to.route.path), left])
      return component && { ...createPage(to, component, false), session: options.session?.() }
    } catch (error) {
      options.onLoadFailed?.(error)
      return undefined
    } finally {
      fetching.value = false
      giveUp = undefined
    }
  }

  async function make(kind: MoveKind, to: Destination, skip: Set<GuardRule>): Promise<MoveResult> {
    for (const rule of options.guards ?? []) {
      if (skip.has(rule)) continue
      const verdict = rule(to, kind)
      if (verdict === false) return 'refused'
      if (verdict === true) continue
      const other = resolveTarget(options.routes, verdict.to, verdict.params)
      if (!other) return 'refused'
      // A rule fires once a move, so no two rules can chase each other.
      const result = await make(verdict.kind, other, new Set([...skip, rule]))
      return result === 'done' ? 'redirected' : result
    }

    if (to.route.tabBar && kind !== 'replaceAll') return showTab(to)
    const page = await fetchPage(to, kind)
    if (!page) return 'refused'

    if (kind === 'replaceAll') {
      for (const page of stack) page.hasLedOn = true
      dropFrom(0, false)
      for (const tab of [...tabs.values()]) unload(tab)
    } else if (kind === 'replace') {
      dropFrom(Math.max(stack.length - 1, 0), true)
    } else {
      const below = top()
      if (below) setVisible(below, false)
    }
    if (to.route.tabBar) tabs.set(page.name, page)
    stack.push(page)
    setVisible(page, true)
    moved()
    return 'done'
  }

  async function showTab(to: Destination): Promise<MoveResult> {
    const page = tabs.get(to.name) ?? (await fetchPage(to))
    if (!page) return 'refused'
    if (tabs.has(to.name)) void answerTap()
    if (stack[0] === page) {
      dropFrom(1, true)
    } else {
      dropFrom(0, true)
      tabs.set(page.name, page)
      stack.push(page)
    }
    setVisible(page, true)
    moved()
    return 'done'
  }

  /** With `from`, the move is made only if that page is still on top when its turn comes. */
  function go(
    kind: MoveKind,
    target: string,
    params?: Params,
    from?: PageInstance,
    settle?: Destination['settle'],
  ): Promise<MoveResult> {
    const found = resolveTarget(options.routes, target, params)
    if (!found) return Promise.resolve('refused')
    const to = { ...found, settle }
    // A double tap asks for the same page twice; one is enough.
    const id = `${kind} ${to.name} ${safeJson(to.params)}`
    if (waiting.has(id)) return Promise.resolve('refused')
    waiting.add(id)
    return inTurn(async () => (isGone(from) ? 'refused' : make(kind, to, new Set()))).finally(() =>
      waiting.delete(id),
    )
  }

  /** Closes what is open above the page, else asks the page itself. True: it isn't left. */
  function holdsBack(from: BackSource, page = top()): boolean {
    if (!page) return false
    if (from !== 'app' && from !== 'notification') {
      if (closeDialog() || endWait()) return true
      const layer = page.layers.at(-1)
      if (layer) {
        layer()
        return true
      }
    }
    return callHooks(page, 'backPress', { from }).some((held) => held === true)
  }

  /** Goes back n pages; the bottom page always stays. */
  function back(count = 1, from: BackSource = 'app', page?: PageInstance): Promise<MoveResult> {
    if (from !== 'app' && endWait()) return Promise.resolve('refused')
    // The page's own arrow leads back at once.
    if (page) endWait()
    return inTurn(async () => {
      if (isGone(page) || holdsBack(from) || stack.length < 2) return 'refused'
      const depth = Math.max(stack.length - count, 1)
      for (const page of stack.slice(depth)) leaving.add(page)
      void answerTap().then(() => leaving.clear())
      dropFrom(depth, true)
      setVisible(stack.at(-1)!, true)
      moved()
      return 'done'
    })
  }

  /**
   * For pages that speak for the whole app and may lie beneath another one by now: closes that page alone, or brings it to
   * the top again.
   */
  function lift(page: PageInstance, to: 'away' | 'top'): Promise<MoveResult> {
    return inTurn(async () => {
      const index = stack.indexOf(page)
      const before = top()!
      // The bottom page stays.
      if (index < 1 || (to === 'top' && page === before)) return 'refused'
      stack.splice(index, 1)
      if (to === 'top') stack.push(page)
      else unload(page)
      if (before !== top()) {
        setVisible(before, false)
        setVisible(top()!, true)
      }
      for (const [depth, moved] of stack.entries()) {
        if (depth >= index) options.onMoved?.(depth, writeAddress(moved))
      }
      if (index === stack.length) moved()
      return 'done'
    })
  }

  /** Opens a page on which the user picks something, and waits for it; nothing when he leaves that page without. */
  function ask(target: string, params?: Params, from = top()): Promise<unknown> {
    return new Promise((resolve) => {
      void go('push', target, params, from, resolve).then((result) => result === 'done' || resolve(undefined))
    })
  }

  /** Goes back and hands `value` to the page beneath, if that one asked for it. */
  async function answer(page: PageInstance, value: unknown): Promise<MoveResult> {
    // The second half of a double tap changes nothing.
    if (isGone(page) || page.answer !== undefined) return 'refused'
    page.answer = value
    const result = await back(1, 'app', page)
    if (result === 'refused') page.answer = undefined
    return result
  }

  /** The moves of one page: they act only while it is on top, since the user may be gone by then. */
  function movesOf(page: PageInstance) {
    async function lead(move: () => Promise<MoveResult>): Promise<MoveResult> {
      if (isGone(page)) return 'refused'
      page.hasLedOn = true
      const result = await move()
      if (result === 'refused') page.hasLedOn = false
      return result
    }
    const own =
      (kind: MoveKind) =>
      (target: string, params?: Params): Promise<MoveResult> =>
        lead(() => go(kind, target, params, page))
    return {
      push: own('push'),
      replace: own('replace'),
      replaceAll: own('replaceAll'),
      switchTab: own('switchTab'),
      back: (count?: number): Promise<MoveResult> => lead(() => back(count, 'app', page)),
      ask: (target: string, params?: Params): Promise<unknown> =>
        isGone(page) ? Promise.resolve(undefined) : ask(target, params, page),
      answer: (value: unknown) => lead(() => answer(page, value)),
    }
  }

  const opens = async (to: Destination): Promise<boolean> => (await options.opensByAddress?.(to)) !== false

  /** Opens an address with a home page beneath it, so that back leads somewhere. */
  async function openAddress(address: string, home: string): Promise<MoveResult> {
    const to = readAddress(options.routes, address)
    const isHome = !to || to.route.tabBar || to.name === home
    if (isHome) return to && (await opens(to)) ? go('replaceAll', to.name, to.params) : go('replaceAll', home)
    // The answer may have to come from the cloud: the home page opens meanwhile.
    const allowed = opens(to)
    const beneath = await go('replaceAll', home)
    const [bottom] = stack
    if (beneath !== 'done' || !(await allowed)) return beneath
    // Whoever has gone elsewhere meanwhile stays there. Announcements come by themselves.
    const waits = stack[0] === bottom && stack.slice(1).every(({ route }) => route.overlay)
    return waits ? go('push', to.name, to.params, top()) : 'refused'
  }

  /** An address typed into the running app; a page that needs more than an address can say stays closed. */
  async function openTyped(address: string): Promise<MoveResult> {
    const to = readAddress(options.routes, address)
    const from = top()
    return to && (await opens(to)) ? go('push', to.name, to.params, from) : 'refused'
  }

  return {
    stack,
    pages,
    top,
    fetching,
    whenSettled,
    movesOf,
    back,
    ask,
    lift,
    holdsBack,
    openAddress,
    openTyped,
    appHidden(): void {
      followAway(true)
      setAway(true, top())
    },
    appShown(): void {
      followAway(false)
      setAway(false, top())
    },
    push: (target: string, params?: Params) => go('push', target, params),
    replace: (target: string, params?: Params) => go('replace', target, params),
    replaceAll: (target: string, params?: Params) => go('replaceAll', target, params),
    switchTab: (target: string, params?: Params) => go('switchTab', target, params),
  }
}

export type Navigator = ReturnType<typeof createNavigator>

function safeJson(value: unknown): string {
  try {
    return JSON.stringify(value)
  } catch {
    return String(Math.random())
  }
}
