// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import QxDatePicker from '@/components/date/QxDatePicker.vue'
import { useOverviewStore } from '@/app/messages/overview-store'
import { ChartDateType, ChartRank, ServerSite } from '@/core/enums'
import { installEndpoints } from '@/core/http/endpoint'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useUsersStore } from '@/core/session/users-store'
import { pageKey, tabBar } from '@/runtime'
import { createPage, setAway, setVisible } from '@/runtime/page-instance'
import { checkedKeys, toggleParameter } from './curve-choice'
import { headlineLines } from './headline'
import QxChartStatistics from './QxChartStatistics.vue'

type Body = Record<string, unknown>
/**
 * A request that waits for the test to settle it, so that each test decides on the order of the
 * replies.
 */
interface Call {
  /**
   * Only the last part of the path.
   */
  path: string
  body: Body
  /**
   * Also lets the component take the reply in and render, so the page can be checked right after
   * the await.
   */
  answer: (result: unknown, code?: number) => Promise<void>
  fail: () => Promise<void>
}
/**
 * In the order in which they were asked. Requests that `atOnce` answers never get in here, so
 * indexes and lengths count only the waiting ones.
 */
let calls: Call[] = []
/**
 * The plant's calendar is a day ahead of the phone's clock, which is set to 17 May below. A date
 * in a request thus shows which of the two it came from.
 */
const zone = { dateStr: '2024-05-18', yearMonthStr: '2024-05', yearStr: '2024' }
/** Answered at once; the charts wait for the test. */
let atOnce: Record<string, unknown> = {}

beforeEach(() => {
  // Only Date is faked. Real timers have to go on, or flushPromises would never come back.
  vi.useFakeTimers({ now: new Date('2024-05-17T20:00:00'), toFake: ['Date'] })
  // Has to come before the stores are used, so that each test starts with fresh ones.
  setActivePinia(createPinia())
  useLocaleStore().lang = 'en_US'
  useUsersStore().userInformation = { permissionLevel: 1, id: 7 }
  calls = []
  atOnce = {
    timezone: zone,
    getDictDetailByLabelName: { records: [{ dictValue: '7', labelName: 'EUR' }] },
    getPlantPowerPercentage: { isStorageFlag: false },
  }
  // `success` stays true with any code; a refusal is played by another code, such as 10001.
  const envelope = (result: unknown, code = 10000) => ({
    success: true,
    message: '',
    code,
    result,
    timestamp: 0,
  })
  installEndpoints(
    (path, body) =>
      new Promise((resolve, reject) => {
        const name = path.split('/').at(-1)!
        // Looked up at the moment of the request, so a test may change a reply halfway. Setting a
        // name to undefined sends its requests to `calls`.
        if (atOnce[name]) return resolve(envelope(atOnce[name]) as never)
        calls.push({
          path: name,
          body: body as Body,
          answer: async (result, code) => {
            resolve(envelope(result, code) as never)
            await flushPromises()
          },
          fail: async () => {
            reject(new Error('offline'))
            await flushPromises()
          },
        })
      }),
    () => undefined,
  )
})
// Vitest would otherwise carry the fixed date into what runs next.
afterEach(() => vi.useRealTimers())

/**
 * Draws nothing but its name, by which `shown` tells the charts apart. The props are declared so
 * that Vue doesn't write them into the element as attributes.
 */
const chart = (name: string) =>
  defineComponent({ name, props: ['chartDetails', 'period', 'legendStatus'], template: `<i>${name}</i>` })

/**
 * Mounts the card inside a page of its own, as it finds its page by injection. The requests made
 * on mounting are already in `calls` when this returns.
 */
async function card(props: InstanceType<typeof QxChartStatistics>['$props'] = {}) {
  const page = createPage({ name: 'Test', route: { path: 'test', tabBar: true }, params: {} }, {}, true)
  const wrapper = mount(QxChartStatistics, {
    props,
    global: {
      provide: { [pageKey as symbol]: page },
      stubs: {
        QxChartArea: chart('power'),
        QxChartMix: chart('mix'),
        QxChartColumn: chart('column'),
        QxChartMorearea: chart('parameters'),
      },
    },
  })
  await flushPromises()
  // Searched anew at each call, since the drawing comes and goes with the state of the card.
  const drawn = () => wrapper.find('.chart-stage__drawing')
  // Undefined means that no chart is on view, as after a failure on a new date.
  const shown = () => (drawn().exists() ? drawn().text() : undefined)
  const choose = async (period: ChartDateType) => {
    // The periods are the first radios and count from 1: TOTAL is 4 and so sits at index 3.
    await wrapper.findAll('[role=radio]')[period - 1]!.trigger('click')
    await flushPromises()
  }
  return {
    wrapper,
    page,
    shown,
    choose,
    lines: () => wrapper.findAll('.statistics__line').map((line) => line.text()),
  }
}

