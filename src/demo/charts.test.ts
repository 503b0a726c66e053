import { sum } from 'es-toolkit'
import { describe, expect, it } from 'vitest'
import type { ChartDateType } from '@/core/enums'
import { getChartDataByPowerPlantId, getChartDataByUserId, getUserTrendCurve } from './charts'
import { getPlantDataById } from './plants'
import { stationIDs } from './world'

const now = new Date('2026-12-22T09:03:00')
const zh = { lang: 'zh_CN', now }
const last = (values?: (number | null)[] | null) => values?.findLastIndex((value) => value !== null)

function user(type: ChartDateType, dateStr: string) {
  const chart = getChartDataByUserId({ type, dateStr }, zh)
  if ('code' in chart) throw new Error('no chart')
  return chart
}

describe("the user's energy chart", () => {
  it('ends now, and its headline is the figure of the overview', () => {
    const today = user(1, '2026-12-22')
    expect(today.timeList[last(today.powerList)!]).toBe('09:00')
    expect(today).toMatchObject({ userKwh: 19376.14, userEarnings: 7758.45, kwhList: null })

    const month = user(2, '2026-12')
    expect([last(month.kwhList), last(month.earningsList), month.userKwh]).toEqual([21, 21, 146472.01])
    expect(user(4, '')).toMatchObject({ userKwh: 5002050.19, powerList: null })
  })

  it('shows another recording for a neighbouring day, with the energy of its curve', () => {
    const [yesterday, fiveDaysAgo] = [user(1, '2026-12-21'), user(1, '2026-12-17')]
    expect(yesterday.userKwh).toBe(24811.52)
    expect(fiveDaysAgo.userKwh).toBe(19376.14)
    expect(yesterday.powerList).not.toEqual(fiveDaysAgo.powerList)
    expect(last(yesterday.powerList)).toBe(144)
  })

  it('is empty for what is yet to come', () => {
    const tomorrow = user(1, '2026-12-23')
    expect(tomorrow.userKwh).toBeNull()
    expect(last(tomorrow.powerList)).toBe(-1)
  })

  it('hands out copies', () => {
    const total = user(4, '')
    total.kwhList!.fill(0)
    expect(user(4, '').kwhList).toContain(1756904.27)
  })
})

it("a plant's running day and month bear its own figures, its running year the sum of the bars", () => {
  const chart = (type: ChartDateType, dateStr: string, plantId: string = stationIDs.STATIONID_ONE) =>
    getChartDataByPowerPlantId({ type, dateStr, plantId }, zh)
  expect(chart(1, '2026-12-22')).toMatchObject({ plantKwh: 239, plantEarnings: 239 })
  expect(chart(1, '2026-12-21')).toMatchObject({ plantKwh: 80.8, plantEarnings: 29.09 })
  expect(chart(3, '2026')).toMatchObject({ plantKwh: 34303.83 })
  expect(chart(2, '2026-12', '42')).toMatchObject({ plantKwh: null })
})

it("every plant's year and lifetime are the sum of its bars", () => {
  for (const plantId of Object.values(stationIDs)) {
    const { yearKwh, totalKwh } = getPlantDataById({ plantId }, zh) as { yearKwh: number; totalKwh: number }
    for (const [type, dateStr, kwh] of [
      [3, '2026', yearKwh],
      [4, '', totalKwh],
    ] as const) {
      const chart = getChartDataByPowerPlantId({ type, dateStr, plantId }, zh)
      if ('code' in chart) throw new Error('no chart')
      expect(chart.plantKwh).toBe(kwh)
      expect(sum(chart.kwhList!.map(Number))).toBeCloseTo(kwh, 0)
    }
  }
})

it('the trend speaks the language and ends now', async () => {
  const trend = await getUserTrendCurve({ type: 2, dateStr: '2026-12' }, { lang: 'de_DE', now })
  if ('code' in trend) throw new Error('no trend')
  const [generation, discharge] = trend.paramListBO.paramListValue
  expect([generation?.i18nName, generation?.paramUnit]).toEqual(['PV-Erzeugung', 'kWh'])
  expect([last(generation?.paramValue), last(discharge?.paramValue)]).toEqual([21, 21])
})
