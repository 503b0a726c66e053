/*
 * Starts a store link on a simulated phone for three pairs of system and brand, and compares what
 * the phone logged as opened.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { useHeadersStore } from '@/core/http/headers-store'
import type { AppVersionRecord } from '@/core/records/app-version'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { usePackage } from './use-package'

/**
 * The address has no `.apk` in it, so it is opened, not downloaded.
 */
const version = { url: 'https://solvane.test/app', packageType: '0' } as AppVersionRecord

it.each([
  ['its own market', 'android', 'HUAWEI', /^open market:.* in com\.huawei\.appmarket$/],
  ['the address where it has no market', 'harmony', 'HUAWEI', /^open https:\/\/solvane\.test\/app$/],
  ['the address of any other phone', 'android', 'xiaomi', /^open https:\/\/solvane\.test\/app$/],
] as const)('a store link opens %s, and nobody stays behind', async (_, system, brand, opened) => {
  setActivePinia(createPinia())
  const { sim } = await startSimPhone({ system })
  useHeadersStore().systemInfo = { brand }
  const leave = vi.fn()
  await usePackage(() => version, { leave }).start()
  // The whole log is compared: one opening, and nothing beside it.
  expect(sim.log).toEqual([expect.stringMatching(opened)])
  expect(leave).toHaveBeenCalledOnce()
})
