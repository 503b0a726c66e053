/*
 * Checks how periodOf and upToNow cut a chart off at the present moment. Each row asks for a
 * period at a given time and expects its distance from now, its number of labels and the last
 * label that still gets a value. The times bear no zone, so they are read as local time and the
 * results don't depend on where the tests run.
 */
import { describe, expect, it } from 'vitest'
import { periodOf, upToNow } from './clock'

const last = (values: unknown[]) => values.findLastIndex((value) => value !== null)
const shown = (type: number, asked: string, now: string, minutes?: number) => {
  const period = periodOf(type, asked, new Date(now), minutes)!
  // Every label gets a value, so only upToNow can bring in a null.
  const ones = period.labels.map(() => 1)
  // With nothing reached, `last` gives -1 and the label is undefined, as the rows for periods yet
  // to come expect.
  return [period.back, period.labels.length, period.labels[last(upToNow(ones, period))]]
}

describe('a chart shows what lies before the present moment', () => {
  it.each([
    // type, asked, now, periods back, labels, last label with a value
    [1, '2026-12-22', '2026-12-22T00:00:00', 0, 145, '00:00'],
    [1, '2026-12-22', '2026-12-22T14:09:59', 0, 145, '14:00'],
    [1, '2026-12-22', '2026-12-22T23:57:00', 0, 145, '23:50'],
    [1, '2026-12-21', '2026-12-22T00:00:00', 1, 145, '24:00'],
    [1, '2026-12-23', '2026-12-22T23:59:59', -1, 145, undefined],
    [2, '2026-12', '2026-12-31T12:00:00', 0, 31, '2026-12-31'],
    [2, '2026-02', '2026-03-01T00:00:00', 1, 28, '2026-02-28'],
    [2, '2024-02', '2024-02-29T12:00:00', 0, 29, '2024-02-29'],
    [2, '2027-01', '2026-12-31T23:59:59', -1, 31, undefined],
    [3, '2026', '2026-12-31T23:59:59', 0, 12, '2026-12'],
    [3, '2026', '2027-01-01T00:00:00', 1, 12, '2026-12'],
    [3, '2026', '2026-03-05T08:00:00', 0, 12, '2026-03'],
    [4, '', '2026-03-05T08:00:00', 0, 5, '2026'],
    [4, '', '2028-01-01T00:00:00', 0, 7, '2028'],
  ])('type %i, %s, at %s', (type, asked, now, ...expected) => {
    expect(shown(type, asked, now)).toEqual(expected)
  })

  it('also on a grid of five minutes', () => {
    // 10:24 is minute 624, slot 124 of five minutes, which is "10:20"; the day has 1440 / 5 + 1 =
    // 289 labels.
    expect(shown(1, '2026-06-01', '2026-06-01T10:24:59', 5)).toEqual([0, 289, '10:20'])
  })

  it('has no period for a date that says nothing', () => {
    expect(periodOf(1, 'soon', new Date())).toBeUndefined()
    // The date can be read here, but type 5 has no unit.
    expect(periodOf(5, '2026', new Date())).toBeUndefined()
  })
})
