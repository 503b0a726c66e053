export interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

export interface SafeArea {
  /** CSS pixels that notch, rounded corners and system bars take. Styles use env(safe-area-inset-*). */
  insets(): Insets
}
