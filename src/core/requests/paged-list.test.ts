import { expect, it, vi } from 'vitest'
import { paged } from '@/demo/answers'
import { usePagedList } from './paged-list'

it('keeps the place in a long list when a row has left it', async () => {
  let all = Array.from({ length: 45 }, (_, index) => ({ id: index + 1, isRead: false }))
  const fetch = vi.fn(async (page: { pageNo: number; pageSize: number }) => ({
    ...{ code: 10000, success: true, message: '', timestamp: 0 },
    result: paged(all, page),
  }))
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
