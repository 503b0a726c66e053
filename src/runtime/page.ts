import {
  computed,
  inject,
  onBeforeMount,
  onBeforeUnmount,
  watch,
  type InjectionKey,
  type WatchSource,
} from 'vue'
import type { Navigator } from './navigator'
import type { PageHooks, PageInstance } from './page-instance'
import type { Params } from './types'

export const pageKey: InjectionKey<PageInstance> = Symbol('page')
export const navigatorKey: InjectionKey<Navigator> = Symbol('navigator')

function thisPage(): PageInstance {
  const page = inject(pageKey, undefined)
  if (!page) throw new Error('Page hooks work in components that stand on a page.')
  return page
}

function listen<K extends keyof PageHooks>(hook: K, handler: PageHooks[K]): PageInstance {
  const page = thisPage()
  page.hooks[hook].add(handler)
  onBeforeUnmount(() => {
    // The page's own unload is called before its components go; this takes off parts that go earlier.
    page.hooks[hook].delete(handler)
  })
  return page
}

/** Runs once with the page's parameters. A component made later gets it at once. */
export function onLoad<P = Params>(handler: (params: P) => void): void {
  const page = thisPage()
  onBeforeMount(() => handler(page.params as P))
}

/** Runs each time the page comes to the front. */
export function onShow(handler: () => void): void {
  const page = listen('show', handler)
  onBeforeMount(() => {
    if (page.isShown) handler()
  })
}

export const onHide = (handler: () => void): void => void listen('hide', handler)
export const onUnload = (handler: () => void): void => void listen('unload', handler)
export const onReachBottom = (handler: () => void): void => void listen('reachBottom', handler)
export const onPageScroll = (handler: (top: number) => void): void => void listen('scroll', handler)

/** The refresh spinner stays until the returned promise settles. */
export function onPullDownRefresh(handler: () => unknown): void {
  const page = listen('pullDownRefresh', handler)
  page.canPull.value = true
  onBeforeUnmount(() => {
    page.canPull.value = page.hooks.pullDownRefresh.size > 0
  })
}

/** Asked before the page is left by going back; true holds the move. */
export const onBackPress = (handler: PageHooks['backPress']): void => void listen('backPress', handler)

/** While `open` is true, going back closes this popup instead of leaving the page. */
export function useBackLayer(open: WatchSource<boolean>, close: () => void): void {
  const page = inject(pageKey, undefined)
  if (!page) return
  const remove = () => {
    const index = page.layers.lastIndexOf(close)
    if (index >= 0) page.layers.splice(index, 1)
  }
  watch(
    open,
    (isOpen) => {
      remove()
      if (isOpen) page.layers.push(close)
    },
    { immediate: true },
  )
  onBeforeUnmount(remove)
}

/** This page: its parameters, and moves that act only while it is on top. */
export function usePage<P extends object = Params>() {
  const page = thisPage()
  const navigator = inject(navigatorKey)
  if (!navigator) throw new Error('No navigator is installed.')
  const isTop = () => navigator.top() === page

  /**
   * For an outcome that must reach the user: a notice can lie over the page just then. Acts now or when the page next shows,
   * and not at all once the page has gone.
   */
  function whenOnTop(action: () => void): void {
    const { show } = page.hooks
    const act = () =>
      navigator!.whenSettled(() => {
        if (isTop() && show.delete(act)) action()
      })
    show.add(act)
    act()
  }

  return {
    name: page.name,
    params: page.params as Partial<P>,
    visible: computed(() => page.visible.value),
    isTop,
    whenOnTop,
    ...navigator.movesOf(page),
    /** Goes back for the user, who doesn't wait for what the page still does. */
    leave: () => navigator.back(1, 'app', page),
    /** Closes this page alone, also from beneath others. */
    close() {
      page.hasLedOn = true
      return navigator.lift(page, 'away')
    },
    scrollTo: (top: number, behavior: ScrollBehavior = 'smooth') =>
      page.scroller?.scrollTo({ top, behavior }),
  }
}
