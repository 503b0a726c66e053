import type { Capability } from './capability'

export interface Snapshot extends Capability {
  /** An element as it looks, as a PNG data address. */
  capture(element: HTMLElement, options?: { scale?: number; background?: string }): Promise<string>
}
