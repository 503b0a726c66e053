/*
 * Checks which price tier counts for a number of modules, and that a repeated web message acts
 * once.
 */
import { expect, it, vi } from 'vitest'
import type { GoodsPriceDetail } from '@/core/records/module-order'
import { totalOf, webMessages } from './module-purchase'

it('takes the last tier that fits', () => {
  const tier = (minCount: number, maxCount: number | null, price: number | string): GoodsPriceDetail => ({
    ...{ minCount, maxCount, price, desc: '' },
  })
  const tiers = [tier(1, 9, 30), tier(10, null, '25.5')]
  // 10 × 25.5 is 255; 10,000 exceeds the limit that stands in for an open end, and 0 is below each
  // tier.
  expect([1, 9, 10, 9999, 10_000, 0].map((count) => totalOf(tiers, count))).toEqual([
    ...[30, 270, 255, 254_974.5, 0, 0],
  ])
  // 9 fits two tiers, and the later one gives 9 × 20.
  expect(totalOf([...tiers, tier(5, 20, 20)], 9)).toBe(180)
  expect(totalOf([], 3)).toBe(0)
})

it('acts once on what a web page says twice', () => {
  const act = vi.fn()
  const hear = webMessages(act)
  for (const message of [{ type: 'phone' }, [{ type: 'phone' }], 'noise', null, [], { type: 'back' }])
    hear(message)
  expect(act.mock.calls).toEqual([[{ type: 'phone' }], [{ type: 'back' }]])
})
