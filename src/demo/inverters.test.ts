/*
 * Holds the demo's inverter answers to what is believable and to each other. Curves are tested for
 * their ranges, for matching the day's energy and for staying within the rated power; names are
 * tested in several languages; battery states are compared with the texts of the app's locale
 * packs. Fixed moments make the expected counts and hours exact.
 */
import { sum } from 'es-toolkit'
import { expect, it } from 'vitest'
import { ChartDateType, DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import { deviceParamTree } from './curve-trees'
import { devices } from './data/devices/devices'
import { getDeviceParamCurve } from './device-curves'
import { getDeviceEnergyList } from './device-energy'
import { acParam, getBatteryCurveParamList, getBatteryData, getDeviceStatistics } from './inverters'
import { at, held, last } from './testing'
import { deviceVersionList } from './versions'
import { gprsPNs, hybridInverterSNs, inverterSNs } from './world'

const curves = async (sn: string, dateStr: string, moment: DemoMoment, ...dataModelParamKeyList: string[]) =>
  held(await getDeviceParamCurve({ sn, dateStr, dataModelParamKeyList }, moment))

/** The least and the most that is believable, by unit. */
const believable: Record<string, [least: number, most: number]> = {
  V: [0, 620],
  A: [-40, 60],
  kW: [-15, 34],
  kWh: [0, 250_000],
  Hz: [49.9, 50.1],
  '℃': [-5, 75],
  kVar: [0, 1],
  kΩ: [500, 2500],
  '%': [0, 100],
  '': [0, 1],
}

it.each([
  [DeviceType.INVERTER, inverterSNs.ONE],
  [DeviceType.HYBRID_INVERTER, hybridInverterSNs.TWO],
])('every curve that the chart of a %s offers draws a believable line', async (productTypeCode, sn) => {
  const moment = at('2026-07-15T18:30:00')
  const tree = await deviceParamTree({ productTypeCode }, moment)
  const offered = tree.flatMap(({ childDeviceParamList }) => childDeviceParamList ?? [])
  const keys = offered.map(({ dataModelParamKey }) => dataModelParamKey!)
  const { paramListBO } = await curves(sn, '2026-07-15', moment, ...keys)
  const lines = paramListBO.paramListValue
  // Lines must come in the order in which their keys were asked, under the names that the tree
  // offers.
  expect(lines.map(({ paramName }) => paramName)).toEqual(offered.map(({ groupName }) => groupName))
  for (const { paramName, paramUnit, paramValue } of lines) {
    // A unit without a range fails here, so a new unit has to be entered in `believable`.
    const [least, most] = believable[paramUnit]!
    const values = paramValue.slice(0, last(paramValue) + 1).map(Number)
    // One value per ten minutes from midnight through 18:30: 18.5 × 6 = 111 steps, and the value
    // at 00:00.
    expect(values, paramName).toHaveLength(112)
    expect(Math.min(...values), paramName).toBeGreaterThanOrEqual(least)
    expect(Math.max(...values), paramName).toBeLessThanOrEqual(most)
  }
  // More than two distinct entries are needed, so a constant line that has one other entry for the
  // hours to come does not count as alive.
  const alive = lines.filter(({ paramValue }) => new Set(paramValue).size > 2)
  expect(alive.length).toBeGreaterThan(lines.length / 2)
})

it("a day's curve holds the day's energy and never exceeds the inverter, on the longest days", async () => {
  // Later than the dates asked, so their curves are complete and can be summed.
  const moment = at('2026-08-31T12:00:00')
  const sample: string[] = [inverterSNs.ONE, devices[10]!.sn, ...Object.values(hybridInverterSNs)]
  for (const { sn, ratedPower } of devices.filter(({ name }) => sample.includes(name)))
    for (const date of ['2026-06-05', '2026-06-18', '2026-06-21']) {
      const { paramListBO, dailyPowerGen } = await curves(sn, date, moment, 'pvGeneratepower')
      const power = paramListBO.paramListValue[0]!.paramValue.map(Number)
      expect(Math.max(...power)).toBeLessThanOrEqual(ratedPower!)
      // Values are kW at steps of ten minutes, so their sum over 6 is kWh: six values of 3 sum to
      // 18, which is 3 kWh. The tolerance leaves room for rounding.
      expect(Math.abs(sum(power) / 6 - Number(dailyPowerGen)), `${sn} ${date}`).toBeLessThan(0.1)
    }
})

it.each(['zh_CN', 'ko_KR', 'de_DE', 'tr_TR', 'ru_RU'])('names everything in %s', async (lang) => {
  const moment = at('2026-12-31T18:30:00', lang)
  const device = { sn: hybridInverterSNs.ONE }
  const battery = held(await getBatteryData(device, moment))
  const names = [
    ...Object.values(held(await getDeviceStatistics(device, moment))).map((entry) => entry?.paramName),
    ...held(await acParam(device, moment)).map(({ name }) => name),
    ...battery.flatMap(({ paramName, paramValue }) => [paramName, paramValue]),
    ...(await getBatteryCurveParamList({}, moment)).flatMap(({ paramName, paramTreeList }) => [
      paramName,
      paramTreeList[0]!.paramName,
    ]),
    ...(await curves(device.sn, '2026-12-31', moment, 'pvGeneratepower')).paramListBO.paramListValue.map(
      ({ paramName }) => paramName,
    ),
  ]
  // 8 headline entries, 3 phases, 19 battery rows with name and value, 4 battery curves with the
  // name of the group and their own, and 2 lines that come for the one curve asked.
  expect(names).toHaveLength(8 + 3 + 38 + 8 + 2)
  expect(names).not.toContain('')
  for (const { sn } of devices) {
    const versions = await deviceVersionList({ sn }, moment)
    // Pages key the rows by their names.
    expect(new Set(versions.map(({ name }) => name).filter(Boolean)).size).toBe(versions.length)
  }
})

it('lists no energy of days to come', () => {
  const query = { sn: inverterSNs.ONE, type: ChartDateType.MONTH, dateStr: '2026-12' }
  // Asked at noon on the third, the month ends with that day; the remaining 28 are left out, not
  // sent as empty entries.
  const { timeKwhList } = held(getDeviceEnergyList(query, at('2026-12-03T12:00:00')))
  expect(timeKwhList.map(({ timeI18n }) => timeI18n)).toEqual(['2026-12-01', '2026-12-02', '2026-12-03'])
})

it('has no curves for a module and none of an unknown parameter', async () => {
  const ask = (sn: string, key: string) =>
    getDeviceParamCurve(
      { sn, dateStr: '2026-12-22', dataModelParamKeyList: [key] },
      at('2026-12-22T12:00:00'),
    )
  expect(await ask(gprsPNs.ONE, 'ACActivePower')).toMatchObject({ success: false })
  // An inverter without a battery refuses the key of a battery curve.
  expect(await ask(inverterSNs.ONE, 'battVol')).toMatchObject({ success: false })
})

it("a battery's state is the word by which its page picks the picture", async () => {
  const packs = import.meta.glob<{ deviceBattery: Record<string, string> }>(
    '/src/static/locale/*/component.json',
    { eager: true, import: 'default' },
  )
  for (const [path, { deviceBattery }] of Object.entries(packs)) {
    // The directory names the language: '/src/static/locale/de_DE/component.json' gives 'de_DE'.
    const lang = path.split('/').at(-2)!
    // Hours of one December day at which the battery rests, charges and discharges; the state is
    // also the key in the locale pack.
    for (const [hour, state] of [
      ['01', 'halt'],
      ['10', 'charging'],
      ['20', 'discharging'],
    ]) {
      const moment = at(`2026-12-22T${hour}:00:00`, lang)
      const values = held(await getBatteryData({ sn: hybridInverterSNs.ONE }, moment))
      const status = values.find(({ paramKey }) => paramKey === 'battStatus')
      // `getBatteryData` sends the label and not a code, so it has to equal the pack's text letter
      // by letter.
      expect(status?.paramValue, lang).toBe(deviceBattery[state!])
    }
  }
})
