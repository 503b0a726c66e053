import { shallowRef } from 'vue'

/**
 * "phone": a phone-wide column. "wide": as wide as the window, for full-screen charts.
 * "turned": wide and turned by a quarter, where the system refuses to lock the screen.
 */
export type FrameMode = 'phone' | 'wide' | 'turned'

export const frameMode = shallowRef<FrameMode>('phone')

export const frameElement = shallowRef<HTMLElement>()

/** Width of the frame in CSS pixels: the base of all rpx sizes. */
export function frameWidth(): number {
  const frame = frameElement.value
  if (!frame) return typeof window === 'undefined' ? 375 : Math.min(window.innerWidth, 480)
  return frameMode.value === 'turned' ? frame.offsetHeight : frame.offsetWidth
}

/** For canvases and other places that take no CSS sizes. */
export function rpxToPx(rpx: number): number {
  if (typeof window === 'undefined') return rpx / 2
  const { innerWidth, innerHeight } = window
  const width = frameMode.value === 'wide' ? Math.min(innerWidth, innerHeight) : innerWidth
  return (rpx * Math.min(width, 480)) / 750
}

/** A bare number becomes rpx; any other size is kept. Inline styles need the calculated form. */
export function addUnit(size: number | string | undefined | null): string {
  if (size === undefined || size === null || size === '') return ''
  const text = String(size).trim()
  const [, number, unit] = /^(-?\d*\.?\d+)(rpx)?$/.exec(text) ?? []
  return number === undefined || (unit === undefined && text !== number)
    ? text
    : `calc(${number} * var(--rpx))`
}
