// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import QxTabs from './QxTabs.vue'

setActivePinia(createPinia())

test('tells of another tab only, by tap and by key; its icon has a tap of its own', async () => {
  const click = vi.fn<(index: number) => void>()
  const list = [{ title: 'Day' }, { title: 'Month', iconInfo: { name: 'question-circle', click } }]
  const tabs = mount(QxTabs, { props: { list, label: 'title' } })
  const tab = (place: number) => tabs.findAll('[role=tab]')[place]!
  // The first tab is already chosen, so this tap tells nothing.
  await tab(0).trigger('click')
  // The icon gets the index of its tab, and its tap must not reach the tab itself.
  await tab(1).find('.qx-icon').trigger('click')
  expect(click).toHaveBeenCalledWith(1)
  expect(tabs.emitted('change')).toBeUndefined()

  await tab(1).trigger('click')
  // From the last of the two tabs the arrow wraps round to the first.
  await tab(1).trigger('keydown', { key: 'ArrowRight' })
  expect(tabs.emitted('change')).toEqual([
    [1, list[1]],
    [0, list[0]],
  ])
  await tabs.setProps({ value: 1 })
  expect(tab(1).attributes('aria-selected')).toBe('true')
  await tabs.setProps({ disabled: true })
  await tab(0).trigger('click')
  // Neither the value set by the owner nor the tap while disabled adds an event.
  expect(tabs.emitted('input')).toEqual([[1], [0]])
})
