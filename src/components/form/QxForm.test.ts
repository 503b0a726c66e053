// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h, nextTick, reactive, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import QxInput from '../input/QxInput.vue'
import QxForm from './QxForm.vue'
import QxFormItem from './QxFormItem.vue'

/**
 * Mounts a form with three rows: an empty required one, one whose rule fails for "x", and one
 * without rules. Model and switch are handed out so that a test can change them and send again.
 */
function makeForm() {
  const model = reactive({ user: { name: '', mail: 'x' }, note: 'first' })
  const showsMail = ref(true)
  const submit = vi.fn()
  // Answers with a promise, so the form has to wait for the verdict before it submits.
  const isMail = (value: string) => Promise.resolve(value.includes('@'))
  const form = mount(
    defineComponent({
      components: { QxForm, QxFormItem },
      setup: () => ({ model, showsMail, submit, isMail }),
      template: `
        <QxForm ref="form" :model="model" @submit="submit">
          <QxFormItem label="Name" field="user.name" required />
          <QxFormItem v-if="showsMail" field="user.mail" :rules="[{ validator: isMail, message: 'No address' }]" />
          <QxFormItem field="note" />
        </QxForm>`,
    }),
  )
  const errors = () => form.findAll('.qx-form-item__error').map((line) => line.text())
  const send = async () => {
    // A row that was just switched off has to leave the form before the submit, or it would still
    // be tested.
    await nextTick()
    await form.find('form').trigger('submit')
    // The messages appear only after the promises of the rules have settled.
    await flushPromises()
  }
  return { model, showsMail, submit, form, errors, send }
}

test('only rows that are shown are tested, and each says what is wrong', async () => {
  const { model, showsMail, submit, errors, send } = makeForm()
  await send()
  // The required row has no message of its own and falls back to the built-in one; the other shows
  // the text of its rule.
  expect(errors()).toEqual(['请填写必要的内容', 'No address'])
  model.user.name = 'Ada'
  showsMail.value = false
  await send()
  expect(errors()).toEqual([])
  // Once for two sends: the first one failed and must not reach the page.
  expect(submit).toHaveBeenCalledOnce()
})

test('a reset takes back values and messages', async () => {
  const { model, form, errors, send } = makeForm()
  model.note = 'changed'
  // Two rows fail here, so there are messages for the reset to remove.
  await send()
  const exposed = form.findComponent(QxForm).vm as unknown as { reset: () => void }
  exposed.reset()
  await flushPromises()
  expect(model.note).toBe('first')
  expect(errors()).toEqual([])
})

test('a field goes by the label of its row', () => {
  const row = mount(QxFormItem, { props: { label: 'Name' }, slots: { default: QxInput } })
  const label = row.find('textarea').attributes('aria-labelledby')
  // An attribute selector takes the id whatever characters it holds, where "#" would need some of
  // them escaped.
  expect(row.find(`[id="${label}"]`).text()).toBe('Name')
  const named = mount(QxFormItem, {
    props: { label: 'Phone' },
    slots: { default: () => h(QxInput, { 'aria-label': 'Area code', placeholder: 'Choose' }) },
  })
  // The field's own name must reach the textarea even inside a row that has a label.
  expect(named.find('textarea').attributes()).toMatchObject({ 'aria-label': 'Area code' })
})
