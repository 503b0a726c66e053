/*
 * Drives the Bluetooth bridge end to end against a simulated phone, so one set of expectations
 * holds for the plugin of iOS, the manager of HarmonyOS and the plain calls of Android. Each test
 * starts its phone before it touches the bridge, because the bridge picks its way anew at each
 * call. Values go out through a write and come back through a value listener, never as the result
 * of the write. The Pinia store matters only where HarmonyOS closes its adapter.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { PermissionAnswer } from '@/phone'
import { loading, openLoading, showLoading } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone, type SimPeripheral } from '@sim/phone'
import * as bluetooth from './bluetooth'
import { useBluetoothStore } from './bluetooth-store'

const systems = ['android', 'ios', 'harmony'] as const

/** Answers every value with its bytes reversed. */
const echo: SimPeripheral = {
  deviceId: 'AA:01',
  name: '2041',
  services: [
    {
      uuid: 'FFF0',
      characteristics: [
        { uuid: 'FFF1', properties: { read: true, write: true, notify: true, indicate: false } },
      ],
    },
  ],
  // The answer travels as a notification, so a test hears it only through a value listener with
  // notifications enabled. `reverse` turns the array round in place and returns it.
  onWrite: (value, characteristicId, link) => link.notify(characteristicId, value.reverse()),
  onRead: () => Uint8Array.of(7),
}
const address = { deviceId: 'AA:01', serviceId: 'FFF0', characteristicId: 'FFF1' }

// Closing the adapter on HarmonyOS reads the device id from the store. A fresh Pinia keeps an id
// set by one test from reaching the next.
beforeEach(() => setActivePinia(createPinia()))

describe.each(systems)('on %s', (system) => {
  test('a device is found, joined, written to and heard, with bytes on both sides', async () => {
    await startSimPhone({ system, peripherals: [echo] })
    const found = vi.fn()
    const heard = vi.fn()
    const silenced = vi.fn()
    bluetooth.onBleDeviceFound(found)
    bluetooth.onBleValueChange(heard)
    // The trailing call stops this listener at once. On iOS that happens while the plugin is still
    // loading, so only the flag inside `listen` can keep it silent.
    bluetooth.onBleValueChange(silenced)()

    expect(await bluetooth.openBleAdapter()).toBe(true)
    await bluetooth.startBleDiscovery()
    await vi.waitFor(() =>
      expect(found).toHaveBeenCalledWith({ devices: [{ deviceId: 'AA:01', name: '2041', RSSI: -50 }] }),
    )
    await bluetooth.stopBleDiscovery()
    await bluetooth.connectBleDevice('AA:01')
    expect(await bluetooth.getBleServices('AA:01')).toMatchObject({
      services: [{ uuid: 'FFF0', isPrimary: true }],
    })
    expect(await bluetooth.getBleCharacteristics(address)).toMatchObject({
      characteristics: [{ uuid: 'FFF1' }],
    })
    await bluetooth.setBleMtu({ deviceId: 'AA:01', mtu: 200 })
    await bluetooth.enableBleNotify({ ...address, state: true })
    // On iOS these bytes cross as the hex text 0009ff and return as ff0900. The small values
    // matter: without padding, 0, 9, 255 would become 09ff, which reads back as two bytes instead
    // of three.
    await bluetooth.writeBleValue({ ...address, value: Uint8Array.of(0, 9, 255) })
    await vi.waitFor(() =>
      expect(heard).toHaveBeenCalledExactlyOnceWith({ ...address, value: Uint8Array.of(255, 9, 0) }),
    )
    expect(silenced).not.toHaveBeenCalled()

    // HarmonyOS has no adapter to close: the bridge disconnects the device whose id the store
    // holds. With an empty id it would leave the link open, and the write below could still
    // succeed.
    useBluetoothStore().updateDeviceId('AA:01')
    await bluetooth.closeBleAdapter()
    await expect(bluetooth.writeBleValue({ ...address, value: Uint8Array.of(1) })).rejects.toBeTruthy()
  })
})

