import { createSimDevice, type SimDevice, type SimDeviceOptions } from './device'

/** A network that modules can be put on. */
export interface HomeNetwork {
  SSID: string
  /** None: open to everybody. */
  password?: string
  internet?: boolean
  /** GHz. Modules hear 2.4 only. */
  band?: 5
}

export interface SimModuleOptions {
  /** The module itself; its access point is named by its serial number. */
  module: SimDeviceOptions
  /** Devices wired to it. */
  devices?: SimDeviceOptions[]
  /** A module from before it could list its devices. */
  withoutTopology?: boolean
  /** What it finds around it; without a list it joins whatever it is told. */
  homeNetworks?: readonly HomeNetwork[]
}

/** What goes wrong while the module is put on a home network; may be changed at any time. */
export interface SimTroubles {
  /** How many times it won't take the settings. */
  refuse: number
  /** Answers every Bluetooth frame twice. */
  answerTwice: boolean
  /** Never comes to an end with joining. */
  pending: boolean
  /** Drops the Bluetooth link once it has the settings. */
  drop: boolean
  /** ms that it is away for, once: it starts anew as soon as it has the settings, and keeps them. */
  restart: number
}

/** A communication module on site with what is wired to it, whichever link reaches it. */
export interface SimModule {
  readonly sn: string
  /** The module first. */
  readonly devices: SimDevice[]
  /** An upgrade teaches it. */
  withoutTopology: boolean
  find(sn: string): SimDevice | undefined
  /** The home network that it was given. */
  readonly station: SimStation
  readonly troubles: SimTroubles
  /** While it starts anew nothing reaches it. */
  isAway(): boolean
}

export interface SimStation {
  /** False: the module won't take the settings. */
  join(ssid: string, password: string): boolean
  state(): 'idle' | 'joining' | 'joined' | 'failed'
  /** 1 no signal, 2 refused, 3 no internet, 4 no name; 0 for none of them. */
  reason(): number
  readonly ssid: string
  readonly password: string
}

const joiningTime = 6000
/** How long the module still answers before it restarts. */
const answerTime = 500

export function createSimModule(options: SimModuleOptions): SimModule {
  const devices = [options.module, ...(options.devices ?? [])].map(createSimDevice)
  const own = devices[0]!
  const network = { ssid: '', password: '', since: 0 }
  const troubles: SimTroubles = {
    refuse: 0,
    answerTwice: false,
    pending: false,
    drop: false,
    restart: 0,
  }
  const restart = { from: 0, to: 0 }

  function reason(): number {
    if (!network.ssid) return 4
    if (!options.homeNetworks) return 0
    const home = options.homeNetworks.find(({ SSID, band }) => SSID === network.ssid && !band)
    if (!home) return 1
    if ((home.password ?? '') !== network.password) return 2
    return home.internet === false ? 3 : 0
  }

  return {
    sn: own.sn,
    devices,
    withoutTopology: options.withoutTopology ?? false,
    find: (sn) => devices.find((device) => device.sn === sn),
    troubles,
    isAway: () => Date.now() >= restart.from && Date.now() < restart.to,
    station: {
      get ssid() {
        return network.ssid
      },
      get password() {
        return network.password
      },
      join(ssid, password) {
        if (troubles.refuse > 0) {
          troubles.refuse--
          return false
        }
        const now = Date.now()
        Object.assign(network, { ssid, password, since: now + troubles.restart })
        if (troubles.restart) Object.assign(restart, { from: now + answerTime, to: now + troubles.restart })
        troubles.restart = 0
        return true
      },
      reason,
      state() {
        if (!network.since) return 'idle'
        if (troubles.pending || Date.now() - network.since < joiningTime) return 'joining'
        return reason() ? 'failed' : 'joined'
      },
    },
  }
}
