/** How a plant, a device or an order is, in one word. */
export interface StateLook {
  /** Translation key. */
  text: string
  /** A token of the theme. */
  color: 'success' | 'accent' | 'warning' | 'danger' | 'text-tertiary'
}

/** For the words of `common.layout`. */
export const stateLook = (name: string, color: StateLook['color']): StateLook => ({
  text: `solvane.app.common.layout.${name}`,
  color,
})