// HarmonyOS is left out because opening there answers false instead of failing, and its manager is
// not called through `callBleApi`, which closes the overlay.
test.each(['android', 'ios'] as const)(
  'on %s a failure ends the loading overlay of the page that waits',
  async (system) => {
    await startSimPhone({ system, bluetoothOn: false })
    // Two overlays are open at once. The failure may end only the one from `showLoading`, so the
    // text of the other must show afterwards.
    const closeOther = openLoading('of someone else')
    showLoading('')
    await expect(bluetooth.openBleAdapter()).rejects.toMatchObject({ code: 10001 })
    expect(loading.value?.text).toBe('of someone else')
    // The overlays are shared module state, so this one is closed before the next test.
    closeOther()
  },
)

// The first call starts the switching on without waiting for it and answers false. The state
// listener tells when it is done, and only then does a second call answer true.
test('HarmonyOS switches Bluetooth on by itself, and says no until it is on', async () => {
  await startSimPhone({ system: 'harmony', bluetoothOn: false })
  const states = vi.fn()
  bluetooth.onHarmonyBleStateChange(states)
  expect(await bluetooth.openBleAdapter()).toBe(false)
  await vi.waitFor(() => expect(states).toHaveBeenCalledWith(true))
  expect(await bluetooth.openBleAdapter()).toBe(true)
  await bluetooth.closeBleAdapter()
})

describe('readiness', () => {
  const scan = 'android.permission.BLUETOOTH_SCAN'
  // `granted` lists permissions held beforehand, while `permissions` sets the answer to a
  // question. Android depends on that answer alone. The last row is false although the call also
  // starts switching Bluetooth on, since readiness means now.
  test.each([
    ['android', {}, true],
    ['android', { permissions: { [scan]: PermissionAnswer.REFUSED } }, false],
    ['ios', {}, true],
    ['ios', { bluetoothOn: false }, false],
    ['harmony', { granted: ['ohos.permission.ACCESS_BLUETOOTH'] }, true],
    ['harmony', { granted: ['ohos.permission.ACCESS_BLUETOOTH'], bluetoothOn: false }, false],
  ] as const)('%s with %o: %s', async (system, options, ready) => {
    await startSimPhone({ system, ...(options as object) })
    expect(await bluetooth.checkBluetoothReady()).toBe(ready)
  })

  test('HarmonyOS asks for a missing permission, and switches on only what the user allows', async () => {
    // The question to the user waits 300 ms in a timer. The async advance also lets the promises
    // behind it run, so the switch can be checked right after.
    vi.useFakeTimers()
    const permission = 'ohos.permission.ACCESS_BLUETOOTH'
    const { sim } = await startSimPhone({
      system: 'harmony',
      bluetoothOn: false,
      permissions: { [permission]: PermissionAnswer.REFUSED },
    })
    expect(await bluetooth.checkBluetoothReady()).toBe(false)
    await vi.advanceTimersByTimeAsync(300)
    expect(sim.bluetoothOn).toBe(false)
    sim.permissions[permission] = PermissionAnswer.GRANTED
    // Still false, because the permission is not held at the moment of the check. The question
    // that follows is granted and switches Bluetooth on, which makes the third check true.
    expect(await bluetooth.checkBluetoothReady()).toBe(false)
    await vi.advanceTimersByTimeAsync(300)
    expect(sim.bluetoothOn).toBe(true)
    expect(await bluetooth.checkBluetoothReady()).toBe(true)
    vi.useRealTimers()
  })
})

test('a link that the phone loses is told, one that the app closes is not', async () => {
  const phone = await startSimPhone({ system: 'android', peripherals: [echo] })
  const lost = vi.fn()
  phone.ble.onDisconnect(lost)
  await bluetooth.openBleAdapter()
  await bluetooth.connectBleDevice('AA:01')
  await bluetooth.disconnectBleDevice('AA:01')
  expect(lost).not.toHaveBeenCalled()
  await bluetooth.connectBleDevice('AA:01')
  // Switching Bluetooth off cuts the second link from the phone's side. The count of exactly one
  // also shows that the earlier disconnect by the app added nothing late.
  phone.sim.setBluetooth(false)
  expect(lost).toHaveBeenCalledExactlyOnceWith({ deviceId: 'AA:01' })
})
