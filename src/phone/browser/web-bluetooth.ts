/*
 * Carries out named Bluetooth operations through the browser's Web Bluetooth and tells listeners
 * of found devices, changed values and lost connections. Callers go through invoke, which picks
 * the handler by name. Discovery, listing services and listing characteristics each store the
 * browser's objects in a map, and later operations look them up there by id. The order is
 * therefore fixed: an operation whose object has not been stored yet rejects with "Not found".
 */
import { PhoneError, unsupported } from '../capability'
import type { BleDevice, BleOperation, BleOperations, BleValueChange } from '../ble'
import { createListeners } from './listeners'

/** The part of Web Bluetooth that is used; TypeScript has no types of it. */
interface Characteristic extends EventTarget {
  uuid: string
  value?: DataView
  properties: {
    read: boolean
    write: boolean
    writeWithoutResponse: boolean
    notify: boolean
    indicate: boolean
  }
  readValue(): Promise<DataView>
  writeValueWithResponse(value: Uint8Array): Promise<void>
  writeValueWithoutResponse(value: Uint8Array): Promise<void>
  startNotifications(): Promise<unknown>
  stopNotifications(): Promise<unknown>
}
interface Service {
  uuid: string
  isPrimary: boolean
  getCharacteristics(): Promise<Characteristic[]>
}
interface Device extends EventTarget {
  id: string
  name?: string
  gatt: {
    connected: boolean
    connect(): Promise<unknown>
    disconnect(): void
    getPrimaryServices(): Promise<Service[]>
  }
}
interface Bluetooth {
  getAvailability(): Promise<boolean>
  requestDevice(options: { acceptAllDevices: true; optionalServices: string[] }): Promise<Device>
}

/**
 * Read once at load. Where the browser has no Web Bluetooth this is undefined, and the operations
 * that use it reject.
 */
const bluetooth = (navigator as unknown as { bluetooth: Bluetooth }).bluetooth
const devices = new Map<string, Device>()
/**
 * Keys are the ids joined by commas, such as "x,fff0" here and "x,fff0,fff1" for a characteristic.
 */
const services = new Map<string, Service>()
const characteristics = new Map<string, Characteristic>()
/** Devices that the app itself takes leave of. */
const leaving = new Set<string>()

export const found = createListeners<{ devices: BleDevice[] }>()
export const changed = createListeners<BleValueChange>()
export const disconnected = createListeners<{ deviceId: string }>()

/**
 * Throws instead of giving undefined. The handlers that call it are async, so callers see a
 * rejected promise.
 */
function need<T>(map: Map<string, T>, ...ids: string[]): T {
  const value = map.get(ids.join())
  if (!value) throw new PhoneError('failed', `Not found: ${ids.join(' ')}`)
  return value
}

function leave({ id, gatt }: Device): void {
  // Without a connection no event would follow, and the id left in the set would silence the next
  // real loss.
  if (!gatt.connected) return
  // Must come before disconnect, which may dispatch its event before it returns.
  leaving.add(id)
  gatt.disconnect()
}

type Operations = BleOperations<Uint8Array>
/**
 * Ties each operation name to its own arguments and result, so an operation without a handler does
 * not compile.
 */
type Handlers = {
  [Name in BleOperation]: (args: Operations[Name]['args']) => Promise<Operations[Name]['result']>
}

