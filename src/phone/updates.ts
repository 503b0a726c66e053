import type { Capability } from './capability'

export interface Updates extends Capability {
  /** An app package or a differential package, already on the phone. `force` skips the version test. */
  install(path: string, options?: { force?: boolean }): Promise<void>
  restart(): void
}