test('shows today where the user lives, then the periods he chooses', async () => {
  const { wrapper, shown, choose, lines } = await card()
  // The 18th is the plant's day; by the phone it is still the 17th.
  expect(calls[0]).toMatchObject({
    path: 'getChartDataByUserId',
    body: { type: 1, dateStr: '2024-05-18', userId: 7 },
  })
  // 1500 kWh is shown as 1.50 MWh, and the currency 7 finds its name under dictValue '7'.
  await calls[0]!.answer({ userKwh: 1500, userEarnings: 20, moneyUnit: 7, moneyUnitFlag: true })
  expect(shown()).toBe('power')
  expect(lines()).toEqual([
    'solvane.app.common.business.todayElectricity：1.50 MWh',
    'solvane.app.userDetails.dayProfit：20.00 EUR',
  ])
  atOnce.getDictDetailByLabelName = { records: [{ dictValue: '7', labelName: 'Euro' }] }
  // The new language fetches the names of the currencies again but not the chart: the next entry
  // in `calls` is already the one for TOTAL.
  useLocaleStore().setLang('it_IT')
  await flushPromises()
  expect(lines()[1]).toContain('20.00 Euro')
  await choose(ChartDateType.TOTAL)
  expect(calls[1]!.body).toMatchObject({ type: 4, dateStr: '' })
  // Until the reply is there, the title stays with the figures still on view, which are those of
  // the day.
  expect(lines()[0]).toContain('todayElectricity')
  await calls[1]!.answer({ userKwh: 9, moneyUnitFlag: true })
  expect(shown()).toBe('mix')
  await choose(ChartDateType.MONTH)
  expect(calls[2]!.body).toMatchObject({ type: 2, dateStr: '2024-05' })
  await calls[2]!.answer({ userKwh: 9 })
  expect(shown()).toBe('column')
  // One event for each choice; the period shown at the start isn't announced.
  expect(wrapper.emitted('tab-change')).toEqual([[4], [2]])
})

test('earnings get their currency with the next refresh when it was lost', async () => {
  // Takes the dictionary out of the instant replies, so that the test can let it fail.
  atOnce.getDictDetailByLabelName = undefined
  const { wrapper, lines } = await card()
  // The last one, because a refresh asks under the same name again.
  const called = (name: string) => calls.findLast(({ path }) => path === name)!
  await called('getDictDetailByLabelName').fail()
  await called('getChartDataByUserId').answer({ userEarnings: 20, moneyUnit: 7, moneyUnitFlag: true })
  // The end of the pattern matters: the figure stands there without a unit, and the line isn't
  // dropped.
  expect(lines()[1]).toMatch(/：20.00$/)
  void wrapper.vm.refresh()
  // Only the dictionary is answered here, so the currency joins figures that are already on view.
  await called('getDictDetailByLabelName').answer({ records: [{ dictValue: '7', labelName: 'EUR' }] })
  expect(lines()[1]).toMatch(/：20.00 EUR$/)
})

test('the newest question wins; a failure never leaves the chart of another day', async () => {
  const { wrapper, shown, lines } = await card()
  await calls[0]!.answer({ userKwh: 1 })
  const step = (date: string) => wrapper.findComponent(QxDatePicker).vm.$emit('date-change', date)
  step('2024-05-17')
  step('2024-05-16')
  await flushPromises()
  await calls.at(-1)!.answer({ userKwh: 16 })
  // The older question is answered last and must not overwrite the 16.
  await calls.at(-2)!.answer({ userKwh: 17 })
  expect(lines()[0]).toContain('16.00')

  step('2024-05-15')
  await flushPromises()
  await calls.at(-1)!.fail()
  // The figures of the 16th would be wrong under the date of the 15th, so chart and lines both go.
  expect([shown(), lines()]).toEqual([undefined, []])
  await wrapper.find('.load-failed button').trigger('click')
  await flushPromises()
  // Trying again asks for the date that failed, not for today.
  expect(calls.at(-1)!.body.dateStr).toBe('2024-05-15')
  await calls.at(-1)!.answer({ userKwh: 15 })
  step('2024-05-15')
  await flushPromises()
  // This failure concerns the date already on view, so its chart may stay.
  await calls.at(-1)!.answer(null, 10001)
  expect(lines()[0]).toContain('15.00')
})

