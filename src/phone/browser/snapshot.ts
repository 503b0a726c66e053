/*
 * Captures an element as a picture, importing the drawing code on demand.
 */
import type { Snapshot } from '../snapshot'

export const snapshot: Snapshot = {
  available: true,
  capture: async (element, options) => (await import('./picture')).capture(element, options),
}
