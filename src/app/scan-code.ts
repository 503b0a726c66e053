import { ServerSite } from '@/core/enums'
import { router } from '@/core/navigation/router'
import { isHarmonyOS } from '@/core/validate/platform'
import { phone } from '@/phone'

/** The page where devices are bound. A phone on which no site is settled yet counts as International. */
export const bindRoute = () =>
  phone.storage.get<{ serverSite?: ServerSite }>('locale')?.serverSite === ServerSite.CHINA_STATION
    ? 'BindEquipment'
    : 'Intl_BindEquipment'

/** Scans a device and binds it to a plant. */
export function openBindDeviceScan(plantId: string): void {
  if (isHarmonyOS()) void router.push(bindRoute(), { plantId })
  else void router.push('Scan', { bindEquipScanFlag: 'true', plantId })
}