test('a plant with a battery has its own columns', async () => {
  const { shown, choose } = await card({ chartRank: ChartRank.STATION_CHART_RANK, stationId: '5' })
  await calls[0]!.answer({ plantKwh: 1 })
  await choose(ChartDateType.YEAR)
  await calls[1]!.answer({ plantKwh: 1 })
  expect(shown()).toBe('mix')
  // Turned on between the two choices: the year was drawn without a battery, the month is drawn
  // with one.
  atOnce.getPlantPowerPercentage = { isStorageFlag: true }
  await choose(ChartDateType.MONTH)
  await calls[2]!.answer({ plantKwh: 1 })
  expect(shown()).toBe('column')
})

/**
 * The cloud gives the mark as text. Only u1 is checked by default, which makes u2 the one to
 * toggle.
 */
const tree = [
  {
    groupName: 'Voltage',
    childDeviceParamList: [
      { dataModelParamKey: 'u1', groupName: 'U1', defaultDisplay: '1' },
      { dataModelParamKey: 'u2', groupName: 'U2', defaultDisplay: '0' },
    ],
  },
]

test('a device draws its default parameters, then those that the user confirms', async () => {
  atOnce.deviceParamTree = tree
  const { wrapper, shown } = await card({
    chartRank: ChartRank.DEVICE_CHART_RANK,
    deviceDetail: { sn: 'A1', productTypeCode: '202' },
  })
  // The tree is answered at once, so the first request that waits is already the one for the
  // curve.
  expect(calls[0]).toMatchObject({
    path: 'getDeviceParamCurve',
    body: { dataModelParamKeyList: ['u1'], sn: 'A1' },
  })
  await calls[0]!.answer({ paramListBO: { timeList: [], paramListValue: [] } })
  expect(shown()).toBe('parameters')
  const panel = wrapper.findComponent({ name: 'ParameterScreen' })
  // Opens the panel and toggles in one go. The item is read from the panel's list after opening,
  // because an item of an earlier list may no longer count.
  const tap = async (index: number) => {
    await wrapper.find('.statistics__screen').trigger('click')
    panel.vm.$emit('toggle', panel.props('list')[0].children[index])
  }
  await tap(1)
  // Opened again without a confirm: the edit is gone.
  await tap(1)
  panel.vm.$emit('confirm')
  await flushPromises()
  // Both taps hit u2. Had the first one survived, the second would have unchecked it and only u1
  // would be asked for.
  expect(calls[1]!.body.dataModelParamKeyList).toEqual(['u1', 'u2'])
  panel.vm.$emit('reset')
  await flushPromises()
  // A reset asks at once, without a confirm.
  expect(calls[2]!.body.dataModelParamKeyList).toEqual(['u1'])
  // Opening the panel and toggling ask for nothing: the start, the confirm and the reset make
  // three.
  expect(calls).toHaveLength(3)
})

test('a meter has its own questions and counts in both directions', async () => {
  const { shown, choose, lines } = await card({
    chartRank: ChartRank.METER_CHART_RANK,
    deviceDetail: { sn: 'M1' },
    defaultSelectParams: ['forward'],
  })
  expect(calls[0]).toMatchObject({
    path: 'getMeterDayCurveBySn',
    body: { dateStr: '2024-05-18', keyList: ['forward'], sn: 'M1' },
  })
  await calls[0]!.answer({ forwardActiveEnergy: '12.5' })
  expect(shown()).toBe('parameters')
  await choose(ChartDateType.TOTAL)
  // Meter figures aren't scaled, so 1500 stays in kWh, and a missing one is shown as a plain 0.
  await calls[1]!.answer({ forwardActiveKwh: 1500, reverseActiveKwh: null })
  expect([shown(), lines()]).toEqual([
    'column',
    [
      'solvane.app.ammeterDetails.totalForwardActiveEnergy：1500.00 kWh',
      'solvane.app.ammeterDetails.totalReverseActiveEnergy：0 kWh',
    ],
  ])
})

