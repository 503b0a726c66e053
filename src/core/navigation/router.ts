import {
  createNavigator,
  type Destination,
  type GuardRule,
  type MoveResult,
  type PageLoader,
} from '@/runtime'
import { isInternationalSite } from '@/core/locale/locale-store'
import { routes, type RouteName, type RouteParams } from '@/core/routes'
import { useUsersStore } from '@/core/session/users-store'

/** What the folders above hand down before the first move. */
export const routerHooks: {
  load: PageLoader
  guards: GuardRule[]
  /** Whether the user may open a page by its address, past the menus that lead there. */
  mayOpenByAddress: (to: Destination) => boolean | Promise<boolean>
  onLoadFailed: (error: unknown) => void
  onMoved: (depth: number, address: string) => void
} = {
  load: () => Promise.reject(new Error('No pages are installed.')),
  guards: [],
  mayOpenByAddress: () => true,
  onLoadFailed: () => undefined,
  onMoved: () => undefined,
}

export const navigator = createNavigator({
  routes,
  load: (path) => routerHooks.load(path),
  guards: routerHooks.guards,
  // Pages of the other site would ask this site's cloud, and lead to a home without a way out.
  opensByAddress: (to) =>
    ['both', isInternationalSite() ? 'intl' : 'china'].includes(routes[to.name as RouteName].site) &&
    routerHooks.mayOpenByAddress(to),
  session: () => useUsersStore().token,
  onLoadFailed: (error) => routerHooks.onLoadFailed(error),
  onMoved: (depth, address) => routerHooks.onMoved(depth, address),
})

export type Move = <Name extends RouteName>(name: Name, params?: RouteParams<Name>) => Promise<MoveResult>

/**
 * Moves from anywhere, for flows that must act whatever page is on top. A page uses `usePage()` instead.
 * `open` takes a name or path that came from the server.
 */
export const router = {
  push: navigator.push as Move,
  /** As a move of the page that is on top now: of two quick taps the first counts. */
  pushFromTop: ((name, params) => {
    const page = navigator.top()
    return page ? navigator.movesOf(page).push(name, params) : navigator.push(name, params)
  }) as Move,
  replace: navigator.replace as Move,
  replaceAll: navigator.replaceAll as Move,
  switchTab: navigator.switchTab as Move,
  back: navigator.back,
  open: navigator.push,
  /** Fetches a page that the user is about to see, once the pictures of this one are on their way. */
  preload: (name: RouteName): void =>
    void setTimeout(() => void routerHooks.load(routes[name].path).catch(() => undefined), 300),
  /** Page path on top of the stack; "" while there is none. */
  currentPath: (): string => navigator.top()?.route.path ?? '',
  currentName: (): string => navigator.top()?.name ?? '',
}
