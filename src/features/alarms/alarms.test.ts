import { effectScope } from 'vue'
import { flushPromises } from '@vue/test-utils'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { getAlarmHistoryDateApi, getAlarmPageApi } from '@/api/alarm'
import { UserRole } from '@/core/enums'
import type { AlarmRecord } from '@/core/records/alarm'
import { paged } from '@/demo/answers'
import { recentAlarms } from './filter'
import { alarmLinks } from './links'
import { useAlarmHistory, useAlarmList } from './use-alarm-list'
import { useNotifyConfig } from './use-notify-config'
import { offersAfterSale, workOrderStep } from './work-order'

vi.mock('@/api/alarm')
afterEach(() => void vi.useRealTimers())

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
    vi.useFakeTimers({ now: new Date(2026, 2, 1, 23, 59), toFake: ['Date'] })
    const many = Array.from({ length: 12 }, (_, index): AlarmRecord => ({ id: String(index) }))
    vi.mocked(getAlarmPageApi).mockImplementation(async (query) => reply(paged(many, query)))
    const list = useAlarmList(() => ({ status: '0', filter }))
    await list.reload()
    vi.setSystemTime(new Date(2026, 2, 2, 0, 1))
    await list.loadMore()
    await list.reload()
    const days = { alarmGrade: [1, 2], timeStart: '2026-02-22', timeEnd: '2026-03-01' }
    expect(vi.mocked(getAlarmPageApi).mock.calls.map(([query]) => query)).toEqual([
      { pageNo: 1, pageSize: 10, ignoreStatus: '0', ...days },
      { pageNo: 2, pageSize: 10, ignoreStatus: '0', ...days },
      { pageNo: 1, pageSize: 10, ignoreStatus: '0', ...days, timeStart: '2026-02-23', timeEnd: '2026-03-02' },
    ])
  })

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
    expect(alarmLinks({ ...alarm, productTypeCode }, true).device?.route).toBe('Intl_DeviceDetail')
  })
  it('only to what it names', () => {
    expect(alarmLinks({ id: '1', productTypeCode: '202', longitude: '1', address: 'x' }, false)).toEqual({})
  })
  it.each([
    [undefined, 'CreateWorkOrder'],
    ['', 'CreateWorkOrder'],
    ['7', 'WorkOrderDetail'],
    ['EMPTY', undefined],
  ])('with the work order %j to %s', (orderId, route) => {
    expect(workOrderStep({ ...alarm, orderId })?.route).toBe(route)
  })
})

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
  // Its list counts it among the untreated.
  [true, { ignoreStatus: undefined }, {}],
])('offers service %s for an alarm with %j to a user with %j', (offered, alarm, user) => {
  const serious = { id: '1', ignoreStatus: 0, alarmGrade: 2, ...alarm }
  expect(offersAfterSale(serious, { roleKey: UserRole.OWNER, permitted: true, managed: true, ...user })).toBe(
    offered,
  )
})

it('saves a record whole, as it was read, and never one that was not read', async () => {
  const stored = { enabledNotify: true, quietHours: '22-6' }
  const query = vi.fn(async () => reply<typeof stored | null>(null, 10001))
  const save = vi.fn(async () => reply(null))
  const notices = effectScope().run(() => useNotifyConfig<Partial<typeof stored>>({ query, save }))!
  await flushPromises()
  expect(await notices.save({ enabledNotify: false }, 'Switch')).toBe(false)
  expect(save).not.toHaveBeenCalled()

  query.mockResolvedValue(reply(stored))
  await notices.reload()
  expect(await notices.save({ enabledNotify: false }, 'Switch')).toBe(true)
  expect(save).toHaveBeenCalledExactlyOnceWith({ enabledNotify: false, quietHours: '22-6' }, 'Switch')

  save.mockResolvedValueOnce(reply(null, 10001))
  expect(await notices.save({ enabledNotify: true }, 'Switch')).toBe(false)
  expect(notices.config.value?.enabledNotify).toBe(false)
})
