/*
 * Contract for putting text on the clipboard; it offers no reading.
 */
import type { Capability } from './capability'

export interface Clipboard extends Capability {
  write(text: string): Promise<void>
}
