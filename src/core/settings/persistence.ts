import { createPersistedState } from 'pinia-plugin-persistedstate'
import type { PiniaPlugin, StateTree } from 'pinia'
import type { KeyValueStorage } from '@/phone'

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : value === null ? 'null' : typeof value)

/**
 * Restores the stores from the phone's storage. A record that can't be read starts its store afresh; a field that
 * lost its list or object, in a damaged record or one of another version, starts with its default.
 */
export function persistence(storage: KeyValueStorage['text']): PiniaPlugin {
  let defaults: StateTree = {}
  return createPersistedState({
    storage,
    beforeHydrate: ({ store }) => void (defaults = { ...store.$state }),
    afterHydrate({ store }) {
      for (const [field, initial] of Object.entries(defaults)) {
        const kind = kindOf(initial)
        if ((kind === 'list' || kind === 'object') && kindOf(store.$state[field]) !== kind)
          store.$state[field] = initial
      }
    },
  })
}
