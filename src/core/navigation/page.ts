import { usePage as useAnyPage, type MoveResult } from '@/runtime'
import type { RouteName, RouteParams } from '@/core/routes'
import type { PageAnswers } from './answers'
import type { Move } from './router'

type Ask = <Name extends RouteName & keyof PageAnswers>(
  name: Name,
  params?: RouteParams<Name>,
) => Promise<PageAnswers[Name] | undefined>

/** This page's parameters and its moves, which act only while it is on top. */
export function usePage<Own extends RouteName>() {
  const page = useAnyPage<RouteParams<Own>>()
  return {
    ...page,
    push: page.push as Move,
    replace: page.replace as Move,
    replaceAll: page.replaceAll as Move,
    switchTab: page.switchTab as Move,
    /** Opens a page on which the user picks something; nothing when he comes back without. */
    ask: page.ask as Ask,
    /** Goes back with what the opener asked for. */
    answer: page.answer as (
      value: Own extends keyof PageAnswers ? PageAnswers[Own] : never,
    ) => Promise<MoveResult>,
    /** For names and paths that came from the server. */
    open: (target: string, params?: Record<string, unknown>, kind: 'push' | 'replace' = 'push') =>
      page[kind](target, params),
  }
}
