import { createI18n } from 'vue-i18n'
import { fetchJson } from '@/core/http/fetch-json'
import { staticUrl } from '@/core/settings/static-url'

/** A pack is a tree whose leaves are texts. */
export interface MessagePack {
  [key: string]: string | MessagePack
}

export const FALLBACK_LANGUAGE = 'zh_CN'

/** Texts are plain: `@`, `{` and `|` are letters, not syntax. */
export const i18n = createI18n({
  legacy: false,
  locale: FALLBACK_LANGUAGE,
  fallbackLocale: FALLBACK_LANGUAGE,
  messages: {} as Record<string, MessagePack>,
  missingWarn: false,
  fallbackWarn: false,
  messageCompiler: (message) => () => String(message),
})

/** Translates outside components; reactive when read in a template or a computed value. */
export const t = (key: string): string => i18n.global.t(key)

/** Stands between a label and its value, as the language writes it. */
export function colon(): string {
  const lang = i18n.global.locale.value
  if (lang.startsWith('zh')) return '：'
  return lang === 'fr_FR' ? '\u00a0: ' : ': '
}

const loading = new Map<string, Promise<void>>()

/** Packs come with the app and are loaded when first needed. */
export function loadPack(code: string): Promise<void> {
  if (i18n.global.availableLocales.includes(code)) return Promise.resolve()
  let pack = loading.get(code)
  if (!pack) {
    pack = fetchJson<MessagePack>(staticUrl(`static/locale/${code}.json`)).then((texts) => {
      // A pack from the cloud that came first is newer.
      if (!i18n.global.availableLocales.includes(code)) setPack(code, texts)
    })
    loading.set(code, pack)
    pack.catch(() => loading.delete(code))
  }
  return pack
}

export const setPack = (code: string, pack: MessagePack): void => i18n.global.setLocaleMessage(code, pack)

let newest = ''

/** Redraws every text at once when the pack is there; a pack that fails leaves the language as it was. */
export async function useLanguage(code: string): Promise<void> {
  newest = code
  await loadPack(code)
  // Another language was chosen while this one was on its way.
  if (newest !== code) return
  i18n.global.locale.value = code
  document.documentElement.lang = code.replace('_', '-')
}
