/*
 * Checks the weather pictures, night at a plant, the price rows, the glance of a plant and the
 * tabs of its devices. The requests are replaced by stubs that each test gives its answers, so
 * what the cloud says can change in the middle of a test. The composables run inside an
 * `effectScope`, as there is no component to own their watchers. Tests that use them set a fresh
 * Pinia first, because the stores are looked up in the active one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { deviceCountByPlantIdApi, devicePageByPlantIdApi, selectAllProductApi } from '@/api/device'
import { checkSharePowerApi, getPlantByIdApi, getPlantDataByIdApi } from '@/api/plant'
import type { DetailRow } from '@/components/detail/detail-rows'
import type { DeviceCountEntry } from '@/core/records/device'
import type { PlantRecord } from '@/core/records/plant'
import { priceInformation } from './information'
import { isNightAt } from './plant-time'
import { usePlantOfPage } from './use-plant'
import { usePlantDevices } from './use-plant-devices'
import { weatherPicture } from './weather-picture'

// The real module is spread first, so only the three requests named here are replaced and its
// other exports still work.
vi.mock(import('@/api/device'), async (original) => ({
  ...(await original()),
  deviceCountByPlantIdApi: vi.fn<() => never>() as never,
  devicePageByPlantIdApi: vi.fn<() => never>() as never,
  selectAllProductApi: vi.fn<() => never>() as never,
}))

vi.mock(import('@/api/plant'), async (original) => ({
  ...(await original()),
  checkSharePowerApi: vi.fn<() => never>() as never,
  getPlantByIdApi: vi.fn<() => never>() as never,
  getPlantDataByIdApi: vi.fn<() => never>() as never,
}))
vi.mock('@/core/navigation/page', () => ({
  // `plant` plays the item that the list hands over on opening the page; "Barn" can be shown
  // before any request is answered.
  usePage: () => ({ params: { stationId: '7', plant: { id: '7', name: 'Barn', todayKwh: 3 } } }),
}))

/**
 * `envelope(null)` is a successful reply that carries nothing, which is different from a failed
 * request.
 */
const envelope = <T>(result: T) => ({ code: 10000, result, success: true, message: '', timestamp: 0 })

it.each([
  ['01d', 0],
  ['02n', 3],
  ['WeatherSunny', 0],
  ['WeatherCloudy', 4],
  ['晴间多云', 2],
  ['雷阵雨', 7],
  ['雨夹雪', 8],
  ['99d', undefined],
  ['', undefined],
])('the weather "%s" has picture %s', (icon, picture) => {
  // An unknown icon must give undefined itself, not a path with "undefined" in it.
  expect(weatherPicture(icon)).toBe(
    picture === undefined ? undefined : `/static/images/station/station/weather-${picture}.svg`,
  )
})

it('tells night by the time at the plant', () => {
  const at = (time: string) => Date.parse(`2026-06-01T${time}Z`)
  // At +08:00 these are 05:59, 06:00, 17:59 and 18:00, one minute on either side of both limits.
  expect(
    [at('21:59'), at('22:00'), at('09:59'), at('10:00')].map((time) => isNightAt(time, '+08:00')),
  ).toEqual([true, false, false, true])
  // 09:29 less three and a half hours is 05:59, so the sign and the minutes of the offset both
  // count.
  expect(isNightAt(at('09:29'), '-03:30')).toBe(true)
})

it('leads from a price that is not set to where it is, for whoever may', () => {
  const period = { powerPriceType: 1, isTimePrice: 0, startTime: null, endTime: null }
  // Kind 1 costs nothing in the first half of the year but 0.08 in the second, which is enough to
  // be set. Kind 2 has only a price of 0.
  const ranges = [
    { startDate: '01-01', endDate: '06-30', priceTimeDivisionList: [{ ...period, price: 0 }] },
    {
      startDate: '07-01',
      endDate: '12-31',
      priceTimeDivisionList: [
        { ...period, price: '0.08' },
        { ...period, powerPriceType: 2, price: 0 },
      ],
    },
  ]
  const plant = { priceSetBO: { priceTimeDivisionBOList: ranges } } as unknown as PlantRecord
  const setPrice = vi.fn<(kind: 1 | 2) => void>()
  const rows = () => priceInformation(plant, setPrice).map((section) => section.rows[0] as DetailRow)
  // The first row is the currency, then come kinds 1 and 2; only the last is not set and so can be
  // tapped.
  expect(rows().map(({ tap }) => Boolean(tap))).toEqual([false, false, true])
  ;(rows()[2]!.tap as () => void)()
  expect(setPrice).toHaveBeenCalledWith(2)
  expect(priceInformation(plant, undefined).some(({ rows: [row] }) => row!.tap)).toBe(false)
})

