/** The two clouds name everything about feedback otherwise; only this file knows. */
import {
  createFeedbackOrderApi,
  getUserAdviceOrderDetailApi,
  getUserAdviceOrderPageApi,
} from '@/api/intl-work-order'
import { createFlowOrderApi, flowOrderListByUserIdApi, generalDetailsApi } from '@/api/work-order'
import { FeedbackType, FeedbackTypeName, WorkOrderStatus, WorkOrderType } from '@/core/enums'
import { isSuccess, type ApiEnvelope, type PagedResult } from '@/core/http/envelope'
import { postWithFiles } from '@/core/http/upload-file'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { Attachment } from '@/core/records/work-order'
import type { PageRequest } from '@/core/requests/paged-list'
import { resultOr } from '@/core/requests/reading'
import { useUsersStore } from '@/core/session/users-store'

/**
 * What the form hands over. A field left blank is an empty string; faultOf asks for an e-mail
 * address or a phone number, not for both.
 */
export interface FeedbackDraft {
  topic: FeedbackType
  sn: string
  text: string
  files: Attachment[]
  email: string
  phone: string
}

/** An entry of the list. */
export interface FeedbackItem {
  id: string
  text?: string
  topicName?: string
  time?: string
  isDone: boolean
  stateName?: string
}

/**
 * One shape for both clouds. Most fields are optional, as each cloud fills in what it has: a reply
 * comes from the Chinese one alone.
 */
export interface Feedback {
  number?: string
  /** Number of the work order that came of the feedback. */
  orderNumber?: string
  topic?: FeedbackType
  topicName?: string
  sn?: string
  text?: string
  files?: Attachment[]
  email?: string
  phone?: string
  createdTime?: string
  doneTime?: string
  isDone: boolean
  reply?: { text?: string; files?: Attachment[] }
}

interface FeedbackQuery {
  /** Accepted, completed or all. */
  status: 1 | 0 | ''
  /** About devices that run hot. */
  isHealthChannel: boolean
}

interface FeedbackSite {
  /** The files as they lie on the phone, beside what the cloud has stored of them. */
  send(draft: FeedbackDraft, onPhone: string[]): Promise<ApiEnvelope<unknown>>
  page(query: FeedbackQuery, page: PageRequest): Promise<ApiEnvelope<PagedResult<FeedbackItem>>>
  /**
   * Null when the cloud has no such feedback to show.
   */
  read(id: string): Promise<Feedback | null>
}

/**
 * Status of finished feedback in both lists and in the international detail. Replies are turned
 * into a number before they are compared with it.
 */
const COMPLETED = 0
/**
 * Read at the moment of each request, so a change of user counts at once. Without a user it is
 * empty.
 */
const userId = () => useUsersStore().userInformation.id ?? ''

/**
 * Turns the rows of a page into the app's own shape and leaves the rest of the reply, such as its
 * paging figures, as it came.
 */
function mapRows<From, To>(
  reply: ApiEnvelope<PagedResult<From>>,
  as: (row: From) => To,
): ApiEnvelope<PagedResult<To>> {
  // A failed or empty reply has no rows to turn, so it goes back unchanged and the caller still
  // sees its code and message.
  if (!isSuccess(reply) || !reply.result) return reply as never
  return { ...reply, result: { ...reply.result, records: (reply.result.records ?? []).map(as) } }
}

const china: FeedbackSite = {
  // The files go as the cloud has stored them; the paths on the phone are not needed here.
  send: ({ topic, sn, text, files, email, phone }) =>
    createFlowOrderApi(
      {
        sn,
        orderType: topic,
        description: text,
        fileList: files,
        type: WorkOrderType.FEEDBACK_WORK_ORDER,
        contactPhone: phone,
        contactEmail: email,
      },
      'FeedBack',
    ),
  page: async ({ status, isHealthChannel }, page) =>
    mapRows(
      await flowOrderListByUserIdApi({
        ...page,
        userId: userId(),
        status,
        type: WorkOrderType.FEEDBACK_WORK_ORDER,
        abnormalFlag: Number(isHealthChannel),
      }),
      (item) => ({
        id: item.id,
        text: item.description,
        topicName: item.orderTypeName,
        time: item.updatedTime,
        isDone: Number(item.status) === COMPLETED,
        stateName: item.statusDictValue,
      }),
    ),
  async read(id) {
    // A missing result and a result without an order both end as null.
    const order = resultOr(await generalDetailsApi({ orderId: id }), null)?.flowOrderResultBO
    return order
      ? {
          number: order.id || id,
          orderNumber: order.id || id,
          topic: Number(order.orderType) as FeedbackType,
          topicName: order.orderTypeName,
          sn: order.sn,
          text: order.orderCreateRecord?.description,
          files: order.orderCreateRecord?.fileList,
          email: order.contactEmail,
          phone: order.contactPhone,
          createdTime: order.createdTime,
          doneTime: order.completeTime,
          isDone: order.status === WorkOrderStatus.CLOSED,
          reply: {
            text: order.orderCloseRecord?.description,
            files: order.orderCloseRecord?.fileList,
          },
        }
      : null
  },
}

