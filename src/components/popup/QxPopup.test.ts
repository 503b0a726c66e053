// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useUsersStore } from '@/core/session/users-store'
import { pageKey, tabBar } from '@/runtime'
import { createPage } from '@/runtime/page-instance'
import QxDialog from '../dialog/QxDialog.vue'
import QxIntlDialog from '../dialog/QxIntlDialog.vue'
import QxActionMenu from './QxActionMenu.vue'
import QxPopup from './QxPopup.vue'
import SideDrawer from './SideDrawer.vue'

/**
 * Builds a page by hand: the frame holds the scroller, and popups are expected in the frame, next
 * to the scroller. The page's layers list what back can close, the innermost last.
 */
function makePage() {
  const frame = document.createElement('section')
  const scroller = document.createElement('div')
  frame.append(scroller)
  document.body.append(frame)
  const page = createPage({ name: 'Test', route: { path: 'test' }, params: {} }, {}, true)
  page.scroller = scroller
  return { page, frame, scroller }
}
/**
 * Rebuilt before each test. The options are a function so that they read the current world and not
 * the one of an earlier test.
 */
let world: ReturnType<typeof makePage>
const options = () => ({
  attachTo: world.scroller,
  global: { provide: { [pageKey as symbol]: world.page } },
})
/**
 * Searches the whole frame, because a popup does not stay where it was mounted.
 */
const find = (selector: string) => world.frame.querySelector<HTMLElement>(selector)
/** The content follows the mask. */
const settle = async () => {
  // The tick renders the mask; the content needs the 20 ms of fake time as well.
  await nextTick()
  await vi.advanceTimersByTimeAsync(20)
}

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  world = makePage()
})
afterEach(() => {
  vi.useRealTimers()
  document.body.replaceChildren()
})

