import { ref } from 'vue'
import { t } from '@/core/locale/i18n'
import { checkSystemLocationEnabled } from '@/core/phone-bridge/location'
import { openLocationSettings, openWifiSettings } from '@/core/phone-bridge/settings'
import { presentNetwork } from '@/core/phone-bridge/wifi'
import { usePolling } from '@/core/requests/timers'
import { isAndroid, isIOS } from '@/core/validate/platform'
import { onHide, onShow, showModal } from '@/runtime'

const INTERVAL = 2000

/** HarmonyOS and browsers don't name the network that they are on. */
export const canNameNetwork = (): boolean => isAndroid() || isIOS()

/** The network that the phone is on, "" while unknown; followed as long as the page is in sight. */
export function usePhoneNetwork() {
  const ssid = ref('')
  const { start, stop } = usePolling(async () => {
    ssid.value = await presentNetwork()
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
