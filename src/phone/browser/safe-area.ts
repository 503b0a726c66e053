/*
 * Reads the insets as the computed paddings of a hidden element that joins the body for a moment,
 * so the body must exist by then. A size that doesn't parse counts as 0.
 */
import type { Insets, SafeArea } from '../safe-area'

/** Only styles know the insets, so an element has to take them on. */
export function insets(): Insets {
  const probe = document.createElement('div')
  const side = (name: string) => `env(safe-area-inset-${name}, 0px)`
  probe.style.cssText = `position:fixed;visibility:hidden;padding:${side('top')} ${side('right')} ${side('bottom')} ${side('left')}`
  document.body.append(probe)
  const style = getComputedStyle(probe)
  const [top, right, bottom, left] = [
    style.paddingTop,
    style.paddingRight,
    style.paddingBottom,
    style.paddingLeft,
  ].map((size) => parseFloat(size) || 0) as [number, number, number, number]
  // Comes after the reading, as computed styles are live and turn empty once the element is gone.
  probe.remove()
  return { top, right, bottom, left }
}

export const safeArea: SafeArea = { insets }
