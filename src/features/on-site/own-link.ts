import { LocalDebugMode } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { onShow, usePage } from '@/runtime'

/**
 * A page asks over the link that it was opened over: Bluetooth to the module `deviceId`, without one the access point. On a page
 * above it the user may have taken another way.
 */
export function useOwnLink(): void {
  const { deviceId } = usePage().params
  const { CHINA_OR_INTERNATIONAL_BLUETOOTH, INTERNATIONAL_STATION_WIFI, CHINA_STATION_WIFI } = LocalDebugMode
  const hotspot = isInternationalSite() ? INTERNATIONAL_STATION_WIFI : CHINA_STATION_WIFI
  function take(): void {
    useLocalDebugStore().updateLocalDebugMode(deviceId ? CHINA_OR_INTERNATIONAL_BLUETOOTH : hotspot)
    if (deviceId) useBluetoothStore().updateDeviceId(String(deviceId))
  }
  take()
  onShow(take)
}
