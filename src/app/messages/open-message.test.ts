import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { ServerSite } from '@/core/enums'
import { installEndpoints } from '@/core/http/endpoint'
import { useLocaleStore } from '@/core/locale/locale-store'
import { messageRoute, type TitledMessage } from './open-message'

let sharePower: { code: number; result: { visitor: boolean } | null }

beforeEach(() => {
  setActivePinia(createPinia())
  installEndpoints(
    async () => sharePower as never,
    () => undefined,
  )
})

const notice: TitledMessage = { messageId: '1', title: 'System' }

it.each<[type: string, about: string | TitledMessage | undefined, china?: string, abroad?: string]>([
  ['10', notice, 'NewsDetails detail', 'Intl_NewsDetails detail'],
  ['10', '77'],
  ['20', undefined, 'TrafficRecharge'],
  ['30', '77', 'OrderDetails orderNo,isFromNews'],
  ['30', undefined],
  ['40', undefined, 'InvoicingRecord activeTab'],
  ['50', undefined, 'Account', 'Intl_Account'],
  ['70', '2026-05', 'ReportDetails type,date'],
  ['70', ''],
  ['80', '77', 'AlarmDetails id', 'Intl_AlarmDetail id'],
  ['80', undefined],
  ['90', '77', 'WorkOrderDetail id'],
  ['100', '77', 'HealthConsultationDetail id'],
  ['999', '77'],
])('a message of type %s about %o leads to %s, abroad to %s', async (type, about, china, abroad) => {
  const lead = async () => {
    const route = await messageRoute(type, about)
    return route && [route.name, ...(route.params ? [Object.keys(route.params).join()] : [])].join(' ')
  }
  expect(await lead()).toBe(china)
  useLocaleStore().setSeverSite(ServerSite.INTERNATIONAL_STATION)
  expect(await lead()).toBe(abroad)
})

it('a month and a year have their own reports', async () => {
  expect((await messageRoute('70', '2026-05'))?.params).toEqual({ type: 'month', date: '2026-05' })
  expect((await messageRoute('70', '2026'))?.params).toEqual({ type: 'year', date: '2026' })
})

it('opens a plant, also for its guest, but not when the cloud refuses to say whose it is', async () => {
  for (const visitor of [true, false]) {
    sharePower = { code: 10000, result: { visitor } }
    expect(await messageRoute('60', '5')).toEqual({ name: 'StationDetail', params: { stationId: '5' } })
  }
  sharePower = { code: 40003, result: null }
  expect(await messageRoute('60', '5')).toBeUndefined()
})
