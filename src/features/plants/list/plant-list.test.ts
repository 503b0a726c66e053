/*
 * Drives `usePlantList` against a mocked plant API, and the capacity helpers directly. The mock
 * serves pages cut from `cloud` and records every query it answers in `asked`, so a test changes
 * the cloud or the store, calls `refresh`, `reload` or `start`, and compares what was asked with
 * what the list now holds. Much of it turns on `share`: it is sent empty until a first plant tells
 * whose plants these are, and that answer shows in `plantListQuery` before it shows in a query.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { getAppPlantMatrixApi, getPlantStatusApi } from '@/api/plant'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useStationStore } from '@/core/plants/station-store'
import type { PlantListItem, PlantListQuery } from '@/core/records/plant'
import { boundsOfSlider, capacityLabel, capacityPresets } from './capacity'
import { usePlantList } from './use-plant-list'

vi.mock(import('@/api/plant'), async (original) => ({
  ...(await original()),
  getAppPlantMatrixApi: vi.fn<() => never>() as never,
  getPlantStatusApi: vi.fn<() => never>() as never,
}))

/**
 * Code 10000 makes an answer a success; the failure test passes 10001 instead.
 */
const envelope = <T>(result: T, code = 10000) => ({ code, result, success: true, message: '', timestamp: 0 })

/** Plants by their numbers. */
let cloud: Partial<PlantListItem>[]
/**
 * In order of the calls. An answer queued with `mockResolvedValueOnce` bypasses the recording, so
 * the failed request below leaves no entry.
 */
const asked: PlantListQuery[] = []

beforeEach(() => {
  // Frame callbacks run at once, so no test waits for a real frame.
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => draw())
  setActivePinia(createPinia())
  asked.length = 0
  cloud = Array.from({ length: 23 }, (_, index) => ({ id: String(index), name: 'old' }))
  vi.mocked(getPlantStatusApi).mockResolvedValue(envelope({ sumNumber: 23 }) as never)
  vi.mocked(getAppPlantMatrixApi).mockImplementation(async (query) => {
    asked.push(query)
    const { pageNo, pageSize } = query
    const records = cloud.slice((pageNo - 1) * pageSize, pageNo * pageSize)
    return envelope({ records, total: cloud.length, current: pageNo, pages: 3 }) as never
  })
})

