// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import WheelSheet from '../picker/WheelSheet.vue'
import QxSelect from './QxSelect.vue'

setActivePinia(createPinia())

const kinds = [
  { id: 7, name: 'Roof', extra: 0 },
  { id: 8, name: 'Field' },
]
const tree = [
  {
    value: 'de',
    label: 'Germany',
    children: [
      { value: 'be', label: 'Berlin' },
      { value: 'by', label: 'Bavaria' },
    ],
  },
  { value: 'tr', label: 'Turkey', children: [{ value: 'iz', label: 'Izmir' }] },
]

/**
 * Mounts an open select and waits for its box, since the wheels cannot be found earlier.
 */
async function open(props: object) {
  const select = mount(QxSelect, { props: { visible: true, ...props } })
  await vi.waitFor(() => expect(select.find('.qx-popup__box').exists()).toBe(true))
  const wheels = select.findComponent(WheelSheet)
  return {
    select,
    // Stands for the user turning the wheels: one index per column.
    turn: (places: number[]) => wheels.vm.$emit('update:selected', places),
    async confirmed() {
      await select.find('.qx-picker__confirm').trigger('click')
      await flushPromises()
      // Takes the latest confirm, so that a test can confirm more than once.
      return select.emitted('confirm')?.at(-1)?.[0]
    },
  }
}

// One index picks from the single column: 1 is Field. Two indexes do not fit it, and the first
// entry is taken. The extra of 0 is handed on as it is.
test.each([
  [[1], { value: 8, label: 'Field', extra: '' }],
  [[1, 1], { value: 7, label: 'Roof', extra: 0 }],
])('begins at %o', async (defaultValue, expected) => {
  const { select, confirmed } = await open({ list: kinds, valueName: 'id', labelName: 'name', defaultValue })
  expect(await confirmed()).toEqual([expected])
  // Confirming also asks the owner to close.
  expect(select.emitted('input')).toEqual([[false]])
})

test('the columns of a tree follow each other', async () => {
  const { turn, confirmed } = await open({ list: tree, mode: 'mutil-column-auto', defaultValue: [0, 1] })
  expect(await confirmed()).toMatchObject([{ value: 'de' }, { value: 'by' }])
  // Turkey has a single child, so the second index, left at 1 from Bavaria, lies beyond the new
  // column and falls back to Izmir.
  turn([1, 1])
  expect(await confirmed()).toMatchObject([{ value: 'tr' }, { value: 'iz' }])
})

test('an empty list shows so and has nothing to confirm', async () => {
  // No list is given at all, which must count as empty.
  const { select } = await open({ mode: 'mutil-column-auto' })
  expect(select.find('.qx-empty').exists()).toBe(true)
  expect(select.find('.qx-picker__confirm').exists()).toBe(false)
})
