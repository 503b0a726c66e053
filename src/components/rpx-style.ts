import type { CSSProperties, StyleValue } from 'vue'
import { calculateRpx } from '@/runtime'

/** Makes an inline style of sizes like "24rpx", which browsers drop without a word. */
export function rpxStyle(style?: StyleValue): StyleValue {
  if (!style) return undefined
  if (typeof style === 'string') return calculateRpx(style)
  if (Array.isArray(style)) return style.map(rpxStyle)
  return Object.fromEntries(
    Object.entries(style).map(([name, value]) => [
      name,
      typeof value === 'string' ? calculateRpx(value) : (value as unknown),
    ]),
  ) as CSSProperties
}
