/*
 * Checks that the grid-code store takes over what an earlier storage format held and still has it
 * after a restart. Each start builds a new Pinia over the same phone storage.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { persistence } from '@/core/settings/persistence'
import { phone } from '@/phone'
import { useGirdCodeStore } from './grid-code-store'

async function startApp() {
  const pinia = createPinia().use(persistence(phone.storage.text))
  // Pinia holds plugins back until an app installs it; without this line the store would start
  // without persistence.
  createApp({}).use(pinia)
  setActivePinia(pinia)
  const store = useGirdCodeStore()
  await store.setGridCodeCache()
  await nextTick()
  return store
}

it('keeps what an earlier version downloaded', async () => {
  const fiji = {
    country: '68',
    countryName: 'Fiji',
    standard: 'AS/NZS 4777.2',
    productTypeCode: '202',
    productModelCode: '001.000.000',
    version: '001.000.000',
  }
  // Nothing is shipped, so the group can come only from storage.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json([]))
  phone.storage.text.setItem('girdCode', JSON.stringify({ gridCodeCache: [fiji], gridCodeGroup: {} }))
  expect((await startApp()).gridCodeGroup).toEqual({ Fiji: [fiji] })
  expect((await startApp()).gridCodeGroup).toEqual({ Fiji: [fiji] })
})