test('abroad the months of a device are also a list; one that fails leaves the chart', async () => {
  useLocaleStore().serverSite = ServerSite.INTERNATIONAL_STATION
  atOnce.deviceParamTree = tree
  const { wrapper, choose, shown } = await card({
    chartRank: ChartRank.DEVICE_CHART_RANK,
    deviceDetail: { sn: 'A1', productTypeCode: '202' },
  })
  await choose(ChartDateType.MONTH)
  await calls.at(-1)!.answer({ kwh: 1 })
  // The first four radios are the periods; the two after them switch between chart and list.
  const [chartView, listView] = wrapper.findAll('[role=radio]').slice(4)
  await listView!.trigger('click')
  await flushPromises()
  await calls.at(-1)!.fail()
  // The switch goes back to the chart as well, so it agrees with what is on view.
  expect([shown(), chartView!.attributes('aria-checked')]).toEqual(['column', 'true'])
  await listView!.trigger('click')
  await flushPromises()
  expect(calls.at(-1)!.body).toMatchObject({ type: 2, dateStr: '2024-05', sn: 'A1' })
  // The sum is scaled like a headline figure, while a month's entry without a value is shown as
  // "--" and not as 0.
  await calls.at(-1)!.answer({ sumKwh: 1500, timeKwhList: [{ timeI18n: 'May 1', kwh: null }] })
  expect(shown()).toContain('1.50 MWh')
  expect(shown()).toContain('May 1--')
  // A year without energy is an answer, too.
  await choose(ChartDateType.YEAR)
  await calls.at(-1)!.answer(null)
  // An empty reply that succeeds keeps the list chosen, unlike the failure above, but the rows of
  // the month must go.
  expect(listView!.attributes('aria-checked')).toBe('true')
  expect(shown()).not.toContain('May 1')
})

test('a device on site answers for itself, without the cloud', async () => {
  const ask = vi.fn(() =>
    Promise.resolve({ timeList: [], kwh: 1500, fullHour: 3, chargeKwh: 2, dischargeKwh: 1 }),
  )
  // `ask` takes the place of the endpoints for this rank.
  const near = { chartRank: ChartRank.LOCAL_DEBUG_CHART_RANK, ask }
  const inverter = await card({ ...near, deviceDetail: { productTypeCode: '220' } })
  // The phone's own date this time, as the plant's 18th would have to come from the cloud.
  expect(ask).toHaveBeenLastCalledWith({ type: 1, dateStr: '2024-05-17' })
  // Energy and hours only: on site the battery lines are for converters, though the reply holds
  // both figures.
  expect([inverter.shown(), inverter.lines().length]).toEqual(['power', 2])
  const converter = await card({ ...near, deviceDetail: { productTypeCode: '209' } })
  expect(converter.lines()[0]).toContain('dailyCharge：2.00 kWh')
  expect(calls).toEqual([])
})

test('a list of parameters that failed is asked for again', async () => {
  // The tree isn't among the instant replies here, so the first request that waits is the list of
  // parameters.
  const { wrapper, shown } = await card({
    chartRank: ChartRank.DEVICE_CHART_RANK,
    deviceDetail: { sn: 'A1' },
  })
  await calls[0]!.fail()
  // Without the list there are no keys to ask with, so no request for a curve follows.
  expect([calls.length, shown()]).toEqual([1, undefined])
  const retry = async () => {
    await wrapper.find('.load-failed button').trigger('click')
    await flushPromises()
  }
  await retry()
  // A device without curves: no failure, and nothing to ask for.
  await calls[1]!.answer([])
  // The chart is drawn although no third request was made.
  expect([calls.length, shown()]).toEqual([2, 'parameters'])
})

test('a battery whose list failed offers it again where curves are chosen', async () => {
  const { wrapper } = await card({
    chartRank: ChartRank.HYBRID_INVERTER_BATTERY,
    deviceDetail: { sn: 'A1' },
    defaultSelectParams: ['battSoc'],
  })
  // Picked by name, so the test doesn't depend on which other requests stand between them.
  const lists = () => calls.filter(({ path }) => path === 'getBatteryCurveParamList')
  await lists()[0]!.fail()
  const panel = wrapper.findComponent({ name: 'ParameterScreen' })
  // The two flags differ on purpose: the request is over, yet no list is known, and the panel can
  // offer to try again.
  expect(panel.props()).toMatchObject({ loaded: true, known: false })
  panel.vm.$emit('retry')
  await flushPromises()
  await lists()[1]!.answer([{ paramName: '%', paramTreeList: [{ paramKey: 'battSoc', paramName: 'SOC' }] }])
  // Checked because 'battSoc' is among defaultSelectParams; the list itself carries no mark.
  expect(panel.props('list')[0].children).toEqual([{ key: 'battSoc', name: 'SOC', checked: true }])
})