describe('the list of plants', () => {
  it('loads three pages of 23 plants and stops, all asked for alike', async () => {
    const list = usePlantList()
    await list.refresh()
    // Changing the filter halfway must not leak into the pages still to come: they keep the empty
    // `kwpMin` and `share` of the first one, or the pages would not fit together. The fourth
    // `loadMore` asks nothing, since 23 rows are there.
    list.setFilter({ kwpMin: 5, country: 'not for the cloud' })
    for (let page = 0; page < 4; page++) await list.loadMore()
    expect(list.rows.value).toHaveLength(23)
    expect(asked.map(({ pageNo, share, kwpMin }) => [pageNo, share, kwpMin])).toEqual([
      [1, '', ''],
      [2, '', ''],
      [3, '', ''],
    ])
    // Only `start` takes over the filter and the share settled by the first answer. `country` is
    // dropped because `set` accepts only names that a query already has.
    await list.start()
    expect(asked[3]).toMatchObject({ pageNo: 1, share: 1, kwpMin: 5 })
    expect(asked[3]).not.toHaveProperty('country')
  })

  it('shows a mere visitor what he may visit, and learns nothing from a failure', async () => {
    vi.mocked(getAppPlantMatrixApi).mockResolvedValueOnce(envelope(null, 10001) as never)
    cloud[0]!.isOnlyVisitor = true
    const list = usePlantList()
    await list.refresh()
    expect([list.state.value, list.plantListQuery.share]).toEqual(['failed', ''])
    await list.refresh()
    expect(list.plantListQuery.share).toBe(2)
    expect(list.isFiltered.value).toBe(false)

    // A share of 2 that was never chosen is reopened at the next return: the query goes out with
    // an empty share, and the first plant, now his own, settles it as 1.
    cloud[0]!.isOnlyVisitor = false
    await list.refresh()
    expect([asked.at(-1)!.share, list.plantListQuery.share]).toEqual(['', 1])
  })

  it('shows the first plant of a user who had none, be it his own or one that he may visit', async () => {
    // `splice(0)` empties the cloud and hands back its plants, of which the first is kept for
    // later.
    const visited = cloud.splice(0).slice(0, 1)
    vi.mocked(getPlantStatusApi).mockResolvedValue(envelope({ sumNumber: 0 }) as never)
    const list = usePlantList()
    await list.refresh()
    cloud = [{ ...visited[0], isOnlyVisitor: true }]
    // The empty list had settled the share as 1. A count of 0 without filters reopens it, so the
    // plant he visits can turn it into 2.
    await list.reload()
    expect([asked.at(-1)!.share, list.plantListQuery.share]).toEqual(['', 2])
  })

  it('brings all listed plants up to date, and no more', async () => {
    const list = usePlantList()
    await list.refresh()
    await list.loadMore()
    cloud = cloud.map((plant) => ({ ...plant, name: 'new' }))
    await list.refresh()
    // Two pages of ten were listed, so 20 of the 23 plants come back renamed and the last three
    // stay out.
    expect(list.rows.value).toEqual(cloud.slice(0, 20))
    // The first answer has told that he has plants of his own: those that he visits were listed, too, and stay.
    expect([asked.at(-1)!.share, vi.mocked(getPlantStatusApi).mock.lastCall![0].share]).toEqual(['', ''])
  })

  it('keeps order and region on the China site, where they stand outside the sheet', async () => {
    const store = useStationStore()
    store.sortItem = { sort: 3, order: 2 }
    store.regionItem = { countryCode: '156', provinceCode: '156320000' }
    const kept = { sort: 3, order: 2, countryCode: '156', provinceCode: '156320000', cityCode: '' }
    useLocaleStore().serverSite = ServerSite.CHINA_STATION
    const list = usePlantList()
    await list.refresh()
    // The empty region given here loses against the store's, which is spread over the query on
    // this site. Only the capacity counts as a filter of the sheet, hence 1.
    list.setFilter({ kwpMin: 5, countryCode: '', provinceCode: '' })
    await list.refresh()
    expect(asked).toMatchObject([kept, { ...kept, kwpMin: 5 }])
    expect([list.filterCount.value, list.isFiltered.value]).toEqual([1, true])
    store.regionItem = {}
    await list.refresh()
    expect(asked[2]).toMatchObject({ sort: 3, countryCode: '' })

    useLocaleStore().serverSite = ServerSite.INTERNATIONAL_STATION
    // Replacing the region marks the list as stale, so `refresh` starts anew; on this site the
    // query is built without the store's order and region.
    store.regionItem = { countryCode: '156' }
    await list.refresh()
    expect(asked[3]).toMatchObject({ sort: '', countryCode: '' })
  })
})

describe('installed capacity', () => {
  // Eleven values make a step of 10, so thumbs at 30 and 50 mean indexes 3 and 5, which are 20 and
  // 100. A left thumb at 100 is held at index 9, 5000, while a right one there means no bound. A
  // left 0 becomes empty, but a right 0 stays 0.
  it.each([
    [0, 100, '', '', ''],
    [0, 30, '', 20, '0-20kWp'],
    [30, 50, 20, 100, '20-100kWp'],
    [50, 50, 100, 100, '100kWp'],
    [70, 100, 1000, '', '1000kWp+'],
    [100, 100, 5000, '', '5000kWp+'],
    [0, 0, '', 0, '0kWp'],
  ])('thumbs at %d and %d', (left, right, kwpMin, kwpMax, label) => {
    const bounds = boundsOfSlider(left, right)
    expect(bounds).toEqual({ kwpMin, kwpMax })
    expect(capacityLabel(bounds)).toBe(label)
  })

  it('a preset puts the thumbs on its bounds', () => {
    for (const { range, kwpMin, kwpMax } of capacityPresets) {
      // The preset from 0 to 20 comes back from the slider with an empty minimum, so 0 and empty
      // count as equal here.
      expect(boundsOfSlider(...range)).toEqual({ kwpMin: kwpMin || '', kwpMax })
    }
  })
})
