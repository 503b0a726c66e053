import { createSimDevice, type SimDevice, type SimDeviceOptions } from './device'

export interface SimModuleOptions {
  /** The module itself; its access point and its Bluetooth name are its serial number. */
  module: SimDeviceOptions
  /** Devices wired to it. */
  devices?: SimDeviceOptions[]
  /** A module from before it could list its devices. */
  withoutTopology?: boolean
}

/** A communication module on site with what is wired to it, whichever link reaches it. */
export interface SimModule {
  readonly sn: string
  /** The module first. */
  readonly devices: SimDevice[]
  readonly withoutTopology: boolean
  find(sn: string): SimDevice | undefined
  /** The home network that it was given. */
  readonly station: SimStation
  /** Why the next attempts to join a network fail: 1 no signal, 2 refused, 3 no internet; 0 lets them succeed. */
  stationFault: number
}

export interface SimStation {
  join(ssid: string, password: string): void
  state(): 'idle' | 'joining' | 'joined' | 'failed'
  reason(): number
  readonly ssid: string
  readonly password: string
}

const joiningTime = 6000
const NAME_IS_EMPTY = 4

export function createSimModule(options: SimModuleOptions): SimModule {
  const devices = [options.module, ...(options.devices ?? [])].map(createSimDevice)
  const own = devices[0]!
  const network = { ssid: '', password: '', since: 0 }

  const module: SimModule = {
    sn: own.sn,
    devices,
    withoutTopology: options.withoutTopology ?? false,
    find: (sn) => devices.find((device) => device.sn === sn),
    stationFault: 0,
    station: {
      get ssid() {
        return network.ssid
      },
      get password() {
        return network.password
      },
      join: (ssid, password) => void Object.assign(network, { ssid, password, since: Date.now() }),
      reason: () => (network.ssid ? module.stationFault : NAME_IS_EMPTY),
      state() {
        if (!network.since) return 'idle'
        if (Date.now() - network.since < joiningTime) return 'joining'
        return module.station.reason() ? 'failed' : 'joined'
      },
    },
  }
  return module
}
