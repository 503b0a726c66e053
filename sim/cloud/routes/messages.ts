/*
 * Keeps an inbox for each user and answers for its overview, pages, read marks and deletions.
 * messagesOf fills the inbox at the first request and returns the same array afterwards, so marks
 * written by read last. Deleting puts a shorter array in its place. The lists run from new to old
 * within a category, and the overview relies on that to find the latest message.
 */
import { range } from 'es-toolkit'
import { MessageType } from '@/core/enums'
import type { InteriorMessage } from '@/core/records/message'
import { paged } from '@/demo/answers'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId, stationIDs } from '@/demo/world'
import type { Call, Routes } from '../call'
import { memory } from '../memory'
import type { User, World } from '../world'

/**
 * dictKey ties a message to its category; pages, counts and "read all" select by it.
 */
type Message = InteriorMessage & { dictKey: string }

/**
 * The names are keyed by exactly what chineseOrEnglish returns, so the overview can index a
 * category with it.
 */
const categories = [
  { dictKey: 'systemInformModel', zh_CN: '系统通知', en_US: 'System notices' },
  { dictKey: 'businessInformModel', zh_CN: '业务通知', en_US: 'Business notices' },
  { dictKey: 'otherNewsModel', zh_CN: '其他消息', en_US: 'Other messages' },
] as const

const notices = [
  [
    'Maintenance on Sunday',
    `<p>Reports can arrive up to an hour late on Sunday morning.</p><p>Values that a device measures in that time are kept
    on it and follow later, so no energy is missing from the statistics. See <a href="https://example.com/status">the
    status page</a>.</p>`,
  ],
  [
    'New version',
    '<p>Version 1.0 of the app shows curves in full screen.</p><ul><li>Turn the phone</li></ul>',
  ],
  ['Summer time', '<p>Clocks go forward.</p><p>Plants keep the time of their own country.</p>'],
] as const

/** What a message is about; the second one of a type names nothing. */
const business: [type: string, subject: string, text: string, about?: string][] = [
  [MessageType.ALARM_NOTIFY, 'Alarm: grid voltage too high', 'An inverter has stopped.', recordId(11, 1)],
  [MessageType.WORK_ORDER, 'Work order done', 'Your work order was closed.', recordId(12, 1)],
  [MessageType.HEAT_DISSIPATION_ANOMALY, 'Current sensor fault', 'Phase B is off.', recordId(61, 2)],
  [MessageType.HEAT_DISSIPATION_ANOMALY, 'An inverter overheats', 'Check its fans.', recordId(61, 1)],
  [MessageType.TRAFFIC_RECHARGE, 'Data plan recharged', 'The module is online until 2027.'],
  [MessageType.TRAFFIC_TIPS, 'A data plan ends soon', 'It ends in 30 days.', 'F202601000001'],
  [MessageType.INVOICE_APPLICATION, 'Your invoice is ready', 'It was sent by email, too.'],
  [MessageType.SUPEROR_ORGANIZATION, 'New parent distributor', 'Helios Installations looks after you.'],
  [
    MessageType.STATION_AUTHORIZATION,
    'You may look at a plant',
    'Its owner let you in.',
    stationIDs.STATIONID_ONE,
  ],
  [MessageType.OPERATION_REPORT, 'The report of May', 'See what your plants made.', '2025-05'],
  [MessageType.OPERATION_REPORT, 'The report of 2025', 'See what your plants made.', '2025'],
  [MessageType.ALARM_NOTIFY, 'Several alarms', 'Three inverters were without grid for a minute.'],
  [MessageType.WORK_ORDER, 'Work orders are waiting', 'Two have no handler yet.'],
]

/**
 * The user's id ends each message id, so the same message has a different id in another inbox.
 */
