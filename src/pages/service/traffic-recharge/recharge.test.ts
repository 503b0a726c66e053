import { expect, it } from 'vitest'
import type { SimCard } from '@/core/records/order'
import { addModules } from './recharge'

it('keeps the modules of a plant together, on whichever page they come', () => {
  const card = (pn: string, plantId: string) => ({ pn, plantId }) as SimCard
  const first = addModules([], { Roof: [card('1', 'a')], Empty: [] })
  const both = addModules(first, { Barn: [card('2', 'b')], Roof: [card('1', 'a'), card('3', 'a')] })
  expect(both.map(({ name, cards }) => [name, cards.map(({ pn }) => pn)])).toEqual([
    ['Roof', ['1', '3']],
    ['Barn', ['2']],
  ])
  expect(first[0]!.cards).toHaveLength(1)
})
