import { createPersistedState } from 'pinia-plugin-persistedstate'
import type { PiniaPlugin, StateTree } from 'pinia'
import type { KeyValueStorage } from '@/phone'

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : value === null ? 'null' : typeof value)

const isLost = (entry: unknown) => entry === null || entry === undefined

/**
 * Restores the stores from the phone's storage. A record that can't be read starts its store afresh; a field that
 * lost its list or object, in a damaged record or one of another version, starts with its default, and a list goes on
 * without the entries that it lost.
 */
export function persistence(storage: KeyValueStorage['text']): PiniaPlugin {
  let defaults: StateTree = {}
  return createPersistedState({
    storage,
    beforeHydrate: ({ store }) => void (defaults = { ...store.$state }),
    afterHydrate({ store }) {
      for (const [field, initial] of Object.entries(defaults)) {
        const kind = kindOf(initial)
        const restored: unknown = store.$state[field]
        if ((kind === 'list' || kind === 'object') && kindOf(restored) !== kind) store.$state[field] = initial
        else if (Array.isArray(restored) && restored.some(isLost)) {
          store.$state[field] = restored.filter((entry) => !isLost(entry))
        }
      }
    },
  })
}
