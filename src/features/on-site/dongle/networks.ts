import { orderBy, uniqBy } from 'es-toolkit'
import type { WifiScanEntry } from '@/core/phone-bridge/wifi'

/** Networks to choose from: each name once, the strongest first. Hidden ones have none. */
export const listNetworks = (found: readonly WifiScanEntry[]): WifiScanEntry[] =>
  uniqBy(
    orderBy(
      found.filter(({ SSID }) => SSID),
      ['signalStrength'],
      ['desc'],
    ),
    ({ SSID }) => SSID,
  )
