import { range } from 'es-toolkit'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { paged } from '@/demo/answers'
import { usePagedList, type PageRequest } from './paged-list'

/** The cloud's list. New rows come with ids below 0. */
let all: { id: number; isRead?: boolean }[]
const ask = vi.fn(async (page: PageRequest) => ({
  ...{ code: 10000, success: true, message: '', timestamp: 0 },
  result: paged(all, page),
}))
beforeEach(() => {
  all = range(1000).map((id) => ({ id }))
  ask.mockClear()
})
let news = 0
const come = (count: number) => void all.unshift(...range(count).map(() => ({ id: --news })))
const leave = (...ids: number[]) => void (all = all.filter(({ id }) => !ids.includes(id)))

async function listOf(length = 0) {
  const list = usePagedList({ fetch: ask })
  const ids = () => list.rows.value.map(({ id }) => id)
  const loadUntil = async (isEnough: () => boolean) => {
    for (let page = 0; page < 200 && !isEnough(); page++) await list.loadMore()
    expect(isEnough()).toBe(true)
  }
  await list.reload()
  await loadUntil(() => ids().length >= length)
  ask.mockClear()
  return { list, ids, loadUntil }
}
const known = () => all.map(({ id }) => id)

const moves: [string, () => void][] = [
  ['nothing', () => {}],
  ['three handled', () => leave(3, 207, 300)],
  ['three new', () => come(3)],
  ['one new and one handled above', () => (come(1), leave(300))],
  ['one new and one handled below', () => (come(1), leave(700))],
  ['one new and the opened one handled', () => (come(1), leave(500))],
  ['35 new', () => come(35)],
  ['35 handled', () => leave(...range(100, 135))],
  ['35 new and 60 handled', () => (come(35), leave(...range(100, 120), ...range(700, 740)))],
]

describe.each(moves)('while the cloud has %s', (_, move) => {
  it('each row stands there once on the way down, and none is missing', async () => {
    const { list, ids, loadUntil } = await listOf(510)
    move()
    await loadUntil(() => !list.hasMore.value)
    expect(new Set(ids()).size).toBe(ids().length)
    expect(known().filter((id) => id >= 0 && !ids().includes(id))).toEqual([])
  })

  it('who comes back finds his rows up to date, and so are those that he then looks at', async () => {
    const { list, ids, loadUntil } = await listOf(530)
    await list.look(496, 504)
    move()
    await list.refresh()
    expect(ask.mock.calls.length).toBeLessThanOrEqual(3)
    const around = (all: number[]) => all.slice(all.indexOf(497), all.indexOf(497) + 6)
    expect(around(ids())).toEqual(around(known()))

    // Up to the top, a screen at a time, and down to the end.
    for (let top = ids().indexOf(497); top > 0 || ids()[0] !== known()[0];) {
      const first = ids()[top]!
      await list.look(top, top + 8)
      top = Math.max(0, ids().indexOf(first) - 6)
      if (ask.mock.calls.length > 200) break
    }
    await loadUntil(() => !list.hasMore.value)
    for (let top = 0; top < ids().length; top += 6) await list.look(top, top + 8)
    expect(ids()).toEqual(known())
  })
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
  const list = usePagedList({ fetch })
  const arrive = async (...work: Promise<unknown>[]) => {
    const all = Promise.all(work)
    for (let turn = 0; turn < 20; turn++) {
      line.pop()?.()
      await new Promise(setImmediate)
    }
    await all
  }
  await arrive(list.reload())
  await arrive(list.loadMore())

  all[4] = { id: 4, isRead: true }
  await arrive(list.refresh(), list.loadMore())
  expect([list.rows.value[4]?.isRead, list.rows.value.length, list.state.value]).toEqual([true, 30, 'loaded'])

  all[5] = { id: 5, isRead: true }
  await arrive(list.reload(), list.refresh())
  expect([list.rows.value[5]?.isRead, list.state.value]).toEqual([true, 'loaded'])
})

it('has no next page where the first one of another question failed', async () => {
  const { list } = await listOf()
  ask.mockRejectedValueOnce(new Error('request:fail timeout'))
  await list.start()
  await list.loadMore()
  expect([list.rows.value, list.state.value]).toEqual([[], 'failed'])
})

it('a deleted row leaves the others where they are, and the next page loses none', async () => {
  const { list, ids, loadUntil } = await listOf(30)
  leave(12)
  await list.removeRow(12)
  expect([ask.mock.calls.length, ids().length]).toEqual([0, 29])
  await loadUntil(() => ids().length > 40)
  expect(ids()).toEqual(known().slice(0, ids().length))
})

it('goes on asking as it began, whatever has been chosen since', async () => {
  let word = 'sun'
  const fetch = vi.fn((asked: PageRequest & { word: string }) => ask(asked))
  const list = usePagedList({ query: () => ({ word }), fetch })
  await list.reload()
  word = 'rain'
  await list.loadMore()
  await list.refresh()
  await list.start()
  expect(fetch.mock.calls.map(([asked]) => `${asked.word} ${asked.pageNo}`)).toEqual([
    'sun 1',
    'sun 2',
    'sun 1',
    'rain 1',
  ])
})
