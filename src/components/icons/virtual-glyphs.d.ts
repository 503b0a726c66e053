declare module 'virtual:glyphs' {
  /** Body of an SVG with the view box "0 0 24 24", drawn in `currentColor`, by icon font and glyph name. */
  const glyphs: Record<string, Record<string, string>>
  export default glyphs
}
