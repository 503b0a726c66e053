import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { CurrentDevice } from '@/on-site/devices'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { createAccessPoint } from '@sim/devices/access-point'
import { createSimModule } from '@sim/devices/module'
import { param, pointTable } from '@sim/devices/small-tables'
import { startSimPhone } from '@sim/phone'
import type { SimHttpServer } from '@sim/phone/world'
import { accessPointLink } from './links'
import { longestSn, packSnRegisters, writeSn } from './serial-number'

const older = { sn: 'OLD1', productTypeCode: '202', productProtocol: '001.000.000' }
const newer = { sn: 'NEW1', productTypeCode: '202', productProtocol: '600.000.000' }
const places = { deviceSn: ['40601'] }
const table = pointTable([param('40601', 'string2', { count: '10' })])
/** What the devices take, but never say so. */
let isAnswerLost = false

beforeEach(async () => {
  vi.useFakeTimers()
  const module = createSimModule({
    module: { type: '707', version: '000.000.001', sn: 'WIFI1' },
    devices: [
      { type: '202', version: older.productProtocol, sn: older.sn, table, places },
      { type: '202', version: newer.productProtocol, sn: newer.sn },
    ],
  })
  const point = createAccessPoint(module)
  const answer: SimHttpServer = (request) => {
    const reply = point.answer(request)
    return isAnswerLost && request.path === '/params/write' ? new Promise(() => {}) : reply
  }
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
  isAnswerLost = false
  vi.useRealTimers()
})

test('a number travels in eleven pieces of three characters', () => {
  const values = packSnRegisters('AB').map(({ value }) => value)
  expect(values).toEqual([0x00424101, 2, 3, 4, 5, 6, 7, 8, 9, 10, 255])
})

async function change(device: CurrentDevice, sn: string, next: string) {
  const outcome = writeSn({ ...device, sn }, next)
  await vi.advanceTimersByTimeAsync(20_000)
  return outcome
}

test.each([
  [older, 20],
  [newer, 32],
])(
  '%o takes a number of up to %i characters, and keeps it when the answer gets lost',
  async (device, most) => {
    expect(longestSn(device)).toBe(most)
    const long = 'X'.repeat(most)
    expect(await change(device, device.sn, long)).toBe('written')
    isAnswerLost = true
    expect(await change(device, long, 'BACK')).toBe('written')
    // Nobody is called so any more.
    expect(await change(device, long, 'NEXT')).toBe('unconfirmed')
    // It may be another device's.
    expect(await change(device, long, 'BACK')).toBe('unconfirmed')
  },
)

test.each([older, newer])('%o leaves a neighbour and the module their numbers', async (device) => {
  const before = (await accessPointLink.topology())!.map(({ sn }) => sn)
  for (const sn of before.filter((own) => own !== device.sn)) {
    expect(await change(device, device.sn, sn)).toBe('taken')
  }
  expect((await accessPointLink.topology())!.map(({ sn }) => sn)).toEqual(before)
})
