/*
 * Checks the device lists against each other: counts against rows, rows against the modules and
 * plants they name, and tabs against states. It calls the functions that answer the requests, at
 * fixed moments, so dates and counts can be written out.
 */
import { expect, it } from 'vitest'
import { devicePage, deviceStatusList, loadedDevicePage, selectAllProduct } from './devices'
import { at } from './testing'
import { gprsPNs, hybridInverterSNs, stationIDs, wifiPNS } from './world'

const firstPage = { pageNo: 1, pageSize: 10 }
/**
 * Four seconds into a year, so the ten seconds taken off updatedTime reach back into the old one.
 */
const moment = { lang: 'tr_TR', now: new Date('2027-01-01T00:00:04') }

it('lists as many devices of a series as it counts, each with its plant, its module and its names', async () => {
  const lists = await Promise.all(
    (await selectAllProduct({}, moment)).map(async ({ productTypeCode: parentCode, productName }) => {
      const list = await devicePage({ ...firstPage, parentCode, deviceStatus: 0 }, moment)
      const counts = await deviceStatusList({ productTypeCode: parentCode }, moment)
      expect(counts).toMatchObject({ sumNumber: list.total, offline: 0 })
      expect(productName).not.toBe(parentCode)
      return list.records
    }),
  )
  // In the order of the catalogue; the sum is the 27 checked below. Ten inverters just fill the
  // page, and the last series has no device.
  expect(lists.map((list) => list.length)).toEqual([10, 4, 2, 8, 1, 1, 1, 0])

  // A device's pn has to be the sn of a listed device in the same plant, and this goes for the
  // modules themselves too.
  const all = lists.flat()
  expect(new Set(all.map(({ id }) => id)).size).toBe(27)
  expect(new Set(all.map(({ sn }) => sn)).size).toBe(27)
  for (const device of all) {
    const module = all.find(({ sn }) => sn === device.pn)
    expect(module?.powerPlantId, device.sn).toBe(device.powerPlantId)
    expect(Object.values<string>(stationIDs)).toContain(device.powerPlantId)
    expect([device.productCodeName, device.deviceStatusName, device.powerPlantName]).not.toContain('')
    expect(device.updatedTime).toBe('2026-12-31 23:59:54')
  }
})

it.each([
  [0, 8],
  [1, 8],
  [101, 8],
  [undefined, 8],
  [1000, 0],
  [300, 0],
  [400, 0],
])('the tab of state %s shows %i modules', async (deviceStatus, count) => {
  expect((await devicePage({ ...firstPage, parentCode: 'Gateway', deviceStatus }, moment)).total).toBe(count)
})

it('names the devices that report through a module, its logger first', async () => {
  const of = (pn: string) => loadedDevicePage({ pn, ...firstPage }, moment)
  const first = await of(gprsPNs.ONE)
  expect(first.records.map(({ productTypeCode }) => productTypeCode)).toEqual([
    '706',
    '202',
    '202',
    '202',
    '220',
  ])
  expect((await of(wifiPNS.SEVEN)).records.map(({ sn }) => sn)).toEqual([hybridInverterSNs.TWO])
  const modules = (await devicePage({ ...firstPage, parentCode: 'Gateway' }, moment)).records
  for (const { sn, cmLoadedNumber } of modules) expect((await of(sn)).total).toBe(cmLoadedNumber)
  const logger = first.records[0]!
  // The module carries five devices, but the logger isn't one of its own loads: four inverters
  // remain.
  expect([logger.cmLoadedNumber, logger.onlineNumber]).toEqual([4, 4])
})

it('inverters of one size stand under trees of their own', async () => {
  // Midday in June, when there is sun to tell the inverters apart. Some figures may be equal, but
  // more than half have to be distinct.
  const { records } = await devicePage(
    { pageNo: 1, pageSize: 99, parentCode: 'Inverter' },
    at('2026-06-21T13:00:00'),
  )
  const alike = records.filter(({ userKwp }) => userKwp === records[0]!.userKwp)
  expect(alike.length).toBeGreaterThan(5)
  expect(new Set(alike.map(({ electricToday }) => electricToday)).size).toBeGreaterThan(alike.length / 2)
})
