// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { defineComponent } from 'vue'
import { expect, test, vi } from 'vitest'
import { pageEvents } from '@/core/events'
import { createNavigator, navigatorKey } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { useDeviceOfPage } from './device-of-page'

const now = { sn: 'INV1', productTypeCode: '202', productProtocol: '600.000.000' }
// Vitest hoists this call above `now`. That works because `now` is read only when `getTopology` is
// called, which is after it has been set.
vi.mock('@/on-site/parameters/use-local-debug-params', () => ({
  useLocalDebugParams: () => ({ getTopology: async () => [{ ...now, sn: 'INV0' }, now] }),
}))

test('after an upgrade the registers are those of the new version', async () => {
  setActivePinia(createPinia())
  const navigator = createNavigator({ routes: { Device: { path: 'device' } }, load: async () => ({}) })
  // The page is opened with the version from before the upgrade; the mocked topology reports
  // 600.000.000 for the same serial number.
  await navigator.push('Device', { sn: now.sn, productTypeCode: '202', deviceProtocolVer: '001.000.000' })
  let device!: ReturnType<typeof useDeviceOfPage>['device']
  const Device = defineComponent(() => {
    // Taken out of setup so that the test watches the very object that the page holds, not a copy.
    device = useDeviceOfPage().device
    return () => null
  })
  const provide = { [pageKey as symbol]: navigator.top(), [navigatorKey as symbol]: navigator }
  mount(Device, { global: { provide } })
  expect(device.productProtocol).toBe('001.000.000')
  pageEvents.emit('refresh-topo')
  // The handler awaits the topology, so the new version isn't there yet when `emit` returns.
  await vi.waitFor(() => expect(device).toMatchObject(now))
})
