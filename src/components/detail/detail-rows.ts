export interface DetailRow {
  label: string
  /** A missing one shows as "--"; a row without this field only leads somewhere. */
  value?: string | number | null
  /** Below the label, over the whole width: for long texts. */
  wide?: boolean
  /** Stands before the value. */
  picture?: string
  /** After it; the colour is one of the theme's, such as "success". */
  badge?: { text: string; color: string }
  /** Copies or calls the value, or does something of its own. */
  tap?: 'copy' | 'call' | (() => unknown)
  /** A glyph that tells what a tap does, in place of the arrow. */
  mark?: string
  /** Name of the slot that draws the value. */
  slot?: string
}

export interface DetailSection {
  title?: string
  rows: DetailRow[]
}
