/*
 * Checks the table files that come with the app against the catalogue, against the form that the
 * pages expect and against each other. Before the tests, every table named in the catalogue is
 * read from disk through the app's own reader, so the expansion of short rows is tested along with
 * the data. The results stand in three maps that all tests share, keyed by type and version, so
 * that tables of different families can be matched by key. Most tests gather the wrong entries in
 * a list and expect it empty, so a failure names them all.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { beforeAll, describe, expect, test } from 'vitest'
import { ParamFormat } from '@/core/enums'
import { decModbusToPowerstage } from '@/on-site/sci/address'
import { tableCatalogue, type TableFamily } from './catalogue'
import { tableReader } from './load'
import {
  tableLanguages,
  type EventRecordTable,
  type LanguageTextMap,
  type PointTable,
  type SpecialParamMap,
} from './types'

/**
 * Paths start at the folder two levels up: "static/debug-event-record/names.json" is looked for in
 * `src/static`.
 */
const fromDisk = async (path: string): Promise<unknown> =>
  JSON.parse(readFileSync(new URL(`../../${path}`, import.meta.url), 'utf8'))
/**
 * One reader for all tables, so the shared names of a family are read once even though its tables
 * are read at the same time.
 */
const read = tableReader(fromDisk)

async function readAll<Family extends TableFamily>(family: Family) {
  const named = Object.entries(tableCatalogue[family]).flatMap(
    ([type, versions]: [string, readonly string[]]) => versions.map((version) => [type, version] as const),
  )
  // Keys look like "202 001.000.000". The pairs come from the catalogue that the reader itself
  // asks, so it never answers with nothing here; a file that is absent rejects and stops the whole
  // set-up.
  return new Map(
    await Promise.all(
      named.map(
        async ([type, version]) => [`${type} ${version}`, (await read(family, type, version))!] as const,
      ),
    ),
  )
}

let points: Map<string, PointTable>
let places: Map<string, [SpecialParamMap]>
let events: Map<string, EventRecordTable>
beforeAll(async () => {
  points = await readAll('debug-group-config')
  places = await readAll('debug-special-param-config')
  events = await readAll('debug-event-record')
})

const english = (names: LanguageTextMap) => names.en_US
/**
 * Addresses and codes are compared as text, so each number may have one spelling only: "0" and
 * "40502" pass, "007", "-1" and an empty text do not.
 */
const isNumber = (text: string) => /^(0|[1-9]\d*)$/.test(text)
/**
 * A name must have exactly the languages of the tables, none of them blank. A brace that is left
 * over shows a placeholder that was not filled: the expander replaces only the first `{n}` of a
 * text.
 */
const badNames = (names: LanguageTextMap) =>
  Object.keys(names).toSorted().join() !== [...tableLanguages].toSorted().join() ||
  Object.values(names).some((name) => !name.trim() || /[{}]|undefined/.test(name))
/**
 * Gives every occurrence after the first: a, b, a yields one a.
 */
const repeated = (values: string[]) => values.filter((value, i) => values.indexOf(value) !== i)

/** Every address in a special map, wherever it stands. */
const addressesIn = (value: unknown): string[] =>
  typeof value === 'string' ? [value] : Object.values(value as object).flatMap(addressesIn)

/**
 * Formats that take two registers at a flat address but a single packed one.
 */
const wide = new Set<string>(['float', 'int32', 'uint32', 'time', 'clock', 'ver'])

test('the files are those of the catalogue', () => {
  for (const [family, types] of Object.entries(tableCatalogue)) {
    const folder = new URL(`../../static/${family}/`, import.meta.url)
    const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    // Tables stand in a folder for each type; a file at the top of the family, such as
    // `names.json`, is no table and has no slash in its path.
    const tables = files.filter((file) => file.includes('/')).toSorted()
    const named = Object.entries(types).flatMap(([type, versions]: [string, readonly string[]]) =>
      versions.map((version) => `${type}/${version}.json`),
    )
    expect(tables).toEqual(named.toSorted())
  }
  // The comparison above would still hold if a table left both the catalogue and the disk. These
  // counts notice that, and have to change whenever a table is added or removed.
  expect([points.size, places.size, events.size]).toEqual([42, 20, 8])
})

