import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { hideToast, pageKey } from '@/runtime'
import { toast } from '@/runtime/overlays'
import { createPage } from '@/runtime/page-instance'
import { useCloudUpgrade } from './use-cloud-upgrade'

const cloud = vi.hoisted(() => ({ task: {} as object, isLost: false }))
const done = (result: unknown) => ({ success: true, code: 10000, message: '', result, timestamp: 0 })
vi.mock('@/api/firmware', () => ({
  getFirmwareUpgradeStatusApi: async () => {
    if (cloud.isLost) throw new Error('No line')
    return done(cloud.task)
  },
  upgradeFirmwareApi: async () => done(null),
}))

const app = createApp({})
app.provide(
  pageKey,
  createPage({ name: 'Upgrade', route: { path: 'up' }, params: { sn: '3021' } }, {}, false),
)
const useUpgrade = () => app.runWithContext(() => useCloudUpgrade('3021'))

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  cloud.task = { upgradeStatus: 1, fileName: 'old' }
})
afterEach(() => {
  hideToast()
  vi.useRealTimers()
})

it.each([
  ['its end', { upgradeStatus: 1, fileName: 'new' }, 'upgradeSuc'],
  ['its failure', { upgradeStatus: '2', deviceUpgradeDescribeText: 'Battery low' }, 'Battery low'],
  ['that it never began', undefined, 'notBegun'],
])('tells who has left the page %s', async (_, end, text) => {
  const page = effectScope()
  const upgrade = page.run(() => useUpgrade())!
  await vi.advanceTimersByTimeAsync(0)
  await upgrade.start('7')
  page.stop()
  if (end) cloud.task = { upgradeStatus: 0 }
  await vi.advanceTimersByTimeAsync(40_000)
  expect(toast.value).toBeUndefined()
  if (end) cloud.task = end
  await vi.advanceTimersByTimeAsync(10_000)
  if (!end) await vi.advanceTimersByTimeAsync(20_000)
  expect(toast.value?.text).toMatch(new RegExp(`^3021.*${text}$`))
})

it('never says that an upgrade did not begin while the cloud is out of reach', async () => {
  const page = effectScope()
  const { start, state } = page.run(() => useUpgrade())!
  await vi.advanceTimersByTimeAsync(0)
  await start('7')
  cloud.isLost = true
  await vi.advanceTimersByTimeAsync(300_000)
  expect([state.value, toast.value]).toEqual(['starting', undefined])
  cloud.isLost = false
  cloud.task = { upgradeStatus: 1, fileName: 'new' }
  await vi.advanceTimersByTimeAsync(10_000)
  expect(state.value).toBe('shown')
  page.stop()
})

it('goes on with what was begun when the user leaves while it is sent, and comes back', async () => {
  const [first, second] = [effectScope(), effectScope()]
  const upgrade = first.run(() => useUpgrade())!
  await vi.advanceTimersByTimeAsync(0)
  const sent = upgrade.start('7')
  first.stop()
  await sent
  // The cloud still tells of the last one.
  const { state } = second.run(() => useUpgrade())!
  await vi.advanceTimersByTimeAsync(5_000)
  expect(state.value).toBe('starting')
  second.stop()
  cloud.task = { upgradeStatus: 0 }
  await vi.advanceTimersByTimeAsync(20_000)
  cloud.task = { upgradeStatus: 1, fileName: 'new' }
  await vi.advanceTimersByTimeAsync(10_000)
  expect(toast.value?.text).toMatch(/^3021.*upgradeSuc$/)
})

it('tells the end, too, to who comes back for a moment, and shows it to who comes back after it', async () => {
  const visit = () => {
    const page = effectScope()
    return { page, upgrade: page.run(() => useUpgrade())! }
  }
  cloud.task = { upgradeStatus: 0 }
  const first = visit()
  await vi.advanceTimersByTimeAsync(0)
  first.page.stop()
  // Gone again before the first answer.
  visit().page.stop()
  await vi.advanceTimersByTimeAsync(5_000)
  cloud.task = { upgradeStatus: 1, fileName: 'new' }
  const { page, upgrade } = visit()
  await vi.advanceTimersByTimeAsync(0)
  expect(upgrade.state.value).toBe('shown')
  page.stop()

  cloud.task = { upgradeStatus: 0 }
  const second = visit()
  await vi.advanceTimersByTimeAsync(0)
  second.page.stop()
  visit().page.stop()
  cloud.task = { upgradeStatus: 1, fileName: 'newer' }
  await vi.advanceTimersByTimeAsync(10_000)
  expect(toast.value?.text).toMatch(/^3021.*upgradeSuc$/)
})

it('tells the end of the same package, installed once more', async () => {
  const page = effectScope()
  const upgrade = page.run(() => useUpgrade())!
  await vi.advanceTimersByTimeAsync(0)
  await upgrade.start('7')
  page.stop()
  const before = cloud.task
  cloud.task = { upgradeStatus: 0 }
  await vi.advanceTimersByTimeAsync(10_000)
  cloud.task = before
  await vi.advanceTimersByTimeAsync(10_000)
  expect(toast.value?.text).toMatch(/^3021.*upgradeSuc$/)
})

it('shows the upgrade that somebody else has begun meanwhile', async () => {
  const page = effectScope()
  const upgrade = page.run(() => useUpgrade())!
  await vi.advanceTimersByTimeAsync(0)
  expect(upgrade.state.value).toBe('idle')
  cloud.task = { upgradeStatus: 0, fileName: 'theirs' }
  await upgrade.start('7')
  await vi.advanceTimersByTimeAsync(0)
  expect(upgrade.task.value?.fileName).toBe('theirs')
  expect(toast.value?.text).toMatch(/upgrading$/)
  page.stop()
})
