import { ServerSite } from '@/core/enums'
import { router } from '@/core/navigation/router'
import { isHarmonyOS } from '@/core/validate/platform'
import { phone } from '@/phone'

/** Where devices are bound. A phone on which no site is settled yet counts as International. */
export const bindRoute = () =>
  phone.storage.get<{ serverSite?: ServerSite }>('locale')?.serverSite === ServerSite.CHINA_STATION
    ? 'BindEquipment'
    : 'Intl_BindEquipment'

/** Scans a device and binds it to the plant that the station store holds. */
export function openBindDeviceScan(): void {
  if (isHarmonyOS()) void router.push(bindRoute())
  else void router.push('Scan', { bindEquipScanFlag: 'true' })
}
