import type { Stop } from './capability'

export interface Keyboard {
  /** CSS pixels; 0 when it closes. */
  onHeightChange(listener: (height: number) => void): Stop
  hide(): void
}
