/** What takes a while to draw waits until the tap's first answer is in sight. */
export function afterPaint(draw: () => void): void {
  requestAnimationFrame(() => setTimeout(draw))
}
