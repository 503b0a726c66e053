import { watchEffect } from 'vue'
import { accessPointTest } from '@/core/http/http-client'
import { useHeadersStore } from '@/core/http/headers-store'
import { navigator } from '@/core/navigation/router'
import { useMyStore } from '@/app/settings/my-store'
import { useNetworkStore } from '@/core/settings/network-store'
import { useOverviewStore } from '@/app/messages/overview-store'
import { updateTabBarItems } from '@/app/navigation/tab-bar-items'
import { t } from '@/core/locale/i18n'
import { phone } from '@/phone'
import { showModal } from '@/runtime'
import { onInitServerSiteAndVueI18n } from './server-site'

/** The app goes on with what it has in memory; the user must know that it ends there. */
function tellFullStorage(): void {
  let told = false
  phone.storage.onFull(() => {
    if (told) return
    told = true
    // A sign-in fills it, and leaves its page at once.
    void showModal({
      content: t('solvane.app.common.layout.storageFull'),
      showCancel: false,
      everywhere: true,
    })
  })
  phone.system.onHide(() => (told = false))
}

/** The app's launch, show and hide, and the phone's network changes. */
export function startApp(): void {
  tellFullStorage()
  const headers = useHeadersStore()
  headers.updateTermialTimeZone()
  useMyStore().updateShowAppUpdatePage(true)
  void onInitServerSiteAndVueI18n()

  // Follows the language and the menus that the user is granted.
  watchEffect(() => updateTabBarItems())

  let messagesStarted = false
  const show = () => {
    void accessPointTest.current()
    if (messagesStarted) return
    messagesStarted = true
    void useOverviewStore().initAppMessage()
  }
  show()
  phone.system.onShow(() => {
    // The user may have travelled, or the clocks have changed.
    headers.updateTermialTimeZone()
    navigator.appShown()
    show()
  })
  phone.system.onHide(() => {
    messagesStarted = false
    navigator.appHidden()
  })
  phone.network.onChange((status) => {
    useNetworkStore().updateNetworkStatus(status)
    void accessPointTest.current()
  })
}
