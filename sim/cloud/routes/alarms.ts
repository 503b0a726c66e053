/*
 * Turns the alarms stored in the world into the records the app reads, and answers lists, counts
 * and details from them. alarmsOf joins each alarm with its device and plant and drops what the
 * user may not see; found filters that result for the routes, which first translate their
 * differing field names into a Wish. Nothing is cached, so a change to the world shows in the next
 * answer. The settings for notices are kept apart, per user.
 */
import dayjs from 'dayjs'
import { keyBy, orderBy, uniq } from 'es-toolkit'
import { IgnoreStatus } from '@/core/enums'
import type {
  AlarmCountQuery,
  AlarmHistoryQuery,
  AlarmNotifyConfig,
  AlarmPageQuery,
  AlarmRecord,
} from '@/core/records/alarm'
import type { PlantListItem } from '@/core/records/plant'
import { paged } from '@/demo/answers'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId, stationIDs } from '@/demo/world'
import type { Call, Routes } from '../call'
import { alarmKinds, type StandingAlarm } from '../standing-alarms'
import type { World } from '../world'
import { details } from './devices'
import { allPlants } from './plants'

/**
 * The index is the grade of an alarm kind: grade 2 reads "Critical". The order must therefore
 * stay.
 */
const gradeNames = [
  ['提示', 'Notice'],
  ['一般', 'Minor'],
  ['严重', 'Critical'],
] as const

/** Never later than now, and always so many days ago. */
function startOf({ id, daysAgo, startedAt }: StandingAlarm, now: Date) {
  if (startedAt) return dayjs(startedAt)
  const place = Number(id.slice(-3))
  // Spreads alarms over the day by the last three digits of the id. Place 20 from yesterday gives
  // 1940 % 1440 = 500 minutes, 08:20; from today it gives 40 minutes, 00:40.
  const minute = daysAgo ? (place * 97) % 1440 : place * 2
  const start = dayjs(now).startOf('day').subtract(daysAgo, 'day').add(minute, 'minute')
  // Shortly after midnight a place can lie ahead: at 00:10 the alarm of 00:40 starts now instead.
  return start.isAfter(now) ? dayjs(now) : start
}
const TIME = 'YYYY-MM-DD HH:mm:ss'

/** The alarms of all plants that the user may see, the newest first. */
export async function alarmsOf(call: Call<never>): Promise<AlarmRecord[]> {
  const { world, lang, now } = call
  const say = (texts: readonly [string, string]) => texts[chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1]
  const plants: Record<string, PlantListItem> = keyBy(await allPlants(call), ({ id }) => id)
  // Asks for each device once, however many alarms it has, and leaves out alarms without a serial
  // number.
  const sns = uniq(world.alarms.map(({ sn }) => sn)).filter(Boolean)
  // The call is that of an alarm request, so its body is replaced by the serial number. demo needs
  // the same default, because call.demo would otherwise fall back to the body of the original
  // request.
  const found = await Promise.all(
    sns.map((sn) => details({ ...call, body: { sn }, demo: (path, body = { sn }) => call.demo(path, body) })),
  )
  const devices = keyBy(
    found.filter((device) => device !== undefined),
    ({ sn }) => sn,
  )
  const records = world.alarms.flatMap((alarm): AlarmRecord[] => {
    const device = devices[alarm.sn]
    // The alarm's own plant counts first, then the device's, then the first station. The lookup
    // holds only plants from allPlants, so an alarm of any other plant finds none and is dropped.
    const plant = plants[alarm.plantId ?? device?.powerPlantId ?? stationIDs.STATIONID_ONE]
    // A device that was unbound takes its alarms along.
    if (!plant || (alarm.sn && !device)) return []
    const { id, sn, ignoreStatus, orderId, initiateWorkOrder } = alarm
    const kind = alarmKinds[alarm.kind]!
    const start = startOf(alarm, now)
    // Decides which details are missing: a place divisible by 9 has no coordinates, one divisible
    // by 8 no contact. Place 18 lacks only the coordinates, place 72 both.
    const place = Number(id.slice(-3))
    return [
      {
        ...{ id, sn, ignoreStatus, orderId, initiateWorkOrder },
        ignoreStatusName: say(ignoreStatus ? ['已处理', 'Handled'] : ['未处理', 'Pending']),
        alarmCode: kind.code,
        alarmGrade: kind.grade,
        alarmGradeName: say(gradeNames[kind.grade]!),
        alarmContent: say(kind.content),
        alarmTypeName: say(kind.type),
        alarmSourceName: say(['设备上报', 'Reported by the device']),
        alarmStartTime: start.format(TIME),
        ...(ignoreStatus && { restoreTime: start.add(40, 'minute').format(TIME) }),
        causesAnalysis: say(kind.cause),
        diagnosticAdvice: say(kind.advice),
        pn: device?.pn ?? '',
        deviceName: device?.name,
        productTypeCode: device?.productTypeCode ?? undefined,
        productTypeName: device?.productCodeName ?? undefined,
        powerStationId: plant.id,
        powerStationName: plant.name,
        address: plant.address ?? '',
        ...(place % 9 && { longitude: device?.plantLongitude ?? '', latitude: device?.plantLatitude ?? '' }),
        ...(place % 8 && { contactName: plant.ownerName, phone: '13900000003', email: 'owner@solvane.test' }),
      },
    ]
  })
  // Sorting as text gives the order in time, because the format runs from year to second with
  // fixed widths.
  return orderBy(records, ['alarmStartTime'], ['desc'])
}

