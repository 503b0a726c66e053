import type { Capability } from './capability'

/** Keychain or keystore. Where a system has none, `set` rejects and secrets are not kept. */
export interface SecureStorage extends Capability {
  get(key: string): Promise<string | undefined>
  set(key: string, value: string): Promise<void>
  remove(key: string): Promise<void>
}
