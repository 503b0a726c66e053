// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { delay } from 'es-toolkit'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { getAlarmHistoryDateApi, getAlarmPageApi } from '@/api/alarm'
import { UserRole } from '@/core/enums'
import { installEndpoints } from '@/core/http/endpoint'
import type { AlarmRecord } from '@/core/records/alarm'
import { paged } from '@/demo/answers'
import { createNavigator, navigatorKey, pageKey } from '@/runtime'
import { daysOf, followPlantTime, recentAlarms } from './filter'
import { alarmLinks } from './links'
import { useAlarmHistory, useAlarmList } from './use-alarm-list'
import { notifyConfig } from './use-notify-config'
import { offersAfterSale, workOrderStep } from './work-order'

// Replaces the alarm requests for all tests here; each test sets the answers it needs. The request
// for the plants' time isn't among them and is answered through `installEndpoints`.
vi.mock('@/api/alarm')
// Runs after a failed test too, so a frozen date can't leak into the next one.
afterEach(() => void vi.useRealTimers())

/**
 * Success follows from the code, so passing 10001 is enough to make a failure.
 */
const reply = <T>(result: T, code = 10000) => ({
  success: code === 10000,
  message: '',
  code,
  result,
  timestamp: 0,
})

describe('asks for alarms', () => {
  const filter = recentAlarms()

  it('of the last days as they are now, but of the same ones on every page', async () => {
    // Only `Date` is faked: promises and timers go on as usual. Seven days before 1 March 2026 is
    // 22 February.
    vi.useFakeTimers({ now: new Date(2026, 2, 1, 23, 59), toFake: ['Date'] })
    const many = Array.from({ length: 12 }, (_, index): AlarmRecord => ({ id: String(index) }))
    vi.mocked(getAlarmPageApi).mockImplementation(async (query) => reply(paged(many, query)))
    const list = useAlarmList(() => ({ status: '0', filter }))
    await list.reload()
    // Midnight passes between the two pages. The second must still ask for 22 February to 1 March,
    // or its offset would count in a different set of alarms.
    vi.setSystemTime(new Date(2026, 2, 2, 0, 1))
    await list.loadMore()
    // A reload works the days out anew and asks for everything loaded so far at once: two pages of
    // 10 become one of 20.
    await list.reload()
    const days = { alarmGrade: [1, 2], timeStart: '2026-02-22', timeEnd: '2026-03-01' }
    expect(vi.mocked(getAlarmPageApi).mock.calls.map(([query]) => query)).toEqual([
      { pageNo: 1, pageSize: 10, ignoreStatus: '0', ...days },
      { pageNo: 2, pageSize: 10, ignoreStatus: '0', ...days },
      { pageNo: 1, pageSize: 20, ignoreStatus: '0', ...days, timeStart: '2026-02-23', timeEnd: '2026-03-02' },
    ])
  })

  it('up to the day that the plants have, wherever the phone is', async () => {
    setActivePinia(createPinia())
    // The phone has 20:00 on 1 March and the plants 03:00 on 2 March, 7 hours ahead, so the range
    // ends on the 2nd and starts on 23 February.
    vi.useFakeTimers({ now: new Date(2026, 2, 1, 20), toFake: ['Date'] })
    const now = { dateTimeStr: '2026-03-02 03:00:00' }
    installEndpoints(
      async () => reply(now),
      () => undefined,
    )
    await followPlantTime()
    expect(daysOf(filter)).toEqual({ timeStart: '2026-02-23', timeEnd: '2026-03-02' })
    // The offset lives in the module and outlasts this test. A plant time equal to the phone's
    // sets it back to 0.
    now.dateTimeStr = '2026-03-01 20:00:00'
    await followPlantTime()
  })

  // Both rows pass the status '1', but only the plant's history sends it on; that of a device goes
  // by `sn` alone.
  it.each([
    [{ plantId: 'p' }, { powerStationId: 'p', ignoreStatus: '1' }],
    [{ sn: 's' }, { sn: 's' }],
  ])('of %j by other names in its history', async (scope, sent) => {
    vi.mocked(getAlarmHistoryDateApi).mockResolvedValue(reply(paged<AlarmRecord>([])))
    const chosen = { alarmGrade: [2], timeStart: '2026-01-02', timeEnd: '' }
    await useAlarmHistory(() => ({ ...scope, status: '1', filter: chosen })).reload()
    expect(getAlarmHistoryDateApi).toHaveBeenLastCalledWith({
      ...{ pageNo: 1, pageSize: 10, ...sent },
      ...{ alarmGradeList: [2], reportedTimeStart: '2026-01-02', reportedTimeEnd: '' },
    })
  })
})