const operations: Handlers = {
  async openAdapter() {
    if (!(await bluetooth.getAvailability())) throw new PhoneError('failed', 'Bluetooth is off.')
    return {}
  },
  async closeAdapter() {
    // Devices stay in the map, so they can be connected again without a new discovery.
    for (const device of devices.values()) leave(device)
    return {}
  },
  getAdapterState: async () => ({ available: await bluetooth.getAvailability(), discovering: false }),
  /** The browser shows its own list, and the app learns of the one device that the user picks there. */
  async startDiscovery({ services: optionalServices = [] }) {
    // The browser lets a page reach only those services that were named here, so one left out of
    // optionalServices cannot be listed later. It also wants a user gesture, such as a tap, before
    // it shows its list.
    const device = await bluetooth
      .requestDevice({ acceptAllDevices: true, optionalServices })
      .catch((error) => {
        // NotFoundError is what the browser gives when the user closes the list without a choice;
        // other errors count as failed.
        const cancelled = error instanceof DOMException && error.name === 'NotFoundError'
        throw new PhoneError(cancelled ? 'cancelled' : 'failed', String(error))
      })
    // Picking the same device again gives the same object, and a second listener would report one
    // loss twice.
    if (devices.get(device.id) !== device) {
      devices.set(device.id, device)
      device.addEventListener('gattserverdisconnected', () => {
        // delete answers true only when the app itself was leaving. That takes the mark away too,
        // so each leave silences one event.
        if (!leaving.delete(device.id)) disconnected.tell({ deviceId: device.id })
      })
    }
    // Told on each pick, also for a device already known. The browser's list gives no signal
    // strength, so RSSI is 0.
    found.tell({ devices: [{ deviceId: device.id, name: device.name ?? '', RSSI: 0 }] })
    return {}
  },
  stopDiscovery: async () => ({}),
  getConnectedDevices: async () => ({
    devices: [...devices.values()]
      .filter((device) => device.gatt.connected)
      .map(({ id, name = '' }) => ({ deviceId: id, name, RSSI: 0 })),
  }),
  async createConnection({ deviceId }) {
    await need(devices, deviceId).gatt.connect()
    return {}
  },
  async closeConnection({ deviceId }) {
    leave(need(devices, deviceId))
    return {}
  },
  async getServices({ deviceId }) {
    const list = await need(devices, deviceId).gatt.getPrimaryServices()
    // getCharacteristics finds the service only after this has stored it.
    for (const service of list) services.set([deviceId, service.uuid].join(), service)
    return { services: list.map(({ uuid, isPrimary }) => ({ uuid, isPrimary })) }
  },
  async getCharacteristics({ deviceId, serviceId }) {
    const list = await need(services, deviceId, serviceId).getCharacteristics()
    for (const characteristic of list) {
      const { uuid: characteristicId } = characteristic
      const key = [deviceId, serviceId, characteristicId].join()
      // Browsers give the same object again: one listener is enough.
      if (characteristics.get(key) === characteristic) continue
      characteristics.set(key, characteristic)
      characteristic.addEventListener('characteristicvaluechanged', () => {
        const view = characteristic.value
        // A later listing may have put another object under this key; the replaced one then falls
        // silent.
        if (!view || characteristics.get(key) !== characteristic) return
        // The view may show just part of its buffer: offset 1 and length 2 of 9, 1, 2, 9 slice
        // from 1 to 3 and give 1, 2. slice also copies, so listeners hold bytes of their own.
        const value = new Uint8Array(view.buffer.slice(view.byteOffset, view.byteOffset + view.byteLength))
        changed.tell({ deviceId, serviceId, characteristicId, value })
      })
    }
    // write is reported as true for either way of writing; writeValue later picks the one that the
    // characteristic has.
    return {
      characteristics: list.map(
        ({ uuid, properties: { read, write, writeWithoutResponse, notify, indicate } }) => ({
          uuid,
          properties: { read, write: write || writeWithoutResponse, notify, indicate },
        }),
      ),
    }
  },
  async notifyValueChange({ deviceId, serviceId, characteristicId, state }) {
    const characteristic = need(characteristics, deviceId, serviceId, characteristicId)
    await (state ? characteristic.startNotifications() : characteristic.stopNotifications())
    return {}
  },
  async writeValue({ deviceId, serviceId, characteristicId, writeType, value }) {
    const characteristic = need(characteristics, deviceId, serviceId, characteristicId)
    // Falls back to writing without response when the characteristic offers no other way, even if
    // the caller asked for "write".
    const quiet = writeType === 'writeNoResponse' || !characteristic.properties.write
    if (quiet) await characteristic.writeValueWithoutResponse(value)
    else await characteristic.writeValueWithResponse(value)
    return {}
  },
  async readValue({ deviceId, serviceId, characteristicId }) {
    // The value also arrives as a change, which is what callers wait for.
    await need(characteristics, deviceId, serviceId, characteristicId).readValue()
    return {}
  },
  setMtu: () => Promise.reject(unsupported('A browser settles the MTU itself.')),
}

/**
 * The cast is needed because TypeScript does not link the handler looked up by name with the
 * arguments of that same name.
 */
export const invoke = <Name extends BleOperation>(
  name: Name,
  args: Operations[Name]['args'],
): Promise<Operations[Name]['result']> => (operations[name] as Handlers[Name])(args)
