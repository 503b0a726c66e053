import type { Capability } from './capability'

export interface WifiScanResult {
  SSID: string
  /** dBm */
  level: number
}

/** Android. */
export interface WifiManager {
  /** 3 is on. */
  getWifiState(): number
  /** The name in double quotes; "<unknown ssid>" when the system withholds it. */
  getSsid(): string
  /** What the last scan found; starts none. */
  getScanResults(): WifiScanResult[]
}

/** iOS. */
export interface WifiPlugin {
  getInfo(args: object, callback: (result: { status: string; ssid?: string }) => void): void
}

/** Each system shows its own face; a browser has none. */
export interface Wifi extends Capability {
  readonly manager?: WifiManager
  readonly plugin?: WifiPlugin
}