test('a refresh keeps the chosen date and the chart on view, until a new day begins', async () => {
  const { wrapper, shown, choose } = await card()
  await calls[0]!.answer({ userKwh: 1 })
  await choose(ChartDateType.MONTH)
  wrapper.findComponent(QxDatePicker).vm.$emit('date-change', '2024-03')
  await flushPromises()
  await calls.at(-1)!.answer({ userKwh: 3 })
  const refresh = async () => {
    void wrapper.vm.refresh()
    await flushPromises()
    // Looks for the loading sign while the reply is still out, which shows whether the chart was
    // kept on view meanwhile.
    return { ...calls.at(-1)!.body, waits: wrapper.find('.chart-stage__loading').exists() }
  }
  // March is kept, though the plant's month is May.
  expect(await refresh()).toMatchObject({ type: 2, dateStr: '2024-03', waits: false })
  await calls.at(-1)!.fail()
  // The refresh was for the same month, so its failure leaves the chart.
  expect(shown()).toBe('column')
  // The plant's calendar moves on while the phone's clock stands still. The chosen March gives way
  // to the new month, and the old chart is taken down to wait.
  atOnce.timezone = { dateStr: '2024-06-01', yearMonthStr: '2024-06', yearStr: '2024' }
  expect(await refresh()).toMatchObject({ type: 2, dateStr: '2024-06', waits: true })
})

test('going back ends the full screen, not the page', async () => {
  const { wrapper, page } = await card()
  await wrapper.find('.statistics__figures .qx-image').trigger('click')
  expect([tabBar.hidden.value, useOverviewStore().fullscreenFlag]).toEqual([true, true])
  expect(wrapper.classes()).toContain('chart-full')
  // Calls the topmost layer of the page, as going back does.
  page.layers.at(-1)!()
  expect([tabBar.hidden.value, useOverviewStore().fullscreenFlag]).toEqual([false, false])
  await flushPromises()
  // A layer left behind would catch the next step back, too.
  expect(page.layers).toEqual([])
})

test('a page that comes over the full screen stands upright; the app may rest in it', async () => {
  const { wrapper, page } = await card()
  await wrapper.find('.statistics__figures .qx-image').trigger('click')
  setAway(true, page)
  // Leaving the app alone keeps the full screen.
  expect(tabBar.hidden.value).toBe(true)
  // Now the page itself is hidden; when the app is in front again, both flags have to be off.
  setVisible(page, false)
  setAway(false)
  expect([tabBar.hidden.value, useOverviewStore().fullscreenFlag]).toEqual([false, false])
})

test('a choice stays within two units and ten parameters, and can always be reduced', () => {
  const group = (name: string, count: number, checked: number) => ({
    name,
    children: Array.from({ length: count }, (_, index) => ({
      key: `${name}${index}`,
      name: '',
      checked: index < checked,
    })),
  })
  // Gives the last part of the text's key, or undefined if the choice stands. Without `most`, the
  // default of ten applies.
  const toggle = (groups: ReturnType<typeof group>[], at: number, item: number, most?: number) =>
    toggleParameter(groups, groups[at]!.children[item]!, most)?.split('.').at(-1)

  // 9 + 1 checked in two groups: both limits are reached exactly, so one more of either kind is
  // too many.
  const groups = [group('a', 12, 9), group('b', 1, 1), group('c', 1, 0)]
  expect(toggle(groups, 2, 0)).toBe('unitTips2')
  expect(toggle(groups, 0, 10)).toBe('unitTips3')
  expect(toggle(groups, 0, 10, Infinity)).toBeUndefined()
  // 9 + 1 + the one just allowed. The two refused choices must have been unchecked again, or there
  // would be more.
  expect(checkedKeys(groups)).toHaveLength(11)
  // Three units are over the limit from the start. Unchecking isn't held to it, so three go to two
  // and then one; the last is refused, since nothing would be left to draw.
  const three = [group('a', 1, 1), group('b', 1, 1), group('c', 1, 1)]
  expect([toggle(three, 2, 0), toggle(three, 1, 0), toggle(three, 0, 0)]).toEqual([
    undefined,
    undefined,
    'unitTips',
  ])
  expect(checkedKeys(three)).toEqual(['a0'])
})

// Earnings are missing throughout, as they belong to plants and users.
test.each([
  ['202', ['todayElectricity', 'fulltime']],
  ['220', ['todayElectricity', 'fulltime', 'dailyCharge', 'discharge']],
  ['302', ['fulltime', 'dailyCharge', 'discharge']],
  ['209', ['dailyCharge', 'discharge']],
])('a device of type %s has the lines %j', (productTypeCode, expected) => {
  const question = {
    chartRank: ChartRank.DEVICE_CHART_RANK,
    period: ChartDateType.DAY,
    productTypeCode,
    moneyUnit: '',
  }
  // The reply is empty, yet the lines are there: for a device of the cloud, a missing figure
  // doesn't remove its line.
  expect(headlineLines({}, question).map(({ title }) => title.split('.').at(-1))).toEqual(expected)
})
