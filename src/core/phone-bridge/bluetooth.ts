import { withTimeout } from 'es-toolkit'
import { PluginStatus } from '@/core/enums'
import { isAndroid, isHarmonyOS, isIOS } from '@/core/validate/platform'
import {
  PermissionAnswer,
  phone,
  readJson,
  unsupported,
  type BleAddress,
  type BleDevice,
  type BleManager,
  type BleOperation,
  type BleOperations,
  type BlePlugin,
  type BlePluginResult,
  type BleServiceAddress,
  type BleValueChange,
  type BleWriteType,
  type Stop,
} from '@/phone'
import { hideLoading } from '@/runtime/overlays'
import { useBluetoothStore } from './bluetooth-store'
import { requestAndroidPermission } from './permissions'

/**
 * Bluetooth LE over the three ways in which phones offer it. Values are bytes and found devices are lists on
 * every system: the hex and JSON texts of iOS stay in here.
 */
type Operations = BleOperations<Uint8Array>
type Result<Name extends BleOperation> = Operations[Name]['result']

function loadPlugin(): Promise<BlePlugin> {
  return phone.ble.loadPlugin?.() ?? Promise.reject(unsupported('No Bluetooth plugin.'))
}

function createManager(): BleManager {
  const manager = phone.ble.createManager?.()
  if (!manager) throw unsupported('No Bluetooth manager.')
  return manager
}

const toHex = (bytes: Uint8Array) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
const fromHex = (hex: string) => Uint8Array.from(hex.match(/../g) ?? [], (pair) => parseInt(pair, 16))

async function callPlugin<Name extends BleOperation>(
  name: Name,
  args: Operations[Name]['args'],
): Promise<Result<Name>> {
  const plugin = await loadPlugin()
  const own = 'value' in args ? { ...args, value: toHex(args.value) } : args
  const result = await new Promise<BlePluginResult>((resolve, reject) => {
    plugin.invoke(name, own as BleOperations<string>[Name]['args'], (answer, error) => {
      if (answer?.status === PluginStatus.SUCCESS) resolve(answer)
      else reject(error ?? answer)
    })
  })
  return Object.fromEntries(
    Object.entries(result).map(([field, value]) => [field, readJson(value)]),
  ) as Result<Name>
}

/** Android, iOS and browsers. A page that waits under the loading overlay gets it closed when this fails. */
export async function callBleApi<Name extends BleOperation>(
  name: Name,
  args: Operations[Name]['args'],
): Promise<Result<Name>> {
  try {
    return await (isIOS() ? callPlugin(name, args) : phone.ble.invoke(name, args))
  } catch (error) {
    hideLoading()
    throw error
  }
}

/** False on a HarmonyOS phone whose Bluetooth is only now being switched on. */
export async function openBleAdapter(): Promise<boolean> {
  if (!isHarmonyOS()) {
    await callBleApi('openAdapter', {})
    return true
  }
  if (await getHarmonyBluetoothState()) return true
  void enableHarmonyBluetooth().catch(() => undefined)
  return false
}

const closeListeners = new Set<() => void>()

/** The app itself has ended every connection: no device tells of that. */
export function onBleAdapterClosed(listener: () => void): Stop {
  closeListeners.add(listener)
  return () => void closeListeners.delete(listener)
}

/** Ends every connection. */
export async function closeBleAdapter(): Promise<void> {
  for (const tell of closeListeners) tell()
  if (!isHarmonyOS()) return void (await callBleApi('closeAdapter', {}))
  const { deviceId } = useBluetoothStore()
  if (deviceId) void disconnectBleDevice(deviceId).catch(() => undefined)
}

/** A browser shows its own list of devices and lets the app reach only the services named here. */
export async function startBleDiscovery(services?: string[]): Promise<void> {
  if (isHarmonyOS()) await createManager().startDiscovery()
  else await callBleApi('startDiscovery', { services })
}

export async function stopBleDiscovery(): Promise<void> {
  if (isHarmonyOS()) await createManager().stopDiscovery()
  else await callBleApi('stopDiscovery', {})
}

/** Phones may leave the call without an end when the device has gone. */
const CONNECT_LIMIT = 20_000

export async function connectBleDevice(deviceId: string): Promise<void> {
  await withTimeout<unknown>(
    () =>
      isHarmonyOS()
        ? createManager().createConnection(deviceId)
        : callBleApi('createConnection', { deviceId }),
    CONNECT_LIMIT,
  )
}

export async function disconnectBleDevice(deviceId: string): Promise<void> {
  if (isHarmonyOS()) await createManager().closeConnection(deviceId)
  else await callBleApi('closeConnection', { deviceId })
}

