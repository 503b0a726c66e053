/*
 * Tests `usePagedList` against an array that plays the cloud's list and is changed between, or
 * during, the requests. `listOf` gives a list on a scrolled page, loaded to a wished length and
 * with the count of requests set back to none. A long random run checks that no row is lost or
 * doubled, and the tests after it pin down single cases. Old rows have ascending ids from 0 and
 * new ones enter at the top, so an id tells where a row came from.
 */
import { range, randomInt, sample, sampleSize, shuffle } from 'es-toolkit'
import { beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { paged } from '@/demo/answers'
import { pageKey, type PageInstance } from '@/runtime'
import { usePagedList, type PageRequest } from './paged-list'

/** The cloud's list. New rows come with ids below 0. */
let all: { id: number; isRead?: boolean }[]
/** How many it gives at once. */
let most: number
const ask = vi.fn(async ({ pageNo, pageSize }: PageRequest) => ({
  ...{ code: 10000, success: true, message: '', timestamp: 0 },
  result: paged(all, { pageNo, pageSize: Math.min(pageSize, most) }),
}))
beforeEach(() => {
  all = range(1000).map((id) => ({ id }))
  most = 500
  ask.mockClear()
})
/**
 * Counts down through the whole file and is never set back, so no new row repeats an earlier one's
 * id.
 */
let news = 0
const come = (count: number) => void all.unshift(...range(count).map(() => ({ id: --news })))
const leave = (...ids: number[]) => void (all = all.filter(({ id }) => !ids.includes(id)))
const known = () => all.map(({ id }) => id)

/** On a page that is scrolled down. */
async function listOf(length = 0) {
  // A `scrollTop` other than 0 makes `readAnew` look for the rows that the user had before him.
  const page = { scroller: { scrollTop: 100, scrollTo() {} } } as unknown as PageInstance
  const app = createApp({}).provide(pageKey, page)
  const list = app.runWithContext(() => usePagedList({ fetch: ask, followPage: false }))
  const ids = () => list.rows.value.map(({ id }) => id)
  const loadUntil = async (isEnough: () => boolean) => {
    // The limit turns a list that never ends into a failed expectation instead of a test that
    // hangs.
    for (let count = 0; count < 200 && !isEnough(); count++) await list.loadMore()
    expect(isEnough()).toBe(true)
  }
  await list.reload()
  await loadUntil(() => ids().length >= length)
  ask.mockClear()
  return { list, ids, loadUntil }
}

it('loses no row, doubles none and always ends, whatever the cloud does meanwhile', async () => {
  let seed = 1
  const chance = vi.spyOn(Math, 'random')
  // Starts from a fixed seed, so every run draws the same days and a failure can be repeated.
  chance.mockImplementation(() => (seed = (seed * 48271) % 2147483647) / 2147483647)
  // `randomInt` leaves out its upper bound, and `sampleSize` throws when asked for more than there
  // is, hence the minimum.
  const some = (count: number) => sampleSize(range(all.length), Math.min(all.length, randomInt(1, count)))
  const changes = [
    () => come(randomInt(1, 46)),
    () => leave(...some(20).map((place) => all[place]!.id)),
    function reorder() {
      const places = some(8)
      // Picks up all the rows before any is written back, so they trade places and none gets lost.
      const rows = shuffle(places).map((place) => all[place]!)
      places.forEach((place, index) => (all[place] = rows[index]!))
    },
  ]
  for (let day = 0; day < 1500; day++) {
    all = range(randomInt(1, 150)).map((id) => ({ id }))
    // With 15 at once, a reading of 20 rows needs a second request; with 500 one is enough.
    most = sample([15, 500])
    const { list, ids, loadUntil } = await listOf()
    for (let hour = randomInt(1, 20); hour > 0; hour--) {
      await sample([...changes, list.loadMore, list.loadMore, list.loadMore, list.reload])()
      expect(new Set(ids()).size).toBe(ids().length)
    }
    await loadUntil(() => !list.hasMore.value)
    // New rows may still be missing at this point, but no old one that the cloud still has. After
    // the reload below, the order must match exactly.
    expect(known().filter((id) => id >= 0 && !ids().includes(id))).toEqual([])
    await list.reload()
    await loadUntil(() => !list.hasMore.value)
    expect(ids()).toEqual(known())
    expect(ask.mock.calls.every(([{ pageNo }]) => pageNo > 0)).toBe(true)
  }
  chance.mockRestore()
})

// In the last case a reload of 40 rows finds none of them. It reads at least 2 × 40 + 40 + 85 =
// 205, sees that the last one has sunk by 85, and keeps 125.
it.each([
  { news: 'nothing has changed', change: () => {} },
  { news: 'others have come and gone', change: () => (come(15), leave(...range(0, 30, 2))) },
  { news: 'as many have gone below it', change: () => (come(12), leave(...range(100, 112))) },
  { news: 'far more have come above it', change: () => come(85) },
])('goes on listing what the user looks at when $news', async ({ change }) => {
  for (const read of ['reload', 'loadMore'] as const) {
    all = range(1000).map((id) => ({ id }))
    const { list, ids } = await listOf(40)
    const listed = ids()
    change()
    await list[read]()
    expect(listed.filter((id) => known().includes(id) && !ids().includes(id))).toEqual([])
  }
})

it('grows by a page at most each time that the user returns, and goes on from his last row', async () => {
  const { list, ids, loadUntil } = await listOf(40)
  for (let visit = 0; visit < 8; visit++) {
    come(1)
    leave(500 + visit)
    await list.reload()
  }
  // Allows 40 rows plus 10 for each of 8 visits. A list that doubled would pass that on its second
  // visit, at 160.
  expect(ids().length).toBeLessThanOrEqual(120)

  come(30)
  const last = ids().at(-1)!
  await list.loadMore()
  expect(ids().at(-1)).toBeGreaterThan(last)
  await loadUntil(() => !list.hasMore.value)
  expect(ids()).toEqual(known())
})

it('shows what became of a row, whatever else is on its way', async () => {
  /** Like the HTTP client, which lets the newest of equal questions win. */
  const underWay = new Map<string, () => void>()
  // Answers are taken from the end, so the latest request is answered first and older ones
  // straggle in after it.
  const line: (() => void)[] = []
  const fetch = (page: PageRequest) =>
    new Promise<Awaited<ReturnType<typeof ask>>>((resolve, reject) => {
      const key = JSON.stringify(page)
      underWay.get(key)?.()
      underWay.set(key, () => reject(new Error('request:fail abort')))
      // What the cloud has by now is what it answers, however long that takes.
      const answer = ask(page)
      line.push(() => resolve(answer))
    })
  const list = usePagedList({ fetch })
  const arrive = async (...work: Promise<unknown>[]) => {
    const done = Promise.all(work)
    for (let turn = 0; turn < 20; turn++) {
      line.pop()?.()
      await new Promise(setImmediate)
    }
    await done
  }
  await arrive(list.reload())
  await arrive(list.loadMore())

  const answers = [list.loadMore(), list.reload()]
  // Both readings above were answered before this change. The reload that follows must win over
  // them, while its `loadMore` returns at once because the list is loading.
  all[4] = { id: 4, isRead: true }
  await arrive(...answers, list.reload(), list.loadMore())
  expect([list.rows.value[4]?.isRead, list.rows.value.length, list.state.value]).toEqual([true, 20, 'loaded'])

  const reading = list.reload()
  leave(4)
  // The reading under way still holds row 4, so `removeRow` has to read again.
  await arrive(reading, list.removeRow(4))
  expect(list.rows.value.map(({ id }) => id)).toEqual(known().slice(0, 20))
})

it('has no next page where the first one of another question failed', async () => {
  const { list } = await listOf()
  ask.mockRejectedValueOnce(new Error('request:fail timeout'))
  await list.start()
  // Must not ask: without rows there is no page to go on from.
  await list.loadMore()
  expect([list.rows.value, list.state.value]).toEqual([[], 'failed'])
})

it('a deleted row leaves the others where they are, and the next page loses none', async () => {
  const { list, ids, loadUntil } = await listOf(30)
  leave(12)
  await list.removeRow(12)
  expect([ask.mock.calls.length, ids().length]).toEqual([0, 29])
  // With 29 rows the third page is asked for and brings 21 to 29 again. The totals agree, so this
  // overlap alone makes the list read anew.
  await loadUntil(() => ids().length > 40)
  expect(ids()).toEqual(known().slice(0, ids().length))
})

it('ends where the cloud gives fewer rows than it counts', async () => {
  const fetch = async (page: PageRequest) => {
    const reply = await ask(page)
    // Drops the multiples of 7, which are 15 of the 100 ids, so 85 can ever be listed.
    const records = reply.result.records.filter(({ id }) => id % 7)
    return { ...reply, result: { ...reply.result, records } }
  }
  all = all.slice(0, 100)
  const list = usePagedList({ fetch })
  await list.reload()
  for (let count = 0; count < 20; count++) await list.loadMore()
  expect([list.rows.value.length, list.hasMore.value]).toEqual([85, false])
})

it('later pages ask like the first one, whatever has been chosen since', async () => {
  let word = 'sun'
  const fetch = vi.fn((asked: PageRequest & { word: string }) => ask(asked))
  const list = usePagedList({ query: () => ({ word }), fetch })
  await list.reload()
  word = 'rain'
  await list.loadMore()
  await list.reload()
  await list.start()
  // The reload asks for both listed pages as one of 20 rows; `start` empties the list first and so
  // asks for 10.
  expect(fetch.mock.calls.map(([{ word, ...page }]) => [word, ...Object.values(page)])).toEqual([
    ['sun', 1, 10],
    ['sun', 2, 10],
    ['rain', 1, 20],
    ['rain', 1, 10],
  ])
})
