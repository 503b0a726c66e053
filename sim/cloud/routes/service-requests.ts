/*
 * Handles work orders raised from alarms and feedback sent by users, with both lists kept per
 * world and new entries placed first. An alarm first fills in a form, and submitting that form
 * marks the alarm and stores the order. Feedback is stored as received, and each read first brings
 * its status up to date. Names that depend on the language are added when answering, so stored
 * feedback holds only the raw values.
 */
import { UserRole } from '@/core/enums'
import type {
  IntlFeedbackForm,
  IntlFeedbackRecord,
  IntlWorkOrderForm,
  IntlWorkOrderRecord,
} from '@/core/records/intl-work-order'
import type { Attachment } from '@/core/records/work-order'
import { paged } from '@/demo/answers'
import { formatCurrentTime } from '@/demo/clock'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId } from '@/demo/world'
import { Refusal, type Call, type Routes } from '../call'
import { memory } from '../memory'
import { nameIn } from '../work-order-dictionaries'
import { progressOf } from '../work'
import { newId } from '../world'
import { alarmsOf } from './alarms'

/** Work orders and feedback of the International site: users send them, others deal with them. */
const ordersOf = memory((world): (IntlWorkOrderRecord & { userId?: string })[] =>
  [1, 4, 2, 3, 5, 0, 1, 4, 2, 2, 4, 1].map((status, index) => ({
    id: recordId(92, index + 1),
    alarmId: world.alarms.filter(({ initiateWorkOrder }) => initiateWorkOrder)[index]?.id,
    subject: `SV-10K-H1 ${['Grid voltage too high', 'The fan is loud', 'No data'][index % 3]}`,
    status,
    createdTime: `2026-01-${28 - index} 09:12:00`,
    createdName: 'Olivia Sommer',
    equipmentSn: '30526001H2305J00010011',
    equipmentModel: 'SV-10K-H1',
    warrantyTime: index % 2 ? '2025-08-31' : '2030-03-14',
    warrantyStatus: index % 2,
    faultTime: `2026-01-${28 - index} 08:00:00`,
    content: 'Grid voltage too high',
    country: 'Germany',
    address: 'Sonnenstrasse 4, Munich',
    contactName: 'Olivia Sommer',
    customerType: 'End user',
    email: 'owner@solvane.test',
    phone: index % 3 ? '+49 89 555 0190' : '',
    statusChange: JSON.stringify([
      ...(status === 1 ? [] : [{ id: 2, status, updateTime: `2026-01-${28 - index} 14:30:00` }]),
      { id: 1, status: 1, updateTime: `2026-01-${28 - index} 09:12:00` },
    ]),
  })),
)

/**
 * What is stored leaves out the two translated names, which depend on who reads, and adds the
 * sender for filtering.
 */
type Feedback = Omit<IntlFeedbackRecord, 'statusName' | 'orderTypeName'> & { userId: string }
const sentFeedback = memory((): Feedback[] => [])
/** Nobody completes it unless a test says so. */
function feedbackOf({ world, now }: Pick<Call, 'world' | 'now'>): Feedback[] {
  // Reading also updates: an entry whose progress is done gets status 0 and the time of this call
  // as its finish time. Status 0 then fails the first test, so later reads keep that time.
  const all = sentFeedback(world)
  for (const one of all)
    if (one.status && progressOf(world, 'feedback', one.id!, Infinity).state === 'done')
      Object.assign(one, { status: 0, finishTime: formatCurrentTime(now) })
  return all
}

/**
 * Keyed by the classification the form sends; each pair holds Chinese first, matching the index
 * chosen in feedbackRecord.
 */
const topics: Record<string, [zh: string, en: string]> = {
  'Device Issue': ['设备问题', 'Device'],
  'Monitoring Software': ['监控软件', 'App and platform'],
  'Other Comments': ['其他', 'Other'],
}
/**
 * Turns a stored entry into an answer in the caller's language. Status 1 reads as received and 0
 * as completed; an unknown classification leaves the type name undefined.
 */
function feedbackRecord({ lang }: Pick<Call, 'lang'>, feedback: Feedback): IntlFeedbackRecord {
  const place = chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1
  return {
    ...feedback,
    orderTypeName: topics[feedback.orderType ?? '']?.[place],
    statusName: (feedback.status ? ['已受理', 'Received'] : ['已完成', 'Completed'])[place],
  }
}

const countries = [
  { countryKey: 'Germany', countryEn: 'Germany', departmentId: 11, phoneCode: '+49' },
  { countryKey: 'Netherlands', countryEn: 'Netherlands', departmentId: 12, phoneCode: '+31' },
  { countryKey: 'Italy', countryEn: 'Italy', departmentId: 13, phoneCode: '+39' },
  { countryKey: 'Brazil', countryEn: 'Brazil', departmentId: 14, phoneCode: '+55' },
]

/**
 * Here 0 means in warranty and any other number out of it; a missing status counts as in warranty
 * too. The order is copied, so the stored one never gets the translated name.
 */
const withWarranty = (order: IntlWorkOrderRecord, lang: string): IntlWorkOrderRecord => ({
  ...order,
  warrantyStatusName: (order.warrantyStatus ? ['保外', 'Out of warranty'] : ['保内', 'In warranty'])[
    chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1
  ],
})