function firstMessages(user: User): Message[] {
  // Makes 25 notices, one a day backwards from 28 January to 4 January. The day is 28 - index, so
  // more than 28 of them would run out of valid dates. The three texts take turns.
  const system = range(25).map((index): Message => {
    const [subject, text] = notices[index % notices.length]!
    return {
      messageId: `${recordId(60, index)}-${user.id}`,
      dictKey: 'systemInformModel',
      messageType: MessageType.SYSTEM_NOTICE,
      // Some of the older messages are unread, too.
      unReadSign: index % 7 ? 1 : 0,
      msgSubject: subject,
      pushTime: `2026-01-${String(28 - index).padStart(2, '0')} 08:00:00`,
      messageContent: text,
      remark: null,
    }
  })
  // Numbers start at 100 to stay clear of the system notices, which use 0 to 24. Even positions
  // are unread, that is 7 of 13. With the system notices 0, 7, 14 and 21 a fresh inbox has 11
  // unread messages. Reports go to the other messages, the rest to business.
  const others = business.map(([messageType, msgSubject, text, about], index): Message => ({
    messageId: `${recordId(60, 100 + index)}-${user.id}`,
    dictKey: messageType === MessageType.OPERATION_REPORT ? 'otherNewsModel' : 'businessInformModel',
    messageType,
    unReadSign: index % 2 ? 1 : 0,
    msgSubject,
    pushTime: `2026-01-${String(27 - index).padStart(2, '0')} 10:30:00`,
    messageContent: `<p>${text}</p>`,
    remark: about ?? null,
  }))
  return [...system, ...others]
}

const byUser = memory(() => new Map<string, Message[]>())
/**
 * Asks whether the map has the user, not whether there are messages: an inbox that was emptied
 * stays empty and isn't filled again.
 */
export function messagesOf({ world, user }: { world: World; user: User }): Message[] {
  const all = byUser(world)
  if (!all.has(user.id)) all.set(user.id, firstMessages(user))
  return all.get(user.id)!
}

/**
 * Changes the stored messages in place. An empty selection is fine, so marking an unknown id
 * succeeds without effect.
 */
function read(messages: Message[]): null {
  for (const message of messages) message.unReadSign = 1
  return null
}

/**
 * The routes choose messages in different ways: by category, by message id, or by subject and
 * type. The last way compares both as text, because the type may come as a number, and it marks
 * every message that fits.
 */
export const routes: Routes = {
  '/manage/pushMessage/getInteriorParent': (call: Call) => {
    const messages = messagesOf(call)
    // 0 means unread and 1 read. The overview counts these once for the total and again by
    // category.
    const unread = messages.filter(({ unReadSign }) => !unReadSign)
    return {
      informFlag: unread.length > 0,
      totalityInform: unread.length,
      parentDetailList: categories.map((category) => {
        // The first match is the latest, thanks to the order of the inbox. An empty category has
        // none, and its time and content become null. The time is cut to month, day and minute:
        // "2026-01-28 08:00:00" becomes "01-28 08:00".
        const last = messages.find(({ dictKey }) => dictKey === category.dictKey)
        return {
          dictKey: category.dictKey,
          dictName: category[chineseOrEnglish(call.lang)],
          unreadNumber: unread.filter(({ dictKey }) => dictKey === category.dictKey).length,
          pushTime: last?.pushTime.slice(5, 16) ?? null,
          pushContent: last?.messageContent ?? null,
        }
      }),
    }
  },
  '/manage/pushMessage/getInteriorPage': (
    call: Call<{ pageNo: number; pageSize: number; dictKey: string }>,
  ) =>
    paged(
      messagesOf(call).filter(({ dictKey }) => dictKey === call.body.dictKey),
      call.body,
    ),
  '/manage/pushMessage/interiorSetRead': (call: Call<{ id: string }>) =>
    read(messagesOf(call).filter(({ messageId }) => messageId === call.body.id)),
  // A notification knows only what its message is about.
  '/manage/pushMessage/interiorSetReadExternal': (call: Call<{ id: string; messageType: number }>) =>
    read(
      messagesOf(call).filter(
        ({ remark, messageType }) =>
          remark === String(call.body.id) && messageType === String(call.body.messageType),
      ),
    ),
  '/manage/pushMessage/interiorSetAllRead': (call: Call<{ dictKey: string }>) =>
    read(messagesOf(call).filter(({ dictKey }) => dictKey === call.body.dictKey)),
  '/manage/pushMessage/delInterior': (call: Call<{ idList: string[] }>) => {
    // Builds a new array, so it must be put back into the map to take effect. Ids that aren't
    // there are ignored.
    const left = messagesOf(call).filter(({ messageId }) => !call.body.idList.includes(messageId))
    byUser(call.world).set(call.user.id, left)
    return null
  },
}
