// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { useUsersStore } from '@/core/session/users-store'
import { createNavigator, navigatorKey, pageKey, type Navigator } from '@/runtime'
import QxTabbar from '../tabbar/QxTabbar.vue'
import QxNavbar from './QxNavbar.vue'
import QxPageHeader from './QxPageHeader.vue'

// One store instance serves the whole file, so the permissions that a test sets stay until they
// are set again.
setActivePinia(createPinia())

let navigator: Navigator
// Each test starts with Bottom at index 0 and Above at index 1, on a navigator of its own.
beforeEach(async () => {
  navigator = createNavigator({
    routes: { Bottom: { path: 'bottom' }, Above: { path: 'above' } },
    load: () => Promise.resolve({ render: () => null }),
  })
  await navigator.push('Bottom')
  await navigator.push('Above')
})

/**
 * Provides what useTitleBar injects. The place is an index into the stack, so the default 1 mounts
 * the bar on Above, and 0 on the first page.
 */
function bar(widget: typeof QxNavbar | typeof QxPageHeader, props: object = {}, place = 1) {
  const provide = { [pageKey as symbol]: navigator.stack[place], [navigatorKey as symbol]: navigator }
  return mount(widget as typeof QxNavbar, { props, global: { provide } })
}

// A hook that gives a function is asked twice: leave awaits the hook, then calls what came back
// and awaits that too. No hook counts as a yes, while undefined from a hook counts as a no.
test.each([
  [undefined, 1],
  [() => false, 2],
  [() => undefined, 2],
  [async () => () => Promise.resolve(false), 2],
  [async () => () => true, 1],
])('with the hook %s the stack is %i deep', async (beforeBack, depth) => {
  for (const widget of [QxNavbar, QxPageHeader]) {
    // Where the first widget went back, the second needs a page above again.
    if (navigator.stack.length < 2) await navigator.push('Above')
    await bar(widget, { beforeBack }).find('button').trigger('click')
    await flushPromises()
    expect(navigator.stack).toHaveLength(depth)
  }
})

test('quick taps go back once, and the first page has a way home', async () => {
  const now = vi.spyOn(performance, 'now')
  const beforeBack = vi.fn<() => boolean>(() => false)
  const arrow = bar(QxNavbar, { beforeBack }).find('button')
  // The gap is measured from the last tap, not from the last one that counted. 1000 runs the hook;
  // 1200 and 1400 each come 200 ms after a tap and are dropped; 1700 comes 300 ms after one and
  // runs it again.
  for (const time of [1000, 1200, 1400, 1700]) {
    now.mockReturnValue(time)
    await arrow.trigger('click')
  }
  expect(beforeBack).toHaveBeenCalledTimes(2)
  expect(bar(QxNavbar, {}, 0).findAll('button')).toHaveLength(1)
  expect(bar(QxNavbar, { hideHome: true }, 0).findAll('button')).toHaveLength(0)
})

test('the tab bar shows what the user may open; an item without a text is no place', async () => {
  const item = (tabKey: number, text: string, permissionCode?: string) => ({
    tabKey,
    text,
    permissionCode,
    activeIcon: '',
    inactiveIcon: '',
  })
  const tabbarList = [item(1, 'Plants'), item(2, '', 'Create'), item(3, 'My', 'My')]
  const users = useUsersStore()
  users.updateButtonsPermissions(['Create'])
  const tabs = mount(QxTabbar, { props: { tabbarList, showMidButton: true } })
  expect(tabs.findAll('button')).toHaveLength(2)
  // The event carries the tabKey 2, not the index 1, and the current tab stays Plants.
  await tabs.findAll('button')[1]!.trigger('click')
  expect(tabs.emitted('on-tabbar-click')).toEqual([[2]])
  expect(tabs.find('[aria-current]').text()).toBe('Plants')
  users.updateButtonsPermissions(['My'])
  await flushPromises()
  expect(tabs.findAll('button').map((button) => button.text())).toEqual(['Plants', 'My'])
  expect(tabs.find('.qx-tabbar__arc').exists()).toBe(false)
})
