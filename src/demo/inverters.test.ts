import { sum } from 'es-toolkit'
import { describe, expect, it } from 'vitest'
import { ChartDateType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import { devices, isInverter } from './data/devices/devices'
import { getDeviceParamCurve } from './device-curves'
import { getDeviceDetails } from './device-details'
import { getDeviceEnergyList, getDeviceLineChart } from './device-energy'
import { devicePage } from './devices'
import {
  acParam,
  getBatteryCurveParamList,
  getBatteryData,
  getDeviceStatistics,
  getEnergyFlowDirection,
} from './inverters'
import { deviceVersionList } from './versions'
import { gprsPNs, hybridInverterSNs, inverterSNs } from './world'

const inverters = devices.filter(isInverter)
const at = (time: string, lang = 'en_US'): DemoMoment => ({ lang, now: new Date(time) })

/** An answer that the demo world holds. */
function held<T extends object>(answer: T): Exclude<T, { code: number }> {
  if ('code' in answer) throw new Error('no answer')
  return answer as Exclude<T, { code: number }>
}

const bars = (sn: string, dateStr: string, moment: DemoMoment) => {
  const type = { 7: ChartDateType.MONTH, 4: ChartDateType.YEAR }[dateStr.length] ?? ChartDateType.TOTAL
  return held(getDeviceLineChart({ sn, type, dateStr }, moment))
}
const curve = async (sn: string, dateStr: string, moment: DemoMoment, key = 'ACActivePower') =>
  held(await getDeviceParamCurve({ sn, dateStr, dataModelParamKeyList: [key] }, moment))
const last = (values: unknown[]) => values.findLastIndex((value) => value !== null)

describe.each([
  // now, the last label of today's curve, yesterday
  ['2028-02-29T12:04:59', '12:00', '2028-02-28', 'zh_CN'],
  ['2028-03-01T07:55:00', '07:50', '2028-02-29', 'ko_KR'],
  ['2027-03-31T23:59:59', '23:50', '2027-03-30', 'de_DE'],
  ['2027-01-01T00:00:00', '00:00', '2026-12-31', 'tr_TR'],
  ['2026-12-31T18:30:00', '18:30', '2026-12-30', 'ru_RU'],
])('at %s', (time, lastLabel, yesterday, lang) => {
  const moment = at(time, lang)
  const [day, month, year] = [time.slice(0, 10), time.slice(0, 7), time.slice(0, 4)]

  it('an inverter is the same in its list, its details, its headline and its charts', async () => {
    const lists = ['Inverter', 'PCS'].map((parentCode) =>
      devicePage({ pageNo: 1, pageSize: 99, parentCode }, moment),
    )
    const rows = (await Promise.all(lists)).flatMap(({ records }) => records)
    expect(rows).toHaveLength(inverters.length)
    for (const row of rows) {
      const { sn } = row
      const details = held(await getDeviceDetails({ sn }, moment))
      for (const field of [
        'deviceStatus',
        'deviceStatusName',
        'name',
        'pn',
        'powerPlantId',
        'userKwp',
      ] as const)
        expect(details[field], field).toBe(row[field])

      const headline = held(await getDeviceStatistics({ sn }, moment))
      const value = (key: string) => Number(headline[key]?.paramValue)
      expect([value('ACActivePower'), value('dayElectricity'), value('fullHourDay')]).toEqual([
        row.realTimePower,
        row.electricToday,
        row.fullHour,
      ])
      const flow = held(getEnergyFlowDirection({ sn }, moment))
      expect(Object.values(flow)).toContain(row.realTimePower)

      const today = await curve(sn, day, moment)
      expect([today.dailyPowerGen, today.fullHourDay].map(Number)).toEqual([row.electricToday, row.fullHour])
      const days = bars(sn, month, moment)
      expect(days.kwhList![moment.now.getDate() - 1]).toBe(row.electricToday)
      const months = bars(sn, year, moment)
      expect(months.kwhList![moment.now.getMonth()]).toBe(days.kwh)
      const years = bars(sn, '', moment)
      expect(years.kwhList!.at(-1)).toBe(months.kwh)
      expect(years.kwh).toBe(value('totalGeneratingCapacity'))
      expect(years.kwh).toBeGreaterThanOrEqual(sum(years.kwhList!.map(Number)) - 0.01)
    }
  })

  it('charts end now, and past days and months are whole', async () => {
    for (const { sn, ratedPower } of inverters) {
      const { timeList, paramListValue } = (await curve(sn, day, moment)).paramListBO
      const values = paramListValue[0]!.paramValue
      expect([timeList.length, timeList[last(values)]]).toEqual([145, lastLabel])
      expect(Math.max(...values.map(Number))).toBeLessThan(ratedPower!)
      expect(last(bars(sn, month, moment).kwhList!)).toBe(moment.now.getDate() - 1)
      expect(last(bars(sn, year, moment).kwhList!)).toBe(moment.now.getMonth())

      const before = await curve(sn, yesterday, moment)
      const energy = sum(before.paramListBO.paramListValue[0]!.paramValue.map(Number)) / 6
      const month_ = bars(sn, yesterday.slice(0, 7), moment)
      const kwh = month_.kwhList![Number(yesterday.slice(8)) - 1]!
      expect(Number(before.dailyPowerGen)).toBe(kwh)
      expect(Math.abs(energy - kwh)).toBeLessThan(0.1)
      expect(month_.timeList![0]).toBe(`${yesterday.slice(0, 7)}-01`)
    }
  })

  it('names everything in the language', async () => {
    const [sn] = [hybridInverterSNs.ONE]
    const names = [
      ...Object.values(held(await getDeviceStatistics({ sn }, moment))).map((entry) => entry?.paramName),
      ...(await acParam({}, moment)).map(({ name }) => name),
      ...(await getBatteryData({}, moment)).map(({ paramName }) => paramName),
      ...(await getBatteryCurveParamList({}, moment)).flatMap(({ paramName, paramTreeList }) => [
        paramName,
        paramTreeList[0]!.paramName,
      ]),
      ...(await curve(sn, day, moment, 'pvGeneratepower')).paramListBO.paramListValue.map(
        (one) => one.paramName,
      ),
    ]
    expect(names).toHaveLength(8 + 3 + 19 + 8 + 2)
    expect(names).not.toContain('')
    for (const { sn: other } of devices) {
      const versions = await deviceVersionList({ sn: other }, moment)
      // Pages key the rows by their names.
      expect(new Set(versions.map(({ name }) => name).filter(Boolean)).size).toBe(versions.length)
    }
  })
})

it('a month of any length is full of days, in any of the last years', () => {
  const moment = at('2029-01-15T12:00:00')
  for (const { sn } of inverters)
    for (const [month, days] of [
      ['2028-12', 31],
      ['2028-02', 29],
      ['2027-02', 28],
      ['2026-06', 30],
    ] as const) {
      const { kwhList, timeList, kwh } = bars(sn, month, moment)
      expect([timeList!.at(-1), kwhList!.filter(Boolean).length]).toEqual([`${month}-${days}`, days])
      expect(kwh).toBe(bars(sn, month.slice(0, 4), moment).kwhList![Number(month.slice(5)) - 1])
    }
})

it("a day's curve holds the day's energy and never exceeds the inverter, also in summer", async () => {
  const moment = at('2026-08-31T12:00:00')
  for (const { sn, ratedPower } of inverters)
    for (let day = 1; day <= 30; day++) {
      const date = `2026-06-${String(day).padStart(2, '0')}`
      for (const key of ['ACActivePower', 'pvGeneratepower']) {
        const { paramListBO, dailyPowerGen } = await curve(sn, date, moment, key)
        const power = paramListBO.paramListValue[0]!.paramValue.map(Number)
        expect(Math.max(...power)).toBeLessThanOrEqual(ratedPower!)
        expect(Math.abs(sum(power) / 6 - Number(dailyPowerGen)), `${sn} ${date}`).toBeLessThan(0.1)
      }
    }
})

it('the lifetime outlives the year', () => {
  for (const { sn } of inverters) {
    const [before, after] = ['2026-12-31T23:59:59', '2027-01-01T00:00:00'].map((time) =>
      bars(sn, '', at(time)),
    )
    expect(after!.kwh).toBe(before!.kwh)
    expect(after!.timeList!.at(-1)).toBe('2027')
  }
})

it('shows nothing of what is yet to come', async () => {
  const moment = at('2026-12-31T23:59:59')
  const tomorrow = await curve(inverterSNs.ONE, '2027-01-01', moment)
  expect(last(tomorrow.paramListBO.paramListValue[0]!.paramValue)).toBe(-1)
  expect([tomorrow.dailyPowerGen, tomorrow.fullHourDay]).toEqual(['--', '--'])
  expect(bars(inverterSNs.ONE, '2027-01', moment)).toMatchObject({ kwh: null, kwhList: null })
  const list = held(
    getDeviceEnergyList(
      { sn: inverterSNs.ONE, type: ChartDateType.MONTH, dateStr: '2026-12' },
      at('2026-12-03'),
    ),
  )
  expect(list.timeKwhList.map(({ timeI18n }) => timeI18n)).toEqual(['2026-12-01', '2026-12-02', '2026-12-03'])
})

it('has no power curve for other devices and no curve for other parameters', async () => {
  const ask = (sn: string, key: string) =>
    getDeviceParamCurve(
      { sn, dateStr: '2026-12-22', dataModelParamKeyList: [key] },
      at('2026-12-22T12:00:00'),
    )
  expect(await ask(gprsPNs.ONE, 'ACActivePower')).toMatchObject({ success: false })
  expect(await ask(inverterSNs.ONE, 'battVol')).toMatchObject({ success: false })
})

it("a battery's fault is the word by which its page picks the picture", async () => {
  const packs = import.meta.glob<{ deviceBattery: { fault: string } }>(
    '/src/static/locale/*/component.json',
    {
      eager: true,
      import: 'default',
    },
  )
  for (const [path, { deviceBattery }] of Object.entries(packs)) {
    const lang = path.split('/').at(-2)!
    if (['fr_FR', 'ru_RU'].includes(lang)) continue
    const values = await getBatteryData({}, at('2026-12-22T12:00:00', lang))
    expect(values.find(({ paramKey }) => paramKey === 'battStatus')?.paramValue, lang).toBe(
      deviceBattery.fault,
    )
  }
})
