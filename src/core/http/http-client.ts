import { delay } from 'es-toolkit'
import { t } from '@/core/locale/i18n'
import { isInternationalSite, useLocaleStore } from '@/core/locale/locale-store'
import { loginPage } from '@/core/navigation/login-page'
import { navigator, router } from '@/core/navigation/router'
import { isDemoMode, isSignedIn, setDemoMode } from '@/core/session/demo-site'
import { useUsersStore } from '@/core/session/users-store'
import { settings } from '@/core/settings/settings'
import { AppType, ContentType, GrayType, TenantCode } from '@/core/enums'
import { phone } from '@/phone'
import { showToast, tapAnswered } from '@/runtime'
import { createHttpClient, REQUEST_TIME_OUT } from './client'
import { installEndpoints } from './endpoint'
import { formText } from './form-text'
import { useHeadersStore } from './headers-store'
import { reasonOf, takeOver } from './telling'

export const serverConfig = {
  CHINA_SERVER_URL: settings.chinaServerUrl,
  INTERNATIONAL_SERVER_URL: settings.internationalServerUrl,
  LOCALDEBUG_SERVER_URL: 'http://192.168.4.1',
  REQUEST_TIME_OUT,
  grayType: GrayType.Green,
}

/** Address of the current site's cloud. */
export const cloudUrl = (): string =>
  isInternationalSite() ? serverConfig.INTERNATIONAL_SERVER_URL : serverConfig.CHINA_SERVER_URL

/** Handed down by what knows devices: is the phone on a device's access point? */
export const accessPointTest = { current: (): Promise<boolean> => Promise.resolve(false) }

/** What every call to the cloud carries, uploads too. */
export function cloudHeaders(): Record<string, unknown> {
  const users = useUsersStore()
  const { systemInfo, termialTimeZone } = useHeadersStore()
  const token = users.token || users.passingToken
  const signedIn = Boolean(token)
  return {
    token,
    systemTimezone: termialTimeZone,
    userId: signedIn ? users.userInformation.id : '',
    applicationId: signedIn ? (users.menuPermissions?.[0]?.appId ?? 0) : undefined,
    tenantId: TenantCode.SOLVANE,
    platform: systemInfo.romName === 'HarmonyOS' ? 'HarmonyOS' : systemInfo.osName,
    brand: systemInfo.brand,
    model: systemInfo.deviceModel,
    lang: useLocaleStore().lang || window.navigator.language.replaceAll('-', '_'),
    grayType: serverConfig.grayType,
    appType: AppType.App,
    appVersion: systemInfo.appVersion,
    appKeyList: 'APP_GRIDSKY',
  }
}

function endSignIn(token: string): void {
  const users = useUsersStore()
  // Several requests can fail for one token; the sign-in ends once.
  if (!token || (users.token || users.passingToken) !== token) return
  setDemoMode(false)
  users.clearToken()
  users.passingToken = ''
  showToast(t('solvane.app.common.layout.tokenInvalid'))
  setTimeout(() => {
    // A user who is on the login page by now keeps what he has typed.
    if (!isSignedIn() && router.currentName() !== loginPage()) void router.replaceAll(loginPage())
  }, 1000)
}

export const httpClient = createHttpClient({
  send: (request) => phone.http.request(request),
  baseUrl: cloudUrl,
  headers: cloudHeaders,
  topPage: navigator.top,
  hasNetwork: async () => (await phone.network.type()) !== 'none',
  onAccessPoint: async () => {
    // Sending takes a slow phone a while: the page that a tap leads back to comes first.
    await tapAnswered()
    return accessPointTest.current()
  },
  onTokenInvalid: endSignIn,
  async tell(answer) {
    // Those who wait for the answer come first.
    await delay(0)
    if (takeOver(answer)) showToast(reasonOf(answer))
  },
})

installEndpoints(
  (path, body, options) => {
    const form = options.as === 'form'
    return httpClient.post(path, form ? formText(body ?? {}) : body, {
      timeout: options.timeout,
      // What creates or pays must not happen twice.
      ...(options.once && { once: true, timeoutRetry: 0, failRetry: 0 }),
      headers: {
        ...(options.code !== undefined && { permissionCode: options.code }),
        ...(form && { 'Content-Type': ContentType.APPLICATION_X_WWW_FORM_URLENCODEED }),
      },
    })
  },
  () => (isDemoMode() ? { lang: useLocaleStore().lang, now: new Date() } : undefined),
)
