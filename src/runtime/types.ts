import type { Component } from 'vue'

export interface RouteDef {
  /** Page path, without a leading "/". */
  path: string
  tabBar?: boolean
  /** Opens without sign-in. */
  ignoreAuth?: boolean
  /** Stands over the page below, which stays in sight. */
  overlay?: boolean
  /** Parameters that stay in memory and never show in the address. */
  memory?: readonly string[]
}

export type Params = Record<string, unknown>

export type MoveKind = 'push' | 'replace' | 'replaceAll' | 'switchTab'

/** What became of a move: made, led elsewhere by a guard, or not made. */
export type MoveResult = 'done' | 'redirected' | 'refused'

export interface Destination {
  name: string
  route: RouteDef
  params: Params
  /** For who waits for the page's answer: told as it goes, with nothing when it gave none. */
  settle?: (answer: unknown) => void
}

/** What asked to go back: the phone's key, a swipe, the browser, a notification that leads elsewhere, or the app itself. */
export type BackSource = 'key' | 'swipe' | 'browser' | 'notification' | 'app'

export type Redirect = { kind: MoveKind; to: string; params?: Params }

/** True lets the move pass, false drops it, a redirect makes another one in its place. */
export type GuardRule = (to: Destination, kind: MoveKind) => boolean | Redirect

export type PageLoader = (path: string) => Promise<Component>
