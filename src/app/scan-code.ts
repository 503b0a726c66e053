import { ServerSite } from '@/core/enums'
import { pageEvents } from '@/core/events'
import { router } from '@/core/navigation/router'
import { isHarmonyOS } from '@/core/validate/platform'
import { phone } from '@/phone'

export interface ScannedCode {
  result: string
}

declare module '@/core/events' {
  interface PageEvents {
    'scan-result': [ScannedCode]
  }
}

let stopWaiting: (() => void) | undefined

/** Opens the scanning page and gives what it reads; nothing when the user goes back. */
export function scanCode(callback: (code: ScannedCode) => void): void {
  stopWaiting?.()
  stopWaiting = pageEvents.once('scan-result', callback)
  void router.push('Scan')
}

/** The scanning page has gone: the next one's code is not for this opener. */
export const endScan = (): void => stopWaiting?.()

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
