/*
 * Turns a work order's record into titled sections of rows for the detail page, and its log
 * entries into steps of a timeline. The order's type decides between two sets of sections, one for
 * faults and one for feedback; both share the contact section. Rows are plain data: a label with a
 * value, a badge or a named slot, and perhaps a tap that is either a word such as "copy" or a
 * function from the caller. Labels are translated while the sections are built, so a change of
 * language needs them built again.
 */
import type { DetailRow, DetailSection } from '@/components/detail/detail-rows'
import type { TimelineStep } from '@/components/timeline/timeline'
import {
  AlarmDisposeStatus,
  FeedbackType,
  ProcessingMethod,
  WorkOrderTaskDef,
  WorkOrderType,
} from '@/core/enums'
import { colon, t } from '@/core/locale/i18n'
import type {
  WorkOrderDetailRecord,
  WorkOrderLogEntry,
  WorkOrderProcessingEntry,
  WorkOrderRecord,
} from '@/core/records/work-order'
import { warrantyColors, warrantyState } from '@/features/devices/warranty'
import { shownMethods, stepIcon } from './rules'

const layout = (key: string) => t(`solvane.app.common.layout.${key}`)

/**
 * The colour table isn't asked for an unknown state, which gets the plain tertiary text colour
 * instead. The state itself ends the translation key, so each state needs a text of that name.
 */
function warrantyBadge(until: string | undefined): DetailRow['badge'] {
  const state = warrantyState(until)
  const color = state === 'unknown' ? 'text-tertiary' : warrantyColors[state]
  return { text: t(`solvane.app.serve.warrantyInquiry.${state}`), color }
}

/**
 * "text" is the last part of a key under common.layout, "color" the name of the badge's colour. A
 * status that isn't listed here gets no badge.
 */
const alarmStates: Record<number, { text: string; color: string }> = {
  [AlarmDisposeStatus.UNDISPOSED]: { text: 'untreated', color: 'warning' },
  [AlarmDisposeStatus.PROCESSED]: { text: 'processed', color: 'success' },
}

/**
 * Gives the rows of one processing entry: first the parts that its method is about, then the
 * fault, which every method shows.
 */
function methodRows(entry: WorkOrderProcessingEntry): DetailRow[] {
  // The table below is keyed by text, so the method is made text before the lookup.
  const method = String(entry.procMethod)
  const parts: Record<string, DetailRow[]> = {
    [ProcessingMethod.COMPLETE_MACHINE_REPLACEMENT]: [
      { label: t('solvane.app.serve.workOrderModule.problemPartBarcode'), value: entry.faultSn },
      { label: t('solvane.app.serve.workOrderModule.deviceNewSn'), value: entry.sn },
    ],
    [ProcessingMethod.PARTS_REPLACEMENT_OR_REPAIR]: [
      { label: t('solvane.app.serve.workOrderModule.maintenanceParts'), value: entry.componentName },
      { label: t('solvane.app.serve.workOrderModule.problemPartBarcode'), value: entry.faultSn },
      { label: t('solvane.app.serve.workOrderModule.newPartBarcode'), value: entry.partsSn },
    ],
  }
  // A method without rows of its own, say a repair that replaced nothing, adds nothing here and
  // leaves the three fault rows.
  return [
    ...(parts[method] ?? []),
    { label: t('solvane.app.serve.workOrderModule.faultClassification'), value: entry.faultTypeName },
    { label: t('solvane.app.serve.workOrderModule.faultName'), value: entry.faultTitleName },
    { label: t('solvane.app.serve.workOrderModule.faultDescription'), value: entry.faultDescription },
  ]
}

/**
 * What a tap on a row does where the page itself has to act. The fault sections alone use these;
 * feedback has neither a map nor an alarm to open.
 */
interface Moves {
  openMap: () => void
  openAlarm: () => void
}

/**
 * Both kinds of work order show this section. The tap "call" stands on the phone number only.
 */
const contact = ({ contactName, contactPhone }: WorkOrderRecord): DetailSection => ({
  title: t('solvane.app.serve.workOrderModule.contactInformation'),
  rows: [
    { label: t('solvane.app.serve.workOrderModule.contacts'), value: contactName },
    { label: t('solvane.app.serve.workOrderModule.contactWay'), value: contactPhone, tap: 'call' },
  ],
})

/**
 * Parts that are missing leave no double space: a province and a district without a city are
 * joined by a single one.
 */
const placeOf = ({ province, city, district }: WorkOrderRecord) =>
  [province, city, district].filter(Boolean).join(' ')

