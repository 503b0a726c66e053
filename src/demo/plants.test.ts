/*
 * Tests the plant handlers at their edges: a day in the future, a forecast over a leap day, the
 * state filter of the list and an unknown plant id.
 */
import { expect, it } from 'vitest'
import {
  getAppPlantMatrix,
  getEnergyFlowChart,
  getPlantById,
  getPlantDataById,
  getPlantPowerPercentage,
  getPlantWeatherMoreV1,
} from './plants'
import { at, held } from './testing'
import { stationIDs } from './world'

it('splits nothing of a day that is yet to come', () => {
  const query = { plantId: stationIDs.STATIONID_ONE, type: 1, dateStr: '2026-12-23' }
  // With no generation and no load, the percentages must come out as 0 and not as NaN from
  // dividing by zero.
  const split = held(getPlantPowerPercentage(query, at('2026-12-22T12:00:00')))
  expect(split).toMatchObject({ powerGeneration: 0, toGridPct: 0, toLoadPct: 0, fromPvPct: 0 })
})

it('forecasts from today on, across a leap day, in the words of the language', async () => {
  const days = await getPlantWeatherMoreV1({}, at('2028-02-28T23:59:00', 'de_DE'))
  expect(days.slice(0, 3).map(({ date }) => date)).toEqual(['2028-02-28', '2028-02-29', '2028-03-01'])
  for (const { describe, tempMax, tempMin } of days) {
    // A sky without a German label would come back as an empty string and fail here.
    expect(['bedeckt', 'stark bewölkt', 'aufgelockert bewölkt', 'leicht bewölkt']).toContain(describe)
    expect(Number(tempMin)).toBeLessThan(Number(tempMax))
  }
})

// An empty or absent state means no filter, while 0 is a real state that no plant has. A plain
// truthiness test in the handler would confuse the two.
it.each([
  ['', 6],
  [undefined, 6],
  [100, 6],
  [400, 0],
  [600, 0],
  [0, 0],
] as const)('the tab of state %s shows %i plants', async (plantStatus, count) => {
  const page = { pageNo: 1, pageSize: 10, plantStatus }
  const { total, records } = await getAppPlantMatrix(page, at('2026-12-22T12:00:00'))
  expect([total, records.length]).toEqual([count, count])
})

it('has no answer for a plant of another world', async () => {
  const moment = at('2026-12-22T12:00:00')
  // The case needs an id that doesn't survive the trip through Number, as happens to integers too
  // long for it to hold exactly.
  const body = { plantId: String(Number(stationIDs.STATIONID_ONE)) }
  for (const answer of [getPlantById, getPlantDataById, getEnergyFlowChart, getPlantPowerPercentage])
    expect(await answer(body, moment)).toMatchObject({ success: false })
})
