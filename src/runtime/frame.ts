import { shallowRef } from 'vue'

/**
 * "phone": a phone-wide column. "wide": as wide as the window, for full-screen charts.
 * "turned": wide and turned by a quarter, where the system refuses to lock the screen.
 */
export type FrameMode = 'phone' | 'wide' | 'turned'

export const frameMode = shallowRef<FrameMode>('phone')

export const frameElement = shallowRef<HTMLElement>()

/** For canvases and other places that take no CSS sizes. */
export function rpxToPx(rpx: number): number {
  if (typeof window === 'undefined') return rpx / 2
  const { innerWidth, innerHeight } = window
  const width = frameMode.value === 'wide' ? Math.min(innerWidth, innerHeight) : innerWidth
  return (rpx * Math.min(width, 480)) / 750
}

/** For inline styles and variables: there browsers drop "28rpx" without a word. */
export const calculateRpx = (css: string): string =>
  css.replace(/(-?\d*\.?\d+)rpx\b/g, 'calc($1 * var(--rpx))')

/** A size given as a property, ready for an inline style: a bare number is rpx. */
export function addUnit(size: number | string | undefined | null): string {
  const text = String(size ?? '').trim()
  return calculateRpx(/^-?\d*\.?\d+$/.test(text) ? `${text}rpx` : text)
}
