/*
 * Checks the devices that aren't inverters: modules, loggers, meters and the weather instrument.
 * The same fact is asked for through several handlers and the answers are compared, so that lists,
 * details, parameters, charts and plant figures can't drift apart. The first block runs at four
 * moments in four languages; the later tests pin row counts, the growth of meter readings,
 * irradiance and the refusal of foreign serial numbers.
 */
import { describe, expect, it } from 'vitest'
import { DeviceType, RenderType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import { getDeviceParamCurve, getMeterDayCurveBySn, getMeterLineChart } from './charts'
import { devices, isInverter } from './data/devices/devices'
import { seriesOf } from './device-records'
import {
  devicePage,
  deviceVersionList,
  getDeviceDetails,
  getDeviceTimeList,
  getGprsInfo,
  getMeterKwhDetailBySn,
  getWifiData,
  loadedDevicePage,
  meteorographData,
  packageSubstationData,
  realTimeData,
} from './devices'
import { getParamGroupList, queryUserParamSetting } from './params'
import { getEnergyFlowChart, getPlantDataById, getPlantPowerPercentage } from './plants'
import { at, held, last } from './testing'
import { dtuSNs, gprsPNs, inverterSNs, meterSNs, wifiPNS } from './world'

const others = devices.filter((device) => !isInverter(device))
const loggers = others.filter(({ productTypeCode }) => productTypeCode === DeviceType.DTU)
/**
 * Keeps the values grouped as the page shows them, one inner list for each group, so that tests
 * can pick them by position.
 */
const valuesOf = async (sn: string, moment: DemoMoment) =>
  (await getParamGroupList({ sn }, moment)).map(({ paramList }) =>
    paramList.map(({ paramValue }) => paramValue),
  )

// The moments lie where dates go wrong most easily: a leap day, the last second of a month, the
// first instant of a year and the afternoon before a new year.
describe.each([
  ['2028-02-29T12:00:00', 'zh_CN'],
  ['2027-03-31T23:59:59', 'de_DE'],
  ['2027-01-01T00:00:00', 'ko_KR'],
  ['2026-12-31T16:30:00', 'ru_RU'],
])('at %s in %s', (time, lang) => {
  const moment = at(time, lang)

  it('a device is the same in its list, its details and its values', async () => {
    for (const device of others) {
      const { sn } = device
      // The page size of 99 is meant to hold the whole series on one page; a device missing from
      // it would fail at the first use of row.
      const list = await devicePage({ pageNo: 1, pageSize: 99, parentCode: seriesOf(device) }, moment)
      const row = list.records.find((record) => record.sn === sn)!
      const details = held(await getDeviceDetails({ sn }, moment))
      for (const field of [
        'deviceStatus',
        'deviceStatusName',
        'name',
        'pn',
        'powerPlantName',
        'productCodeName',
        'cmLoadedNumber',
      ] as const)
        expect(details[field], field).toBe(row[field])
      // The icon has a different field name in the list and in the details, so it can't join the
      // loop above.
      expect(details.productIconUrl).toBe(row.deviceIconUrl)

      const reports = getDeviceTimeList({ sn, time: time.slice(0, 10) }, moment)
      // Comparing the filtered list with an empty one makes a failure print the report times that
      // lie in the future.
      expect(reports.filter((report) => new Date(report) > moment.now)).toEqual([])

      // Both handlers are tried on each device. A refusal is recognised by its code field and adds
      // nothing, so the list ends up with one entry for each handler that answered.
      const signals = [getGprsInfo, getWifiData]
        .map((answer) => answer({ sn }, moment))
        .flatMap((values) => ('code' in values ? [] : values.signalStrength))
      // A Gateway device must get exactly one answer, with the strength that its list row shows;
      // other series must get none.
      expect(signals).toEqual(seriesOf(device) === 'Gateway' ? [row.signalStrength] : [])
    }
  })

  it('parameters have names of their own and repeat what is known of the device', async () => {
    for (const { sn, productTypeCode } of others) {
      const groups = await getParamGroupList({ sn }, moment)
      const titles = groups.map(({ i18nKey }) => i18nKey)
      expect(new Set(titles).size).toBe(titles.length)
      for (const { i18nKey, paramList } of groups) {
        const names = paramList.map(({ paramName }) => paramName)
        // textOf gives an empty string for a label without a text. joinGroups drops such rows but
        // keeps such a group title, so this guards the titles above all.
        expect([i18nKey, ...names]).not.toContain('')
        expect(new Set(names).size).toBe(names.length)
        for (const { renderType, dictId, label, paramValue } of paramList) {
          // joinGroups also gives a dictionary id to CHECKBOX rows, so this holds only while these
          // devices have none.
          expect(dictId !== '').toBe(renderType === RenderType.RADIO)
          // A choice names its option exactly when it has a value; one that shows "--" must have a
          // null label.
          expect(label !== null).toBe(renderType === RenderType.RADIO && paramValue !== '--')
        }
      }
      const shown = groups
        .flatMap(({ paramList }) => paramList)
        .filter(({ renderType }) => renderType === RenderType.VER)
        .map(({ paramName: name, paramValue: value }) => ({ name, value }))
      const versions = await deviceVersionList({ sn }, moment)
      // Loggers show their first four versions, other devices the first alone. A device without
      // parameter groups shows none, so its version list must be empty too.
      expect(shown).toEqual(versions.slice(0, productTypeCode === DeviceType.DTU ? 4 : 1))
    }
  })

  it('a logger counts the inverters of its module, with the figures of their plant', async () => {
    for (const { sn, pn, powerPlantId: plantId } of loggers) {
      const loaded = await loadedDevicePage({ pn, pageNo: 1, pageSize: 99 }, moment)
      const inverters = loaded.records.filter(isInverter)
      expect(held(await getDeviceDetails({ sn }, moment))).toMatchObject({
        onlineNumber: inverters.length,
        offlineNumber: 0,
      })
      const plant = held(getPlantDataById({ plantId }, moment))
      // The first group is skipped; the second holds the readings of plant and grid, the third the
      // statistics.
      const [, box = [], statistics = []] = await valuesOf(sn, moment)
      expect(statistics[0]).toBe(String(inverters.length))
      // parseFloat stops at the unit, so "12.50kW" is read as 12.5. From the fifth statistic on
      // come the power, one value that is passed over, today's yield and the total yield.
      const [power, , today, total] = statistics.slice(4).map((value) => parseFloat(value))
      expect([power, today, total]).toEqual([plant.nowPower, plant.todayKwh, plant.totalKwh])
      const flow = held(getEnergyFlowChart({ plantId }, moment))
      const split = held(getPlantPowerPercentage({ plantId, type: 4 }, moment))
      // Passing parseFloat straight to map works because it ignores the index given as second
      // argument; parseInt would take that as a radix.
      const [feedIn = 0, purchase = 0, ...others] = box.slice(0, 6).map(parseFloat)
      // The flow chart reports one signed number, feed-in minus purchase. The comparison is
      // approximate because subtracting two decimals can leave a tiny remainder.
      expect(feedIn - purchase).toBeCloseTo(flow.gridFinalAp!)
      // After the grid power come the load power and the total energies fed in, bought and used.
      // Type 4 makes the split cover the same lifetime as the logger's totals.
      expect(others).toEqual([flow.loadConsume, split.toGrid, split.fromGrid, split.powerConsumption])
    }
  })
})

it('the parameters of each kind of device', async () => {
  const moment = at('2026-12-22T12:00:00', 'en_US')
  // Counts the rows of each group. Rows without a text in the language are dropped, so the numbers
  // hold for en_US.
  const sizes = async (sn: string) => (await valuesOf(sn, moment)).map((values) => values.length)
  expect(await sizes(gprsPNs.FOUR)).toEqual([8, 2, 4])
  expect(await sizes(wifiPNS.FIVE)).toEqual([5, 2, 3, 4])
  expect(await sizes(dtuSNs.TWO)).toEqual([5, 10, 11, 10])
  // A meter's product type has no entry among the parameter families, so the answer is an empty
  // list.
  expect(await sizes(meterSNs.ONE)).toEqual([])
  expect((await valuesOf(gprsPNs.ONE, moment))[0]!.slice(-3)).toEqual(['56%', 'China Mobile', '4G'])
  expect(queryUserParamSetting({}, moment)).toBe(false)

  // Emptying a returned list and asking again shows that each answer is built anew and that
  // callers can't damage the shared tables.
  const [first] = await getParamGroupList({ sn: gprsPNs.ONE }, moment)
  first!.paramList.length = 0
  expect(await sizes(gprsPNs.ONE)).toEqual([8, 2, 4])
})

// Readings come every five minutes, so at 13:09:59 the latest is that of 13:05. A day still
// running ends at 23:55 at the latest; only once it is over does it reach 24:00.
it.each([
  // now, asked day, the last reading
  ['2028-02-29T13:09:59', '2028-02-29', '13:05'],
  ['2028-02-29T23:59:59', '2028-02-29', '23:55'],
  ['2028-03-01T00:00:00', '2028-02-29', '24:00'],
])("at %s the meter's register has grown on %s until %s", async (now, dateStr, end) => {
  const curve = held((await getMeterDayCurveBySn({ sn: meterSNs.ONE, dateStr }, at(now, 'zh_CN')))!)
  const { timeList, paramListValue } = curve.paramListBO
  expect(paramListValue.map(({ paramName }) => paramName)).toEqual([
    '当前正向总有功电能',
    '当前反向总有功电能',
  ])
  for (const { paramValue } of paramListValue) {
    expect(timeList[last(paramValue)]).toBe(end)
    // The list is cut after the last reading, so that the times still to come take no part in the
    // check of the order.
    const readings = paramValue.slice(0, last(paramValue) + 1).map(Number)
    // The numeric comparator matters, as the default sort compares text and puts 10 before 9.
    // Equal neighbours pass here; the next check demands growth over the whole day.
    expect(readings).toEqual(readings.toSorted((one, other) => one - other))
    expect(readings.at(-1)).toBeGreaterThan(readings[0]!)
  }
})

it('a meter has bars for the months and a table of its phases, and nothing of days to come', async () => {
  const moment = at('2026-12-31T23:59:59')
  const meter = { sn: meterSNs.ONE }
  // One second before midnight, the next day is still the future and has no curve at all, not an
  // empty one.
  expect(await getMeterDayCurveBySn({ ...meter, dateStr: '2027-01-01' }, moment)).toBeNull()
  const bars = getMeterLineChart({ ...meter, type: 3, dateStr: '2026' }, moment)!
  const detail = held(getMeterKwhDetailBySn(meter, moment))
  expect(bars.forwardActiveKwhList).toHaveLength(12)
  // The sum under the year's bars and the yearly reading in the phase table come from two handlers
  // and must be the same number.
  expect(bars.forwardActiveKwh).toBe(Number(detail.yearForwardKwh))
  expect((await realTimeData(meter, moment)).map(({ valList }) => valList.length)).toEqual([3, 3, 3, 1])
})

it('the weather instrument sees the sun that the plants see', async () => {
  const { sn } = others.find(({ productTypeCode }) => productTypeCode === DeviceType.WEATHER_INSTRUMENT)!
  const irradiance = async (time: string) => {
    const moment = at(time)
    const query = { sn, dateStr: time.slice(0, 10), dataModelParamKeyList: ['arrPlaneIrradiance'] }
    const [curve] = held(await getDeviceParamCurve(query, moment)).paramListBO.paramListValue
    expect(curve).toMatchObject({ paramName: 'Irradiance', paramUnit: 'W/㎡' })
    const { arrPlaneIrradiance } = held(meteorographData({ sn }, moment))
    // The last point of the day's curve and the current value must agree exactly, as both describe
    // the same moment.
    expect(curve!.paramValue[last(curve!.paramValue)]).toBe(Number(arrPlaneIrradiance))
    return Number(arrPlaneIrradiance)
  }
  // At the end of the day the irradiance must be exactly 0; at noon, even in late December, it
  // must exceed 300.
  expect(await irradiance('2026-12-31T23:59:59')).toBe(0)
  expect(await irradiance('2026-12-22T12:00:00')).toBeGreaterThan(300)
})

it('no device answers for one of another kind', () => {
  const moment = at('2026-12-31T12:00:00')
  // The set folds equal values together, so this passes only if all fields of the substation hold
  // "--".
  expect(new Set(Object.values(packageSubstationData()))).toEqual(new Set(['--']))
  // An existing inverter is used, so the refusal must come from its kind and not from an unknown
  // serial number.
  for (const answer of [getGprsInfo, getWifiData, getMeterKwhDetailBySn, meteorographData])
    expect(answer({ sn: inverterSNs.ONE }, moment)).toMatchObject({ success: false })
})
