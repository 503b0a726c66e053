/*
 * Checks two steps of offline grid codes: which listed standards the phone still lacks, and how
 * shipped and stored records merge under the names of one language.
 */
import { expect, test } from 'vitest'
import { mergeGridCodes } from '@/core/grid-code/merge'
import type { GridCodeStandard } from '@/core/grid-code/types'
import type { GridCodeRecord } from '@/core/records/grid-code'
import { offlineCountries } from './offline-standards'

/**
 * Country and model are the same in all records, so a case differs only by standard, product type
 * and version.
 */
const record = (standard: string, productTypeCode: string, version = '001.000.000'): GridCodeRecord => ({
  id: `${standard}-${productTypeCode}`,
  country: '276',
  standard,
  productTypeCode,
  productModelCode: '001.000.000',
  version,
  params: '{}',
  productLanguageCache: [],
})
const listed = (...list: GridCodeRecord[]) => [
  { country: '276', countryName: 'Germany', i18nKey: 'DE', grisStdCodeStandardBOList: list },
]

test('only what is newer than on the phone is there to fetch', () => {
  // A is held for one of its two products, B is held in an older version, C in a newer one, and D
  // not at all.
  const list = listed(
    record('A', '202'),
    record('A', '206'),
    record('B', '202', '002.000.000'),
    record('C', '202'),
    record('D', '202'),
  )
  const held: GridCodeStandard[] = [
    record('A', '202'),
    record('B', '202', '001.000.000'),
    record('C', '202', '003.000.000'),
  ]
  const [country] = offlineCountries(list, held)
  // A mixes 'downloaded' and 'download', which makes 'update' with the one record for '206'
  // missing.
  expect(country!.standards.map(({ name, status, missing }) => [name, status, missing.length])).toEqual([
    ['A', 'update', 1],
    ['B', 'update', 1],
    ['C', 'downloaded', 0],
    ['D', 'download', 1],
  ])
  expect(country!.marked).toBe(true)
  // C, the third, lacks nothing, and the sum over no records is 0.
  expect(country!.standards[2]!.size).toBe(0)
})

test('a download bears the names of the present language', () => {
  const names = (value: string) => [{ lang: 'de_DE', value }]
  const shipped = [
    { countryLanguageCache: names('Deutschland'), grisStdCodeStandardBOList: [record('A', '202')] },
  ]
  // Z isn't among the shipped records, yet must take over the German name of its country.
  const stored = [
    { ...record('A', '202', '002.000.000'), countryName: 'Germany' },
    { ...record('Z', '202'), countryName: 'Germany' },
  ]
  const merged = mergeGridCodes(shipped, stored, 'de_DE')
  expect(merged.map(({ standard, version, countryName }) => [standard, version, countryName])).toEqual([
    ['A', '002.000.000', 'Deutschland'],
    ['Z', '001.000.000', 'Deutschland'],
  ])
})
