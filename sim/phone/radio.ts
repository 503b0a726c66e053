/*
 * Plays the Bluetooth adapter and the devices around it. `invoke` is the way in: it checks that
 * the adapter is open and passes the operation to its handler, which works on one shared map of
 * connections. Found devices, values and lost links don't come as results but through the three
 * listener lists. The order is that of a real phone: open the adapter, connect, then ask for
 * services, listen, read or write.
 */
import {
  PermissionAnswer,
  PhoneError,
  type BleDevice,
  type BleOperation,
  type BleOperations,
  type BleValueChange,
} from '@/phone'
import { createListeners } from '@/phone/browser/listeners'
import type { SimBleLink, SimPeripheral, SimWorld } from './world'

type Operations = BleOperations<Uint8Array>
/**
 * Ties each operation to its own arguments and result, so an operation added to the type without a
 * handler here doesn't compile.
 */
type Handlers = {
  [Name in BleOperation]: (
    args: Operations[Name]['args'],
  ) => Operations[Name]['result'] | Promise<Operations[Name]['result']>
}

/**
 * One exists for each connected device, from `connect` to `disconnect`. Subscriptions and MTU live
 * in it and are gone with the link.
 */
interface Connection {
  peripheral: SimPeripheral
  link: SimBleLink
  listening: Set<string>
  mtu: number
}

/** Android knows it from version 12 on; iOS switches the adapter off for an app that may not use it. */
const scanPermission: Partial<Record<SimWorld['system'], string>> = {
  android: 'android.permission.BLUETOOTH_SCAN',
  harmony: 'ohos.permission.ACCESS_BLUETOOTH',
}
function maySearch({ system, info, permissions }: SimWorld): boolean {
  const answer = permissions[scanPermission[system] ?? ''] ?? PermissionAnswer.GRANTED
  // Version "11" needs no permission, "12.1" is read as 12 and does. A missing version gives NaN,
  // which is not below 12, so the permission counts then too. A permission that isn't named counts
  // as granted.
  const isOld = system === 'android' && Number.parseInt(info.osVersion ?? '') < 12
  return isOld || answer === PermissionAnswer.GRANTED
}

