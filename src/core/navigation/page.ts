import { usePage as useAnyPage } from '@/runtime'
import type { RouteName, RouteParams } from '@/core/routes'
import type { Move } from './router'

/** This page's parameters and its moves, which act only while it is on top. */
export function usePage<Own extends RouteName>() {
  const page = useAnyPage<RouteParams<Own>>()
  return {
    ...page,
    push: page.push as Move,
    replace: page.replace as Move,
    replaceAll: page.replaceAll as Move,
    switchTab: page.switchTab as Move,
    /** For names and paths that came from the server. */
    open: (target: string, params?: Record<string, unknown>, kind: 'push' | 'replace' = 'push') =>
      page[kind](target, params),
  }
}
