import { ref } from 'vue'
import { t } from '@/core/locale/i18n'
import { checkSystemLocationEnabled } from '@/core/phone-bridge/location'
import { openLocationSettings, openWifiSettings } from '@/core/phone-bridge/settings'
import { getCurrentWifiSsid } from '@/core/phone-bridge/wifi'
import { usePolling } from '@/core/requests/timers'
import { isAndroid, isIOS } from '@/core/validate/platform'
import { onHide, onShow, showModal } from '@/runtime'

const INTERVAL = 2000
/** Android's word for a network whose name it keeps to itself. */
const UNTOLD = /^<.*>$/

/** HarmonyOS and browsers don't name the network that they are on. */
export const canNameNetwork = (): boolean => isAndroid() || isIOS()

/** The network that the phone is on, "" while unknown; followed as long as the page is in sight. */
export function usePhoneNetwork() {
  const ssid = ref('')
  const { start, stop } = usePolling(async () => {
    const told = await getCurrentWifiSsid().catch(() => undefined)
    ssid.value = !told || UNTOLD.test(told) ? '' : told
    return false
  }, INTERVAL)
  if (canNameNetwork()) {
    onShow(start)
    onHide(stop)
  }
  return { ssid }
}

/** Leads to the phone's own list of networks, or to the location service without which it names none. */
export async function chooseNetwork(): Promise<void> {
  if (await checkSystemLocationEnabled()) return openWifiSettings()
  const layout = (key: string) => t(`solvane.app.common.layout.${key}`)
  if (await showModal({ title: layout('tips'), content: layout('openLocation') })) openLocationSettings()
}
