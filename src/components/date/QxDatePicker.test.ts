// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { ChartDateType } from '@/core/enums'
import { tabBar } from '@/runtime'
// Here, so that its loading is not on a test's clock.
import '../picker/QxPicker.vue'
import { clamp, readTime } from '../picker/time-columns'
import QxDatePicker from './QxDatePicker.vue'

/**
 * One text for each period. A change to months takes "2024-05" from here and a change to years
 * takes "2024", whatever day was shown before.
 */
const may = { dateStr: '2024-05-17', yearMonthStr: '2024-05', yearStr: '2024' }
beforeEach(() => setActivePinia(createPinia()))

test('steps over the ends of months and follows the period', async () => {
  const stepper = mount(QxDatePicker, { props: { defaultTime: '2024-03-01', timezoneDate: may } })
  // The skipped middle button shows the date and opens the picker.
  const [back, , on] = stepper.findAll('button')
  await back!.trigger('click')
  await stepper.setProps({ period: ChartDateType.MONTH })
  await on!.trigger('click')
  await stepper.setProps({ period: ChartDateType.TOTAL })
  await stepper.setProps({ period: ChartDateType.YEAR })
  await back!.trigger('click')
  // Five reports for six actions, because the change to the total period reports nothing. 2024 is
  // a leap year, so one day before 1 March is the 29th.
  expect(stepper.emitted('date-change')!.flat()).toEqual(['2024-02-29', '2024-05', '2024-06', '2024', '2023'])
})

test('a date from the page changes what is shown and reports nothing', async () => {
  const stepper = mount(QxDatePicker, { props: { defaultTime: '2024-03-01' } })
  // An empty text for the current period is no date, so the default stays on show.
  await stepper.setProps({ timezoneDate: { ...may, dateStr: '' } })
  expect(stepper.text()).toBe('2024-03-01')
  await stepper.setProps({ timezoneDate: may })
  expect(stepper.text()).toBe('2024-05-17')
  await stepper.setProps({ defaultTime: '2024-01-02' })
  expect(stepper.text()).toBe('2024-01-02')
  // Only what the user does, or a change of period, is reported. A date that the page itself sets
  // would otherwise come back to it as an event.
  expect(stepper.emitted('date-change')).toBeUndefined()
})

test('its picker covers the tab bar and gives it back when the page goes', async () => {
  const stepper = mount(QxDatePicker, { props: { tabbar: true } })
  await stepper.findAll('button')[1]!.trigger('click')
  expect(tabBar.hidden.value).toBe(true)
  // The picker comes by a dynamic import, and until that has settled there is no component to
  // find.
  await vi.dynamicImportSettled()
  const picker = stepper.findComponent({ name: 'QxPicker' })
  picker.vm.$emit('confirm', { year: '2023', month: '02', day: '09' })
  expect(stepper.emitted('date-change')).toEqual([['2023-02-09']])
  stepper.unmount()
  expect(tabBar.hidden.value).toBe(false)
})

test.each([
  ['2024-02-29 07:08:09', [2024, 2, 29, 7, 8, 9]],
  ['2023-02-31', [2023, 2, 28]],
  ['2023-11', [2023, 11]],
  ['2023-5-3', [2023, 5, 3]],
])('reads %s', (text, expected) => {
  // Relies on the key order from year down to second. Parts that the text leaves out are not
  // compared, so "2023-11" checks two numbers only.
  expect(Object.values(readTime(text)).slice(0, expected.length)).toEqual(expected)
})

test('a clock alone keeps the day; a longer month keeps its last day', () => {
  const now = readTime('')
  // The clock's three parts are overwritten, so a second that passes between the two readings
  // changes nothing.
  expect(readTime('23:59:01')).toEqual({ ...now, hour: 23, minute: 59, second: 1 })
  // 31 January moved to February 2024 is cut to the 29th.
  expect(clamp({ ...readTime('2024-01-31'), month: 2 }).day).toBe(29)
})
