import { h, type Component, type FunctionalComponent } from 'vue'
import { isInternationalSite } from '@/core/locale/locale-store'

/** The two sites share the widgets, not their looks. */
export type Look = 'china' | 'intl'

/** The look that a widget asks for, else that of the current site. */
export const lookOf = (own?: Look): Look => own ?? (isInternationalSite() ? 'intl' : 'china')

/** The same widget under another name, with some properties settled. */
export function preset<T extends Component>(widget: T, settled: Record<string, unknown>): T {
  const own: FunctionalComponent = (_, { attrs, slots }) => h(widget, { ...attrs, ...settled }, slots)
  own.inheritAttrs = false
  return own as unknown as T
}
