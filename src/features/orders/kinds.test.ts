import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import type { SimCard } from '@/core/records/order'
import { dataPlan } from './kinds'
import { addModules } from './recharge'

beforeEach(() => setActivePinia(createPinia()))

it('finds the ids of an order that comes without them', async () => {
  const asked: string[] = []
  const listed = (page: number) => [{ orderNo: `F${page}`, id: `id ${page}`, payId: `pay ${page}` }]
  installEndpoints(
    async (path, body) => {
      asked.push(path)
      const { pageNo } = body as { pageNo: number }
      const result = path.includes('listOrder')
        ? { records: listed(pageNo), pages: 3 }
        : { orderNo: 'F2', state: 100, totalMoney: 9.9, id: null }
      return { success: true, code: 10000, message: '', timestamp: 0, result }
    },
    () => undefined,
  )
  expect(await dataPlan.reader('F2').read()).toMatchObject({
    id: 'id 2',
    payId: 'pay 2',
    state: 'toPay',
    money: 9.9,
  })
  expect(asked).toHaveLength(3)
})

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
