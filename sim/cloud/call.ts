import { ResponseCode } from '@/core/http/envelope'
import type { User, World } from './world'

export interface Call<Body = unknown> {
  path: string
  /** Fields of the body, of the query, or both. */
  body: Body
  world: World
  /** The user who signed in. Open routes get a nobody when nobody did. */
  user: User
  token: string
  /** Code of the operation, as the app names it. */
  permissionCode: string
  lang: string
  /** The phone's offset, as "+02:00"; without a sign at UTC. */
  zone: string
  now: Date
  /** Origin that the app reaches this cloud at. */
  origin: string
  /** The demo site's answer to this or another request; undefined when it has none. */
  demo: <T>(path?: string, body?: unknown) => Promise<T | undefined>
}

export type Route = (call: Call<never>) => unknown

/** Routes by path, or by the name of the endpoint function where the path is the app's own choice. */
export type Routes = Record<string, Route>

const openRoutes = new WeakSet<Route>()

/** Marks a route that answers without a sign-in. */
export function open<Body>(route: (call: Call<Body>) => unknown): Route {
  openRoutes.add(route)
  return route
}

export const isOpen = (route: Route | undefined): boolean => route !== undefined && openRoutes.has(route)

/** Ends a call with a failure envelope. */
export class Refusal extends Error {
  constructor(
    readonly chinese: string,
    readonly english: string,
    readonly code: number = ResponseCode.FAIL,
  ) {
    super(english)
  }
}
