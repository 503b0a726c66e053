/*
 * Makes a set of listeners: `on` adds one and returns the function that removes it, and `tell`
 * calls them in the order they were added.
 */
import type { Stop } from '../capability'

export function createListeners<Event>() {
  const listeners = new Set<(event: Event) => void>()
  return {
    on(listener: (event: Event) => void): Stop {
      // The same function given twice is two listeners.
      const own = (event: Event) => listener(event)
      listeners.add(own)
      return () => void listeners.delete(own)
    },
    tell(event: Event): void {
      for (const listener of listeners) listener(event)
    },
    clear: () => listeners.clear(),
  }
}
