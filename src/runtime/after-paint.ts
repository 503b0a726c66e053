/** What takes a while to draw waits until the tap's first answer is in sight. */
export function afterPaint(draw: () => void): void {
  requestAnimationFrame(() => setTimeout(draw))
}

let inSight: Promise<void> | undefined

/** For a tap that leads back to a page: what else there is to do waits until the page is in sight. */
export function answerTap(): Promise<void> {
  const painted = new Promise<void>((resolve) => {
    afterPaint(resolve)
    // In the background nothing is painted.
    setTimeout(resolve, 100)
  }).finally(() => {
    if (inSight === painted) inSight = undefined
  })
  return (inSight = painted)
}

export const tapAnswered = (): Promise<void> | undefined => inSight
