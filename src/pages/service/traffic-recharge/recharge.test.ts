/*
 * Checks that modules from several pages merge by plant, and that the order of choosing leaves no
 * trace in the groups.
 */
import { expect, it } from 'vitest'
import type { SimCard } from '@/core/records/order'
import { addModules, byPlant } from './recharge'

it('keeps the modules of a plant together, on whichever page they come', () => {
  const card = (pn: string, plantId: string) => ({ pn, plantId }) as SimCard
  const first = addModules([], { Roof: [card('1', 'a')], Empty: [] })
  // Module "1" comes again on the second page and is not added twice. The empty plant makes no
  // group.
  const both = addModules(first, { Barn: [card('2', 'b')], Roof: [card('1', 'a'), card('3', 'a')] })
  expect(both.map(({ name, cards }) => [name, cards.map(({ pn }) => pn)])).toEqual([
    ['Roof', ['1', '3']],
    ['Barn', ['2']],
  ])
  // The earlier result must stay as it was.
  expect(first[0]!.cards).toHaveLength(1)
})

it('makes the same order of the same modules, whichever was chosen first', () => {
  // Sorted by pn the cards run 1 b, 2 a, 3 a, which puts plant b first.
  const cards = ['3 a', '1 b', '2 a'].map((card) => {
    const [pn, plantId] = card.split(' ')
    return { pn, plantId, powerPlantName: `Plant ${plantId}` } as SimCard
  })
  const groups = byPlant(cards)
  expect(groups.map(({ name, cards: own }) => [name, own.length])).toEqual([
    ['Plant b', 1],
    ['Plant a', 2],
  ])
  expect(JSON.stringify(byPlant([...cards].reverse()))).toBe(JSON.stringify(groups))
})
