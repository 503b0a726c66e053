// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { delay } from 'es-toolkit'
import { defineComponent } from 'vue'
import { expect, it, vi } from 'vitest'
import { createNavigator, navigatorKey } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { rememberChange, useCure } from './use-cure'

const navigator = createNavigator({ routes: { Setting: { path: 'setting' } }, load: async () => ({}) })

async function open(sn: string) {
  await navigator.push('Setting', { sn })
  const tellDevice = vi.fn(async () => 'written' as const)
  let cure!: ReturnType<typeof useCure>
  const Setting = defineComponent(() => {
    cure = useCure({ sn, canCure: () => true, cure: tellDevice })
    return () => null
  })
  const provide = { [pageKey as symbol]: navigator.top(), [navigatorKey as symbol]: navigator }
  const page = mount(Setting, { global: { provide } })
  return { page, tellDevice, ...cure }
}

it('asks for each device that was set, also for one below another', async () => {
  const first = await open('X')
  rememberChange('X')
  const second = await open('Y')
  expect(await second.beforeBack()).toBe(true)
  rememberChange('Y')
  expect(await second.beforeBack()).toBe(false)
  await second.answer(false)
  second.page.unmount()
  expect(await first.beforeBack()).toBe(false)
})

it('asks before the device has a value, and makes it keep that once it has', async () => {
  const { beforeBack, answer, tellDevice } = await open('Z')
  let arrive = () => {}
  rememberChange('Z', new Promise<void>((resolve) => (arrive = resolve)))
  expect(await beforeBack()).toBe(false)
  const kept = answer(true)
  await delay(0)
  expect(tellDevice).not.toHaveBeenCalled()
  arrive()
  await kept
  expect(tellDevice).toHaveBeenCalledOnce()
})
