/*
 * Runs raw register values through the real tables on disk and checks what the on-site pages would
 * show. Each test loads the tables of one or more device types and versions, then passes them with
 * a small map of values to the functions of `places`. Addresses left out of the map stand for what
 * the device did not tell.
 */
import { readFileSync } from 'node:fs'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { useLocaleStore } from '@/core/locale/locale-store'
import { tableReader } from '@/on-site/tables/load'
import type { DeviceTables } from '@/on-site/tables/types'
import {
  acRows,
  dcRows,
  deviceFigures,
  deviceState,
  energyFlow,
  networkRows,
  periodEnergy,
  phaseTable,
  rowsOfPlaces,
} from './places'

/**
 * Table paths are resolved two folders up from here, against `src`.
 */
const readTable = tableReader(async (path) =>
  JSON.parse(readFileSync(new URL(`../../${path}`, import.meta.url), 'utf8')),
)

async function tablesOf(type: string, version: string): Promise<DeviceTables> {
  const map = await readTable('debug-special-param-config', type, version)
  return { type, table: await readTable('debug-group-config', type, version), places: map?.[0] }
}

// The functions read the language from a store, so a Pinia must be active; a new one for each test
// also keeps the Polish set below out of the others.
beforeEach(() => setActivePinia(createPinia()))

test('a string inverter of three phases', async () => {
  const tables = await tablesOf('202', '001.000.000')
  const values = {
    ...{ 40548: 12_345, 40539: 2500, 40646: 500, 40550: 99_900, 40547: 100, 40541: 2600 },
    ...{ 40500: 6000, 40524: 600, 40501: 0, 40525: 0, 40503: 5000 },
    ...{ 40532: 4000, 40535: 361, 40538: 5001 },
  }
  expect(rowsOfPlaces(tables, ['deviceList', 'deviceStatus']).map((row) => row.modbus_addr)).toEqual([
    '40548',
    '40539',
    '40646',
    '40547',
  ])
  // Full hours are 123.45 kWh / 50 kW = 2.469, rounded to 2.47; the power ratio is 25 / 50.
  expect(deviceFigures(tables, values)).toEqual({
    electricToday: 123.45,
    realTimePower: 25,
    ratedPower: 50,
    cumPowerGen: 999,
    fullHour: 2.47,
    powerRatio: 0.5,
  })
  expect(deviceState(tables, values)).toBe(100)
  // No current is given, so it is worked out: 6 kW * 1000 / 600 V = 10 A. An input at 0 V gives 0,
  // and one without power has no current. `toEqual` passes over keys that are undefined.
  expect(dcRows(tables, values)).toEqual([
    { mpptName: 'MPPT1', voltage: 600, current: 10, power: 6 },
    { mpptName: 'MPPT2', voltage: 0, current: 0, power: 0 },
    { mpptName: 'MPPT3' },
    { mpptName: 'MPPT4', voltage: 500 },
  ])
  // Raw 4000 is 400 V between two phases, and 400 / 1.73205 = 230.94 V for the phase.
  expect(acRows(tables, values)).toMatchObject([
    { voltage: 230.94, current: 36.1, frequency: 50.01 },
    { frequency: 50.01 },
    { frequency: 50.01 },
  ])
  expect(energyFlow(tables, values)).toEqual({ pv: { power: 26, flow: 1 }, grid: { power: 25, flow: 1 } })
})

test('one phase has no other to be measured against', async () => {
  const tables = await tablesOf('202', '002.000.000')
  expect(acRows(tables, { 40532: 2300 })).toMatchObject([{ voltage: 230 }])
})

test('a hybrid inverter that charges its battery from the grid', async () => {
  const tables = await tablesOf('220', '001.000.000')
  const values = { 32229: 0, 32011: 65_236, 32130: -150, 32102: 120, 32125: 33, 32131: 2 }
  // Raw 65236 is a negative 16-bit number, 65236 - 65536 = -300, so 3 kW flow from the grid; state
  // 2 makes the battery's flow -1.
  expect(energyFlow(tables, values)).toEqual({
    pv: { power: 0, flow: 0 },
    grid: { power: 3, flow: -1 },
    battery: { power: 1.5, flow: -1, stateOfCharge: 33 },
    backup: { power: 1.2, flow: 1 },
  })
})

test('a converter, with and without its single values', async () => {
  const tables = await tablesOf('209', '001.000.000')
  const values = { 32066: 65_486, 32071: 4000, 32072: 4010, 32101: 123, 32103: 0 }
  expect(deviceFigures(tables, values)).toEqual({ realTimePower: -5 })
  // Voltage and current are the phase rows, the last of them marked; the four single values
  // follow, with the first marked as the split.
  expect(phaseTable(tables, values)).toMatchObject([
    { key: expect.stringContaining('(V)'), valList: [400, 401, '--'] },
    { valList: ['--', '--', '--'], multiparameter: true },
    { valList: [-5], id: 0, isSplitIndex: true },
    { valList: ['--'], id: 1 },
    { valList: ['--'], id: 2 },
    { valList: ['--'], id: 3 },
  ])
  // A raw 0 stays 0 and is not taken for a missing value.
  expect(periodEnergy(tables, values, 2)).toEqual({ charged: 12.3, discharged: 0 })
  expect(phaseTable(await tablesOf('302', '001.000.000'), {})).toHaveLength(3)
})

test('a language that the tables lack is shown in English', async () => {
  useLocaleStore().lang = 'pl_PL'
  const [signal] = networkRows(await tablesOf('707', '000.000.001'), {})
  expect(signal!.name).toBe('Signal strength')
})

test('a module, and a device whose version the app does not know', async () => {
  const module = await tablesOf('707', '000.000.001')
  expect(deviceFigures(module, { 2010: 80 })).toEqual({ signalStrength: 80 })
  // The type alone decides here, so no values are needed.
  expect(deviceState(module, {})).toBe(1)
  expect(networkRows(module, { 2010: 80 })).toMatchObject([
    { value: '80 %' },
    ...Array(7).fill({ value: '--' }),
  ])

  const unknown = { type: '202' }
  expect(rowsOfPlaces(unknown, ['deviceList', 'dcInfo'])).toEqual([])
  // The inverter branch still returns its keys, so the test looks for values that are not
  // undefined.
  expect(Object.values(deviceFigures(unknown, {})).filter((value) => value !== undefined)).toEqual([])
  expect([dcRows(unknown, {}), acRows(unknown, {}), phaseTable(unknown, {})]).toEqual([[], [], []])
  expect(energyFlow(unknown, {})).toEqual({ pv: { flow: 0 }, grid: { flow: 0 } })
})
