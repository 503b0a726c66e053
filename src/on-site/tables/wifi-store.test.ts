/*
 * Runs the store against a phone whose secure storage is an in-memory map and, where tables are
 * needed, a `fetch` that reads them from disk. `startApp` can be called again within a test to
 * play a restart: the state in memory is new, while text storage and `secrets` carry over. Both
 * are emptied before each test, so nothing leaks from one to the next.
 */
import { readFileSync } from 'node:fs'
import { createPinia, setActivePinia } from 'pinia'
import { createPersistedState } from 'pinia-plugin-persistedstate'
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { installPhone, phone } from '@/phone'
import { noUpgrade, useWifiStore } from './wifi-store'

const secrets = new Map<string, string>()

/**
 * Pinia holds plugins back until it is installed in an app, so without the empty app nothing would
 * be persisted or restored.
 */
function startApp() {
  const pinia = createPinia().use(createPersistedState({ storage: phone.storage.text }))
  createApp({}).use(pinia)
  setActivePinia(pinia)
  return useWifiStore()
}

beforeEach(() => {
  secrets.clear()
  for (const key of phone.storage.keys()) phone.storage.remove(key)
  installPhone({
    ...phone,
    secure: {
      available: true,
      // A missing key gives undefined, which the store reads as an empty set of passwords.
      get: async (key) => secrets.get(key),
      set: async (key, value) => void secrets.set(key, value),
      remove: async (key) => void secrets.delete(key),
    },
  })
})

test('a restart finds the upgrades and the home networks, whose passwords never lay in the clear', async () => {
  const store = startApp()
  store.updateHomeWiFiInfo('Garden', '')
  store.updateHomeWiFiInfo('Home', 'secret')
  store.pinaUpgradeResult.INV1 = { ...noUpgrade(), isUpgrading: true }
  // The persistence plugin writes from a watcher, which runs only after the current tick.
  await nextTick()
  expect(phone.storage.text.getItem('wifi')).not.toContain('secret')
  expect(phone.storage.text.getItem('wifi')).not.toContain('groupJsonData')

  const restarted = startApp()
  // Text storage brings back just the name; the passwords come from `secrets` through this call.
  await restarted.restoreHomeWifiPassword()
  expect(restarted.userHomeWiFiInfo).toEqual({ ssid: 'Home', passwords: { Garden: '', Home: 'secret' } })
  expect(restarted.pinaUpgradeResult).toMatchObject({ INV1: { isUpgrading: true, progress: 0 } })

  restarted.clearHomeWiFiInfo()
  await nextTick()
  expect(restarted.userHomeWiFiInfo).toEqual({ ssid: '', passwords: {} })
  expect(secrets.size).toBe(0)
})

test('the password that an earlier version kept in the clear is gone after a start', async () => {
  // The old shape has a single `password`, not the map by network name, so the map stays empty
  // while the name survives.
  const before = { userHomeWiFiInfo: { ssid: 'Home', password: 'secret' } }
  phone.storage.text.setItem('wifi', JSON.stringify(before))
  const store = startApp()
  await store.restoreHomeWifiPassword()
  expect(store.userHomeWiFiInfo).toEqual({ ssid: 'Home', passwords: {} })
  expect(phone.storage.text.getItem('wifi')).not.toContain('secret')
})

test('tables are fetched once, and those that failed again', async () => {
  let online = false
  const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(async (path) => {
    // Only paths with this fragment fail, so a single load has both outcomes.
    if (!online && String(path).includes('config/202/600')) throw new TypeError('offline')
    return new Response(readFileSync(new URL(`../..${path}`, import.meta.url)))
  })
  const store = startApp()
  // The second call finds the first one's promise in `loading` and waits for it, so no path is
  // requested twice.
  await Promise.all([store.loadJsonFile(), store.loadJsonFile()])
  const files = fetched.mock.calls.length
  expect(new Set(fetched.mock.calls.map(([path]) => path)).size).toBe(files)
  expect(Object.keys(store.groupJsonData[721]!)).toHaveLength(8)
  expect(store.eventRecordJsonData[710]?.['600.000.000']?.source).not.toHaveLength(0)
  expect(store.groupJsonData[202]?.['600.000.000']).toBeUndefined()

  online = true
  // Tables already held are skipped; this load asks only for those that failed.
  await store.loadJsonFile()
  expect(store.groupJsonData[202]?.['600.000.000']?.paramList[0]).toHaveProperty('modbus_addr')
  expect(store.specia1ParamJsonData[202]?.['600.000.000']?.[0].deviceList).toHaveLength(3)
  expect(store.groupJsonData[202]?.['600.000.001']).toBeUndefined()
  const again = fetched.mock.calls.length
  await store.loadJsonFile()
  expect(fetched).toHaveBeenCalledTimes(again)
})

test('the event table of one record does not put out those that came while it was on its way', async () => {
  let release!: () => void
  const late = new Promise<void>((resolve) => (release = resolve))
  const file = (path: string) => new Response(readFileSync(new URL(`../..${path}`, import.meta.url)))
  const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(async (path) => {
    await late
    return file(String(path))
  })
  const store = startApp()
  const one = store.loadEventTable('202', '600.000.000')
  // Calls from here on are answered at once, while one begun under the first mock still waits for
  // `release`.
  fetched.mockImplementation(async (path) => file(String(path)))
  await store.loadJsonFile()
  release()
  await one
  // Had the late table been merged into a copy taken before its request, only 202 would be left.
  // Integer-like keys are listed in ascending order, whatever order the tables came in.
  expect(Object.keys(store.eventRecordJsonData)).toEqual(['202', '206', '209', '220', '710'])
})
