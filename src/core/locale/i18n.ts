import { mergeWith } from 'es-toolkit'
import { createI18n } from 'vue-i18n'
import { fetchJson } from '@/core/http/fetch-json'
import { staticUrl } from '@/core/settings/static-url'
import { shippedLanguage } from './languages'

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

/** The app's own texts and the tenant's, by language. Either can come first. */
const own = new Map<string, MessagePack>()
const tenants = new Map<string, MessagePack>()
const loading = new Map<string, Promise<void>>()

/** A tenant's pack is older or newer than the app: what it lacks, or has in another form, is said in our words. */
function layPacks(code: string): void {
  const texts = structuredClone(own.get(code) ?? {})
  mergeWith(texts, tenants.get(code) ?? {}, (ours: unknown, theirs: unknown) =>
    theirs && typeof theirs === typeof ours ? undefined : ours,
  )
  i18n.global.setLocaleMessage(code, texts)
}

/** Packs come with the app and are loaded when first needed. */
export function loadPack(code: string): Promise<void> {
  let pack = loading.get(code)
  if (!pack) {
    const file = staticUrl(`static/locale/${shippedLanguage(code)}.json`)
    pack = fetchJson<MessagePack>(file).then((texts) => {
      own.set(code, texts)
      layPacks(code)
    })
    loading.set(code, pack)
    pack.catch(() => loading.delete(code))
  }
  return pack
}

/** Lays the tenant's texts over ours. */
export function setPack(code: string, pack: MessagePack): void {
  tenants.set(code, pack)
  layPacks(code)
}

let newest = ''

/** Redraws every text at once when the pack is there; a pack that fails leaves the language as it was. */
export async function useLanguage(code: string): Promise<void> {
  newest = code
  await loadPack(code).catch((error: unknown) => {
    // The tenant's texts do alone.
    if (!tenants.has(code)) throw error
  })
  // Another language was chosen while this one was on its way.
  if (newest !== code) return
  i18n.global.locale.value = code
  document.documentElement.lang = code.replace('_', '-')
}
