/*
 * Checks the chart answers at one fixed moment, 22 December 2026 at 09:03 in German, so that the
 * expected positions and labels can be written down. Most checks look for the position of the last
 * value in a list, which shows where a curve stops.
 */
import { expect, it } from 'vitest'
import { getChartDataByPowerPlantId, getChartDataByUserId, getUserTrendCurve } from './charts'
import { at, held, last } from './testing'
import { stationIDs } from './world'

const moment = at('2026-12-22T09:03:00', 'de_DE')

it('the power curve ends now, a past one fills its day', () => {
  const curve = (dateStr: string) => {
    const { powerList, timeList } = held(getChartDataByUserId({ type: 1, dateStr }, moment))
    // The position of the last power value picks its label; for the running day 09:03 falls to
    // slot 54, "09:00".
    return timeList![last(powerList)]
  }
  expect([curve('2026-12-22'), curve('2026-12-21')]).toEqual(['09:00', '23:50'])
})

it('hands out copies', () => {
  const total = () => held(getChartDataByUserId({ type: 4, dateStr: '' }, moment)).kwhList!
  // The spread is needed: if the same array were handed out twice, fill(0) would clear the
  // expected values too and the test would still pass.
  const untouched = [...total()]
  total().fill(0)
  expect(total()).toEqual(untouched)
})

it("a plant with a battery has the lists that its chart draws, others don't", () => {
  const chart = (plantId: string, type: 1 | 2, dateStr: string) =>
    held(getChartDataByPowerPlantId({ plantId, type, dateStr }, moment))
  const day = chart(stationIDs.STATIONID_ONE, 1, '2026-12-21')
  // Position 143 is "23:50" (23 * 6 + 5); the closing "24:00" at 144 holds no value.
  for (const list of [day.batteryPowerList, day.powerGridList, day.loadPowerList])
    expect(last(list)).toBe(143)
  const month = chart(stationIDs.STATIONID_ONE, 2, '2026-12')
  // Position 21 is the 22nd, today.
  for (const list of [month.purchaseKwhList, month.feedKwhList, month.loadKwhList])
    expect(last(list)).toBe(21)
  expect(chart(stationIDs.STATIONID_SIX, 2, '2026-12')).not.toHaveProperty('loadKwhList')
})

it('the trend speaks the language and ends now', async () => {
  const trend = held(await getUserTrendCurve({ type: 2, dateStr: '2026-12' }, moment))
  const [generation, discharge] = trend.paramListBO.paramListValue
  expect([generation?.i18nName, generation?.paramUnit]).toEqual(['PV-Erzeugung', 'kWh'])
  expect([last(generation?.paramValue), last(discharge?.paramValue)]).toEqual([21, 21])
})
