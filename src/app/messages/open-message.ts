import { isManagedPlant } from '@/app/managed-plant'
import { MessageType } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { ofSite } from '@/core/navigation/twins'
import type { InteriorMessage } from '@/core/records/message'
import type { RouteName } from '@/core/routes'

export interface MessageRoute {
  name: RouteName
  params?: Record<string, unknown>
}

/** The message with the name of its category, which titles its page. */
export type TitledMessage = Partial<InteriorMessage> & { title?: string }

const to = (name: RouteName, params?: Record<string, unknown>): MessageRoute => ({ name, params })

/** "2024-05" is a month, "2024" a year. */
const report = (date: string) =>
  to('ReportDetails', { type: date.split('-').length > 1 ? 'month' : 'year', date })

/** Nothing when the cloud doesn't say whose the plant is: it may be lost to him. */
async function plant(stationId: string): Promise<MessageRoute | undefined> {
  if ((await isManagedPlant(stationId)) === undefined) return undefined
  return to(ofSite('StationDetail'), { stationId })
}

/**
 * Where a message leads on the current site, or nothing. `about` is what it points at (its `remark`); a system notice is
 * about itself.
 */
export async function messageRoute(
  type: string,
  about?: string | TitledMessage | null,
): Promise<MessageRoute | undefined> {
  const international = isInternationalSite()
  if (type === MessageType.SUPEROR_ORGANIZATION) return to(ofSite('Account'))
  if (type === MessageType.TRAFFIC_RECHARGE && !international) return to('TrafficRecharge')
  if (type === MessageType.INVOICE_APPLICATION && !international)
    return to('InvoicingRecord', { activeTab: 1 })
  if (!about) return undefined
  if (typeof about === 'object') {
    if (type !== MessageType.SYSTEM_NOTICE) return undefined
    return to(ofSite('NewsDetails'), { detail: about })
  }
  if (type === MessageType.STATION_AUTHORIZATION) return plant(about)
  if (type === MessageType.ALARM_NOTIFY) return to(ofSite('AlarmDetails'), { id: about })
  if (international) return undefined
  if (type === MessageType.TRAFFIC_TIPS) return to('OrderDetails', { orderNo: about, isFromNews: true })
  if (type === MessageType.OPERATION_REPORT) return report(about)
  if (type === MessageType.WORK_ORDER) return to('WorkOrderDetail', { id: about })
  if (type === MessageType.HEAT_DISSIPATION_ANOMALY) return to('HealthConsultationDetail', { id: about })
  return undefined
}
