import { usePage as useAnyPage, type MoveResult } from '@/runtime'
import type { RouteName, RouteParams } from '@/core/routes'

type Move = <Name extends RouteName>(name: Name, params?: RouteParams<Name>) => Promise<MoveResult>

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
