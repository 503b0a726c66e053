import { createApp } from 'vue'
import { createPinia } from 'pinia'
import { loadPage, otherPages } from 'virtual:pages'
import './base.css'
import App from './App.vue'
import { resolveLang } from '@/app/language/language'
import { guards } from '@/app/navigation/guards'
import { mayOpenByAddress } from '@/app/navigation/rights'
import { installPhonePages } from '@/app/phone-pages'
import { openFirstPage, pageLost } from '@/app/startup/first-page'
import { homePage } from '@/app/startup/home'
import { showStartFailed } from '@/app/startup/start-failed'
import { useHeadersStore } from '@/core/http/headers-store'
import { accessPointTest } from '@/core/http/http-client'
import { setupDirectives } from '@/core/directives'
import { FALLBACK_LANGUAGE, i18n, loadPack, useLanguage } from '@/core/locale/i18n'
import { navigator, router, routerHooks } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import { useUsersStore } from '@/core/session/users-store'
import { freeLine } from '@/core/requests/free-line'
import { persistence } from '@/core/settings/persistence'
import { installTheme } from '@/core/theme/theme'
import { deviceFailure } from '@/core/requests/tell-failure'
import { LinkError } from '@/on-site/errors'
import { failureText } from '@/on-site/parameters/failure-text'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'
import { followHistory } from '@/runtime'

routerHooks.guards.push(...guards)
routerHooks.mayOpenByAddress = mayOpenByAddress
routerHooks.load = async (path) => (await loadPage(path)).default
routerHooks.onLoadFailed = pageLost
routerHooks.onMoved = followHistory(() => navigator)

accessPointTest.current = () => useWifiStore().getDeviceWiFi()
deviceFailure.text = (error) => (error instanceof LinkError ? failureText(error) : undefined)

installPhonePages()

async function start(): Promise<void> {
  const address = location.hash
  const app = createApp(App)
  app.use(createPinia().use(persistence(phone.storage.text)))
  app.use(i18n)
  setupDirectives(app)
  installTheme()
  void useUsersStore().restorePasswords()
  void useWifiStore().restoreHomeWifiPassword()
  // The phone may speak another language since the last run, and the app be of another version. Mostly neither is so: the texts
  // come meanwhile.
  void loadPack(resolveLang()).catch(() => undefined)
  await useHeadersStore().updateSystemInfo().catch(reportError)
  // The fallback fills gaps and may come later.
  await useLanguage(resolveLang()).catch(() => loadPack(FALLBACK_LANGUAGE).catch(() => undefined))
  app.mount('#app')
  await openFirstPage(address)
  void freeLine()
    .then(() => {
      // The home page is the next one for a user who is signing in.
      router.preload(ofSite('Overview'))
      return Promise.all([otherPages(), loadPack(FALLBACK_LANGUAGE)])
    })
    .catch(() => undefined)
  // The curves of the home page: the guide page's countdown leaves time to fetch what draws them.
  if (homePage() === 'Overview') void import('@/components/charts/ChartPlot.vue').catch(() => undefined)
}

void start()
  .catch(reportError)
  .then(() => document.querySelector('.frame') ?? showStartFailed())
