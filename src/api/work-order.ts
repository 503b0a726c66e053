import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type {
  DeviceAlarms,
  FeedbackForm,
  FeedbackListItem,
  WorkOrderCounts,
  WorkOrderDetailRecord,
  WorkOrderForm,
  WorkOrderHandleForm,
  WorkOrderListItem,
  WorkOrderLogEntry,
  WorkOrderQuery,
} from '@/core/records/work-order'
import { alsoInQuery, reshapedEndpoint } from './reshaped-endpoint'

/** The id goes into the address and the body alike. */
const of = <Key extends string, Result>(path: string, code?: string) =>
  reshapedEndpoint<Record<Key, string>, Result>(path, alsoInQuery, { code })

export const flowOrderPageApi = endpoint<WorkOrderQuery, PagedResult<WorkOrderListItem>>(
  '/manage/flowOrder/page',
  {
    code: 'MyWorkOrderPage',
  },
)
export const tabCountApi = endpoint<WorkOrderQuery, WorkOrderCounts>('/manage/flowOrder/tabCount')
export const generalDetailsApi = of<'orderId', WorkOrderDetailRecord>('/manage/flowOrder/generalDetails')
/** Newest first. */
export const flowOrderLogsApi = of<'orderId', WorkOrderLogEntry[]>('/manage/flowOrder/flowOrderLogs')

/** Answers the new order's id. Feedback is an order too. */
export const createFlowOrderApi = endpoint<WorkOrderForm | FeedbackForm, string>(
  '/manage/flowOrder/createFlowOrder',
  {
    code: 'CreateMyWorkOrderButton',
    once: true,
  },
)
/** Makes an order of alarms. */
export const changeFlowOrderApi = endpoint<WorkOrderForm, unknown>('/manage/flowOrder/changeFlowOrder', {
  code: 'CreateWorkOrder',
  once: true,
})
export const updateFlowOrderApi = endpoint<WorkOrderForm, unknown>('/manage/flowOrder/updateFlowOrder', {
  code: 'UpdateWorkOrder',
  once: true,
})
export const draftFlowOrderApi = endpoint<WorkOrderForm, unknown>('/manage/flowOrder/draftFlowOrder', {
  code: 'SaveWorkOrderDraft',
  once: true,
})
export const getFlowOrderGraftApi = of<'id', Partial<WorkOrderForm> | null>(
  '/manage/flowOrder/getFlowOrderGraft',
)
export const checkDeviceOrderCreatedApi = of<'sn', boolean>('/manage/flowOrder/checkDeviceOrderCreated')

/** Callers name the action. */
export const operateWorkOrderApi = endpoint<WorkOrderHandleForm & { operateType: number }, unknown>(
  '/manage/flowOrder/operateWorkOrder',
  { code: '', once: true },
)
export const saveProcessParamApi = endpoint<WorkOrderHandleForm, unknown>(
  '/manage/flowOrder/saveProcessParam',
  {
    code: 'SaveWorkOrderProcessDraft',
  },
)
export const getSavedProcessParamApi = endpoint<{ orderId: string }, Partial<WorkOrderHandleForm> | null>(
  '/manage/flowOrder/getSavedProcessParam',
)
export const reopenApi = endpoint<object, unknown>('/manage/flowOrder/reopen', {
  code: 'ReopenWorkOrder',
  once: true,
})
export const pushReminderMessageApi = endpoint<object, unknown>('/manage/flowOrder/pushReminderMessage', {
  code: '',
  once: true,
})
export const flowOrderListByUserIdApi = endpoint<
  {
    pageNo: number
    pageSize: number
    userId: string | number
    status: number | ''
    type: number
    abnormalFlag: number
  },
  PagedResult<FeedbackListItem>
>('/manage/flowOrder/flowOrderListByUserId', { code: 'MyFeedback' })

export const getAlarmContentByParamApi = endpoint<{ pnOrSn: string }, DeviceAlarms>(
  '/device/devAlarm/getAlarmContentByParam',
  { as: 'form' },
)
export const getAlarmDataListByIdApi = reshapedEndpoint<
  { id: string },
  { objectId: string; alarmContent: string }[]
>('/device/devAlarm/getAlarmDataListById', (alarm) => ({ query: { alarmId: alarm.id }, body: alarm }))
/** Another code than success carries the message to show. */
export const isDeviceNewApi = endpoint<{ sn: string }, unknown>('/device/devDeviceModel/isDeviceNew', {
  as: 'form',
})

export const getUserGroupListApi = endpoint<{ groupName: string }, { id: string; groupName: string }[]>(
  '/sys/sysUserGroupModel/getUserGroupList',
)
export const getUserListApi = endpoint<
  { userName: string },
  { id: string; name: string; nickname: string }[]
>('/sys/sysUserGroupModel/getUserList')
