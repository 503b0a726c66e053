import type {
  BleCharacteristic,
  PermissionAnswer,
  Place,
  Position,
  PushNotification,
  SystemInfo,
} from '@/phone'
import type { SimWallet } from './wallet'

/** What a simulated Bluetooth LE device is to the phone. */
export interface SimPeripheral {
  deviceId: string
  name: string
  RSSI?: number
  /** ms until a connection stands; endless for a phone that never answers. */
  connectTime?: number
  /** Away while it says so. */
  isOff?(): boolean
  services: { uuid: string; isPrimary?: boolean; characteristics: BleCharacteristic[] }[]
  onConnect?(link: SimBleLink): void
  onDisconnect?(): void
  /** A value that the phone wrote. Answers go through `link.notify`. */
  onWrite(value: Uint8Array, characteristicId: string, link: SimBleLink): void
  /** Nothing: the read brings no value. */
  onRead?(characteristicId: string): Uint8Array | undefined
}

export interface SimBleLink {
  /** Reaches the phone only while it listens to that characteristic. */
  notify(characteristicId: string, value: Uint8Array): void
  /** The device goes away. */
  drop(): void
  readonly mtu: number
}

export interface SimHttpRequest {
  method: string
  /** Path with its query. */
  path: string
  headers: Headers
  /** The body as sent: text, bytes or, for an upload, a form. */
  body: string | Uint8Array | FormData | undefined
}

export interface SimHttpReply {
  status?: number
  headers?: Record<string, string>
  /** Anything but text and bytes goes as JSON. */
  body?: unknown
}

/** An answer that never comes is a time-out; a thrown error is a lost connection. */
export type SimHttpServer = (request: SimHttpRequest) => SimHttpReply | Promise<SimHttpReply>

/** The device's end of a TCP connection. */
export interface SimSocket {
  send(bytes: Uint8Array): void
  close(): void
  onData(listener: (bytes: Uint8Array) => void): void
  onClose(listener: () => void): void
}

export type SimTcpServer = (socket: SimSocket) => void

export interface SimNetwork {
  SSID: string
  /** dBm */
  level?: number
  /** Does not tell its name to who looks for networks. */
  hidden?: boolean
  /** Away while it says so. */
  isOff?(): boolean
  /** False for a device's access point, which leads nowhere else. */
  internet?: boolean
  /** Web servers by host, such as "192.168.4.1". */
  http?: Record<string, SimHttpServer>
  /** Socket servers by address and port, such as "192.168.4.1:3000". */
  tcp?: Record<string, SimTcpServer>
}

/** What a test or a developer may set at any time. */
export interface SimWorld {
  system: 'android' | 'ios' | 'harmony'
  info: Partial<SystemInfo>
  wifiOn: boolean
  networks: SimNetwork[]
  /** Name of the network that the phone is on; none: mobile data, when there is any. */
  joined?: string
  mobileData: boolean
  /** Answers for the internet; without it, requests really go out. */
  cloud?: SimHttpServer
  bluetoothOn: boolean
  peripherals: SimPeripheral[]
  /** Permissions that the app holds already. */
  granted: string[]
  /** The user's answer when he is asked for others; what isn't named is granted. */
  permissions: Record<string, PermissionAnswer>
  /** The user lets the app notify him. */
  notificationsOn: boolean
  locationOn: boolean
  /** iOS: 0 not asked, 2 denied, 3 always, 4 while in use. */
  locationAuthorization: number
  position: Position
  /** The point that the user picks on the map; none: he goes back. */
  place?: Place
  /** Schemes of other apps on the phone, such as "weixin". */
  apps: string[]
  /** WeChat Pay and Alipay. */
  wallet: SimWallet
  /** What left the app, in order: "settings …", "call …", "open …", "pay …". */
  readonly log: string[]
}

export interface SimControls extends SimWorld {
  join(ssid?: string): void
  setBluetooth(on: boolean): void
  show(): void
  hide(): void
  notify(notification: Partial<PushNotification>): void
  /** Holds a code before the open scanner. */
  scan(text: string): void
}
