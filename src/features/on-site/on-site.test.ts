/*
 * Tests the rules behind the on-site pages: listing modules, opening a device, the age of figures,
 * the menu and its refusals, parameter groups, and the way to the phone's network settings. Each
 * test starts with fresh stores and a user of permission level 3. The helpers build devices, rows
 * and groups with defaults that a test overrides where it matters. The tests of refusals,
 * anti-backflow and groups depend on small point tables made by hand.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { LocalDebugMode, ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { navigator, router, routerHooks } from '@/core/navigation/router'
import { useUsersStore } from '@/core/session/users-store'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import type { DeviceFigures } from '@/on-site/parameters/places'
import type { PointTable, PointTableParam, SpecialParamMap } from '@/on-site/tables/types'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { PermissionAnswer } from '@/phone'
import { dialogs } from '@/runtime/overlays'
import { startSimPhone } from '@sim/phone'
import { ageOf } from './figures'
import { candidates, menuEntries, refusal } from './menu'
import { optionsOf, readonlyGroups } from './parameter-groups'
import { chooseNetwork } from './phone-network'
import { openCard } from './routes'
import { signalLevel } from './signal'
import type { OnSiteDevice } from './use-devices'
import { listModules, moduleOfCode } from './use-module-search'

beforeEach(() => {
  setActivePinia(createPinia())
  // Between the levels used below: rows and groups of level 1 are open to this user, those of
  // level 5 are not.
  useUsersStore().userInformation.permissionLevel = 3
})

const found = (name: string, RSSI: number) => ({ deviceId: name, name, RSSI })

test('a module is listed once, by its first strength, and nothing but modules', () => {
  // Headphones have the strongest signal here and still must not appear.
  const first = listModules([], [found('QX_A1', -70), found('Headphones', -30), found('QX_A12', -50)])
  // QX_A1 comes again with -40 but keeps -70, and so its place below QX_A12. The entry without a
  // name must be skipped, not throw.
  const later = listModules(first, [found('QX_A1', -40), { deviceId: 'x', name: undefined!, RSSI: -10 }])
  expect(later.map(({ name, RSSI }) => [name, RSSI])).toEqual([
    ['QX_A12', -50],
    ['QX_A1', -70],
  ])
  // The stronger neighbour's name holds the scanned one.
  expect(moduleOfCode(later, ' A1 ')?.name).toBe('QX_A1')
  // Both names contain "A", so the first in the list, the stronger one, is taken.
  expect(moduleOfCode(later, 'A')?.name).toBe('QX_A12')
  expect(moduleOfCode(later, '')).toBeUndefined()
  // Each limit belongs to the higher level: -81 gives 0, but -80 already gives 1.
  expect([-81, -80, -70, -60].map(signalLevel)).toEqual([0, 1, 2, 3])
})

/**
 * The default version is the one that the tables for `refusal` are stored under.
 */
const device = (productTypeCode: string, productProtocol = '001.000.000'): OnSiteDevice => ({
  sn: `S${productTypeCode}`,
  productTypeCode,
  productProtocol,
  hasDtuDevice: '',
})

test('of two devices tapped quickly the first one opens', async () => {
  routerHooks.load = async () => ({})
  await router.push('LocalDebugDeviceList')
  // Both calls start before either has finished, as with two quick taps.
  await Promise.all(['202', '220'].map((type) => openCard(device(type))))
  // The undefined one is the list itself, which was opened without a serial number.
  expect(navigator.stack.map(({ params }) => params.sn)).toEqual([undefined, 'S202'])
})

test('old figures keep their time, whatever became of newer ones', () => {
  // Months count from 0, so 5 is June. The date is built in local time, so the expected text holds
  // in any time zone.
  const at = new Date(2026, 5, 21, 12).getTime()
  const known = { figures: {} as DeviceFigures, at }
  const time = '2026-06-21 12:00:00'
  const own = device('202')
  expect(ageOf(own)).toBe('--')
  expect(ageOf({ ...own, known })).toBe(time)
  expect(ageOf({ ...own, known, problem: 'No answer' })).toBe(`${time} · No answer`)
  // While newer figures are awaited, the loading text takes the place of the old problem.
  expect(ageOf({ ...own, known, problem: 'No answer', isAwaited: true })).toMatch(/^2026.*loading$/)
})

test('who can be chosen for an entry', () => {
  const all = ['707', '202', '220', '302', '706'].map((type) => device(type))
  const types = (entry: Parameters<typeof candidates>[0], devices = all) =>
    candidates(entry, devices)
      .map(({ productTypeCode }) => productTypeCode)
      .join()
  expect(types('gridCode')).toBe('202,220,302')
  // The logger, 706, displaces the inverters for this entry.
  expect(types('antiReflux')).toBe('706')
  // The slice leaves out the logger, so the choice falls back to 202; 220 and 302, which other
  // entries accept, stay out.
  expect(types('antiReflux', all.slice(0, 4))).toBe('202')

  useLocaleStore().setSeverSite(ServerSite.INTERNATIONAL_STATION)
  // With no devices known, anti-backflow is still offered, which makes all eight.
  expect(menuEntries()).toHaveLength(8)
  useLocalDebugStore().updateLocalDebugMode(LocalDebugMode.CHINA_OR_INTERNATIONAL_BLUETOOTH)
  expect(menuEntries().map(({ name }) => name)).toEqual(['gridCode', 'parameters', 'system', 'address'])
})

/**
 * The same text in both languages, so that no expectation depends on the current one.
 */