/** What a query can narrow alarms down by, whatever it names that. */
interface Wish {
  grades?: number[]
  from?: string
  until?: string
  text?: string
  plantId?: string
  sn?: string
  status?: string | number
}

/**
 * All conditions must hold, and one that is absent or empty lets every alarm through. Both dates
 * are compared by whole days and include their ends: until 3 May keeps an alarm of 23:59 that day.
 */
async function found(call: Call<never>, wish: Wish): Promise<AlarmRecord[]> {
  // Only the empty string means any status; 0 is a status of its own and must still filter, so a
  // plain truth test would not do.
  const { grades, from, until, plantId, sn, status = '' } = wish
  // An empty text is part of any string, so without a search each alarm that has one of the four
  // fields passes.
  const text = wish.text?.toLowerCase() ?? ''
  return (await alarmsOf(call)).filter(
    (alarm) =>
      (!grades?.length || grades.map(Number).includes(alarm.alarmGrade!)) &&
      (!from || !dayjs(alarm.alarmStartTime).isBefore(from, 'day')) &&
      (!until || !dayjs(alarm.alarmStartTime).isAfter(until, 'day')) &&
      (!plantId || alarm.powerStationId === plantId) &&
      (!sn || alarm.sn === sn) &&
      (status === '' || alarm.ignoreStatus === Number(status)) &&
      [alarm.powerStationName, alarm.deviceName, alarm.sn, alarm.alarmCode].some((field) =>
        field?.toLowerCase().includes(text),
      ),
  )
}

function noticesOf(world: World, userId: string): AlarmNotifyConfig {
  // A user who has saved settings, or read them before, gets the stored object back.
  const known = world.alarmNotices.get(userId)
  if (known) return known
  const fresh: AlarmNotifyConfig = {
    id: recordId(13, 1),
    enabledNotify: true,
    pushLang: 'en_US',
    alarmGradeCommonFlag: false,
    alarmGradeSeriousFlag: true,
    innerMsgPushFlag: true,
    appPushFlag: true,
    smsPushFlag: false,
    emailPushFlag: true,
    receiverList: [],
  }
  // The defaults are stored on first reading, so later reads return the same object.
  world.alarmNotices.set(userId, fresh)
  return fresh
}

/**
 * Paging happens after filtering, so totals count the matches. An alarm that the user may not see
 * is not found by its id either, and the undefined result is answered as "No data".
 */
export const routes: Routes = {
  '/device/devAlarm/getAlarmPage': async (call: Call<AlarmPageQuery>) => {
    const { alarmGrade: grades, timeStart: from, timeEnd: until, nameOrCode: text } = call.body
    const { powerStationId: plantId, sn, ignoreStatus: status } = call.body
    return paged(
      await found(call as Call<never>, { grades, from, until, text, plantId, sn, status }),
      call.body,
    )
  },
  '/device/devAlarm/getAlarmHistoryDate': async (call: Call<AlarmHistoryQuery>) => {
    // The history names the grades and dates differently and passes no text to search for.
    const { alarmGradeList: grades, reportedTimeStart: from, reportedTimeEnd: until } = call.body
    const { powerStationId: plantId, sn, ignoreStatus: status } = call.body
    return paged(await found(call as Call<never>, { grades, from, until, plantId, sn, status }), call.body)
  },
  '/device/devAlarm/getAlarmData': async (call: Call<{ id: string }>) =>
    (await alarmsOf(call as Call<never>)).find(({ id }) => id === call.body.id),
  getDevAlarmCountByApi: async (call: Call<AlarmCountQuery>) => {
    const { alarmGrade: grades, timeStart: from, timeEnd: until, nameOrCode: text, plantId, sn } = call.body
    // No status is passed on, since both kinds are counted; the two numbers add up to all matches.
    const all = await found(call as Call<never>, { grades, from, until, text, plantId, sn })
    const treatedCount = all.filter(({ ignoreStatus }) => ignoreStatus === IgnoreStatus.PROCESSED).length
    return { untreatedCount: all.length - treatedCount, treatedCount }
  },

  queryAlarmNotifyConfigApi: ({ world, user }: Call) => noticesOf(world, user.id),
  /** The record as it comes, so that whatever the app forgets is gone. */
  saveConfigApi: ({ world, user, body }: Call<AlarmNotifyConfig>) => {
    // Type 2 marks a receiver with a user id, type 1 one without. The user name is looked up anew
    // and replaces whatever the app sent.
    const receiverList = body.receiverList?.map((receiver) => ({
      ...receiver,
      type: receiver.userId ? 2 : 1,
      userName: world.users.find(({ id }) => id === receiver.userId)?.userName,
    }))
    world.alarmNotices.set(user.id, { ...body, receiverList })
    return null
  },
}
