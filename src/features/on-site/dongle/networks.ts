import { orderBy, uniqBy } from 'es-toolkit'
import type { WifiScanEntry } from '@/core/phone-bridge/wifi'

/** Networks to choose from: each name once, the strongest first. Of the hidden ones only that which the phone is on has one. */
export function listNetworks(found: readonly WifiScanEntry[], present = ''): WifiScanEntry[] {
  const named = found.filter(({ SSID }) => SSID)
  const hidden = present && named.every(({ SSID }) => SSID !== present)
  return uniqBy(
    orderBy(
      hidden ? [...named, { id: -1, SSID: present, signalStrength: 0 }] : named,
      ['signalStrength'],
      ['desc'],
    ),
    ({ SSID }) => SSID,
  )
}
