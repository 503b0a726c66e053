// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toast } from '@/runtime/overlays'
import QxCalendar from './QxCalendar.vue'

setActivePinia(createPinia())
// Months count from 0, so today is 20 February 2024, in a month of 29 days.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 1, 20, 12) }))
afterEach(() => void vi.useRealTimers())

/**
 * Mounts an open calendar and lets 20 ms of the fake clock pass, so that short timers have run.
 * The helpers find days by their aria labels and look them up anew at each call, as the grid
 * changes with the month.
 */
async function open(props: object) {
  const calendar = mount(QxCalendar, { props: { visible: true, ...props } })
  await vi.advanceTimersByTimeAsync(20)
  const day = (date: string) => calendar.find(`[aria-label="${date}"]`)
  return {
    calendar,
    tap: (date: string) => day(date).trigger('click'),
    chosen: () => calendar.findAll('[aria-pressed=true]').map((cell) => cell.attributes('aria-label')!),
    isDisabled: (date: string) => day(date).attributes('disabled') !== undefined,
    confirm: () => calendar.find('.qx-button').trigger('click'),
    step: (place: number) => calendar.findAll('.qx-calendar__months button')[place]!.trigger('click'),
  }
}

test('a range is two taps; an earlier day begins it anew', async () => {
  const { calendar, tap, chosen, confirm } = await open({ mode: 'range', startText: 'from', endText: 'to' })
  // Without defaults, today is marked.
  expect(chosen()).toEqual(['2024-02-20'])
  // One tap gives only the start of a range, so confirming emits no change.
  await tap('2024-02-10')
  await confirm()
  expect(calendar.emitted('change')).toBeUndefined()
  // The 5th lies before the 10th and becomes the new start; the 8th then ends a range of four
  // days.
  await tap('2024-02-05')
  await tap('2024-02-08')
  expect(chosen()).toEqual(['2024-02-05', '2024-02-06', '2024-02-07', '2024-02-08'])
  await confirm()
  expect(calendar.emitted('close')!.at(-1)).toEqual([false])
  expect(calendar.emitted('change')).toEqual([
    [expect.objectContaining({ startDate: '2024-02-05', endDate: '2024-02-08', startMonth: 2, endDay: 8 })],
  ])
  // The range was complete, so this tap starts another. The same day twice is a range of one day,
  // which carries the end text alone.
  await tap('2024-02-12')
  await tap('2024-02-12')
  expect(chosen()).toEqual(['2024-02-12'])
  expect(calendar.findAll('small').map((mark) => mark.text())).toEqual(['to'])
})

// The labels have two-digit months, so '2024-2-18' has to find the same cell as '2024-02-18'.
test.each(['2024-2-18', '2024-02-18'])('defaults written %s mark their days', async (defaultStartDate) => {
  const props = { mode: 'range', defaultStartDate, defaultEndDate: '2024-02-20' }
  const { calendar, chosen, tap } = await open(props)
  expect(chosen()).toEqual(['2024-02-18', '2024-02-19', '2024-02-20'])
  // This tap drops the default range, and `init` has to bring its three days back.
  await tap('2024-02-01')
  ;(calendar.vm as unknown as { init: () => void }).init()
  await flushPromises()
  expect(chosen()).toHaveLength(3)
})

test('days out of bounds take no taps, and years out of bounds are not shown', async () => {
  const { calendar, isDisabled, step, tap, chosen, confirm } = await open({
    minDate: '2024-02-03',
    minYear: 2024,
  })
  // The lower bound itself can be chosen. The 21st is disabled although no upper bound is given,
  // as it lies after today.
  expect(['2024-02-02', '2024-02-03', '2024-02-20', '2024-02-21'].map(isDisabled)).toEqual([
    true,
    false,
    false,
    true,
  ])
  await tap('2024-02-21')
  expect(chosen()).toEqual(['2024-02-20'])
  // One month back: January, with 31 days.
  await step(1)
  expect(calendar.findAll('.qx-calendar__day')).toHaveLength(31)
  // December 2023 would lie before `minYear`, so a toast appears and January stays.
  await step(1)
  expect(toast.value?.text).toBeTruthy()
  expect(calendar.find('.qx-calendar__month').text()).toBe('2024-1')
  await confirm()
  // Paging does not move the choice: the result is still 20 February, and `days` is 29 although
  // January is on show.
  expect(calendar.emitted('change')![0]![0]).toMatchObject({ result: '2024-02-20', days: 29, isToday: true })
})
