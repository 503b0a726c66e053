// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { i18n, loadPack, setPack, t, useLanguage } from './i18n'

/**
 * Keyed by file name, as the stub looks them up. Polish has no entry because pl_PL isn't shipped
 * and resolves to en_US.json.
 */
const packs: Record<string, object> = {
  'de_DE.json': { app: { my: 'Ich', cloud: { save: 'Sichern', send: 'Senden' } } },
  'it_IT.json': { app: { my: 'Io', cloud: { save: 'Salva', send: 'Invia' } } },
  'en_US.json': { app: { my: 'Me', cloud: { save: 'Save', send: 'Send' } } },
}
beforeEach(() => {
  vi.stubGlobal('fetch', async (url: string) => Response.json(packs[url.split('/').at(-1)!]))
})

/** One text is lacking, one is empty, two are new. */
const tenants = { app: { my: 'Konto', cloud: { save: '', extra: 'Mehr' }, extra: 'Neu' } }
const texts = () => ['app.my', 'app.cloud.save', 'app.cloud.send', 'app.cloud.extra', 'app.extra'].map(t)

it("lays the tenant's texts over the app's own, whichever comes first", async () => {
  await useLanguage('de_DE')
  expect(t('app.my')).toBe('Ich')
  // The app's pack is there already, so both are merged anew. An empty text is falsy and leaves
  // "Sichern" in place.
  setPack('de_DE', tenants)
  expect(texts()).toEqual(['Konto', 'Sichern', 'Senden', 'Mehr', 'Neu'])

  // Comes before the app's own texts, which are laid under it on loading. The string "nuvola" then
  // meets a tree, and the differing type keeps the whole own branch.
  setPack('it_IT', { app: { my: 'Conto', cloud: 'nuvola' } })
  await useLanguage('it_IT')
  expect(texts().slice(0, 3)).toEqual(['Conto', 'Salva', 'Invia'])
})

it('speaks English where a language of the tenant has no text', async () => {
  // Stores the English texts under pl_PL itself: the fallback locale is zh_CN and would not give
  // "Save".
  await loadPack('pl_PL')
  setPack('pl_PL', { app: { my: 'Moje' } })
  await useLanguage('pl_PL')
  expect(i18n.global.locale.value).toBe('pl_PL')
  expect(texts().slice(0, 3)).toEqual(['Moje', 'Save', 'Send'])
})
