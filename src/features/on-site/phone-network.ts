import { ref } from 'vue'
import { t } from '@/core/locale/i18n'
import { checkSystemLocationEnabled, isIosLocationUsable } from '@/core/phone-bridge/location'
import { requestAndroidPermission } from '@/core/phone-bridge/permissions'
import { openAppSettings, openLocationSettings, openWifiSettings } from '@/core/phone-bridge/settings'
import { presentNetwork } from '@/core/phone-bridge/wifi'
import { usePolling } from '@/core/requests/timers'
import { isAndroid, isIOS } from '@/core/validate/platform'
import { PermissionAnswer, phone } from '@/phone'
import { onHide, onShow, showModal, showToast } from '@/runtime'

const INTERVAL = 2000

/** Which devices on site a browser doesn't reach, told to the user; "" on a phone. */
export function browserLimits(): string {
  if (phone.settings.available) return ''
  const tips = phone.ble.available ? 'browserWifiTips' : 'browserTips'
  return t(`solvane.app.serve.bluetoothDistributionNetwork.${tips}`)
}

/** HarmonyOS and browsers don't name the network that they are on. */
export const canNameNetwork = (): boolean => isAndroid() || isIOS()

/** Asks as long as the system lets it. */
async function mayLocate(): Promise<boolean> {
  if (isAndroid())
    return (await requestAndroidPermission('ACCESS_FINE_LOCATION')) === PermissionAnswer.GRANTED
  return !isIOS() || isIosLocationUsable()
}

/** The network that the phone is on, "" while unknown; followed as long as the page is in sight. */
export function usePhoneNetwork() {
  const ssid = ref('')
  // iOS asks by itself. The question hides the page and shows it again.
  let asked = !isAndroid()
  const { start, stop } = usePolling(async () => {
    ssid.value = await presentNetwork()
    if (!ssid.value && !asked) {
      asked = true
      await mayLocate()
    }
    return false
  }, INTERVAL)
  if (canNameNetwork()) {
    onShow(start)
    onHide(stop)
  }
  return { ssid }
}

const layout = (key: string) => t(`solvane.app.common.layout.${key}`)

/** Phones name networks only to an app that may know where it is. Leads to the settings where that is refused. */
export async function mayNameNetworks(): Promise<boolean> {
  if (!(await checkSystemLocationEnabled())) {
    if (await showModal({ title: layout('tips'), content: layout('openLocation') })) openLocationSettings()
    return false
  }
  if (await mayLocate()) return true
  const confirmText = t('solvane.app.serve.service.gosetting')
  const [title, content] = [layout('locationAccessTitle'), layout('locationAccessContent')]
  if (await showModal({ title, content, confirmText })) openAppSettings()
  return false
}

/** Leads to the phone's own list of networks. */
export async function chooseNetwork(): Promise<void> {
  if (browserLimits()) return showToast(browserLimits())
  if (await mayNameNetworks()) openWifiSettings()
}