test('a tap on the mask closes once, however the owner answers', async () => {
  // The owner answers the close event by setting visible to false, at a moment when the popup has
  // already closed by itself. That late answer must not cause a second close.
  const popup = mount(QxPopup, {
    ...options(),
    props: { visible: true, onClose: () => popup.setProps({ visible: false }) },
    slots: { default: '<p class="inside">Text</p>' },
  })
  await settle()
  expect(popup.emitted()).toMatchObject({ input: [[true]], open: [[]] })
  // Beside the page's scroller, so that nothing of the page cuts it off.
  expect(find('.inside')?.closest('.qx-popup')?.parentElement).toBe(world.frame)

  // A tap on the content closes nothing, and neither does a tap on the mask so soon after the
  // opening. The one input event so far is the true of the opening.
  find('.inside')!.click()
  // The second half of a double tap.
  find('.qx-mask')!.click()
  expect(popup.emitted('input')).toHaveLength(1)
  // After 300 ms more the mask takes taps.
  await vi.advanceTimersByTimeAsync(300)
  find('.qx-mask')!.click()
  // The input event with false comes at once, but close waits for the end of the movement: it is
  // still missing after 249 ms. The 500 ms that follow cover both the close and the owner's answer
  // to it.
  expect(popup.emitted('input')).toEqual([[true], [false]])
  await vi.advanceTimersByTimeAsync(249)
  expect(popup.emitted('close')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(500)
  expect(popup.emitted('close')).toHaveLength(1)
  expect(find('.inside')).toBeNull()

  // The popup must be able to open again after it has closed by itself.
  await popup.setProps({ visible: true })
  await settle()
  expect(find('.inside')).not.toBeNull()
})

test('an opening during the closing keeps the popup and reports no close', async () => {
  const popup = mount(QxPopup, { ...options(), props: { visible: true } })
  await settle()
  await popup.setProps({ visible: false })
  // 100 ms is in the middle of the closing. The long wait after the new opening would bring out a
  // closing timer that was left running.
  await vi.advanceTimersByTimeAsync(100)
  await popup.setProps({ visible: true })
  await vi.advanceTimersByTimeAsync(1000)
  expect(popup.emitted('close')).toBeUndefined()
  expect(find('.qx-popup--shown')).not.toBeNull()
})

test('back closes a popup whose content is still to come, and none comes', async () => {
  const popup = mount(QxPopup, { ...options(), props: { visible: true } })
  // Two ticks without any fake time bring the mask but not yet the content.
  await nextTick()
  await nextTick()
  expect(find('.qx-mask--shown')).not.toBeNull()
  // The last layer is the one that back closes, so calling it stands for the back key.
  world.page.layers.at(-1)!()
  await vi.advanceTimersByTimeAsync(1000)
  expect(popup.emitted()).toMatchObject({ input: [[true], [false]], close: [[]] })
  // The opening was never completed, so open is not told, though input and close are. The wait of
  // 1000 ms proves that the content does not turn up afterwards.
  expect(popup.emitted('open')).toBeUndefined()
  expect(find('.qx-popup')).toBeNull()
})

test('layers lie around the given level', async () => {
  mount(QxPopup, { ...options(), props: { visible: true, zIndex: 900 } })
  await settle()
  // The given level belongs to the place of the content; the popup lies one below it and the mask
  // two below.
  expect(['.qx-popup', '.qx-mask', '.qx-popup__place'].map((part) => find(part)!.style.zIndex)).toEqual([
    '899',
    '898',
    '900',
  ])
})

test('back closes the innermost popup; the keyboard returns to where it was', async () => {
  const field = document.createElement('input')
  world.scroller.append(field)
  // The field has the focus before anything opens, which makes it the element that must have it
  // again at the end.
  field.focus()
  const lower = mount(QxPopup, { ...options(), props: { visible: true } })
  const dialog = mount(QxDialog, { ...options(), props: { visible: false, content: 'Sure?' } })
  await settle()
  // The dialog opens after the lower popup is settled, so its layer is the last one.
  await dialog.setProps({ visible: true })
  await settle()
  expect(document.activeElement?.closest('[role=alertdialog]')).not.toBeNull()

  // Back only makes the dialog report cancel; it stays until its owner sets visible to false.
  world.page.layers.at(-1)!()
  expect(dialog.emitted('cancel')).toHaveLength(1)
  await dialog.setProps({ visible: false })
  await vi.advanceTimersByTimeAsync(300)
  // With the dialog gone, the last layer belongs to the lower popup, and this call closes that
  // one.
  world.page.layers.at(-1)!()
  await vi.advanceTimersByTimeAsync(300)
  expect(lower.emitted('close')).toHaveLength(1)
  expect(world.page.layers).toHaveLength(0)
  expect(document.activeElement).toBe(field)
})

test.each([
  [QxDialog, 'qx-dialog--china'],
  [QxIntlDialog, 'qx-dialog--intl'],
])('a dialog reports its buttons and leaves closing to its owner', async (Dialog, look) => {
  const confirm = vi.fn()
  const cancel = vi.fn()
  const dialog = mount(Dialog, {
    ...options(),
    props: { visible: true, content: 'Text', confirmText: 'Yes', onConfirm: confirm, onCancel: cancel },
  })
  await settle()
  expect(find(`.${look} .qx-dialog__spacer`)).not.toBeNull()
  // The cancel button comes first in the document, the confirm button second.
  const [no, yes] = world.frame.querySelectorAll('button')
  expect(yes!.textContent!.trim()).toBe('Yes')
  yes!.click()
  no!.click()
  // Without maskCloseAble a tap beside the box is no cancel, so the count of cancels stays at the
  // one from the button.
  find('.qx-popup__place')!.click()
  await vi.advanceTimersByTimeAsync(1000)
  expect([confirm.mock.calls.length, cancel.mock.calls.length]).toEqual([1, 1])
  // Nobody has changed visible, so the dialog is still there after both answers.
  expect(find('.qx-popup--shown')).not.toBeNull()
  await dialog.setProps({ isDoubleBtn: false, title: 'Later' })
  expect(world.frame.querySelectorAll('button')).toHaveLength(1)
  expect(find('.qx-dialog__spacer')).not.toBeNull()
})

test('a tap beside a dialog is told when it may close it', async () => {
  const dialog = mount(QxDialog, { ...options(), props: { visible: true, maskCloseAble: true } })
  await settle()
  // Passes the time after the opening in which taps beside the box are ignored.
  await vi.advanceTimersByTimeAsync(300)
  find('.qx-popup__place')!.click()
  await vi.advanceTimersByTimeAsync(250)
  expect(dialog.emitted('click-mask')).toHaveLength(1)
})

test('an action menu marks what is chosen, closes, then tells', async () => {
  const list = [
    { text: 'A', value: 0 },
    { text: 'B', value: 1 },
  ]
  // The selected value 0 is falsy and must still mark the entry A.
  const menu = mount(QxActionMenu, {
    ...options(),
    props: { modelValue: true, list, selectedKey: 'value', selectedValue: 0 },
  })
  await settle()
  const entries = world.frame.querySelectorAll<HTMLElement>('[role=option]')
  expect([...entries].map((entry) => entry.getAttribute('aria-selected'))).toEqual(['true', 'false'])
  entries[1]!.click()
  // The event carries the entry as it was before the tap, hence selected is false, followed by its
  // index.
  expect(menu.emitted('change')).toEqual([[{ text: 'B', value: 1, selected: false }, 1]])
  expect(menu.emitted('update:active')).toEqual([[1]])
  // The choice is told at once, the closing only 250 ms later.
  expect(menu.emitted('update:modelValue')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(250)
  expect(menu.emitted('update:modelValue')).toEqual([[false]])
})

test('a menu offers what the user may do, with its place in the whole list', async () => {
  useUsersStore().buttonsPermissions = ['Unbind']
  const list = [
    { text: 'Set', permissionCode: 'Set' },
    { text: 'Upgrade', hide: true },
    { text: 'Unbind', permissionCode: 'Unbind', icon: 'unbind' },
    { text: 'Share' },
  ]
  const menu = mount(QxActionMenu, { ...options(), props: { list, modelValue: true } })
  await settle()
  const entries = world.frame.querySelectorAll<HTMLElement>('[role=option]')
  // Set lacks its permission and Upgrade is hidden, so two of the four entries remain.
  expect([...entries].map((entry) => entry.innerText)).toEqual(['Unbind', 'Share'])
  entries[0]!.click()
  // Unbind is shown first but reported with 2, its index in the full list. An owner can thus look
  // it up without knowing what was hidden.
  expect(menu.emitted('change')).toMatchObject([[{ text: 'Unbind' }, 2]])
})

test('a drawer on a tab page takes the place of the tab bar until it has gone', async () => {
  world.page.route = { path: 'tab', tabBar: true }
  const drawer = mount(SideDrawer, { ...options(), props: { visible: false } })
  // Changes the drawer, lets it settle and tells whether the tab bar is hidden at that moment.
  const move = async (visible: boolean) => {
    await drawer.setProps({ visible })
    await settle()
    return tabBar.hidden.value
  }
  expect(await move(true)).toBe(true)
  // Right after the closing starts the drawer still covers the page, so the bar comes back only
  // once the movement is over.
  expect(await move(false)).toBe(true)
  await vi.advanceTimersByTimeAsync(300)
  expect(tabBar.hidden.value).toBe(false)

  // A chart in full screen has hidden it, and still needs the room.
  tabBar.hide()
  await move(true)
  await move(false)
  await vi.advanceTimersByTimeAsync(300)
  // The bar was hidden before the drawer came, so the drawer must not show it when it goes.
  expect(tabBar.hidden.value).toBe(true)
  // The tab bar's state is shared by the module, so it has to be restored before the next step.
  tabBar.show()

  await move(true)
  drawer.unmount()
  // A drawer that is removed while open has no closing movement, and the bar returns at once.
  expect(tabBar.hidden.value).toBe(false)
})