describe('an alarm leads', () => {
  const alarm = { id: '1', sn: 's', pn: 'm', alarmStartTime: '2026-01-02 03:04:05' }
  it.each([
    ['202', 'InverterDetail'],
    ['302', 'PCSInverterDetail'],
    ['721', 'PackagedSubstationDetail'],
    ['888', undefined],
  ])('from a device of type %s to %s', (productTypeCode, route) => {
    expect(alarmLinks({ ...alarm, productTypeCode }, false).device?.route).toBe(route)
    // With true as the second argument the type no longer matters: even 888, which has no route
    // otherwise, leads to the common page.
    expect(alarmLinks({ ...alarm, productTypeCode }, true).device?.route).toBe('Intl_DeviceDetail')
  })
  it('only to what it names', () => {
    // A type without an `sn`, a longitude alone and a bare address are each too little for a link.
    expect(alarmLinks({ id: '1', productTypeCode: '202', longitude: '1', address: 'x' }, false)).toEqual({})
  })
  // A missing and an empty id both mean that an order can be created, while the text 'EMPTY'
  // allows neither creating nor opening one.
  it.each([
    [undefined, 'CreateWorkOrder'],
    ['', 'CreateWorkOrder'],
    ['7', 'WorkOrderDetail'],
    ['EMPTY', undefined],
  ])('with the work order %j to %s', (orderId, route) => {
    expect(workOrderStep({ ...alarm, orderId })?.route).toBe(route)
  })
})

// Each row that expects false spoils a single condition of an alarm that would otherwise be
// offered service, so a failure points at that condition.
it.each([
  [true, {}, {}],
  [true, {}, { roleKey: UserRole.DISTRIBUTOR }],
  [false, {}, { roleKey: UserRole.TENANT }],
  [false, {}, { managed: false }],
  [false, {}, { permitted: false }],
  [false, { initiateWorkOrder: true }, {}],
  [false, { ignoreStatus: 1 }, {}],
  [false, { alarmGrade: 1 }, {}],
  [false, { alarmGrade: undefined }, {}],
  // The cloud's list counts an alarm without a status among the untreated.
  [true, { ignoreStatus: undefined }, {}],
])('offers service %s for an alarm with %j to a user with %j', (offered, alarm, user) => {
  // The row's fields come last, so even an explicit undefined replaces the default.
  const serious = { id: '1', ignoreStatus: 0, alarmGrade: 2, ...alarm }
  expect(offersAfterSale(serious, { roleKey: UserRole.OWNER, permitted: true, managed: true, ...user })).toBe(
    offered,
  )
})

it('changes its part of a record that other pages change, too, and never one that it can not read', async () => {
  // Plays the cloud's record, which each save replaces as a whole: a save made from an outdated
  // copy would wipe out the other page's field.
  let stored: object | null = null
  const query = vi.fn(async () => reply(stored))
  const save = vi.fn(async (config: object) => {
    // Keeps the first save unfinished while the second one starts.
    await delay(5)
    stored = config
    return reply(null)
  })
  const navigator = createNavigator({ routes: { Page: { path: 'page' } }, load: async () => ({}) })
  await navigator.push('Page')
  const provide = { [pageKey as symbol]: navigator.top(), [navigatorKey as symbol]: navigator }
  const useConfig = notifyConfig<{ enabledNotify?: boolean; pushLang?: string }>({ query, save, subject: '' })
  const open = async () => {
    let notices!: ReturnType<typeof useConfig>
    // The composable needs a component's setup to run in, where the page and the navigator can be
    // provided to it.
    mount({ setup: () => ((notices = useConfig()), () => null) }, { global: { provide } })
    await flushPromises()
    return notices
  }
  // Both pages have read the record while it was still null, so neither copy knows of the other's
  // change.
  const [switches, languages] = [await open(), await open()]
  // Both are under way at once.
  await Promise.all([languages.save({ pushLang: 'de_DE' }, 'a'), switches.save({ enabledNotify: true }, 'b')])
  expect(stored).toEqual({ pushLang: 'de_DE', enabledNotify: true })

  // From here on reading fails. Neither the page that had read the record before nor one opened
  // now may save, so the count stays at the two saves above and the switch keeps showing true.
  query.mockResolvedValue(reply(null, 10001))
  await switches.save({ enabledNotify: false }, 'b')
  await (await open()).save({ enabledNotify: false }, 'b')
  expect(save).toHaveBeenCalledTimes(2)
  expect(switches.config.value?.enabledNotify).toBe(true)
})
