import type { Capability, Stop } from './capability'

export interface BleDevice {
  deviceId: string
  name: string
  RSSI: number
}

export interface BleService {
  uuid: string
  isPrimary: boolean
}

export interface BleCharacteristic {
  uuid: string
  properties: { read: boolean; write: boolean; notify: boolean; indicate: boolean }
}

export interface BleServiceAddress {
  deviceId: string
  serviceId: string
}

export interface BleAddress extends BleServiceAddress {
  characteristicId: string
}

export type BleWriteType = 'write' | 'writeNoResponse'

interface Operation<Arguments, Result = object> {
  args: Arguments
  result: Result
}

/** Operations and what they take and give. */
export interface BleOperations<Value> {
  openAdapter: Operation<object>
  closeAdapter: Operation<object>
  getAdapterState: Operation<object, { available: boolean; discovering: boolean }>
  /** A browser lets the app reach only services named here. */
  startDiscovery: Operation<{ services?: string[] }>
  stopDiscovery: Operation<object>
  getConnectedDevices: Operation<{ services: string[] }, { devices: BleDevice[] }>
  createConnection: Operation<{ deviceId: string }>
  closeConnection: Operation<{ deviceId: string }>
  getServices: Operation<{ deviceId: string }, { services: BleService[] }>
  getCharacteristics: Operation<BleServiceAddress, { characteristics: BleCharacteristic[] }>
  notifyValueChange: Operation<BleAddress & { state: boolean }>
  writeValue: Operation<BleAddress & { writeType?: BleWriteType; value: Value }>
  /** The value arrives as a value change. */
  readValue: Operation<BleAddress>
  setMtu: Operation<{ deviceId: string; mtu: number }>
}

export type BleOperation = keyof BleOperations<unknown>

export type BleValueChange<Value = Uint8Array> = BleAddress & { value: Value }

/** iOS: callbacks, results with a status ("2500" is success), records as JSON texts, values as hex texts. */
export interface BlePlugin {
  invoke<Name extends BleOperation>(
    name: Name,
    args: BleOperations<string>[Name]['args'],
    callback: (result?: BlePluginResult, error?: unknown) => void,
  ): void
  onDeviceFound(listener: (event: { status: string; devices: string }) => void): void
  onValueChange(listener: (event: { status: string } & BleValueChange<string>) => void): void
}

export type BlePluginResult = { status: string } & Record<string, unknown>

/** HarmonyOS. */
export interface BleManager {
  getState(): Promise<boolean>
  enable(): Promise<void>
  onStateChange(listener: (on: boolean) => void): void
  offStateChange(): void
  startDiscovery(): Promise<void>
  stopDiscovery(): Promise<void>
  onDeviceFound(listener: (event: { devices: BleDevice[] }) => void): void
  createConnection(deviceId: string): Promise<void>
  closeConnection(deviceId: string): Promise<void>
  getServices(deviceId: string): Promise<{ services: BleService[] }>
  getCharacteristics(serviceId: string): Promise<{ characteristics: BleCharacteristic[] }>
  notifyValueChange(args: BleAddress & { state: boolean }): Promise<void>
  onValueChange(listener: (event: BleValueChange) => void): void
  writeValue(args: BleAddress & { writeType?: BleWriteType; value: Uint8Array }): Promise<void>
  setMaximumMtu(args: { deviceId: string; mtu: number }): Promise<void>
}

/**
 * Bluetooth LE as each system offers it. Code above takes the one set of functions in
 * `@/core/phone-bridge/bluetooth` instead.
 */
export interface Ble extends Capability {
  /** Android and browsers; on iOS the adapter's state and the MTU only. */
  invoke<Name extends BleOperation>(
    name: Name,
    args: BleOperations<Uint8Array>[Name]['args'],
  ): Promise<BleOperations<Uint8Array>[Name]['result']>
  onDeviceFound(listener: (event: { devices: BleDevice[] }) => void): Stop
  onValueChange(listener: (event: BleValueChange) => void): Stop
  /** On every system: a link that ended without the app's doing. */
  onDisconnect(listener: (event: { deviceId: string }) => void): Stop
  /** Android: the system's own adapter. */
  readonly adapter?: { isEnabled(): boolean; enable(): void }
  /** iOS. */
  loadPlugin?(): Promise<BlePlugin>
  /** HarmonyOS: a new manager for each call. */
  createManager?(): BleManager
}
