import type { PageInstance } from './page-instance'
import type { Destination, Params, RouteDef } from './types'

type Routes = Record<string, RouteDef>

const byPath = new WeakMap<Routes, Map<string, string>>()

function nameOfPath(routes: Routes, path: string): string | undefined {
  let names = byPath.get(routes)
  if (!names) {
    names = new Map(Object.entries(routes).map(([name, route]) => [route.path, name]))
    byPath.set(routes, names)
  }
  return names.get(path)
}

/** Takes a route name or a page path, with or without "/" and a query: the server sends all of them. */
export function resolveTarget(routes: Routes, target: string, params: Params = {}): Destination | undefined {
  const [bare = '', query = ''] = target.split('?')
  const path = bare.replace(/^\//, '')
  const name = Object.hasOwn(routes, path) ? path : nameOfPath(routes, path)
  const route = name === undefined ? undefined : routes[name]
  if (name === undefined || !route) return undefined
  return { name, route, params: { ...Object.fromEntries(new URLSearchParams(query)), ...params } }
}

/** The page's path with its harmless parameters. Records and secrets never show. */
export function writeAddress({ route, params }: Pick<PageInstance, 'route' | 'params'>): string {
  const query = new URLSearchParams()
  for (const [key, value] of Object.entries(params)) {
    if (route.memory?.includes(key)) continue
    if (typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean')
      query.set(key, String(value))
  }
  const text = query.toString()
  return `/${route.path}${text && `?${text}`}`
}

/** A reload that lacks what was kept in memory can't show the page: nothing comes back then. */
export function readAddress(routes: Routes, address: string): Destination | undefined {
  const to = resolveTarget(routes, address.replace(/^#/, ''))
  return to && !to.route.memory?.length ? to : undefined
}
