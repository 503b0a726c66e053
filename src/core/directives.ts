/*
 * Builds Vue directives that limit how often an element's handler runs, or take an element out of
 * the page when no listed permission is granted, and registers them on the app. On mount a timed
 * directive wraps the handler and notes the wrapper per element. Before unmount it looks the
 * wrapper up there to detach it.
 */
import { debounce, throttle } from 'es-toolkit'
import type { App, Directive } from 'vue'
import { hasButtonPermission } from '@/core/session/permissions'

interface Timed {
  event: string
  fn: (event: Event) => void
  timeout: number
  /** Whether the first call acts at once. */
  immediate?: boolean
}

type Listener = (event: Event) => void
const listeners = new WeakMap<HTMLElement, { event: string; listener: Listener }>()

function timed(wrap: (value: Timed) => Listener): Directive<HTMLElement, Timed | undefined> {
  return {
    mounted(element, { value }) {
      // Without an event name and a function nothing is attached, and beforeUnmount then finds no
      // entry.
      if (!value?.event || typeof value.fn !== 'function') return
      const listener = wrap(value)
      listeners.set(element, { event: value.event, listener })
      element.addEventListener(value.event, listener)
    },
    beforeUnmount(element) {
      const own = listeners.get(element)
      // Detaching needs the same function object that was added, hence the stored wrapper and not
      // value.fn.
      if (own) element.removeEventListener(own.event, own.listener)
    },
  }
}

const hasPermission: Directive<HTMLElement, string[] | undefined> = {
  mounted(element, { value }) {
    // An absent or empty list leaves the element in place; otherwise one granted permission is
    // enough.
    if (value?.length && !value.some(hasButtonPermission)) element.remove()
  },
}

export const appDirectives = {
  debounce: timed(({ fn, timeout }) => debounce(fn, timeout, { edges: ['leading'] })),
  throttle: timed(({ fn, timeout, immediate }) =>
    throttle(fn, timeout, { edges: immediate === false ? ['trailing'] : ['leading'] }),
  ),
  hasPermission,
}

export function setupDirectives(app: App): void {
  for (const [name, directive] of Object.entries(appDirectives)) app.directive(name, directive as Directive)
}
