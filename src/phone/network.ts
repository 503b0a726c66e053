/*
 * Contract for asking the kind of network once, or hearing of changes until the returned Stop is
 * called.
 */
import type { Stop } from './capability'

export type NetworkType = 'none' | 'wifi' | 'ethernet' | '2g' | '3g' | '4g' | '5g' | 'unknown'

export interface NetworkStatus {
  isConnected: boolean
  networkType: NetworkType
}

export interface Network {
  type(): Promise<NetworkType>
  onChange(listener: (status: NetworkStatus) => void): Stop
}