export const getBleServices = async (deviceId: string): Promise<Result<'getServices'>> =>
  isHarmonyOS() ? createManager().getServices(deviceId) : callBleApi('getServices', { deviceId })

export const getBleCharacteristics = async (
  address: BleServiceAddress,
): Promise<Result<'getCharacteristics'>> =>
  isHarmonyOS()
    ? createManager().getCharacteristics(address.serviceId)
    : callBleApi('getCharacteristics', address)

export async function enableBleNotify(args: BleAddress & { state: boolean }): Promise<void> {
  if (isHarmonyOS()) await createManager().notifyValueChange(args)
  else await callBleApi('notifyValueChange', args)
}

export async function writeBleValue(
  args: BleAddress & { writeType?: BleWriteType; value: Uint8Array },
): Promise<void> {
  if (isHarmonyOS()) await createManager().writeValue(args)
  else await callBleApi('writeValue', args)
}

/** The value arrives as a value change. HarmonyOS reads nothing: there the device's own notification is the answer. */
export async function readBleValue(address: BleAddress): Promise<void> {
  if (!isHarmonyOS()) await callBleApi('readValue', address)
}

export async function setBleMtu(args: { deviceId: string; mtu: number }): Promise<void> {
  if (isHarmonyOS()) await createManager().setMaximumMtu(args)
  else await phone.ble.invoke('setMtu', args)
}

/** Listeners of native code can't be taken off, so they fall silent instead. */
function listen<Event>(
  listener: (event: Event) => void,
  register: (own: (event: Event) => void) => Stop | void | Promise<void>,
): Stop {
  let listening = true
  const stop = register((event) => {
    if (listening) listener(event)
  })
  if (stop instanceof Promise) stop.catch(() => undefined)
  return () => {
    listening = false
    if (typeof stop === 'function') stop()
  }
}

export function onBleDeviceFound(listener: (event: { devices: BleDevice[] }) => void): Stop {
  return listen(listener, (own) => {
    if (isHarmonyOS()) return createManager().onDeviceFound(own)
    if (!isIOS()) return phone.ble.onDeviceFound(own)
    return loadPlugin().then((plugin) =>
      plugin.onDeviceFound(({ status, devices }) => {
        const list = readJson(devices)
        if (status === PluginStatus.SUCCESS && Array.isArray(list)) own({ devices: list })
      }),
    )
  })
}

export function onBleValueChange(listener: (event: BleValueChange) => void): Stop {
  return listen(listener, (own) => {
    if (isHarmonyOS()) return createManager().onValueChange(own)
    if (!isIOS()) return phone.ble.onValueChange(own)
    return loadPlugin().then((plugin) =>
      plugin.onValueChange(({ status, value, ...address }) => {
        if (status === PluginStatus.SUCCESS) own({ ...address, value: fromHex(value) })
      }),
    )
  })
}

export const onHarmonyBleStateChange = (listener: (on: boolean) => void): void =>
  createManager().onStateChange(listener)

export function offHarmonyBleStateChange(): void {
  if (isHarmonyOS()) createManager().offStateChange()
}

export const getHarmonyBluetoothState = async (): Promise<boolean> => createManager().getState()

export const enableHarmonyBluetooth = async (): Promise<void> => createManager().enable()

export function enableAndroidBluetooth(): void {
  const { adapter } = phone.ble
  if (adapter && !adapter.isEnabled()) adapter.enable()
}

/** True on other phones. */
export const isAndroidBluetoothOn = (): boolean => phone.ble.adapter?.isEnabled() ?? true

export const HARMONY_BLUETOOTH = 'ohos.permission.ACCESS_BLUETOOTH'

/** Whether Bluetooth can be used now. Asks for what is missing, so that a later call may say yes. */
export async function checkBluetoothReady(): Promise<boolean> {
  if (isAndroid()) return (await requestAndroidPermission('BLUETOOTH_SCAN')) === PermissionAnswer.GRANTED
  if (isIOS()) {
    return phone.ble.invoke('getAdapterState', {}).then(
      ({ available }) => available,
      () => false,
    )
  }
  if (!isHarmonyOS()) return phone.ble.available
  if (await phone.permissions.check(HARMONY_BLUETOOTH)) return openBleAdapter()
  setTimeout(() => {
    void phone.permissions
      .request(HARMONY_BLUETOOTH)
      .then((answer) => (answer === PermissionAnswer.GRANTED ? enableHarmonyBluetooth() : undefined))
      .catch(() => undefined)
  }, 300)
  return false
}