it('shows what the list said of a plant until the cloud says that it is gone', async () => {
  setActivePinia(createPinia())
  let answer!: (reply: never) => void
  // The promise is kept open and its `resolve` put aside, so the test can look at the glance
  // before the record arrives.
  vi.mocked(getPlantByIdApi).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  vi.mocked(getPlantDataByIdApi).mockResolvedValue(envelope(null) as never)
  vi.mocked(checkSharePowerApi).mockResolvedValue(envelope({ visitor: false }) as never)
  const { glance, state } = effectScope().run(usePlantOfPage)!
  expect(glance.value?.name).toBe('Barn')
  answer(envelope(null) as never)
  await vi.waitFor(() => expect(state.value).toBe('loaded'))
  expect(glance.value).toBeUndefined()
})

describe('the devices of a plant', () => {
  // These stay at zero so that they make no tabs: `inverters(11, 3)` leaves just the sum, 3
  // offline and 8 running.
  const states = { alarmNumber: 0, faultNumber: 0, standbyNumber: 0, onlineNumber: 0 }
  const inverters = (deviceCount: number, offlineNumber: number): DeviceCountEntry => ({
    parentCode: 'Inverter',
    deviceCount,
    deviceStatusCountBO: {
      sumNumber: deviceCount,
      offlineNumber,
      runningNumber: deviceCount - offlineNumber,
      ...states,
    },
  })
  let counts: DeviceCountEntry[]
  const asked = () => vi.mocked(devicePageByPlantIdApi).mock.lastCall![0]
  // Several turns let chained promises finish one after another; `nextTick` then lets the watchers
  // run that ask for the list again.
  const settled = async () => {
    for (let turn = 0; turn < 10; turn++) await Promise.resolve()
    await nextTick()
  }

  beforeEach(() => {
    setActivePinia(createPinia())
    vi.clearAllMocks()
    const named = (productTypeCode: string) => ({ productTypeCode, productName: productTypeCode })
    // `EMS_PCS` gets a name here too, so its missing tab is due to its exclusion and not to a lack
    // of a name.
    vi.mocked(selectAllProductApi).mockResolvedValue(
      envelope(['Gateway', 'Inverter', 'EMS_PCS'].map(named)) as never,
    )
    // Reads `counts` when called, so a test can assign new ones and refresh.
    vi.mocked(deviceCountByPlantIdApi).mockImplementation(async () => envelope(counts))
    vi.mocked(devicePageByPlantIdApi).mockResolvedValue(
      envelope({ records: [], total: 0, current: 1, pages: 1 }) as never,
    )
  })

  it('are chosen by state where there are many, and stay chosen while they are there', async () => {
    counts = [
      { parentCode: 'total', deviceCount: 16 },
      inverters(11, 3),
      { parentCode: 'EMS_PCS', deviceCount: 2 },
      { parentCode: 'Gateway', deviceCount: 3 },
    ]
    const devices = effectScope().run(() => usePlantDevices('7'))!
    await settled()
    // Sorted, because the order of the tabs depends on the site.
    expect(devices.seriesTabs.value.map(({ code }) => code).toSorted()).toEqual(['', 'Gateway', 'Inverter'])
    const place = () => devices.seriesTabs.value.findIndex(({ code }) => code === 'Inverter')
    devices.chooseSeries(place())
    await settled()
    // Eleven inverters are just above the limit of ten, so there are tabs for all, offline and
    // running, in the order of the counts.
    expect(devices.statusTabs.value.map(({ status }) => status)).toEqual(['', 1000, 100])
    devices.chooseStatus(1)
    await settled()
    expect(asked()).toMatchObject({ plantId: '7', parentCode: 'Inverter', deviceStatus: 1000, pageNo: 1 })

    // The last one offline has come back, and the modules have gone.
    counts = [{ parentCode: 'total', deviceCount: 11 }, inverters(11, 0)]
    await devices.refresh()
    await settled()
    // `place()` is asked anew, since the tab of the inverters may move up when the gateways go.
    expect([devices.seriesIndex.value, devices.statusIndex.value]).toEqual([place(), 0])
    expect(asked()).toMatchObject({ parentCode: 'Inverter', deviceStatus: '' })

    counts = [{ parentCode: 'total', deviceCount: 0 }]
    await devices.refresh()
    await settled()
    // With no inverters left, the choice falls back to all devices.
    expect(asked()).toMatchObject({ parentCode: '', deviceStatus: '' })
  })
})
