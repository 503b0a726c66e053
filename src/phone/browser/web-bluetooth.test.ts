/*
 * Runs the Bluetooth operations against a hand-made device whose events are real DOM events. One
 * pass goes from discovery through connecting, listing, writing and reading to closing, since each
 * step needs what the earlier ones stored.
 */
import { expect, test, vi } from 'vitest'

test('Web Bluetooth speaks in bytes, and a read arrives as a value change', async () => {
  const written: number[][] = []
  const characteristic = Object.assign(new EventTarget(), {
    uuid: 'fff1',
    properties: { read: true, write: false, writeWithoutResponse: true, notify: true, indicate: false },
    // The browser shows the value inside a larger buffer.
    value: new DataView(Uint8Array.of(9, 1, 2, 9).buffer, 1, 2),
    writeValueWithoutResponse: async (value: Uint8Array) => void written.push([...value]),
    readValue: async () => void characteristic.dispatchEvent(new Event('characteristicvaluechanged')),
  })
  const service = { uuid: 'fff0', isPrimary: true, getCharacteristics: async () => [characteristic] }
  const gatt = {
    connected: true,
    connect: async () => gatt,
    // Tells of the disconnection before it returns, so the code under test must mark its own leave
    // first.
    disconnect: () => device.dispatchEvent(new Event('gattserverdisconnected')),
    getPrimaryServices: async () => [service],
  }
  const device = Object.assign(new EventTarget(), { id: 'x', name: '2041', gatt })
  const requestDevice = vi.fn(async () => device)
  vi.stubGlobal('navigator', { bluetooth: { requestDevice, getAvailability: async () => true } })
  // Imported only after the stub, because the Bluetooth module reads navigator.bluetooth once,
  // while it loads.
  const { ble } = await import('./ble')

  const found = vi.fn()
  const changed = vi.fn()
  ble.onDeviceFound(found)
  ble.onValueChange(changed)
  const address = { deviceId: 'x', serviceId: 'fff0', characteristicId: 'fff1' }
  const lost = vi.fn()
  ble.onDisconnect(lost)
  await ble.invoke('startDiscovery', { services: ['fff0'] })
  expect(requestDevice).toHaveBeenCalledWith({ acceptAllDevices: true, optionalServices: ['fff0'] })
  expect(found).toHaveBeenCalledWith({ devices: [{ deviceId: 'x', name: '2041', RSSI: 0 }] })
  await ble.invoke('createConnection', address)
  await ble.invoke('getServices', address)
  // Asking twice must not double what arrives.
  await ble.invoke('getCharacteristics', address)
  expect(await ble.invoke('getCharacteristics', address)).toMatchObject({
    characteristics: [{ uuid: 'fff1', properties: { write: true } }],
  })
  // The characteristic has no plain write, so even writeType "write" must end in
  // writeValueWithoutResponse, the only write method here.
  await ble.invoke('writeValue', { ...address, writeType: 'write', value: Uint8Array.of(5) })
  await ble.invoke('readValue', address)
  expect(written).toEqual([[5]])
  // The view starts at byte 1 and is 2 long: of 9, 1, 2, 9 only 1, 2 may arrive.
  expect(changed).toHaveBeenCalledExactlyOnceWith({ ...address, value: Uint8Array.of(1, 2) })
  await expect(
    ble.invoke('writeValue', { ...address, serviceId: 'no', value: new Uint8Array() }),
  ).rejects.toThrow('Not found')

  // The app's own closing stays silent and uses up its mark, so the next disconnection event
  // counts as a loss.
  await ble.invoke('closeConnection', address)
  expect(lost).not.toHaveBeenCalled()
  device.dispatchEvent(new Event('gattserverdisconnected'))
  expect(lost).toHaveBeenCalledWith({ deviceId: 'x' })
})
