// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { h } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import QxFormItem from '../form/QxFormItem.vue'
import QxSearch from '../search/QxSearch.vue'
import QxInput from './QxInput.vue'

setActivePinia(createPinia())
// The loss of focus is told after a delay, which the tests step through by hand.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('typed text is told as the page wants it, half a word as it stands', async () => {
  const input = mount(QxInput, { props: { value: 'a', trim: true, beautyPhoneStyle: true } })
  const field = input.find('input')
  await field.setValue(' 139 0000 0001 ')
  // Inner spaces go as well as outer ones, and the field itself is rewritten to match what was
  // told.
  expect(input.emitted('update:modelValue')).toEqual([['13900000001']])
  expect(input.emitted('input')).toEqual([['13900000001']])
  expect(field.element.value).toBe('13900000001')

  field.element.value = 'shang hai'
  // While an input method is composing, the text must stay untouched, or the half-written word
  // would be broken. The end of the composition then tells it without its space.
  field.element.dispatchEvent(new InputEvent('input', { isComposing: true }))
  expect(field.element.value).toBe('shang hai')
  field.element.dispatchEvent(new Event('compositionend'))
  expect(input.emitted('input')!.at(-1)).toEqual(['shanghai'])

  // A new value from the page replaces what was typed.
  await input.setProps({ value: 'from the page' })
  expect(field.element.value).toBe('from the page')
})

test('a row of a form takes the words of a copied line, not its end; "Done" closes the keyboard', async () => {
  // Focus works only for elements in the document, hence the attachment. Inside a form row the
  // field is a textarea, so it can receive line breaks.
  const row = mount(QxFormItem, { slots: { default: QxInput }, attachTo: document.body })
  const field = row.findComponent(QxInput)
  await row.find('textarea').setValue('Ann Lee\nann@solvane.test\n')
  // The inner line break becomes a space, and the last one is dropped.
  expect(field.emitted('update:modelValue')).toEqual([['Ann Lee ann@solvane.test']])

  const area = row.find('textarea')
  area.element.focus()
  await area.trigger('keydown', { key: 'Enter' })
  expect(document.activeElement).not.toBe(area.element)
})

test('the clear icon stays in reach for a moment after the field has lost the focus', async () => {
  const input = mount(QxInput, { props: { modelValue: 'text', clearable: true } })
  // Looked up anew each time, because the icon comes and goes.
  const clear = () => input.find('.qx-input__icon')
  expect(clear().exists()).toBe(false)
  await input.find('input').trigger('focus')
  await input.find('input').trigger('blur')
  // One millisecond before the blur is told. A tap on the icon takes the focus from the field
  // first, so an icon that vanished at once could never be hit.
  await vi.advanceTimersByTimeAsync(99)
  expect(clear().exists()).toBe(true)
  await clear().trigger('click')
  expect(input.emitted('input')).toEqual([['']])
  await vi.advanceTimersByTimeAsync(1)
  // Tells "text" although the field was cleared: nobody here answers the update, so the page's
  // value is still the old one.
  expect(input.emitted('blur')).toEqual([['text']])

  // Back in the field within that moment, it has not left.
  await input.setProps({ modelValue: 'more' })
  await input.find('input').trigger('blur')
  // The new focus must cancel the waiting blur; 200 ms later the count is still one.
  await input.find('input').trigger('focus')
  await vi.advanceTimersByTimeAsync(200)
  expect(clear().exists()).toBe(true)
  expect(input.emitted('blur')).toHaveLength(1)
})

test.each([
  [{ type: 'select' }, 1],
  [{ disabled: true }, 1],
  [{ type: 'text' }, 0],
])('%o reports %i taps', async (props, taps) => {
  const onClick = vi.fn<() => void>()
  const input = mount(QxInput, { props: { ...props, onClick } })
  await input.trigger('click')
  await input.trigger('keydown', { key: 'Enter' })
  // A click and the Enter key each count as a tap, so one expected tap means two calls, and none
  // stays none.
  expect(onClick).toHaveBeenCalledTimes(taps * 2)
  // The inner field is disabled in just those cases where the whole acts as a button.
  expect(input.find('.qx-input__field').attributes('disabled') !== undefined).toBe(taps > 0)
})

test('a search box tells of an emptied keyword, and only a disabled one of taps', async () => {
  const search = mount(QxSearch, { props: { modelValue: 'inverter' } })
  // Emptying tells both a change and a clear; the later "meter" tells a change only.
  await search.find('input').setValue('')
  await search.find('input').setValue('meter')
  await search.find('input').trigger('keydown', { key: 'Enter' })
  await search.trigger('click')
  // Other events may occur beside these, but each list must match in full, so a second clear would
  // fail.
  expect(search.emitted()).toMatchObject({
    change: [[''], ['meter']],
    clear: [['']],
    confirm: [['meter']],
  })
  expect(search.emitted('click')).toBeUndefined()
  await search.setProps({ disabled: true })
  await search.trigger('click')
  // One tap, told without an argument.
  expect(search.emitted('click')).toEqual([[]])
})

test('a field that opens a choice says what it is for and what it holds', () => {
  const form = mount(
    () =>
      h(QxFormItem, { label: 'Plant type' }, () =>
        h(QxInput, { type: 'select', modelValue: 'Commercial', onClick: () => undefined }),
      ),
    { attachTo: document.body },
  )
  const button = form.get('[role=button]')
  // The attribute lists several ids, and a screen reader joins their texts in that order: first
  // the label, then the chosen value.
  const named = button
    .attributes('aria-labelledby')!
    .split(' ')
    .map((id) => document.getElementById(id)!)
  // An aria-label takes precedence over the text content, as it does for a screen reader.
  expect(named.map((part) => part.getAttribute('aria-label') ?? part.textContent)).toEqual([
    'Plant type',
    'Commercial',
  ])
})
