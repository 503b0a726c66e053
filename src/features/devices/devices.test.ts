import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { rightsOf } from '@/app/navigation/rights'
import { RenderType, ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import type { DeviceDetailRecord } from '@/core/records/device'
import type { RouteName } from '@/core/routes'
import type { ParamEntry } from '@/core/records/parameter'
import { deviceMenu } from './actions'
import { batteryPictures } from './battery-state'
import { batteryValues } from './battery-values'
import { counterOf } from './counter'
import { devicePage } from './device-page'
import { cloudEnergyFlow } from './energy-flow'
import { markRealTimeParameterBlocks, type RealTimeParameterRow } from '@/features/device-kit/phase-rows'
import { remoteEntries } from './remote-entries'
import { reportAt, splitReportTime } from './report-times'
import { signalImage } from '@/features/device-kit/signal-image'
import { parameterOptions } from './value-options'

beforeEach(() => setActivePinia(createPinia()))
const onSite = (site: ServerSite) => (useLocaleStore().serverSite = site)

it.each([
  ['206', 'InverterDetail'],
  [220, 'HybridInverterDetail'],
  ['302', 'PCSInverterDetail'],
  ['708', 'CommunicationModuleDetail'],
  ['721', 'PackagedSubstationDetail'],
  ['888', undefined],
  [null, undefined],
])('a device of type %s opens %s', (type, page) => {
  expect(devicePage(type, false)).toBe(page)
  expect(devicePage(type, true)).toBe('Intl_DeviceDetail')
})

describe('the menu of a device', () => {
  const device = (fields: Partial<DeviceDetailRecord>) => fields as DeviceDetailRecord

  it.each([
    ['705', 'parameters upgrade replace unbind delete', 'unbind network replace delete'],
    ['707', 'parameters upgrade replace unbind network delete', 'unbind network replace delete'],
    ['730', 'parameters unbind', 'unbind replace delete'],
    // A charger that has yet to be activated.
    [null, 'parameters unbind', 'unbind replace delete'],
    ['999', '', ''],
  ])('of type %s', (productTypeCode, china, international) => {
    const menu = () => deviceMenu(device({ productTypeCode })).join(' ')
    onSite(ServerSite.CHINA_STATION)
    expect(menu()).toBe(china)
    onSite(ServerSite.INTERNATIONAL_STATION)
    expect(menu()).toBe(international)
  })

  it.each([ServerSite.CHINA_STATION, ServerSite.INTERNATIONAL_STATION])(
    'asks for the same right as the address of the page that it opens, on site %s',
    (site) => {
      onSite(site)
      const { network: _, ...entries } = remoteEntries
      const rights = Object.values(entries).map(({ open, permission }) => {
        let page!: RouteName
        open(async (name) => ((page = name), 'done'), device({ sn: 'S1' }))
        return [permission, rightsOf.get(page)?.join()]
      })
      expect(rights.filter(([ofEntry, ofPage]) => ofEntry !== ofPage)).toEqual([])
    },
  )

  it('refuses settings of an offline device, and firmware for another maker', () => {
    const offline = device({ deviceStatus: 1000, productTypeCode: '202', dataSourceCode: '1000' })
    expect(remoteEntries.parameters.refusal?.(offline)).toMatch(/offline/)
    expect(remoteEntries.upgrade.refusal?.(offline)).toMatch(/cannotUpgrade/)
    expect(remoteEntries.parameters.refusal?.({ ...offline, productTypeCode: '730' })).toBeUndefined()
    expect(remoteEntries.upgrade.refusal?.({ ...offline, dataSourceCode: '100' })).toBeUndefined()
  })
})

describe('the three-phase table', () => {
  const rows = (...lengths: number[]): RealTimeParameterRow[] =>
    lengths.map((length, index) => ({ key: `${index}`, valList: Array<number>(length).fill(1) }))

  it('parts rows of three values from single ones and numbers those behind', () => {
    const list = rows(3, 3, 1, 1, 3)
    markRealTimeParameterBlocks(list)
    expect(list.map(({ id }) => id)).toEqual([undefined, undefined, 0, 1, 0])
    expect(list.map(({ isSplitIndex }) => Boolean(isSplitIndex))).toEqual([false, false, true, false, true])
    expect(list.map(({ multiparameter }) => Boolean(multiparameter))).toEqual([
      false,
      true,
      false,
      true,
      false,
    ])
  })

  it('leaves rows of one kind alone', () => {
    const list = rows(1, 1)
    markRealTimeParameterBlocks(list)
    expect(list).toEqual(rows(1, 1))
  })
})

it.each([
  ['807.5', 'en_US', '000807.50 kWh'],
  ['3876543.21', 'en_US', '003876.54 MWh'],
  ['3876543.21', 'zh_CN', '000387.65 万度'],
  ['--', 'en_US', '000000.00 kWh'],
])('a register of %s in %s reads %s', (kwh, lang, shown) => {
  useLocaleStore().lang = lang
  const { integer, decimal, unit } = counterOf(kwh)
  expect(`${integer}.${decimal} ${unit}`).toBe(shown)
})

it('shows what held at a moment, also one that the phone skips, and the first report before there was any', () => {
  vi.stubEnv('TZ', 'Europe/Berlin')
  const night = ['2026-03-29 03:10:00', '2026-03-29 02:25:00']
  expect(reportAt(night, '2026-03-29 02:30:00')).toBe(1)
  const times = ['2026-05-04 10:05:00', '2026-05-04 10:00:00', '2026-05-04 09:55:00']
  expect(
    ['2026-05-04 12:00:00', '2026-05-04 10:04:59', '2026-05-04 00:02:00'].map((at) => reportAt(times, at)),
  ).toEqual([0, 1, 2])
  expect(splitReportTime('2024-05-20 10:20:00 UTC +08:00')).toEqual({ day: '2024-05-20', zone: 'UTC +08:00' })
})

it('ticks the options that a value stands for', () => {
  const options = ['0', '1', '2', '3'].map((dictLabel) => ({ id: dictLabel, dictLabel, value: 'x' }))
  const ticked = (entry: Partial<ParamEntry>) =>
    parameterOptions(entry as ParamEntry, options).flatMap(({ chosen }, index) => (chosen ? [index] : []))
  expect(ticked({ renderType: RenderType.CHECKBOX, paramValue: '10101' })).toEqual([0, 2])
  expect(ticked({ renderType: RenderType.RADIO, paramValue: 'x', label: '3' })).toEqual([3])
})

it('draws a battery by its state and charge', () => {
  const level = (charge?: number | string) =>
    batteryPictures('halt', charge)[0]?.match(/battery-(.+)\.svg/)?.[1]
  expect([0, 1, 45, 100, 120, '--'].map(level)).toEqual([
    'empty',
    'halt-20',
    'halt-60',
    'halt-full',
    'halt-full',
    'empty',
  ])
  expect(batteryPictures('charging')).toHaveLength(5)
  expect(batteryPictures(undefined, 50)).toEqual([])
})

it.each([
  ['0', '4.25', '4.25'],
  ['3.10', '0', '3.10'],
  ['0', '0', '0'],
])('a battery that charges with %s and serves with %s kW works with %s', (charging, serving, shown) => {
  const row = (paramKey: string, paramValue: string) =>
    ({ paramKey, paramValue, paramName: '', paramUnit: 'kW' }) as const
  const list = [row('battDischargePower', serving), row('battChargingPower', charging)]
  expect(batteryValues(list, 'hybrid').power?.paramValue).toBe(shown)
})

it('keeps an unknown power apart from none, and an unknown direction idle', () => {
  const flow = cloudEnergyFlow(
    { pvFlow: 1, acActivePower: '0.00', gridFlow: 2, battPower: '--', soc: '61.0' },
    true,
  )
  expect(flow).toMatchObject({
    pv: { flow: 1, power: 0 },
    grid: { flow: 0, power: undefined },
    battery: { flow: 0, power: undefined, stateOfCharge: 61 },
  })
  expect(cloudEnergyFlow({}, true).battery).toMatchObject({ stateOfCharge: undefined })
})

it.each([
  [undefined, '705', 'gprs-0'],
  ['--', '708', 'gprs-0'],
  [10, '705', 'gprs-25'],
  ['35', '705', 'gprs-50'],
  [71, '707', 'wifi-100'],
  [71, '707', 'wifi-50', 'site'],
  [86, '707', 'wifi-100', 'site'],
] as const)('signal of %s per cent of a %s: %s', (percent, type, picture, told?: 'site') => {
  expect(signalImage(percent, type, told)).toContain(`/${picture}.svg`)
})
