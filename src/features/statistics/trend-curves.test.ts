/*
 * Checks that the unit of the axis follows the curves that are shown, and that gaps, zeros,
 * missing names and short day labels come through as expected.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { ChartDateType } from '@/core/enums'
import { trendCurves } from './trend-curves'

beforeEach(() => setActivePinia(createPinia()))

const record = {
  paramListBO: {
    timeList: ['2024-05-01', '2024-05-02'],
    paramListValue: [
      { paramName: 'activePower', i18nName: 'PV generation', paramValue: [52000, null], paramUnit: 'kWh' },
      { paramName: 'charge', paramValue: [12, 0], paramUnit: 'kWh' },
    ],
  },
}

test('the axis suits the shown curve, not its much larger neighbour', () => {
  // Builds the chart twice from one record, with a single curve shown each time: 52000 kWh reads
  // as 52 MWh, while 12 kWh keeps its unit.
  const [large, small] = [0, 1].map((shown) =>
    trendCurves(record, ChartDateType.MONTH, [shown === 0, shown === 1]),
  )
  expect(large!.axes[0]!.name).toBe('MWh')
  expect(large!.curves[0]!.values).toEqual([52, null])
  expect(small!.axes[0]!.name).toBe('kWh')
  expect(small!.curves[1]).toMatchObject({ label: 'charge', kind: 'bar', values: [12, 0] })
  expect(small!.categories.map(small!.shortLabel!)).toEqual(['01', '02'])
})
