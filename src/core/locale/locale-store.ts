import { ref, watch } from 'vue'
import { defineStore } from 'pinia'
import { ServerSite } from '@/core/enums'
import { phone } from '@/phone'

/** A language that the tenant offers. */
export interface LanguageEntry {
  id: string | number
  lang: string
  langName: string
}

/** Kept apart from the store's record: whoever loses that must not find himself on the other site. */
const SITE_KEY = 'serverSite'
const isSite = (value: unknown): value is ServerSite =>
  value === ServerSite.CHINA_STATION || value === ServerSite.INTERNATIONAL_STATION

export const useLocaleStore = defineStore(
  'locale',
  () => {
    const lang = ref('')
    const languageTypeList = ref<LanguageEntry[]>([])
    const settledSite = phone.storage.get(SITE_KEY)
    const serverSite = ref<ServerSite>(isSite(settledSite) ? settledSite : ServerSite.CHINA_STATION)
    const siteUpdateTime = ref(0)
    const hasInitServerSiteAndI18n = ref(isSite(settledSite))
    const currentSelectedLang = ref('')

    watch(
      [serverSite, hasInitServerSiteAndI18n],
      ([site, settled], [before]) => {
        if (!isSite(site)) serverSite.value = before
        else if (settled) phone.storage.set(SITE_KEY, site)
      },
      { flush: 'sync' },
    )

    /** The language is also stored under the plain key "lang", for code that runs without the stores. */
    function setLang(code: string): void {
      phone.storage.set('lang', code)
      lang.value = code
    }
    function setSeverSite(site: ServerSite): void {
      serverSite.value = site
      siteUpdateTime.value = Date.now()
    }
    return {
      lang,
      languageTypeList,
      serverSite,
      siteUpdateTime,
      hasInitServerSiteAndI18n,
      currentSelectedLang,
      setLang,
      setSeverSite,
      setCurrentSelectedLang: (code: string) => void (currentSelectedLang.value = code),
      setLanguageTypeList: (list: LanguageEntry[]) => void (languageTypeList.value = list.filter(Boolean)),
      updateHasInitServerSiteAndI18n: (done: boolean) => void (hasInitServerSiteAndI18n.value = done),
    }
  },
  {
    persist: {
      pick: ['lang', 'languageTypeList', 'serverSite', 'hasInitServerSiteAndI18n', 'currentSelectedLang'],
    },
  },
)

/** Chinese pages count in steps of ten thousand. */
export const inChinese = (): boolean => useLocaleStore().lang === 'zh_CN'

/** True while the app runs on the International server site. */
export const isInternationalSite = (): boolean =>
  useLocaleStore().serverSite === ServerSite.INTERNATIONAL_STATION
