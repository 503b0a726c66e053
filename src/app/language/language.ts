import { delay } from 'es-toolkit'
import { getOssPathApi, getTenantLangListByIdApi } from '@/api/settings'
import { LanguageChoice, TenantCode } from '@/core/enums'
import { useGirdCodeStore } from '@/core/grid-code/grid-code-store'
import { isSuccess } from '@/core/http/envelope'
import { fetchJson } from '@/core/http/fetch-json'
import { cloudUrl } from '@/core/http/http-client'
import { FALLBACK_LANGUAGE, setPack, useLanguage, type MessagePack } from '@/core/locale/i18n'
import { isInternationalSite, useLocaleStore, type LanguageEntry } from '@/core/locale/locale-store'
import { freeLine } from '@/core/requests/free-line'
import { letClientTell } from '@/core/requests/who-tells'
import { settings } from '@/core/settings/settings'
import { phone } from '@/phone'

/**
 * The first row that the phone's language starts with wins, so "pt-br" stands before "pt". French and Russian are only
 * chosen by hand.
 */
const phoneLanguages: [start: string, code: string][] = [
  ['ko', 'ko_KR'],
  ['it', 'it_IT'],
  ['es', 'es_ES'],
  ['pt-br', 'pt_BR'],
  ['pt', 'pt_PT'],
  ['nl', 'nl_NL'],
  ['tr', 'tr_TR'],
  ['de', 'de_DE'],
  ['en', 'en_US'],
]

const siteDefault = () => (isInternationalSite() ? 'en_US' : 'zh_CN')
const normalized = (language?: string) => (language ?? '').toLowerCase().replaceAll('_', '-')

/** The user's choice, else the phone's language as far as the tenant offers it, else the site's. */
export function resolveLang(): string {
  const locale = useLocaleStore()
  const chosen = locale.currentSelectedLang
  const lang = chosen && chosen !== LanguageChoice.FOLLOW_SYSTEM ? chosen : fromPhone()
  locale.setLang(lang)
  return lang

  function fromPhone(): string {
    const info = phone.storage.get<{ osLanguage?: string; appLanguage?: string }>('systemInfo')
    const osLanguage = normalized(info?.osLanguage ?? globalThis.navigator?.language)
    const appLanguage = normalized(info?.appLanguage ?? osLanguage)
    // At the very first start the tenant's list is still on its way: all languages come with the app.
    const list = locale.languageTypeList
    const offers = (code: string) => !list.length || list.some((entry) => entry.lang === code)
    const row = phoneLanguages.find(([start, code]) => offers(code) && osLanguage.startsWith(start))
    if (row) return row[1]
    // Some systems name the script, others only the place.
    if (/^zh-(hant|tw|hk|mo)\b/.test(appLanguage)) return offers('zh_TW') ? 'zh_TW' : siteDefault()
    return /^zh\b/.test(appLanguage) ? 'zh_CN' : siteDefault()
  }
}

/** Chooses a language by hand and redraws. */
export async function changeLanguage(choice: string): Promise<void> {
  const locale = useLocaleStore()
  const before = locale.currentSelectedLang
  locale.setCurrentSelectedLang(choice)
  try {
    await useLanguage(resolveLang())
  } catch (error) {
    locale.setCurrentSelectedLang(before)
    resolveLang()
    throw error
  }
  void downloadPacks().catch(letClientTell)
  // Countries and products are named in the new language, too.
  void useGirdCodeStore().setGridCodeCache()
}

/** The tenant's own texts, of the languages in use: all of them would cost a phone a megabyte at each start. */
export async function downloadPacks(): Promise<void> {
  const locale = useLocaleStore()
  const languages = locale.languageTypeList.filter(({ lang }) =>
    [locale.lang, FALLBACK_LANGUAGE].includes(lang),
  )
  if (!languages.length) return

  let base = settings.languagePackUrl
  if (settings.cloudDomain && new URL(cloudUrl(), location.href).hostname.endsWith(settings.cloudDomain)) {
    const reply = await getOssPathApi({ application: 'APP' }).catch(letClientTell)
    base = reply?.result?.ossPath ?? base
  }
  if (!base) return
  const version = Date.now()
  const packs = await Promise.all(
    languages.map(async ({ lang }) => {
      const pack = await fetchJson<MessagePack | null>(`${base}${lang}.json?version=${version}`)
      if (typeof pack?.solvane !== 'object') throw new Error(`No language pack for ${lang}.`)
      return [lang, pack] as const
    }),
  )
  // All packs or none: texts of one release must not mix with those of another.
  for (const [lang, pack] of packs) setPack(lang, pack)
  // The language's own pack may have been lost at the start.
  if (packs.some(([code]) => code === locale.lang)) await useLanguage(locale.lang)
}

/** Loads the tenant's languages and their packs, and leaves a language that is no longer offered. */
export async function queryLanguageTypeList(): Promise<void> {
  const locale = useLocaleStore()
  const reply = await getTenantLangListByIdApi({ tenantId: TenantCode.SOLVANE })
  const list = (reply.result ?? []) as LanguageEntry[]
  // A failure is no empty list: the languages that were offered stay.
  if (!isSuccess(reply)) return
  const previous = [...locale.languageTypeList]
  locale.setLanguageTypeList(list)
  void freeLine().then(downloadPacks).catch(letClientTell)
  void leaveLostLanguage(previous, list).catch(letClientTell)
}

async function leaveLostLanguage(previous: LanguageEntry[], list: LanguageEntry[]): Promise<void> {
  const locale = useLocaleStore()
  // The new language depends on the site, which may not be settled yet.
  for (let retry = 0; !locale.hasInitServerSiteAndI18n; retry++) {
    if (retry === 8) return
    await delay(800)
  }
  const codes = (entries: LanguageEntry[]) => entries.map((entry) => entry.lang).join()
  if (!previous.length || codes(previous) === codes(list) || codes(list).includes(locale.lang)) return
  const lang = siteDefault()
  locale.setCurrentSelectedLang(lang)
  locale.setLang(lang)
  await useLanguage(lang)
  void downloadPacks().catch(letClientTell)
}
