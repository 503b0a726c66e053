import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { LanguageChoice, ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { phone } from '@/phone'
import { resolveLang } from './language'

const entry = (lang: string) => ({ id: lang, lang, langName: lang })

it.each([
  ['zh-CN', 'zh-CN', 'zh_CN'],
  ['zh-Hans-CN', 'zh-Hans', 'zh_CN'],
  ['zh-TW', 'zh_TW', 'zh_TW'],
  ['zh-HK', undefined, 'zh_TW'],
  // The system's language comes before the app's.
  ['en-US', 'zh-Hans', 'en_US'],
  ['pt-BR', 'pt-BR', 'pt_BR'],
  // Not offered, so the site decides.
  ['de-AT', 'de-AT', 'en_US'],
  ['ja-JP', 'ja-JP', 'en_US'],
])('a phone abroad in %s, the app in %s: %s', (osLanguage, appLanguage, expected) => {
  setActivePinia(createPinia())
  const locale = useLocaleStore()
  locale.setSeverSite(ServerSite.INTERNATIONAL_STATION)
  locale.setCurrentSelectedLang(LanguageChoice.FOLLOW_SYSTEM)
  locale.setLanguageTypeList(['en_US', 'zh_CN', 'zh_TW', 'pt_PT', 'pt_BR'].map(entry))
  phone.storage.set('systemInfo', { osLanguage, appLanguage })
  expect(resolveLang()).toBe(expected)
})
