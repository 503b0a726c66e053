import type { Capability } from './capability'

export interface Point {
  latitude: number
  longitude: number
}

export interface Place extends Point {
  name?: string
  address?: string
}

/** "gcj02" is what Chinese maps draw; "wgs84" what satellites say. */
export type CoordinateSystem = 'wgs84' | 'gcj02'

export interface Position extends Point {
  /** Metres. */
  accuracy?: number
  /** Only when asked for and where the system knows it. */
  address?: {
    country?: string
    province?: string
    city?: string
    district?: string
    street?: string
    streetNum?: string
    poiName?: string
  }
}

export interface Location extends Capability {
  current(options?: { type?: CoordinateSystem; geocode?: boolean; timeout?: number }): Promise<Position>
  /** The user picks a point on a map; rejects as cancelled. */
  choose(start?: Point): Promise<Place>
  /** The phone's own switch for all apps. */
  isServiceEnabled(): Promise<boolean>
  /** iOS: whether the service is on, and this app's standing; 2 is denied. */
  manager?: { locationServicesEnabled(): boolean; authorizationStatus(): number }
}
