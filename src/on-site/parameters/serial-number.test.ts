import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { createAccessPoint } from '@sim/devices/access-point'
import { createFaults, type FaultRates } from '@sim/devices/faults'
import { createSimModule } from '@sim/devices/module'
import { param, pointTable } from '@sim/devices/small-tables'
import { startSimPhone } from '@sim/phone'
import { longestSn, packSnRegisters, writeSn } from './serial-number'

const older = { sn: 'OLD1', productTypeCode: '202', productProtocol: '001.000.000' }
const newer = { sn: 'NEW1', productTypeCode: '202', productProtocol: '600.000.000' }
const places = { deviceSn: ['40601'] }
const table = pointTable([param('40601', 'string2', { count: '10' })])
const rates: FaultRates = {}

beforeEach(async () => {
  vi.useFakeTimers()
  const module = createSimModule({
    module: { type: '707', version: '000.000.001', sn: 'WIFI1' },
    devices: [
      { type: '202', version: older.productProtocol, sn: older.sn, table, places },
      { type: '202', version: newer.productProtocol, sn: newer.sn },
    ],
  })
  const { answer } = createAccessPoint(module, { faults: createFaults(rates) })
  await startSimPhone({
    system: 'android',
    networks: [{ SSID: 'WIFI1', internet: false, http: { '192.168.4.1': answer } }],
    joined: 'WIFI1',
  })
  setActivePinia(createPinia())
  useWifiStore().groupJsonData = { 202: { [older.productProtocol]: table } }
  useWifiStore().specia1ParamJsonData = { 202: { [older.productProtocol]: [places] } }
})
afterEach(() => {
  rates.lose = 0
  vi.useRealTimers()
})

test('a number travels in eleven pieces of three characters', () => {
  const values = packSnRegisters('AB').map(({ value }) => value)
  expect(values).toEqual([0x00424101, 2, 3, 4, 5, 6, 7, 8, 9, 10, 255])
})

test.each([
  [older, 20],
  [newer, 32],
])(
  '%o takes a number of up to %i characters, and keeps it when the answer gets lost',
  async (device, most) => {
    expect(longestSn(device)).toBe(most)
    const long = 'X'.repeat(most)
    const change = async (sn: string, next: string) => {
      const outcome = writeSn({ ...device, sn }, next)
      await vi.advanceTimersByTimeAsync(14_000)
      rates.lose = 0
      await vi.advanceTimersByTimeAsync(20_000)
      return outcome
    }
    expect(await change(device.sn, long)).toBe('written')
    rates.lose = 1
    expect(await change(long, 'BACK')).toBe('written')
    // Nobody is called so any more.
    expect(await change(long, 'NEXT')).not.toBe('written')
  },
)