describe('every parameter table', () => {
  test('has rows of the exact form', () => {
    // An empty scale is for floats only, and only strings may have a count other than 1. Choices
    // must be there exactly when the format is enum or bit16: `>` binds before `!==`, so the
    // format is compared with whether there are any. An empty limit counts as 0, so two empty ones
    // pass, while a minimum of 10 without a maximum fails.
    const wrong = [...points].flatMap(([table, { paramList }]) => [
      ...repeated(paramList.map((row) => row.modbus_addr)).map((address) => `${table}: ${address} twice`),
      ...paramList
        .filter(
          (row) =>
            Object.values(row).some((value) => value === undefined) ||
            !isNumber(row.modbus_addr) ||
            Number(row.modbus_addr) > 0xffffff ||
            !(Object.values(ParamFormat) as string[]).includes(row.param_format) ||
            (row.param_format.startsWith('string') ? !isNumber(row.count) : row.count !== '1') ||
            !(row.scale === '' ? row.param_format === 'float' : Number(row.scale) > 0) ||
            badNames(row.param_name) ||
            ['enum', 'bit16'].includes(row.param_format) !== row.children.length > 0 ||
            row.children.some((child) => !isNumber(child.enum_bit16) || badNames(child.description)) ||
            Number(row.min_value) > Number(row.max_value),
        )
        .map((row) => `${table}: ${row.modbus_addr} ${english(row.param_name)}`),
    ])
    expect(wrong).toEqual([])
    // Fixes the full set of fields of a row, so one that is added or dropped in the expander must
    // be changed here too.
    expect(Object.keys(points.get('202 001.000.000')!.paramList[0]!).toSorted()).toEqual([
      'children',
      'count',
      'max_value',
      'min_value',
      'modbus_addr',
      'param_format',
      'param_name',
      'param_unit',
      'permission_level',
      'range_formula',
      'scale',
    ])
  })

  test('lists the bits of a field without gaps', () => {
    const fields = [...points.values()].flatMap(({ paramList }) =>
      paramList.filter((row) => row.param_format === 'bit16'),
    )
    // Without this, a set of tables that had lost its bit fields would pass, as the loop would
    // have nothing to check.
    expect(fields.length).toBeGreaterThan(50)
    for (const { children } of fields) {
      // The place in the list must equal the bit number, starting from 0; a register has 16 bits.
      expect(children.map((child) => child.enum_bit16)).toEqual(children.map((_, bit) => String(bit)))
      expect(children.length).toBeLessThanOrEqual(16)
    }
  })

  test('leaves each value its registers', () => {
    const overlaps = [...points].flatMap(([table, { paramList }]) => {
      const rows = paramList.toSorted((a, b) => Number(a.modbus_addr) - Number(b.modbus_addr))
      // Once sorted, a row need only be compared with its neighbour, and the last has none.
      return rows.slice(0, -1).flatMap((row, i) => {
        const address = Number(row.modbus_addr)
        // A packed address holds 32 bits, a flat register 16.
        const flat = address < 0x10000
        // A float at 40000 takes 40000 and 40001, so a row at 40001 overlaps it and one at 40002
        // does not. At a packed address the same float has size 1.
        const size =
          row.param_format === 'double' || (flat && wide.has(row.param_format)) ? 2 : Number(row.count)
        const next = rows[i + 1]!
        return address + size > Number(next.modbus_addr) ? [`${table}: ${address}, ${next.modbus_addr}`] : []
      })
    })
    expect(overlaps).toEqual([])
  })

  test('has a row for every address that a group, a range or a fixed place of the pages names', () => {
    const missing = [...points].flatMap(([table, { paramList, groupList }]) => {
      const rows = new Set(paramList.map((row) => row.modbus_addr))
      // Three places name addresses: the members of groups, `p[...]` inside range formulas, and
      // every text in the special map of the same type and version, if there is one.
      const named = [
        ...groupList.flatMap((group) => group.paramId),
        ...paramList.flatMap((row) =>
          [...row.range_formula.matchAll(/p\[(.*?)\]/gi)].map(([, address]) => address!),
        ),
        ...addressesIn(places.get(table) ?? []),
      ]
      return named.filter((address) => !rows.has(address)).map((address) => `${table}: ${address}`)
    })
    expect(missing).toEqual([])
    // The loop above walks the parameter tables, so a special map without such a table would slip
    // through it.
    expect([...places.keys()].filter((table) => !points.has(table))).toEqual([])
  })

  test('has groups that can be told apart', () => {
    for (const { groupList } of points.values()) {
      expect(repeated(groupList.map((group) => group.groupNum))).toEqual([])
      expect(groupList.filter((group) => badNames(group.groupName) || !group.paramId.length)).toEqual([])
      for (const language of tableLanguages) {
        // The type is part of the text compared, so groups of different types may share a title,
        // but two of one type may not, in any language.
        expect(repeated(groupList.map((group) => `${group.type} ${group.groupName[language]}`))).toEqual([])
      }
    }
  })
})

