// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { defineComponent } from 'vue'
import { expect, it, vi } from 'vitest'
import { pageEvents } from '@/core/events'
import { CHANGED_LATE } from '@/core/requests/submit'
import { createNavigator, hideToast, navigatorKey } from '@/runtime'
import { toast } from '@/runtime/overlays'
import { pageKey } from '@/runtime/page'
import { useOutcomeToast } from './tell-outcome'

it('reaches whoever comes back to the page, and whoever has left it from the one above', async () => {
  const routes = { Home: { path: 'home' }, Setting: { path: 'setting' }, News: { path: 'news' } }
  const navigator = createNavigator({ routes, load: async () => ({}) })
  await navigator.push('Home')
  // The page sets no subject, so this `sn` is what names it once it is out of sight.
  await navigator.push('Setting', { sn: 'INV1' })
  let tell!: ReturnType<typeof useOutcomeToast>
  const Setting = defineComponent(() => {
    tell = useOutcomeToast()
    return () => null
  })
  // Taken while Setting is on top: the mounted component must get that page's instance, or its
  // moves and texts would belong to another.
  const provide = { [pageKey as symbol]: navigator.top(), [navigatorKey as symbol]: navigator }
  const page = mount(Setting, { global: { provide } })

  await navigator.push('News')
  tell('Saved')
  expect(toast.value).toBeUndefined()
  await navigator.back()
  await vi.waitFor(() => expect(toast.value?.text).toBe('Saved'))

  hideToast()
  await navigator.push('News')
  tell('Refused', undefined, 'Limit')
  const readsAgain = vi.fn()
  const stop = pageEvents.on(CHANGED_LATE, readsAgain)
  // Ends the scope while News is above, which tells what still waits. "Saved" went off that list
  // when it was shown, so the event comes once, not twice.
  page.unmount()
  expect(readsAgain).toHaveBeenCalledOnce()
  stop()
  expect(toast.value?.text).toMatch(/^INV1 Limit.*Refused$/)
  hideToast()
  // With the scope gone nothing waits for the page: the text is told as soon as its promise
  // resolves, and the second argument is not called.
  tell(async () => 'Started', vi.fn())
  await vi.waitFor(() => expect(toast.value?.text).toMatch(/^INV1.*Started$/))
})