/** The slot "state" draws the order's state. */
function faultSections(
  { flowOrderResultBO: order, alarmDataBO: alarm = {} }: WorkOrderDetailRecord,
  moves: Moves,
): Record<string, DetailSection> {
  // A list that is missing counts as empty, and the section "method" then has its finish time and
  // a processing mode without a value.
  const methods = shownMethods(order.processingMethodList ?? [])
  // An absent alarm is taken as an empty object, and -1 stands in for a missing status. As the
  // table has no such key, the alarm status row falls back to an empty value in place of a badge.
  const status = alarmStates[alarm.ignoreStatus ?? -1]
  // The keys name the sections for whoever draws them, so renaming one has to be done there as
  // well. Within "method" the first entry gives the processing mode, while the rows of all the
  // shown entries follow one after another. The location can be tapped, and has its map mark, only
  // when the order has an address.
  return {
    order: {
      title: t('solvane.app.serve.workOrderModule.workOrderInformation'),
      rows: [
        { label: t('solvane.app.serve.workOrderModule.workOrderNumber'), value: order.id, tap: 'copy' },
        { label: t('solvane.app.serve.workOrderModule.workOrderTitle'), value: order.title },
        {
          label: t('solvane.app.serve.workOrderModule.workOrderType'),
          value: t('solvane.app.serve.workOrderModule.faultOMWorkOrder'),
        },
        { label: t('solvane.app.serve.workOrderModule.processingDeadline'), value: order.deadline },
        { label: t('solvane.app.serve.workOrderModule.workOrderStatus'), slot: 'state' },
        { label: t('solvane.app.common.layout.createTime'), value: order.createdTime },
        { label: t('solvane.app.common.layout.creator'), value: order.createdByName },
        { label: t('solvane.app.serve.workOrderModule.elapsedTime'), value: order.elapsedTime },
      ],
    },
    alarm: {
      title: t('solvane.app.serve.workOrderModule.alarmInformation'),
      rows: [
        { label: t('solvane.app.serve.workOrderModule.stationName'), value: alarm.powerStationName },
        { label: t('solvane.app.serve.workOrderModule.deviceSn'), value: alarm.sn, tap: 'copy' },
        { label: t('solvane.app.serve.workOrderModule.pnCode'), value: alarm.pn, tap: 'copy' },
        {
          label: t('solvane.app.common.business.warrantyExpirationDate'),
          value: alarm.warrantyTime,
          badge: warrantyBadge(alarm.warrantyTime),
        },
        { label: t('solvane.app.serve.workOrderModule.deviceType'), value: alarm.productTypeName },
        {
          label: t('solvane.app.serve.workOrderModule.equipmentLocation'),
          value: placeOf(order),
          ...(order.address ? { tap: moves.openMap, mark: 'map' } : {}),
        },
        { label: t('solvane.app.serve.workOrderModule.address'), value: order.address },
        status
          ? {
              label: t('solvane.app.serve.workOrderModule.alarmStatus'),
              badge: { text: layout(status.text), color: status.color },
            }
          : { label: t('solvane.app.serve.workOrderModule.alarmStatus'), value: '' },
        { label: t('solvane.app.serve.workOrderModule.occurrenceTime'), value: alarm.reportedTime },
        { label: t('solvane.app.serve.workOrderModule.alarmContent'), value: alarm.alarmContent },
        { label: t('solvane.app.serve.workOrderModule.alarmDetails'), tap: moves.openAlarm },
      ],
    },
    method: {
      title: t('solvane.app.serve.workOrderModule.processMode'),
      rows: [
        { label: t('solvane.app.common.layout.finishTime'), value: order.completeTime },
        { label: t('solvane.app.serve.workOrderModule.processMode'), value: methods[0]?.procMethodName },
        ...methods.flatMap(methodRows),
      ],
    },
    contact: contact(order),
    initiator: {
      title: t('solvane.app.serve.workOrderModule.faultInitiator'),
      rows: [{ label: t('solvane.app.serve.workOrderModule.faultInitiator'), value: order.initiatorName }],
    },
  }
}