test('every event table names each code once, and its sources have parameters to read', () => {
  for (const [table, { source, eventRecord }] of events) {
    const sources = source.map(({ sourceValue }) => sourceValue)
    // `eventNames` keeps its names under these three parts, so a repeated code would replace the
    // earlier name.
    expect(repeated(eventRecord.map((event) => `${event.powerStage}-${event.device}-${event.code}`))).toEqual(
      [],
    )
    expect(source.filter(({ sourceName }) => badNames(sourceName))).toEqual([])
    // 4095 is the largest code that fits the 12 bits `eventNames` cuts from a fault code; the bits
    // above are read as the power stage.
    expect(
      eventRecord.filter(
        ({ device, code, eventType, eventName }) =>
          !sources.includes(device) ||
          !isNumber(code) ||
          Number(code) > 4095 ||
          !['0', '1', '2'].includes(eventType) ||
          badNames(eventName),
      ),
    ).toEqual([])
    // Type 710 has records only.
    const rows = points.get(table)?.paramList
    // Without a parameter table the sources are compared with themselves, which passes.
    const devices = rows?.map((row) => String(decModbusToPowerstage(row.modbus_addr).device)) ?? sources
    expect(sources.filter((value) => !devices.includes(value))).toEqual([])
  }
})

test('runs of registers become single rows with whole names', () => {
  const inverter = points.get('202 001.000.000')!
  // The expander pairs addresses and marks by position, so a shift by one would show here as MPPT2
  // or MPPT4.
  const third = inverter.paramList.find((row) => row.modbus_addr === '40502')!
  expect(third).toMatchObject({ param_format: 'uint16', count: '1', scale: '10', param_unit: 'V' })
  expect([third.param_name.en_US, third.param_name.ru_RU, third.param_name.zh_CN]).toEqual([
    'MPPT3 voltage',
    'Напряжение MPPT3',
    'MPPT3电压',
  ])
  const meter = points.get('720 001.000.000')!
  // The order counts as well: rows must come out as the file lists them.
  expect(meter.paramList.map((row) => english(row.param_name)).slice(0, 9)).toEqual([
    'Voltage transformation ratio PT',
    'Current ratio CT',
    'A-phase voltage',
    'B-phase voltage',
    'C-phase voltage',
    'A-B line voltage',
    'C-B line voltage',
    'A-C line voltage',
    'A-phase current',
  ])
  expect(meter.groupList[1]).toMatchObject({ groupNum: '100', type: '2', paramId: ['141', '142'] })
  // The key is put together from type, version, power stage 0, source and code, so this one row
  // shows that each lands in its place.
  const event = events
    .get('202 620.000.000')!
    .eventRecord.find(({ device, code }) => device === '2' && code === '6')!
  expect(event).toMatchObject({
    powerStage: '0',
    key: 'solvane.server.diagnosis.Event_202_620.000.000_0_2_6',
    eventType: '0',
    eventName: { en_US: 'Unit hardware overcurrent' },
  })
})

test('a version without a table finds none, near as another may be', async () => {
  // Type 202 has 600.000.000, but versions must match exactly.
  expect(await read('debug-group-config', '202', '600.000.001')).toBeUndefined()
  // This version of type 302 is listed for the parameter tables, not for the special maps: each
  // family is asked by itself.
  expect(await read('debug-special-param-config', '302', '001.000.001')).toBeUndefined()
  // Here the type itself is not listed, though the version exists for others.
  expect(await read('debug-event-record', '201', '600.000.000')).toBeUndefined()
})
