/*
 * Keeps values as JSON in an area, which is `localStorage` or, where that throws, a map in memory.
 * The `text` methods use the same area and keys but leave strings as they are. A write that fails
 * tells the `onFull` listeners instead of throwing.
 */
import type { KeyValueStorage } from '../storage'
import { createListeners } from './listeners'

/**
 * `createStorage` passes these methods on as bare functions, so they must not rely on `this`. That
 * is why `browserArea` wraps those of `localStorage`.
 */
type Area = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> & { keys(): string[] }

/** For browsers that keep nothing, and for code that runs outside one: lasts as long as the app runs. */
export function memoryArea(entries = new Map<string, string>()): Area {
  return {
    getItem: (key) => entries.get(key) ?? null,
    setItem: (key, value) => void entries.set(key, value),
    removeItem: (key) => void entries.delete(key),
    keys: () => [...entries.keys()],
  }
}

function browserArea(): Area {
  try {
    // The property itself throws where the user blocks site data.
    const { localStorage } = window
    // A trial read, so that a store that refuses access fails here and not at its first real use.
    localStorage.getItem('')
    return {
      getItem: (key) => localStorage.getItem(key),
      setItem: (key, value) => localStorage.setItem(key, value),
      removeItem: (key) => localStorage.removeItem(key),
      keys: () => Object.keys(localStorage),
    }
  } catch {
    return memoryArea()
  }
}

export function createStorage(area: Area = browserArea()): KeyValueStorage {
  const full = createListeners<string>()

  function write(key: string, text: string): boolean {
    try {
      area.setItem(key, text)
      return true
    } catch {
      full.tell(key)
      return false
    }
  }

  return {
    get<T>(key: string): T | undefined {
      const text = area.getItem(key)
      if (text === null) return undefined
      try {
        return JSON.parse(text) as T
      } catch {
        return undefined
      }
    },
    set(key, value) {
      // `undefined` and functions have no JSON, and setting them removes the entry.
      const text = JSON.stringify(value) as string | undefined
      if (text !== undefined) return write(key, text)
      area.removeItem(key)
      return true
    },
    remove: area.removeItem,
    keys: area.keys,
    onFull: full.on,
    text: {
      getItem: area.getItem,
      setItem: (key, value) => void write(key, value),
      removeItem: area.removeItem,
    },
  }
}