/** The phone's Bluetooth hardware, under whichever face its system gives it. */
export function createRadio(world: SimWorld) {
  const found = createListeners<{ devices: BleDevice[] }>()
  const changed = createListeners<BleValueChange>()
  const disconnected = createListeners<{ deviceId: string }>()
  const connections = new Map<string, Connection>()
  let open = false
  let discovering = false

  // Asks each device anew, so one that went away since the last call is neither found nor
  // connected to.
  const present = () => world.peripherals.filter(({ isOff }) => !isOff?.())
  const describe = ({ deviceId, name, RSSI = -50 }: SimPeripheral): BleDevice => ({ deviceId, name, RSSI })
  const fail = (code: number, message: string) => new PhoneError('failed', message, code)

  // Handlers call this also just for its check: without a link it throws 10006.
  function connection(deviceId: string): Connection {
    const found = connections.get(deviceId)
    if (!found) throw fail(10006, 'no connection')
    return found
  }

  // Checks from the outside in, so the code tells what is missing: 10006 the link, 10004 the
  // service, 10005 the characteristic.
  function characteristic(at: { deviceId: string; serviceId: string; characteristicId: string }) {
    const service = connection(at.deviceId).peripheral.services.find(({ uuid }) => uuid === at.serviceId)
    if (!service) throw fail(10004, 'no service')
    const own = service.characteristics.find(({ uuid }) => uuid === at.characteristicId)
    if (!own) throw fail(10005, 'no characteristic')
    return own
  }

  // Ends a link and tells the device. The app hears of it only when the loss wasn't its own doing,
  // that is with `byDevice`.
  function disconnect(deviceId: string, byDevice = false): void {
    const gone = connections.get(deviceId)
    // The entry goes before the device is told, so a device that calls `drop` from `onDisconnect`
    // ends here instead of looping.
    if (!connections.delete(deviceId)) return
    gone?.peripheral.onDisconnect?.()
    if (byDevice) disconnected.tell({ deviceId })
  }

  function tellValue(deviceId: string, characteristicId: string, value: Uint8Array): void {
    // The event has to name a service but the caller knows only the characteristic, so the first
    // service that has it is taken. Without a link nothing is found and the value is dropped.
    const service = connections
      .get(deviceId)
      ?.peripheral.services.find(({ characteristics }) =>
        characteristics.some(({ uuid }) => uuid === characteristicId),
      )
    if (service) changed.tell({ deviceId, serviceId: service.uuid, characteristicId, value: value.slice() })
  }

  function connect(peripheral: SimPeripheral): void {
    const { deviceId } = peripheral
    // A second connect keeps the existing link with its subscriptions, and the device isn't told
    // again.
    if (connections.has(deviceId)) return
    const own: Connection = {
      peripheral,
      listening: new Set(),
      mtu: 23,
      link: {
        notify(characteristicId, value) {
          // A device may hold on to a link from an earlier connection. Comparing with `own` keeps
          // such an old link silent after the phone has connected anew.
          if (connections.get(deviceId) === own && own.listening.has(characteristicId)) {
            tellValue(deviceId, characteristicId, value)
          }
        },
        drop: () => disconnect(deviceId, true),
        // A getter, because `setMtu` may change the value after the device got its link.
        get mtu() {
          return own.mtu
        },
      },
    }
    // Registered before the device is told, so that a `drop` from within `onConnect` finds
    // something to end.
    connections.set(deviceId, own)
    peripheral.onConnect?.(own.link)
  }

  const operations: Handlers = {
    openAdapter() {
      if (!world.bluetoothOn) throw fail(10001, 'not available')
      open = true
      return {}
    },
    closeAdapter() {
      // Deleting entries while walking the keys of a Map is allowed; the rest are still visited.
      // The app isn't told, as it closed the adapter itself.
      for (const deviceId of connections.keys()) disconnect(deviceId)
      open = false
      discovering = false
      return {}
    },
    getAdapterState: () => ({ available: world.bluetoothOn, discovering }),
    startDiscovery() {
      if (!maySearch(world)) throw fail(10008, 'system error')
      discovering = true
      // Devices are reported one by one after this handler has returned. `discovering` is looked
      // at for each, so a listener that stops the search at the first device gets no second one.
      queueMicrotask(() => {
        for (const peripheral of present()) {
          // Android finds nobody while the location service is off.
          if (world.system === 'android' && !world.locationOn) return
          if (discovering) found.tell({ devices: [describe(peripheral)] })
        }
      })
      return {}
    },
    stopDiscovery() {
      discovering = false
      return {}
    },
    getConnectedDevices: ({ services }) => ({
      devices: [...connections.values()]
        .filter(({ peripheral }) => peripheral.services.some(({ uuid }) => services.includes(uuid)))
        .map(({ peripheral }) => describe(peripheral)),
    }),
    async createConnection({ deviceId }) {
      const peripheral = present().find((other) => other.deviceId === deviceId)
      if (!peripheral) throw fail(10003, 'connection fail')
      const { connectTime = 0 } = peripheral
      // A timer can't stand for this: `setTimeout` treats Infinity as 0 and would connect at once.
      if (connectTime === Infinity) await new Promise<never>(() => undefined)
      if (connectTime) await new Promise((resolve) => setTimeout(resolve, connectTime))
      // Checked again after the wait, since the adapter may have been closed while the connection
      // was being made.
      if (!open) throw fail(10000, 'not init')
      connect(peripheral)
      return {}
    },
    closeConnection({ deviceId }) {
      // Called for its error: `disconnect` alone would pass over an unknown device in silence.
      connection(deviceId)
      disconnect(deviceId)
      return {}
    },
    getServices: ({ deviceId }) => ({
      services: connection(deviceId).peripheral.services.map(({ uuid, isPrimary = true }) => ({
        uuid,
        isPrimary,
      })),
    }),
    getCharacteristics({ deviceId, serviceId }) {
      const service = connection(deviceId).peripheral.services.find(({ uuid }) => uuid === serviceId)
      if (!service) throw fail(10004, 'no service')
      return { characteristics: service.characteristics }
    },
    notifyValueChange(args) {
      const { properties } = characteristic(args)
      if (!properties.notify && !properties.indicate) throw fail(10007, 'property not support')
      // Subscriptions are kept by characteristic alone, which is also what a device names in
      // `notify`.
      const { listening } = connection(args.deviceId)
      if (args.state) listening.add(args.characteristicId)
      else listening.delete(args.characteristicId)
      return {}
    },
    writeValue(args) {
      if (!characteristic(args).properties.write) throw fail(10007, 'property not support')
      const { peripheral, link } = connection(args.deviceId)
      // Copied now because the device gets it a microtask later, when the caller may have reused
      // its buffer.
      const value = args.value.slice()
      queueMicrotask(() => peripheral.onWrite(value, args.characteristicId, link))
      return {}
    },
    readValue(args) {
      if (!characteristic(args).properties.read) throw fail(10007, 'property not support')
      // The device is asked at once, but its value arrives as a change event and needs no
      // subscription. The result stays empty even when there is no value.
      const value = connection(args.deviceId).peripheral.onRead?.(args.characteristicId)
      if (value) queueMicrotask(() => tellValue(args.deviceId, args.characteristicId, value))
      return {}
    },
    setMtu({ deviceId, mtu }) {
      connection(deviceId).mtu = mtu
      return {}
    },
  }

  // These two must work on a closed adapter. Any other operation fails with 10000 before its
  // handler runs.
  const needNoAdapter: BleOperation[] = ['openAdapter', 'getAdapterState']

  return {
    found,
    changed,
    disconnected,
    connectedIds: () => [...connections.keys()],
    /** The user switches Bluetooth off: every link is lost. */
    lose(): void {
      // Closed before the links go, so a listener that tries to reconnect at once is refused.
      open = false
      for (const deviceId of connections.keys()) disconnect(deviceId, true)
    },
    /** HarmonyOS has no adapter to open. */
    ready: () => void (open = world.bluetoothOn),
    async invoke<Name extends BleOperation>(
      name: Name,
      args: Operations[Name]['args'],
    ): Promise<Operations[Name]['result']> {
      if (!needNoAdapter.includes(name) && !open) throw fail(10000, 'not init')
      return (operations[name] as Handlers[Name])(args)
    },
  }
}

export type Radio = ReturnType<typeof createRadio>
