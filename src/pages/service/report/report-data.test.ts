/*
 * Checks the report's figures, charts and month list together with the real unit converter and
 * locale store. The expected texts therefore depend on the language, which is English unless a
 * test switches it. Translations show up as their keys in the expected units.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it } from 'vitest'
import { useLocaleStore } from '@/core/locale/locale-store'
import { chooseScale, compareSeries, rankingEnd } from './chart-data'
import { addedItems, analysisRows, benefitItems, growthText } from './figures'
import { monthGroups } from './month-groups'

function speak(lang: string): void {
  useLocaleStore().lang = lang
}
// A new store for each test keeps the switch to Chinese below from reaching the tests after it.
beforeEach(() => {
  setActivePinia(createPinia())
  speak('en_US')
})

it('signs growth and keeps its digits', () => {
  const texts = [12.5, '3.10', 0, -4, null, undefined, ''].map(growthText)
  expect(texts).toEqual(['+12.5%', '+3.10%', '0%', '-4%', '--', '--', '--'])
})

describe('figures of a report', () => {
  it('show a dash where nothing was made, earned or added', () => {
    // The two lists make six items: three rows of analysis, then capacity, plants and devices.
    // What the records leave out shows a dash just like the zero.
    const shown = [...analysisRows({ kwh: 0, income: 12_500 }, 'month'), ...addedItems({ plantNum: 1200 })]
    expect(shown.map(({ num, unit }) => [num, unit])).toEqual([
      ['', '--'],
      ['12.50', 'K solvane.app.serve.report.money'],
      ['', '--'],
      ['', '--'],
      ['1', 'K'],
      ['', '--'],
    ])
    // Benefits don't go through the dash, so zero keeps its unit.
    expect(benefitItems({ emissionReductions: 0 })[0]).toMatchObject({ num: 0, unit: 'kg' })
  })

  it('count in Chinese with their measure words', () => {
    speak('zh_CN')
    const units = addedItems({ kwp: 25_000, plantNum: 3, deviceNum: 20_000 }).map(
      ({ num, unit }) => num + unit,
    )
    expect(units).toEqual(['25.00MWp', '3座', '2万台'])
  })

  it('compare a year with the year before only', () => {
    // The first row is the electricity; a month has a line for each of the two comparisons.
    const growth = (period: 'month' | 'year') => analysisRows({ kwhYearOnYearGrowth: 2 }, period)[0]!.growth
    expect([growth('month').length, growth('year').length]).toEqual([2, 1])
  })
})

describe('charts of a report', () => {
  // 1200 has four digits and 35,000 five, so the reference is 10,000 kWh, which reads 10 MWh: the
  // divisor is 1000. Zeros and nulls don't count.
  it.each([
    [[1200, 0, null, 35_000], 'kWh', { divisor: 1000, unit: 'MWh' }],
    [[120, 300], 'kWh', { divisor: 1, unit: 'kWh' }],
    [[0, null], 'kWh', undefined],
  ])('choose for %j a unit between the smallest and the largest value', (values, kind, scale) => {
    expect(chooseScale(values, kind)).toEqual(scale)
  })

  it('draw both periods in one unit, to the end of the longer one', () => {
    // Three points are asked for because the other period is longer than the current one.
    const options = { draw: 'bar', kind: 'rest', title: 'Unit', currency: 'CNY', points: 3 } as const
    const chart = compareSeries(
      { values: [1200, 35_000], name: '2024-02' },
      { values: [500, null, 12_345.678], name: '2024-01' },
      options,
    )!
    expect(chart.categories).toEqual(['1', '2', '3'])
    expect(chart.axes[0]!.name).toBe('Unit：K CNY')
    // The current period sets the divisor of 1000 for both curves: 12,345.678 becomes 12.3457
    // after rounding to four decimals, and null is drawn as 0.
    expect(chart.curves.map(({ values }) => values)).toEqual([
      [1.2, 35],
      [0.5, 0, 12.3457],
    ])
    expect(chart.curves[0]!.read(1.2)).toBe('1.20 K CNY')
    // The other period's 5 doesn't make a chart while the current one is all zero.
    expect(compareSeries({ values: [0] }, { values: [5] }, options)).toBeUndefined()
  })

  it('end the ranking at the next ten', () => {
    // A full ten still moves on, so 40 ends at 50; an empty ranking ends at 10.
    expect([[], [9.9], [37.5], [40], [100]].map((values) => rankingEnd(values))).toEqual([
      10, 10, 40, 50, 110,
    ])
  })
})

it('groups months by year, the newest year first', () => {
  // Within a year the months keep the order of the list.
  const dates = ['2023-12', '2024-01', '2023-03', '2024-xx']
  const groups = monthGroups(dates.map((date) => ({ date })))
  expect(groups.map(({ year, months }) => [year, ...months.map(({ sign }) => sign)])).toEqual([
    ['2024', 'JAN', '2024-xx'],
    ['2023', 'DEC', 'MAR'],
  ])
})
