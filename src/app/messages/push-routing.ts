import { interiorSetReadExternalApi } from '@/api/message'
import { useNewsStore } from '@/app/news-store'
import { MessageType } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { router } from '@/core/navigation/router'
import { phone } from '@/phone'

interface PushExtras {
  type?: string
  id?: string
  flowOrderId?: string
}

const newsPages = ['My', 'News', 'Intl_News']

/** Marked read before the move, which doesn't wait for it. */
const markRead = (id: string, type: string) =>
  void interiorSetReadExternalApi({ id, messageType: Number(type) }).catch(() => undefined)

/** Opens what a tapped notification is about. */
function openPushMessage({ type = '', id, flowOrderId }: PushExtras): void {
  if (type === MessageType.TRAFFIC_TIPS) {
    if (!id) return void router.push('MyOrder')
    markRead(id, type)
    void router.push('OrderDetails', { orderNo: id, isFromNews: true })
  } else if (type === MessageType.INVOICE_APPLICATION) {
    if (id) markRead(id, type)
    void router.push('InvoicingRecord', { activeTab: 1 })
  } else if (type === MessageType.WORK_ORDER) {
    if (!flowOrderId) return void router.push('MyWorkOrder')
    markRead(flowOrderId, type)
    void router.push('WorkOrderDetail', { id: flowOrderId })
  } else if (type === MessageType.HEAT_DISSIPATION_ANOMALY) {
    if (id) markRead(id, type)
    void router.push('HealthConsultationDetail', { id })
  } else if (isInternationalSite()) {
    void (id ? router.push('Intl_AlarmDetail', { id }) : router.push('Intl_Alarm'))
  } else {
    void (id ? router.push('AlarmDetails', { id }) : router.switchTab('Alarm'))
  }
}

let started = false

/** Asks for the notification permission where the system wants it, and listens for the rest of the run. */
export async function startPushService(): Promise<void> {
  if (started || !phone.push.available) return
  started = true
  const { osName } = await phone.system.info()
  if (osName === 'android') {
    void phone.permissions.request('android.permission.POST_NOTIFICATIONS').catch(() => undefined)
  }
  try {
    await phone.push.init()
  } catch {
    // Tried again with the next way through the guide page.
    started = false
    return
  }
  phone.push.onNotification((event) => {
    if (newsPages.includes(router.currentName())) void useNewsStore().getInteriorParent()
    if (event.notificationEventType !== 'notificationOpened' && osName !== 'harmonyos') return
    openPushMessage(event.extras)
    void phone.push.setBadge(0).catch(() => undefined)
  })
}
