import { LanguageChoice, ServerSite } from '@/core/enums'
import { useLanguage } from '@/core/locale/i18n'
import { useLocaleStore } from '@/core/locale/locale-store'
import { letClientTell } from '@/core/requests/who-tells'
import { settings } from '@/core/settings/settings'
import { router } from '@/core/navigation/router'
import { isSignedIn } from '@/core/session/demo-site'
import { applyLightTheme } from '@/core/theme/theme'
import { phone } from '@/phone'
import { downloadPacks, resolveLang } from '@/app/language/language'
import { homePage, openHome } from './home'

export function changeSite(site: ServerSite): void {
  useLocaleStore().setSeverSite(site)
  // The International site has no page to leave the dark look on.
  if (site === ServerSite.INTERNATIONAL_STATION) applyLightTheme()
}

/**
 * Settles the server site and the language once, from the country that a geolocation service reports.
 * Without an answer nothing changes, and the next start asks again.
 */
export async function onInitServerSiteAndVueI18n(): Promise<void> {
  const locale = useLocaleStore()
  if (locale.hasInitServerSiteAndI18n || !settings.geolocationUrl) return
  try {
    const request = { url: settings.geolocationUrl, method: 'POST', headers: {}, timeout: 10000 }
    const { status, body } = await phone.http.request(request).reply
    const place = body as { country?: string; countryCode?: string } | undefined
    // The user may have chosen a site by hand meanwhile.
    if (status !== 200 || !place?.countryCode || locale.hasInitServerSiteAndI18n) return
    // A user who has signed in meanwhile has his account on this site.
    if (isSignedIn()) return locale.updateHasInitServerSiteAndI18n(true)
    const china = place.country === 'China' && place.countryCode === 'CN'
    locale.setCurrentSelectedLang(china ? 'zh_CN' : LanguageChoice.FOLLOW_SYSTEM)
    changeSite(china ? ServerSite.CHINA_STATION : ServerSite.INTERNATIONAL_STATION)
    const lang = china ? 'zh_CN' : resolveLang()
    locale.setLang(lang)
    await useLanguage(lang)
    locale.updateHasInitServerSiteAndI18n(true)
    void downloadPacks().catch(letClientTell)
    // After a slow answer the other site's login page stands there already.
    if (/^(Intl_)?Login$/.test(router.currentName()) && router.currentName() !== homePage()) await openHome()
  } catch {
    // Asked again at the next start.
  }
}
