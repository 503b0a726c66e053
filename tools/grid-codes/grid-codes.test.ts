/*
 * Checks the generated grid code file against the register tables that the app itself reads. The
 * file is flattened into one list of records at load; the first test looks up each record's
 * addresses in the table of its product and protocol, and the second compares the languages of all
 * names. A change to the standards shows up here only after the file has been generated again.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import type { GridCodeCountry } from '@/core/grid-code/types'
import { versionToNumber } from '@/on-site/codec/version'
import { tableReader } from '@/on-site/tables/load'
import { tableLanguages } from '@/on-site/tables/types'

const readJson = (path: string): unknown =>
  JSON.parse(readFileSync(new URL(`../../src/${path}`, import.meta.url), 'utf8'))
const readTable = tableReader(async (path) => readJson(path))

const countries = readJson('static/grid-code-cache/gridCodeCache.json') as GridCodeCountry[]
const records = countries.flatMap((country) => country.grisStdCodeStandardBOList)
const languagesOf = (names: { lang: string }[]) => names.map(({ lang }) => lang).toSorted()

test('a device takes every value of its grid codes, and tells them apart afterwards', async () => {
  // An empty or cut file would otherwise pass, as the loop would have little or nothing to check.
  expect(records.length).toBeGreaterThan(300)
  const told = new Set<string>()
  for (const { country, standard, productTypeCode, productModelCode, version, params } of records) {
    const what = `${country} ${standard} for ${productTypeCode} ${productModelCode}`
    const table = await readTable('debug-group-config', productTypeCode, productModelCode)
    const [places] = (await readTable('debug-special-param-config', productTypeCode, productModelCode))!
    const values = JSON.parse(params as string) as Record<string, number | string>

    for (const [address, value] of Object.entries(values)) {
      const row = table?.paramList.find(({ modbus_addr }) => modbus_addr === address)
      expect(row, `${what}: ${address}`).toBeDefined()
      // Versions are dotted text such as "001.001.000" and have no scale to check.
      if (row!.param_format === 'ver') continue
      // The device stores whole numbers: with a scale of 10, 23.5 becomes 235, but 23.55 becomes
      // 235.5 and fails. The tolerance allows for rounding, as 0.07 * 100 gives 7.000000000000001.
      const raw = Number(value) * Number(row!.scale)
      expect(Math.abs(raw - Math.round(raw)), `${what}: ${address} is finer than the device`).toBeLessThan(
        1e-6,
      )
    }

    const [versionAddress = '', countryAddress = ''] = places.gridCode ?? []
    expect([values[versionAddress], `${values[countryAddress]}`], what).toEqual([version, country])
    // Country, product, protocol and version number must identify a record. Two records that share
    // them fall together in the set, and its size no longer matches.
    told.add([country, productTypeCode, productModelCode, versionToNumber(version)].join())
  }
  expect(told.size).toBe(records.length)
})

test('countries and products have a name in every language', () => {
  const all = [...tableLanguages].toSorted()
  for (const names of [
    ...countries.map(({ countryLanguageCache }) => countryLanguageCache),
    ...records.map(({ productLanguageCache }) => productLanguageCache),
  ]) {
    expect(languagesOf(names)).toEqual(all)
    expect(names.every(({ value }) => value.trim())).toBe(true)
  }
})
