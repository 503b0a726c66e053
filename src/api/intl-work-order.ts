/*
 * Handles work orders and feedback for the International pages: lists, details, creation and the
 * countries to choose from. A work order can start from an alarm, and feedback has its own list
 * and detail under the same `/operation/workOrder` path.
 */
import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type {
  IntlFeedbackForm,
  IntlFeedbackRecord,
  IntlWorkOrderForm,
  IntlWorkOrderRecord,
  WorkOrderCountry,
} from '@/core/records/intl-work-order'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

export const workOrderPageApi = endpoint<
  { userId: string | number; pageNo: number; pageSize: number },
  PagedResult<IntlWorkOrderRecord>
>('/operation/workOrder/page', { code: 'MyWorkOrder' })
/**
 * Finds an order by its own `id` or by the alarm it belongs to. Both are optional to the compiler,
 * so the caller must give one.
 */
export const workOrderDetailApi = endpoint<{ id?: string; alarmId?: string }, IntlWorkOrderRecord | null>(
  '/operation/workOrder/detail',
)
/**
 * Answers with the type that `createWorkOrderApi` takes, so the reply can fill in the form
 * beforehand. On null the form starts without it.
 */
export const selectMessageByAlarmApi = endpoint<{ alarmId: string }, IntlWorkOrderForm | null>(
  '/operation/workOrder/selectMessageByAlarm',
)
export const createWorkOrderApi = endpoint<IntlWorkOrderForm, unknown>(
  '/operation/workOrder/createWorkOrder',
  {
    once: true,
  },
)
export const getCountryListApi = reshapedEndpoint<void, WorkOrderCountry[]>(
  '/operation/workOrder/getCountryList',
  emptyBody,
)

/** Feedback with attachments is uploaded to the same path. */
export const createFeedbackOrderApi = endpoint<IntlFeedbackForm, unknown>(
  '/operation/workOrder/createFeedbackOrder',
  { as: 'form', code: 'FeedBack', once: true },
)
export const getUserAdviceOrderPageApi = endpoint<
  { pageNo: number; pageSize: number; userId: string | number; status: number | '' },
  PagedResult<IntlFeedbackRecord>
>('/operation/workOrder/getUserAdviceOrderPage', { code: 'MyFeedback' })
/**
 * Sends `id` as a query parameter and gives no body, unlike `workOrderDetailApi`, which hands over
 * its argument unchanged.
 */
export const getUserAdviceOrderDetailApi = reshapedEndpoint<{ id: string }, IntlFeedbackRecord | null>(
  '/operation/workOrder/getUserAdviceOrderDetail',
  ({ id }) => ({ query: { id } }),
)
