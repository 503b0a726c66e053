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

const module = (key: string) => t(`solvane.app.serve.workOrderModule.${key}`)
const layout = (key: string) => t(`solvane.app.common.layout.${key}`)

function warrantyBadge(until: string | undefined): DetailRow['badge'] {
  const state = warrantyState(until)
  const color = state === 'unknown' ? 'text-tertiary' : warrantyColors[state]
  return { text: t(`solvane.app.serve.warrantyInquiry.${state}`), color }
}

const alarmStates: Record<number, { text: string; color: string }> = {
  [AlarmDisposeStatus.UNDISPOSED]: { text: 'untreated', color: 'warning' },
  [AlarmDisposeStatus.PROCESSED]: { text: 'processed', color: 'success' },
}

function methodRows(entry: WorkOrderProcessingEntry): DetailRow[] {
  const method = String(entry.procMethod)
  const parts: Record<string, DetailRow[]> = {
    [ProcessingMethod.COMPLETE_MACHINE_REPLACEMENT]: [
      { label: module('problemPartBarcode'), value: entry.faultSn },
      { label: module('deviceNewSn'), value: entry.sn },
    ],
    [ProcessingMethod.PARTS_REPLACEMENT_OR_REPAIR]: [
      { label: module('maintenanceParts'), value: entry.componentName },
      { label: module('problemPartBarcode'), value: entry.faultSn },
      { label: module('newPartBarcode'), value: entry.partsSn },
    ],
  }
  return [
    ...(parts[method] ?? []),
    { label: module('faultClassification'), value: entry.faultTypeName },
    { label: module('faultName'), value: entry.faultTitleName },
    { label: module('faultDescription'), value: entry.faultDescription },
  ]
}

interface Moves {
  openMap: () => void
  openAlarm: () => void
}

const contact = ({ contactName, contactPhone }: WorkOrderRecord): DetailSection => ({
  title: module('contactInformation'),
  rows: [
    { label: module('contacts'), value: contactName },
    { label: module('contactWay'), value: contactPhone, tap: 'call' },
  ],
})

const placeOf = ({ province, city, district }: WorkOrderRecord) =>
  [province, city, district].filter(Boolean).join(' ')

/** The slot "state" draws the order's state. */
function faultSections(
  { flowOrderResultBO: order, alarmDataBO: alarm = {} }: WorkOrderDetailRecord,
  moves: Moves,
): Record<string, DetailSection> {
  const methods = shownMethods(order.processingMethodList ?? [])
  const status = alarmStates[alarm.ignoreStatus ?? -1]
  return {
    order: {
      title: module('workOrderInformation'),
      rows: [
        { label: module('workOrderNumber'), value: order.id, tap: 'copy' },
        { label: module('workOrderTitle'), value: order.title },
        { label: module('workOrderType'), value: module('faultOMWorkOrder') },
        { label: module('processingDeadline'), value: order.deadline },
        { label: module('workOrderStatus'), slot: 'state' },
        { label: layout('createTime'), value: order.createdTime },
        { label: layout('creator'), value: order.createdByName },
        { label: module('elapsedTime'), value: order.elapsedTime },
      ],
    },
    alarm: {
      title: module('alarmInformation'),
      rows: [
        { label: module('stationName'), value: alarm.powerStationName },
        { label: module('deviceSn'), value: alarm.sn, tap: 'copy' },
        { label: module('pnCode'), value: alarm.pn, tap: 'copy' },
        {
          label: t('solvane.app.common.business.warrantyExpirationDate'),
          value: alarm.warrantyTime,
          badge: warrantyBadge(alarm.warrantyTime),
        },
        { label: module('deviceType'), value: alarm.productTypeName },
        {
          label: module('equipmentLocation'),
          value: placeOf(order),
          ...(order.address ? { tap: moves.openMap, mark: 'map' } : {}),
        },
        { label: module('address'), value: order.address },
        status
          ? { label: module('alarmStatus'), badge: { text: layout(status.text), color: status.color } }
          : { label: module('alarmStatus'), value: '' },
        { label: module('occurrenceTime'), value: alarm.reportedTime },
        { label: module('alarmContent'), value: alarm.alarmContent },
        { label: module('alarmDetails'), tap: moves.openAlarm },
      ],
    },
    method: {
      title: module('processMode'),
      rows: [
        { label: layout('finishTime'), value: order.completeTime },
        { label: module('processMode'), value: methods[0]?.procMethodName },
        ...methods.flatMap(methodRows),
      ],
    },
    contact: contact(order),
    initiator: {
      title: module('faultInitiator'),
      rows: [{ label: module('faultInitiator'), value: order.initiatorName }],
    },
  }
}