export const routes: Routes = {
  // The starting orders have no userId and are shown to everyone, while orders created later
  // appear only in their sender's list.
  workOrderPageApi: ({ world, user, body }: Call<{ pageNo: number; pageSize: number }>) =>
    paged(
      ordersOf(world).filter(({ userId }) => !userId || userId === user.id),
      body,
    ),
  workOrderDetailApi: ({ world, body, lang }: Call<{ id?: string; alarmId?: string }>) => {
    // An id takes precedence; the alarm id is used only when no id is given, which lets a page
    // open the order from its alarm.
    const order = ordersOf(world).find(({ id, alarmId }) =>
      body.id ? id === body.id : alarmId === body.alarmId,
    )
    return order ? withWarranty(order, lang) : null
  },
  getCountryListApi: () => countries,
  // Gives the form its starting values and stores nothing. Warranty and country are the same for
  // each alarm, the rest comes from the alarm itself.
  selectMessageByAlarmApi: async (call: Call<{ alarmId: string }>) => {
    const alarm = (await alarmsOf(call as Call<never>)).find(({ id }) => id === call.body.alarmId)
    if (!alarm) throw new Refusal('告警不存在', 'There is no such alarm')
    return withWarranty(
      {
        subject: `${alarm.powerStationName} ${alarm.alarmContent}`,
        equipmentSn: alarm.sn,
        equipmentPn: alarm.pn,
        equipmentModel: alarm.productTypeName,
        ...{ warrantyTime: '2030-03-14', warrantyStatus: 0 },
        faultTime: alarm.alarmStartTime,
        content: alarm.alarmContent,
        alarmId: alarm.id,
        country: 'Germany',
        address: alarm.address,
        contactName: alarm.contactName,
        email: alarm.email,
        phone: alarm.phone,
      },
      call.lang,
    )
  },
  createWorkOrderApi: ({ world, user, body, now }: Call<IntlWorkOrderForm>) => {
    const alarm = world.alarms.find(({ id }) => id === body.alarmId)
    // The flag on the alarm allows one order per alarm. It is set right after the check with no
    // await between, so two calls cannot both pass.
    if (!alarm || alarm.initiateWorkOrder)
      throw new Refusal('该告警已有工单', 'This alarm has a work order already')
    alarm.initiateWorkOrder = true
    const time = formatCurrentTime(now)
    // The form is spread first, so the id, sender, status and times set here win over fields of
    // the same name in it. The history is stored as JSON text, like that of the starting orders,
    // and begins with status 1.
    ordersOf(world).unshift({
      ...body,
      ...{ id: newId(world), userId: user.id },
      status: 1,
      createdTime: time,
      createdName: user.nickname ?? user.userName,
      customerType: body.customerType || nameIn('workOrderContactRole', body.customerTypeId, 'en_US'),
      statusChange: JSON.stringify([{ id: 1, status: 1, updateTime: time }]),
    })
    return null
  },

  createFeedbackOrderApi: ({
    world,
    user,
    body,
    now,
  }: Call<IntlFeedbackForm & { fileList?: File | File[] }>) => {
    const fileInfoList = JSON.parse(body.filePathList) as Attachment[]
    // The upload may be absent, a single file or an array; wrapping and flattening makes each
    // countable, as 0, 1 or the array's length. The count must equal that of the described
    // attachments, and a mismatch is refused before anything is stored.
    if ([body.fileList ?? []].flat().length !== fileInfoList.length)
      throw new Refusal('附件不完整', 'Attachments are missing')
    const id = newId(world)
    // Both visible numbers end in the last six characters of the id, so they can be matched to
    // each other and to the entry.
    sentFeedback(world).unshift({
      id,
      userId: user.id,
      workOrderNo: `FB${id.slice(-6)}`,
      ticketNumber: `WO${id.slice(-6)}`,
      content: body.description,
      orderType: body.classifications,
      equipmentSn: body.equipmentSn,
      createdTime: formatCurrentTime(now),
      status: 1,
      ...{ email: body.email, phone: body.phone, fileInfoList },
    })
    return null
  },
  getUserAdviceOrderPageApi: (call: Call<{ status: number | ''; pageNo: number; pageSize: number }>) => {
    const { user, body } = call
    // Users see their own feedback, the tenant role sees everyone's. An empty status means no
    // filter and has to be tested first, since Number('') is 0 and would select the completed
    // ones.
    const mine = feedbackOf(call).filter(
      ({ userId, status }) =>
        (userId === user.id || user.roleKey === UserRole.TENANT) &&
        (body.status === '' || status === Number(body.status)),
    )
    // Paging comes before translation, so only the records of the requested page are given names.
    const page = paged(mine, body)
    return { ...page, records: page.records.map((one) => feedbackRecord(call, one)) }
  },
  getUserAdviceOrderDetailApi: (call: Call<{ id: string }>) => {
    // Goes through feedbackOf like the list does, so the detail shows a completion even if the
    // list was not read before. An unknown id gives null.
    const found = feedbackOf(call).find(({ id }) => id === call.body.id)
    return found ? feedbackRecord(call, found) : null
  },
}
