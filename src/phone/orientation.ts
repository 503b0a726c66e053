import type { Capability } from './capability'

export type ScreenOrientation = 'portrait-primary' | 'landscape-primary'

export interface Orientation extends Capability {
  /** Rejects where the system leaves the turning to the user. */
  lock(orientation: ScreenOrientation): Promise<void>
}
