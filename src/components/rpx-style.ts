import type { CSSProperties, StyleValue } from 'vue'

const calculated = (text: string) => text.replace(/(-?\d*\.?\d+)rpx\b/g, 'calc($1 * var(--rpx))')

/** Makes an inline style of sizes like "24rpx", which browsers drop without a word. */
export function rpxStyle(style?: StyleValue): StyleValue {
  if (!style) return undefined
  if (typeof style === 'string') return calculated(style)
  if (Array.isArray(style)) return style.map(rpxStyle)
  return Object.fromEntries(
    Object.entries(style).map(([name, value]) => [
      name,
      typeof value === 'string' ? calculated(value) : (value as unknown),
    ]),
  ) as CSSProperties
}
