import { beforeEach, expect, it, vi } from 'vitest'
import { paged } from '@/demo/answers'
import { usePagedList, type PageRequest } from './paged-list'

let all: { id: number; isRead: boolean }[]
const ask = async (page: PageRequest) => ({
  ...{ code: 10000, success: true, message: '', timestamp: 0 },
  result: paged(all, page),
})
beforeEach(() => void (all = Array.from({ length: 45 }, (_, index) => ({ id: index + 1, isRead: false }))))

it('keeps the place in a long list when a row has left it', async () => {
  const fetch = vi.fn(ask)
  const list = usePagedList({ fetch, followPage: false })
  await list.reload()
  await list.loadMore()
  await list.loadMore()
  const ids = () => list.rows.value.map(({ id }) => id)

  // On another row's page only its own part is asked for.
  all[14] = { id: 15, isRead: true }
  fetch.mockClear()
  await list.refreshOpened(14)
  expect([fetch.mock.calls.length, list.rows.value[14]?.isRead, ids().length]).toEqual([1, true, 30])

  // It left the list while its own page was open.
  all = all.filter(({ id }) => id !== 12)
  await list.refreshOpened(11)
  expect([ids().slice(9, 13), ids().at(-1), list.total.value]).toEqual([[10, 11, 13, 14], 31, 44])

  all = all.filter(({ id }) => id !== 1)
  await list.removeRow(0)
  await list.loadMore()
  await list.loadMore()
  expect(ids()).toEqual(all.map(({ id }) => id))
})

it('shows what became of a row, whatever else is on its way', async () => {
  /** Like the HTTP client, which lets the newest of equal questions win. */
  const underWay = new Map<number, () => void>()
  const line: (() => void)[] = []
  const fetch = (page: PageRequest) =>
    new Promise<Awaited<ReturnType<typeof ask>>>((resolve, reject) => {
      underWay.get(page.pageNo)?.()
      underWay.set(page.pageNo, () => reject(new Error('request:fail abort')))
      line.push(() => resolve(ask(page)))
    })
  const list = usePagedList({ fetch, followPage: false })
  const arrive = async (work: Promise<unknown>) => {
    while (line.length) await line.pop()!()
    await work
  }
  await arrive(list.reload())
  await arrive(list.loadMore())

  all[4] = { id: 5, isRead: true }
  await arrive(Promise.all([list.refreshOpened(4), list.loadMore()]))
  expect([list.rows.value[4]?.isRead, list.rows.value.length, list.state.value]).toEqual([true, 30, 'loaded'])

  all[5] = { id: 6, isRead: true }
  await arrive(Promise.all([list.reload(), list.refreshOpened(5)]))
  expect([list.rows.value[5]?.isRead, list.state.value]).toEqual([true, 'loaded'])
})

it('has no next page where the first one of another question failed', async () => {
  const fetch = vi.fn(ask)
  const list = usePagedList({ fetch, followPage: false })
  await list.reload()
  fetch.mockRejectedValueOnce(new Error('request:fail timeout'))
  await list.start()
  await list.loadMore()
  expect([list.rows.value, list.state.value]).toEqual([[], 'failed'])
})

it('keeps the place in a new answer, however far down the old one a row was opened', async () => {
  const list = usePagedList({ fetch: ask, followPage: false })
  await list.reload()
  while (list.hasMore.value) await list.loadMore()
  list.setOpened(44)
  await list.start()
  await list.loadMore()
  await list.refreshOpened()
  expect(list.rows.value).toHaveLength(20)
})