const texts = (text: string) => ({ en_US: text, zh_CN: text }) as PointTableParam['param_name']
/**
 * With a scale of 10, a raw 125 is shown as 12.5 A.
 */
const row = (modbus_addr: string, more: Partial<PointTableParam> = {}): PointTableParam => ({
  modbus_addr,
  param_format: 'uint16',
  count: '1',
  scale: '10',
  param_unit: 'A',
  param_name: texts(`P${modbus_addr}`),
  min_value: '',
  max_value: '',
  range_formula: '',
  children: [],
  permission_level: '1',
  ...more,
})
const group = (name: string, type: '1' | '2', paramId: string[], permissionLevel = '1') => ({
  groupName: texts(name),
  permissionLevel,
  groupNum: name,
  type,
  paramId,
})

// The reason is the last part of the translation key; undefined means that the entry may be
// opened.
test.each([
  ['address', device('202'), undefined],
  ['address', device('202', ''), 'noSupportSetAddress'],
  ['address', device('209'), 'noSupportSetAddress'],
  ['sn', device('202'), 'permissionDenied'],
  ['sn', device('202', '600.000.000'), undefined],
  ['sn', device('209'), 'noSupportSetSN'],
  ['gridCode', device('209'), undefined],
] as const)('%s of %o: %s', (entry, own, reason) => {
  const store = useWifiStore()
  const places: SpecialParamMap = { deviceAddress: ['1'], deviceSn: ['2'] }
  // Row 2 holds the serial number and needs level 5, hence `permissionDenied` for a user of level
  // 3.
  const table: PointTable = { paramList: [row('1'), row('2', { permission_level: '5' })], groupList: [] }
  // Only 202 in version 001.000.000 has a table. In version 600.000.000 the serial number can be
  // set even so, because it is taken in pieces and needs no address from the table.
  store.groupJsonData = { 202: { '001.000.000': table } }
  store.specia1ParamJsonData = { 202: { '001.000.000': [places] } }
  expect(refusal(entry, own)?.split('.').at(-1)).toBe(reason)
})

test('anti-backflow is not offered where no device has its registers', () => {
  // Only version 600.000.000 has the group 109 that anti-backflow needs.
  useWifiStore().groupJsonData = {
    202: {
      '600.000.000': { paramList: [row('1')], groupList: [group('109', '2', ['1'])] },
      '620.000.000': { paramList: [row('1')], groupList: [] },
    },
  }
  const offers = (...versions: string[]) =>
    menuEntries(versions.map((version) => device('202', version))).some(({ name }) => name === 'antiReflux')
  // One capable device is enough to offer the entry, and so is an empty list, where nothing is
  // known yet.
  expect([offers('620.000.000'), offers('620.000.000', '600.000.000'), offers()]).toEqual([false, true, true])
})

test('groups hold what the user may read, with the options that hold', () => {
  const children = ['0', '1', '3'].map((enum_bit16) => ({
    enum_bit16,
    description: texts(`is ${enum_bit16}`),
  }))
  const bits = row('3', { param_format: 'bit16', children, param_unit: '' })
  const choice = row('4', { param_format: 'enum', children, param_unit: '' })
  const table: PointTable = {
    paramList: [row('1'), row('2', { permission_level: '5' }), bits, choice],
    groupList: [
      group('Now', '1', ['4', '3', '1', '2']),
      group('Secret', '1', ['2']),
      group('Boss', '1', ['1'], '5'),
      group('Set', '2', ['1']),
    ],
  }
  // 0b1001 has bits 0 and 3 set. The 7 is deliberately none of the options 0, 1 and 3.
  const values = { 1: 125, 3: 0b1001, 4: 7 }
  const [now, ...others] = readonlyGroups(table, values)
  // Secret falls away because its only row is of level 5, Boss because the group itself is, and
  // Set because it is of type 2.
  expect(others).toEqual([])
  // The rows follow the table's order, 1, 3, 4, not the 4, 3, 1 of the group; row 2 is left out
  // for its level.
  expect(now!.rows.map(({ value, hasOptions }) => [value, hasOptions])).toEqual([
    ['12.5 A', false],
    ['0000000000001001', true],
    ['--', true],
  ])
  const chosen = (param: PointTableParam, held: object) =>
    optionsOf(param, held as typeof values).flatMap(({ text, chosen }) => (chosen ? [text] : []))
  expect(chosen(bits, values)).toEqual(['0 - is 0', '3 - is 3'])
  // A held value that matches no option marks none as chosen.
  expect(chosen(choice, values)).toEqual([])
  expect(chosen(choice, { 4: 1 })).toEqual(['1 - is 1'])
  // Nothing told is not the option 0.
  expect(chosen(choice, {})).toEqual([])
})

test('who may not know where the phone is, and so no network, is led to where that is allowed', async () => {
  const { sim } = await startSimPhone({ system: 'android' })
  const location = 'android.permission.ACCESS_FINE_LOCATION'
  sim.permissions[location] = PermissionAnswer.REFUSED_FOR_GOOD
  // Not awaited yet: the call can't finish before the dialog is answered below.
  const choosing = chooseNetwork()
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  const [dialog] = dialogs
  if (dialog?.kind === 'modal') dialog.settle(true)
  await choosing
  // `splice(0)` also empties the log, so the last check sees only what the second call did.
  expect(sim.log.splice(0)).toEqual([expect.stringContaining('APPLICATION_DETAILS_SETTINGS')])

  sim.permissions[location] = PermissionAnswer.GRANTED
  await chooseNetwork()
  expect(sim.log).toEqual(['settings android.settings.WIFI_SETTINGS'])
})
