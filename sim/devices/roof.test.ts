/*
 * Reads the devices behind one simulated module through the app's own tables and services, first
 * over the access point and then over Bluetooth. The values of the first link are written out, and
 * the second must give the same. The devices ask `now` for the time, so changing `hour` turns noon
 * into night without building them again.
 */
import { readFileSync } from 'node:fs'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { LocalDebugMode } from '@/core/enums'
import { connectBleDevice, openBleAdapter } from '@/core/phone-bridge/bluetooth'
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import { localTopologyApi } from '@/on-site/access-point/api'
import { BluetoothTransport } from '@/on-site/ble/bluetooth-transport'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { startSimPhone } from '@sim/phone'
import { simRoof } from './roof'

// Only these two are faked, so reading files and everything else that is asynchronous goes on in
// real time.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(async () => {
  await BluetoothTransport.closeConnection()
  vi.useRealTimers()
})

test('every device behind a module shows the same noon over both links, and rests at night', async () => {
  let hour = 12
  const { networks, peripherals } = await simRoof({ now: () => new Date(2026, 5, 21, hour) })
  const { sim } = await startSimPhone({ system: 'android', networks, peripherals })
  setActivePinia(createPinia())
  const wifi = useWifiStore()
  // The app fetches its tables by path; here they come from the source folder.
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    async (path) => new Response(readFileSync(new URL(`../../src${path}`, import.meta.url))),
  )
  await wifi.loadJsonFile()

  sim.join('WIFI00000000000001')
  expect(await wifi.getDeviceWiFi()).toBe(true)
  const devices = (await localTopologyApi()).records!
  expect(devices.map((device) => device.device_type)).toEqual([707, 202, 202, 220, 209, 706])

  const service = useLocalDebugParams()
  const readCards = async () => {
    const cards = []
    for (const { SN, device_type: type, protocol_ver: version } of devices) {
      const addresses = service.getSpecialModbusList(type, version, ['deviceList', 'deviceStatus'])
      // Not awaited at once: the reading needs timers, which fire only when the clock is moved
      // below.
      const reading = service.getParamsObjByModbus(SN, type, version, addresses)
      await vi.advanceTimersByTimeAsync(2000)
      const values = await reading
      cards.push(addresses.map((address) => values[address]))
    }
    return cards
  }
  const overAccessPoint = await readCards()
  expect(overAccessPoint).toEqual([
    [86],
    [190.99, 50, 50, '100-运行'],
    [114.59, 30, 30, '100-运行'],
    [38.2, 10, 10, '100-运行'],
    [100, 152.8, 114.6, 100, 152_788.7, 114_591.6, '100-运行'],
    [3, 0, 3],
  ])

  useLocalDebugStore().updateLocalDebugMode(LocalDebugMode.CHINA_OR_INTERNATIONAL_BLUETOOTH)
  await openBleAdapter()
  // The first peripheral belongs to the module whose network the phone joined above, so both links
  // lead to the same devices.
  await connectBleDevice(peripherals[0]!.deviceId)
  useBluetoothStore().updateDeviceId(peripherals[0]!.deviceId)
  expect(await readCards()).toEqual(overAccessPoint)

  hour = 22
  // Entries 1 to 3 are the two devices of type 202 and the one of type 220.
  expect((await readCards()).slice(1, 4)).toEqual([
    [381.97, 0, 50, '200-待机'],
    [229.18, 0, 30, '200-待机'],
    [76.39, 0, 10, '200-待机'],
  ])
})
