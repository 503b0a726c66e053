import type { Stop } from './capability'

/** Small records that outlive the app's process. */
export interface KeyValueStorage {
  /** Undefined for a missing and for a damaged entry. */
  get<T = unknown>(key: string): T | undefined
  /** False when the phone has no room; the old entry then stays. */
  set(key: string, value: unknown): boolean
  remove(key: string): void
  keys(): string[]
  /** Tells of every entry that found no room, `text` entries too. */
  onFull(listener: (key: string) => void): Stop
  /** The same entries as raw texts, in the form that store persistence takes. */
  readonly text: {
    getItem(key: string): string | null
    setItem(key: string, value: string): void
    removeItem(key: string): void
  }
}
