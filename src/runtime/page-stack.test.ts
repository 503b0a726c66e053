// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { defineComponent, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { createNavigator } from './navigator'
import { showModal } from './overlays'
import PageStack from './PageStack.vue'

it('the keyboard goes to a dialog that code has opened, and back', async () => {
  const page = defineComponent(() => () => h('button', { id: 'ask' }, 'Ask'))
  const navigator = createNavigator({ routes: { Page: { path: 'page' } }, load: async () => page })
  await navigator.push('Page')
  // The stack has to be attached to the document: a detached element can't take focus, and the
  // checks on `activeElement` would then say nothing.
  const stack = mount(PageStack, { props: { navigator }, attachTo: document.body })
  const button = stack.get<HTMLElement>('#ask').element
  const shown = stack.get('.page')
  button.focus()

  const answer = showModal({ title: 'Sure?' })
  await vi.waitFor(() => expect(document.activeElement?.textContent).toContain('Sure?'))
  // While the dialog is open the page beneath it is inert, so its button can neither be focused
  // nor clicked. The attribute must go again with the answer, or the button couldn't take the
  // focus back.
  expect(shown.attributes()).toHaveProperty('inert')
  await stack.get('.modal__confirm').trigger('click')
  expect(await answer).toBe(true)
  await vi.waitFor(() => expect(document.activeElement).toBe(button))
  expect(shown.attributes()).not.toHaveProperty('inert')
  stack.unmount()
})

it('what concerns the whole app is asked until it is answered, whatever page comes', async () => {
  const routes = { Page: { path: 'page' }, Next: { path: 'next' } }
  const navigator = createNavigator({ routes, load: async () => defineComponent(() => () => h('p')) })
  await navigator.push('Page')
  const stack = mount(PageStack, { props: { navigator } })
  // The two dialogs are opened on the same page and differ only in `everywhere`. When `replaceAll`
  // takes that page away, the plain one is settled with false, so its caller doesn't wait forever,
  // while the other stays open over Next and can still be confirmed.
  const full = showModal({ title: 'Full', everywhere: true })
  const sure = showModal({ title: 'Sure?' })
  await navigator.replaceAll('Next')
  expect(await sure).toBe(false)
  expect(stack.findAll('.modal').map((dialog) => dialog.text())).toEqual([expect.stringContaining('Full')])
  await stack.get('.modal__confirm').trigger('click')
  expect(await full).toBe(true)
  stack.unmount()
})
