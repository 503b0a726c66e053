// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { defineComponent } from 'vue'
import { expect, it, vi } from 'vitest'
import { createNavigator, navigatorKey } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { rememberChange, useCure } from './use-cure'

it('asks for each device that was set, also for one below another', async () => {
  const navigator = createNavigator({ routes: { Setting: { path: 'setting' } }, load: async () => ({}) })
  async function open(sn: string) {
    await navigator.push('Setting', { sn })
    let cure!: ReturnType<typeof useCure>
    const Setting = defineComponent(() => {
      cure = useCure({ sn, canCure: () => true, cure: vi.fn() })
      return () => null
    })
    const provide = { [pageKey as symbol]: navigator.top(), [navigatorKey as symbol]: navigator }
    const page = mount(Setting, { global: { provide } })
    return { page, ...cure }
  }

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