/** Files stand below the sections "order" and "reply". */
function feedbackSections({
  flowOrderResultBO: order,
}: WorkOrderDetailRecord): Record<string, DetailSection> {
  // The serial number is shown only when the feedback is about a device. Number() lets an order
  // type that comes as text match the enum; otherwise the list is empty and its spread below adds
  // no row.
  const device: DetailRow[] =
    Number(order.orderType) === FeedbackType.DEVICE_TYPE
      ? [{ label: t('solvane.app.serve.workOrderModule.deviceSn'), value: order.sn }]
      : []
  // The question's text comes from the record made on creation and the reply's from the one made
  // on closing. Either record can be missing, which leaves the row without a value. Both texts are
  // marked wide.
  return {
    order: {
      title: t('solvane.app.serve.workOrderModule.workOrderInformation'),
      rows: [
        { label: t('solvane.app.serve.workOrderModule.workOrderNumber'), value: order.id, tap: 'copy' },
        { label: t('solvane.app.serve.workOrderModule.workOrderType'), value: order.typeName },
        { label: t('solvane.app.serve.workOrderModule.processingDeadline'), value: order.deadline },
        { label: t('solvane.app.serve.workOrderModule.workOrderStatus'), slot: 'state' },
        { label: t('solvane.app.common.layout.createTime'), value: order.createdTime },
        { label: t('solvane.app.common.layout.creator'), value: order.createdByName },
        { label: t('solvane.app.serve.feedfack.questionClassify'), value: order.orderTypeName },
        ...device,
        { label: t('solvane.app.serve.workOrderModule.elapsedTime'), value: order.elapsedTime },
        {
          label: t('solvane.app.serve.feedfack.questionDescribe'),
          value: order.orderCreateRecord?.description,
          wide: true,
        },
      ],
    },
    contact: contact(order),
    reply: {
      title: t('solvane.app.serve.workOrderModule.processMode'),
      rows: [
        {
          label: t('solvane.app.serve.workOrderModule.replyResult'),
          value: order.orderCloseRecord?.description,
          wide: true,
        },
        { label: t('solvane.app.common.layout.finishTime'), value: order.completeTime },
      ],
    },
  }
}

/**
 * Any type other than feedback is shown as a fault order. The comparison is strict, so the type
 * has to be the enum's own value and not its text.
 */
export const sectionsOf = (detail: WorkOrderDetailRecord, moves: Moves): Record<string, DetailSection> =>
  detail.flowOrderResultBO.type === WorkOrderType.FEEDBACK_WORK_ORDER
    ? feedbackSections(detail)
    : faultSections(detail, moves)

/**
 * Says in one line what a log entry did: to whom the order went, or how it was processed. When the
 * name or method is missing the line is empty, so that no label stands there without its value.
 */
function actionLine({ taskDefId, handler, processingMethodList }: WorkOrderLogEntry): string {
  // Only the first method is named, even if the entry lists several.
  const method = processingMethodList?.[0]?.procMethodName
  switch (taskDefId) {
    case WorkOrderTaskDef.DISTRIBUTION_WORK_ORDER:
      // The name follows the label directly, without a colon, here and for a transfer; the
      // processing line below puts one between.
      return handler ? `${t('solvane.app.serve.workOrderModule.assignWorkorderTo')}${handler}` : ''
    case WorkOrderTaskDef.REDEPLOY_WORK_ORDER:
      return handler ? `${t('solvane.app.serve.workOrderModule.transferWorkorderTo')}${handler}` : ''
    case WorkOrderTaskDef.PROCESSING_WORK_ORDER:
      return method ? `${t('solvane.app.serve.workOrderModule.processMode')}${colon()}${method}` : ''
    // Other tasks have nothing to add to the title of their step.
    default:
      return ''
  }
}

/**
 * Makes one step of the timeline. The type is that of the whole work order and is handed in beside
 * the entry, since the same task reads differently for feedback and for a fault.
 */
export function logStep(entry: WorkOrderLogEntry, type: number): TimelineStep {
  const isFeedback = type === WorkOrderType.FEEDBACK_WORK_ORDER
  // Processing a feedback order means answering it, so that step shows the solution where the
  // others show the description.
  const isReply = isFeedback && entry.taskDefId === WorkOrderTaskDef.PROCESSING_WORK_ORDER
  // The texts keep their order: action, time used, then description or solution. Those with
  // nothing to say stay in the list as empty or undefined, so whoever draws the step has to expect
  // them. A feedback step starts with an empty action, as its processing is told by the solution.
  return {
    title: entry.taskDefName,
    icon: stepIcon(entry.taskDefId),
    time: entry.processingTime,
    person: { name: entry.userName, picture: entry.imgUrl },
    texts: [
      isFeedback ? '' : actionLine(entry),
      entry.elapsedTime &&
        `${t('solvane.app.serve.workOrderModule.usageTime')}${colon()}${entry.elapsedTime}`,
      isReply ? entry.solution : entry.description,
    ],
    files: entry.fileList,
  }
}
