// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { defineComponent } from 'vue'
import { ChartDateType } from '@/core/enums'
import { onReturn } from '@/core/navigation/on-return'
import type { ChartQuery } from '@/core/records/chart'
import { pageKey } from '@/runtime'
import { createPage } from '@/runtime/page-instance'
import PeriodChart from './PeriodChart.vue'
import PeriodPicker from './PeriodPicker.vue'
import { usePeriod } from './use-period'

// Only `Date` is faked, so real timers go on running and `flushPromises` can settle.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2024-05-17T12:00:00'), toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const onPage = () => ({
  [pageKey as symbol]: createPage({ name: 'Test', route: { path: 'test' }, params: {} }, {}, true),
})
/**
 * This plant's day ends at 16:00 on the phone's clock, so from then on the plant has 18 May while
 * the phone still has the 17th.
 */
const today = {
  dateStr: '2024-05-17',
  yearMonthStr: '2024-05',
  yearStr: '2024',
  endsAt: Date.parse('2024-05-17T16:00:00'),
}
const ahead = { ...today, dateStr: '2024-05-18', endsAt: Date.parse('2024-05-18T16:00:00') }

test('several charts share a question; one that fails leaves the others', async () => {
  const period = usePeriod(() => Promise.resolve(ahead))
  const power = period.answers((asked) => Promise.resolve(asked.dateStr))
  const earnings = period.answers((asked) =>
    asked.type === ChartDateType.DAY ? Promise.resolve(1) : Promise.reject(new Error('offline')),
  )
  await flushPromises()
  expect([power.reading.value?.answer, earnings.reading.value?.answer]).toEqual(['2024-05-18', 1])
  // The state turns to asking before the first await, so both charts are awaited at once, without
  // a flush.
  period.choosePeriod(ChartDateType.YEAR)
  expect([power.awaited.value, earnings.awaited.value]).toEqual([true, true])
  await flushPromises()
  expect(power.reading.value).toEqual({ asked: { type: 3, dateStr: '2024' }, answer: '2024' })
  // The failed answer belongs to 2024, not to the day that was drawn, so the old reading is
  // dropped; waiting ends all the same.
  expect([earnings.reading.value, earnings.awaited.value]).toEqual([undefined, false])
})

test('without a place the phone tells the day, also the next one', async () => {
  const read = vi.fn((asked: ChartQuery) => Promise.resolve(asked.dateStr))
  const period = usePeriod()
  period.answers(read)
  await flushPromises()
  period.chooseDate('2024-05-10')
  await period.refresh()
  // The refresh before this one found the same day and kept 10 May. Now the phone's day has
  // changed, and the question moves to the 18th.
  vi.setSystemTime(new Date('2024-05-18T12:00:00'))
  await period.refresh()
  expect(read.mock.calls.map(([{ dateStr }]) => dateStr)).toEqual([
    '2024-05-17',
    '2024-05-10',
    '2024-05-10',
    '2024-05-18',
  ])
})

test('a lost answer does not move the plant to where the phone is', async () => {
  const readToday = vi.fn(() => Promise.resolve<typeof ahead | undefined>(ahead))
  const period = usePeriod(readToday)
  await period.refresh()
  period.chooseDate('2024-05-03')
  // Once the plant has told its day, a missing answer falls back on that day, not on the phone's
  // 17 May.
  readToday.mockResolvedValue(undefined)
  await period.refresh()
  expect(period.question.value.dateStr).toBe('2024-05-03')
  period.choosePeriod(ChartDateType.DAY)
  expect(period.question.value.dateStr).toBe(ahead.dateStr)
})

test('a date that was chosen before the plant told its day stays', async () => {
  const period = usePeriod(() => Promise.resolve(ahead))
  // Chosen while the first answer is still pending. The plant's day is stored when it comes, but
  // the question stays until a period is picked.
  period.chooseDate('2024-05-16')
  await flushPromises()
  expect(period.question.value.dateStr).toBe('2024-05-16')
  period.choosePeriod(ChartDateType.DAY)
  expect(period.question.value.dateStr).toBe(ahead.dateStr)
})

