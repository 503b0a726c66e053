/*
 * Checks that reading a data plan order whose reply has no ids fills them in from My Orders, while
 * state and money stay those of the single order.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import { dataPlan } from './kinds'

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
  // One request for the order, then list pages 1 and 2. F2 is on page 2, so page 3 isn't asked
  // for.
  expect(asked).toHaveLength(3)
})
