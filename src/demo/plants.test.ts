import { describe, expect, it } from 'vitest'
import type { DemoMoment } from '@/core/http/endpoint'
import { getChartDataByPowerPlantId } from './charts'
import { deviceCountByPlantId, devicePageByPlantId } from './devices'
import {
  getAppPlantMatrix,
  getEnergyFlowChart,
  getEquStatusByPlantId,
  getPlantById,
  getPlantDataById,
  getPlantPowerPercentage,
  getPlantWeatherMoreV1,
} from './plants'
import { stationIDs } from './world'

const firstPage = { pageNo: 1, pageSize: 10 }
const at = (time: string, lang = 'en_US'): DemoMoment => ({ lang, now: new Date(time) })

/** An answer that the demo world holds. */
function held<T extends object>(answer: T): Exclude<T, { code: number }> {
  if ('code' in answer) throw new Error('no answer')
  return answer as Exclude<T, { code: number }>
}

describe.each([
  ['2028-02-29T12:00:00', 'zh_CN'],
  ['2027-03-31T23:59:59', 'de_DE'],
  ['2027-01-01T00:00:00', 'zh_TW'],
  ['2026-12-31T23:55:00', 'ru_RU'],
])('at %s in %s', (time, lang) => {
  const moment = at(time, lang)

  it("a plant's state, capacity and figures are the same wherever they are shown", async () => {
    const { records } = await getAppPlantMatrix(firstPage, moment)
    expect(records.map(({ id }) => id)).toEqual(Object.values(stationIDs))
    for (const listed of records) {
      const plantId = listed.id
      const plant = held(await getPlantById({ plantId }, moment))
      const statistics = held(getPlantDataById({ plantId }, moment))
      const flow = held(getEnergyFlowChart({ plantId }, moment))
      const inverters = held(getEquStatusByPlantId({ plantId }, moment))
      const devices = await devicePageByPlantId({ plantId, ...firstPage }, moment)
      const counts = held(deviceCountByPlantId({ plantId }, moment))
      const sum = (field: 'realTimePower' | 'electricToday') =>
        devices.records.reduce((all, device) => all + device[field], 0)

      for (const field of [
        'name',
        'status',
        'userKwp',
        'address',
        'ownerName',
        'powerPlantTypeName',
      ] as const)
        expect(plant[field], field).toBe(listed[field])
      expect([statistics.nowKwp, flow.ratedPower]).toEqual([listed.userKwp, listed.userKwp])
      expect([statistics.nowPower, flow.realTimePower]).toEqual([listed.nowKw, listed.nowKw])
      expect(sum('realTimePower')).toBeCloseTo(listed.nowKw)
      expect(flow.gridFinalAp! + flow.loadConsume!).toBeCloseTo(listed.nowKw)
      expect(listed.nowKw).toBeLessThan(listed.userKwp)
      expect([statistics.todayKwh, sum('electricToday')]).toEqual([listed.todayKwh, listed.todayKwh])
      expect([statistics.monthKwh, statistics.yearKwh, statistics.totalKwh]).toEqual([
        listed.monthKwh,
        listed.yearKwh,
        listed.sumKwh,
      ])
      expect(listed.monthKwh).toBeLessThan(listed.yearKwh)
      expect(listed.yearKwh).toBeLessThan(listed.sumKwh)
      expect(inverters.sumNumber).toBe(listed.deviceStatusOnline)
      expect([counts[0]!.deviceCount, devices.total]).toEqual([
        devices.records.length,
        devices.records.length,
      ])
      expect(new Set(devices.records.map(({ powerPlantName }) => powerPlantName))).toEqual(
        new Set([plant.name]),
      )
      expect(Object.entries(plant).filter(([, value]) => value === undefined || value === '--')).toEqual([])
    }
  })

  it('the energy balance splits what the chart shows', async () => {
    const plantId = stationIDs.STATIONID_ONE
    for (const [type, dateStr] of [
      [1, time.slice(0, 10)],
      [2, time.slice(0, 7)],
      [3, time.slice(0, 4)],
      [4, ''],
    ] as const) {
      const chart = held(getChartDataByPowerPlantId({ plantId, type, dateStr }, moment))
      const split = held(await getPlantPowerPercentage({ plantId, type, dateStr }, moment))
      expect(split.powerGeneration).toBe(chart.plantKwh)
      expect(split.toGrid + split.toLoad).toBeCloseTo(chart.plantKwh!)
      expect(split.toGridPct + split.toLoadPct).toBeCloseTo(100)
    }
  })
})

it('splits nothing of a day that is yet to come', async () => {
  const query = { plantId: stationIDs.STATIONID_ONE, type: 1, dateStr: '2026-12-23' }
  const split = held(await getPlantPowerPercentage(query, at('2026-12-22T12:00:00')))
  expect(split).toMatchObject({ powerGeneration: 0, toGridPct: 0, toLoadPct: 0, fromPvPct: 0 })
})

it('forecasts from today on, across a leap day', async () => {
  const days = await getPlantWeatherMoreV1({}, at('2028-02-28T23:59:00', 'de_DE'))
  expect(days.slice(0, 3).map(({ date }) => date)).toEqual(['2028-02-28', '2028-02-29', '2028-03-01'])
  expect(days[0]!.describe).toBe('bedeckt')
})

it.each([
  ['', 6],
  [undefined, 6],
  [100, 6],
  [400, 0],
  [600, 0],
  [0, 0],
] as const)('the tab of state %s shows %i plants', async (plantStatus, count) => {
  const { total, records } = await getAppPlantMatrix({ ...firstPage, plantStatus }, at('2026-12-22T12:00:00'))
  expect([total, records.length]).toEqual([count, count])
})

it('has no answer for a plant of another world', async () => {
  const moment = at('2026-12-22T12:00:00')
  const body = { plantId: String(Number(stationIDs.STATIONID_ONE)) }
  for (const answer of [getPlantById, getPlantDataById, getEnergyFlowChart, getPlantPowerPercentage])
    expect(await answer(body, moment)).toMatchObject({ success: false })
})