test('a date that was chosen while nobody could tell the day of the plant stays, too', async () => {
  const readToday = vi.fn(() => Promise.resolve<typeof ahead | undefined>(undefined))
  const period = usePeriod(readToday)
  await flushPromises()
  period.chooseDate('2024-05-10')
  // This is the plant's first word, though it comes with a refresh, so moving from 17 to 18 May
  // doesn't count as a new day.
  readToday.mockResolvedValue(ahead)
  await period.refresh()
  expect(period.question.value.dateStr).toBe('2024-05-10')
})

test('a day that ended while the page stood is yesterday', async () => {
  const readToday = vi.fn(() => Promise.resolve(today))
  const period = usePeriod(readToday)
  await flushPromises()
  period.choosePeriod(ChartDateType.MONTH)
  // Choosing a period looks for a new day too, but before `endsAt` it returns without asking.
  expect(readToday).toHaveBeenCalledTimes(1)
  readToday.mockResolvedValue(ahead)
  // Exactly at `endsAt` the day counts as over. The question first takes the stored 17 May, then
  // moves on when the plant answers.
  vi.setSystemTime(new Date('2024-05-17T16:00:00'))
  period.choosePeriod(ChartDateType.DAY)
  await flushPromises()
  expect(period.question.value.dateStr).toBe(ahead.dateStr)
})

test('the new day is found with the screen on, and leaves whoever looks at another one', async () => {
  // Fakes all timers this time, so that the minute interval runs along with the clock.
  vi.useFakeTimers({ now: new Date('2024-05-17T15:50:00') })
  const readToday = vi.fn(() => Promise.resolve(today))
  const returned = vi.fn()
  let period!: ReturnType<typeof usePeriod>
  const wrapper = mount(
    defineComponent({
      // The interval is set only where a page can be injected, which needs a mounted component.
      setup() {
        onReturn(returned)
        period = usePeriod(readToday)
        return () => undefined
      },
    }),
    { global: { provide: onPage() } },
  )
  const read = vi.fn((asked: ChartQuery) => Promise.resolve(asked.dateStr))
  const chart = period.answers(read)
  await vi.advanceTimersByTimeAsync(5 * 60_000)
  period.chooseDate('2024-05-10')
  readToday.mockResolvedValue(ahead)
  // It is 16:10 and the plant's day has ended, but the interval asks nothing while 10 May is on
  // view.
  await vi.advanceTimersByTimeAsync(15 * 60_000)
  expect([chart.reading.value?.answer, returned.mock.calls.length]).toEqual(['2024-05-10', 0])
  // 17 May is still the stored present, so the next tick, at 16:11, asks the plant, moves to the
  // 18th and calls the page's show hooks once.
  period.chooseDate('2024-05-17')
  await vi.advanceTimersByTimeAsync(60_000)
  expect([chart.reading.value?.answer, returned.mock.calls.length]).toEqual([ahead.dateStr, 1])
  wrapper.unmount()
})

test('a new period is asked for once, although the page and the full screen both show the date', async () => {
  setActivePinia(createPinia())
  const read = vi.fn((asked: ChartQuery) => Promise.resolve(asked.dateStr))
  const page = defineComponent({
    components: { PeriodChart, PeriodPicker },
    setup() {
      const period = usePeriod()
      return { period, chart: period.answers(read) }
    },
    template: `<PeriodPicker :period="period" />
      <PeriodChart :period="period" :chart="chart" asks="in-full-screen">drawn</PeriodChart>`,
  })
  const wrapper = mount(page, { global: { provide: onPage() } })
  await flushPromises()
  await wrapper.find('.statistics__figures .qx-image').trigger('click')
  const months = wrapper.findAll('[role=radio]').filter((radio) => radio.text().endsWith('month'))
  expect(months).toHaveLength(2)
  // Both pickers follow one question, so the new month may come back through `chooseDate`; that
  // call is ignored while the answer is awaited, and '2024-05' is read once.
  await months[1]!.trigger('click')
  await flushPromises()
  expect(read.mock.calls.map(([{ dateStr }]) => dateStr)).toEqual(['2024-05-17', '2024-05'])
})