/**
 * Used in both directions: sending looks up the name of a topic, reading finds the topic that
 * belongs to a name.
 */
const topicNames: Partial<Record<FeedbackType, FeedbackTypeName>> = {
  [FeedbackType.DEVICE_TYPE]: FeedbackTypeName.DEVICE_TYPE,
  [FeedbackType.MONITOR_SOFTWARE]: FeedbackTypeName.MONITOR_SOFTWARE,
  [FeedbackType.OTHER_TYPIS]: FeedbackTypeName.OTHER_TYPIS,
}

const international: FeedbackSite = {
  // Needs the files twice: as the cloud has stored them, written into a form field, and as they
  // lie on the phone, sent along as the files themselves.
  async send({ topic, sn, text, files, email, phone }, onPhone) {
    const form = {
      equipmentSn: sn,
      classifications: topicNames[topic]!,
      description: text,
      filePathList: JSON.stringify(files),
      phone,
      email,
    }
    // Without files a plain request will do. With them the same path gets the form and the files
    // together.
    if (!files.length) return createFeedbackOrderApi(form)
    const sent = { name: 'fileList', files: onPhone }
    const reply = await postWithFiles(createFeedbackOrderApi.path, form, sent, 'FeedBack')
    // A failure must have something to show, so a missing or empty message is replaced by a
    // general one. The reply itself may be missing too.
    return isSuccess(reply)
      ? reply
      : { ...reply, message: reply?.message || t('solvane.app.common.layout.createFailed') }
  },
  // The health channel plays no part in this query; just the status narrows the list.
  page: async ({ status }, page) =>
    mapRows(await getUserAdviceOrderPageApi({ ...page, userId: userId(), status }), (item) => ({
      id: item.id,
      text: item.content,
      topicName: item.orderTypeName,
      time: item.createdTime,
      isDone: Number(item.status) === COMPLETED,
      stateName: item.statusName,
    })),
  async read(id) {
    const found = resultOr(await getUserAdviceOrderDetailApi({ id }), null)
    if (!found) return null
    // Object keys come back as text, hence the Number below. A name that is not in the table
    // leaves the topic undefined.
    const topic = Object.entries(topicNames).find(([, name]) => name === found.orderType)?.[0]
    return {
      number: found.workOrderNo,
      orderNumber: found.ticketNumber,
      topic: topic && (Number(topic) as FeedbackType),
      topicName: found.orderTypeName,
      sn: found.equipmentSn,
      text: found.content,
      files: found.fileInfoList,
      email: found.email,
      phone: found.phone,
      createdTime: found.createdTime,
      doneTime: found.finishTime,
      isDone: Number(found.status) === COMPLETED,
    } as Feedback
  },
}

/** What tells one feedback from another. Each upload of a photo has an address of its own. */
export const feedbackKey = (draft: FeedbackDraft, fileSizes: readonly number[]): string =>
  JSON.stringify([userId(), { ...draft, files: fileSizes }])

/** What is on its way. */
const sending = new Map<string, Promise<unknown>>()
/** Who has left the form and sends the same again gets the outcome of the first. */
export function joinedFeedback<T>(key: string, send: () => Promise<T>): Promise<T> {
  // A second call with the same key gets the promise that is already running, and its own send is
  // not called. Once that has ended, well or badly, the key is free and the same feedback can be
  // sent again.
  const first = sending.get(key) ?? send().finally(() => sending.delete(key))
  // Comes before the deletion above even if the sending ends at once, because finally runs its
  // callback later. For a joined call it stores the same promise again.
  sending.set(key, first)
  return first as Promise<T>
}

/**
 * Asked for at each use instead of being kept, so that it follows the current site.
 */
export const feedbackSite = (): FeedbackSite => (isInternationalSite() ? international : china)

/**
 * The Record type asks for a text for each topic, so a new one without a text fails the type
 * check.
 */
const topics: Record<FeedbackType, string> = {
  [FeedbackType.DEVICE_TYPE]: 'solvane.app.serve.feedfack.deviceProblem',
  [FeedbackType.HEAT_DISSIPATION_ANOMALY]: 'solvane.app.serve.healthConsultation.heatDissipationAnomaly',
  [FeedbackType.MONITOR_SOFTWARE]: 'solvane.app.serve.feedfack.monitorSoftware',
  [FeedbackType.OTHER_TYPIS]: 'solvane.app.serve.feedfack.otherTpis',
}
/** What feedback can be about, with a translation key each. */
export function topicsOf(isHealthChannel: boolean): { value: FeedbackType; text: string }[] {
  // The order here is the order of the result: four topics in the health channel, with the heat
  // problem second, and three elsewhere.
  const { DEVICE_TYPE, HEAT_DISSIPATION_ANOMALY, MONITOR_SOFTWARE, OTHER_TYPIS } = FeedbackType
  return [
    DEVICE_TYPE,
    ...(isHealthChannel ? [HEAT_DISSIPATION_ANOMALY] : []),
    MONITOR_SOFTWARE,
    OTHER_TYPIS,
  ].map((value) => ({ value, text: topics[value] }))
}