/** Files stand below the sections "order" and "reply". */
function feedbackSections({
  flowOrderResultBO: order,
}: WorkOrderDetailRecord): Record<string, DetailSection> {
  const device: DetailRow[] =
    Number(order.orderType) === FeedbackType.DEVICE_TYPE
      ? [{ label: module('deviceSn'), value: order.sn }]
      : []
  return {
    order: {
      title: module('workOrderInformation'),
      rows: [
        { label: module('workOrderNumber'), value: order.id, tap: 'copy' },
        { label: module('workOrderType'), value: order.typeName },
        { label: module('processingDeadline'), value: order.deadline },
        { label: module('workOrderStatus'), slot: 'state' },
        { label: layout('createTime'), value: order.createdTime },
        { label: layout('creator'), value: order.createdByName },
        { label: t('solvane.app.serve.feedfack.questionClassify'), value: order.orderTypeName },
        ...device,
        { label: module('elapsedTime'), value: order.elapsedTime },
        {
          label: t('solvane.app.serve.feedfack.questionDescribe'),
          value: order.orderCreateRecord?.description,
          wide: true,
        },
      ],
    },
    contact: contact(order),
    reply: {
      title: module('processMode'),
      rows: [
        { label: module('replyResult'), value: order.orderCloseRecord?.description, wide: true },
        { label: layout('finishTime'), value: order.completeTime },
      ],
    },
  }
}

export const sectionsOf = (detail: WorkOrderDetailRecord, moves: Moves): Record<string, DetailSection> =>
  detail.flowOrderResultBO.type === WorkOrderType.FEEDBACK_WORK_ORDER
    ? feedbackSections(detail)
    : faultSections(detail, moves)

function actionLine({ taskDefId, handler, processingMethodList }: WorkOrderLogEntry): string {
  const method = processingMethodList?.[0]?.procMethodName
  switch (taskDefId) {
    case WorkOrderTaskDef.DISTRIBUTION_WORK_ORDER:
      return handler ? `${module('assignWorkorderTo')}${handler}` : ''
    case WorkOrderTaskDef.REDEPLOY_WORK_ORDER:
      return handler ? `${module('transferWorkorderTo')}${handler}` : ''
    case WorkOrderTaskDef.PROCESSING_WORK_ORDER:
      return method ? `${module('processMode')}${colon()}${method}` : ''
    default:
      return ''
  }
}

export function logStep(entry: WorkOrderLogEntry, type: number): TimelineStep {
  const isFeedback = type === WorkOrderType.FEEDBACK_WORK_ORDER
  const isReply = isFeedback && entry.taskDefId === WorkOrderTaskDef.PROCESSING_WORK_ORDER
  return {
    title: entry.taskDefName,
    icon: stepIcon(entry.taskDefId),
    time: entry.processingTime,
    person: { name: entry.userName, picture: entry.imgUrl },
    texts: [
      isFeedback ? '' : actionLine(entry),
      entry.elapsedTime && `${module('usageTime')}${colon()}${entry.elapsedTime}`,
      isReply ? entry.solution : entry.description,
    ],
    files: entry.fileList,
  }
}
