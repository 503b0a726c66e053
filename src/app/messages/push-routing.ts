import { interiorSetReadExternalApi } from '@/api/message'
import { useNewsStore } from '@/app/news-store'
import { MessageType } from '@/core/enums'
import { navigator, router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import { sendAgain } from '@/core/requests/send-again'
import { askQuietly } from '@/core/requests/who-tells'
import { routes, type RouteName } from '@/core/routes'
import { phone } from '@/phone'
import { messageRoute } from './open-message'

interface PushExtras {
  type?: string
  id?: string
  flowOrderId?: string
}

const newsPages = ['My', 'News', 'Intl_News']

const knownTypes: string[] = Object.values(MessageType)
const markedRead: string[] = [
  MessageType.TRAFFIC_TIPS,
  MessageType.INVOICE_APPLICATION,
  MessageType.WORK_ORDER,
  MessageType.HEAT_DISSIPATION_ANOMALY,
]

/** For a notification that doesn't name its one thing. */
function listOf(type: string): RouteName | undefined {
  if (type === MessageType.SYSTEM_NOTICE) return ofSite('News')
  if (type === MessageType.TRAFFIC_TIPS) return 'MyOrder'
  if (type === MessageType.WORK_ORDER) return 'MyWorkOrder'
  if (type === MessageType.HEAT_DISSIPATION_ANOMALY) return 'HealthConsultationList'
  if (type === MessageType.ALARM_NOTIFY) return ofSite('Alarm')
  return undefined
}

/** Opens what a tapped notification is about. One of a type that this version doesn't know counts as an alarm. */
async function openPushMessage({ type = '', id, flowOrderId }: PushExtras): Promise<void> {
  const kind = knownTypes.includes(type) ? type : MessageType.ALARM_NOTIFY
  const about = kind === MessageType.WORK_ORDER ? flowOrderId : id
  if (about && markedRead.includes(kind)) {
    // The move doesn't wait for it.
    const read = () => interiorSetReadExternalApi({ id: about, messageType: Number(kind) })
    void askQuietly(() => sendAgain(read))
  }
  const route = await messageRoute(kind, about)
  const list = about && kind !== MessageType.SYSTEM_NOTICE ? undefined : listOf(kind)
  if (route) return void (await router.open(route.name, route.params))
  if (!list) return
  // A tab ends all pages above it: who has typed something on one of them is asked first, as when he goes back.
  const inUse = navigator.stack.findLast((page) => page.isInUse?.())
  const isHeld = routes[list].tabBar && inUse && navigator.holdsBack('notification', inUse)
  if (!isHeld) await router.open(list)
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
    void openPushMessage(event.extras)
    void phone.push.setBadge(0).catch(() => undefined)
  })
}
