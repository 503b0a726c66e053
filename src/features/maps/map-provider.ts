import { navigator } from '@/core/navigation/router'
import { settings } from '@/core/settings/settings'
import type { Point } from '@/phone'

/** Google Maps draws satellite coordinates, Amap those of Chinese maps. */
export type MapProvider = 'google' | 'amap'

/** The place that a map page posts: with the cloud's names for it, where the page was told to ask for them. */
export interface PickedPlace extends Point {
  country?: string
  province?: string
  city?: string
  district?: string
  address?: string
}

declare module '@/core/navigation/answers' {
  interface PageAnswers {
    GoogleMapWrapPage: PickedPlace
  }
}

export function providerSetup(provider: MapProvider) {
  const { chinaMapUrl, chinaMapKey, chinaMapServiceUrl, internationalMapUrl, internationalMapKey } = settings
  return provider === 'amap'
    ? { provider, script: chinaMapUrl, key: chinaMapKey, service: chinaMapServiceUrl }
    : { provider, script: internationalMapUrl, key: internationalMapKey }
}

/** For the map pages' records of use: who opened them. */
export const openerPath = (): string => navigator.stack.at(-2)?.route.path ?? ''
