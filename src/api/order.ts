/*
 * Runs the orders for data plans, from choosing modules and a plan to payment, receipt and
 * deletion. `submitOrderApi` creates the order, `prePayApi` prepares its payment, and `payFailApi`
 * reports a payment that failed. Requests with a single key mostly pass through `alsoInQuery`,
 * while larger ones are sent as they are. The steps that change an order are marked `once`, so
 * that a slow answer does not lead to a second order or payment.
 */
import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { PayType } from '@/core/enums'
import type {
  DataPlanPackage,
  OrderListQuery,
  OrderRecord,
  PrePayReply,
  PrePayRequest,
  RechargeOrder,
  SimCard,
  SubmittedOrder,
} from '@/core/records/order'
import { alsoInQuery, emptyBody, reshapedEndpoint } from './reshaped-endpoint'

export const listOrderApi = endpoint<OrderListQuery, PagedResult<OrderRecord>>(
  '/operation/rechargeOrder/listOrder',
)
export const getFlowOrderByNoApi = reshapedEndpoint<{ orderNo: string }, OrderRecord>(
  '/operation/rechargeOrder/getFlowOrderByNo',
  alsoInQuery,
)
/** The modules of an order, by plant name. */
export const getDetailListByOrderNoApi = endpoint<
  { orderNo: string },
  Record<string, { pn: string; duration: number; unit: string }[]>
>('/operation/flowRechargeDetail/getDetailListByOrderNo')
export const rechargeOrderCancelOrderApi = reshapedEndpoint<{ orderNo: string }, unknown>(
  '/operation/rechargeOrder/cancelOrder',
  alsoInQuery,
  { code: 'CancelOrder', once: true },
)
/**
 * Takes the `id` of the order, whereas `rechargeOrderCancelOrderApi` above takes its `orderNo`.
 */
export const deleteOrderApi = reshapedEndpoint<{ id: string }, unknown>(
  '/operation/rechargeOrder/deleteOrder',
  alsoInQuery,
  { code: 'DeleteOrder', once: true },
)
/**
 * The path lies under `/operation/order`, not under `/operation/rechargeOrder` like cancelling and
 * deleting.
 */
export const confirmReceiveApi = reshapedEndpoint<{ orderNo: string }, unknown>(
  '/operation/order/confirmReceive',
  alsoInQuery,
  { code: 'MyOrderConfirmReceipt', once: true },
)

/** Modules by plant name. `isVivovi` false: those that can be recharged; true: the others; null: all. */
export const communicateEquipmentsApi = endpoint<
  { pageNo: number; pageSize: number; searchKey: string; isVivovi: boolean | null },
  Record<string, SimCard[]>
>('/device/devDeviceModel/communicateEquipments')
export const flowPlanQueryApi = reshapedEndpoint<void, DataPlanPackage[]>(
  '/operation/flowPlan/query',
  emptyBody,
  { code: 'TrafficRechargePage' },
)
export const submitOrderApi = endpoint<RechargeOrder, SubmittedOrder>(
  '/operation/rechargeOrder/submitOrder',
  {
    code: 'SubmitOrder',
    once: true,
  },
)

/** Milliseconds left to pay; 96003 when the time is over. */
export const generatePaymentTimeApi = reshapedEndpoint<
  { id: string },
  { expireTime?: number; code?: number }
>('/operation/order/generatePaymentTime', alsoInQuery)
export const prePayApi = endpoint<PrePayRequest, PrePayReply>('/operation/order/prePay', {
  code: 'CreatePayOrder',
  once: true,
})
/**
 * Goes by `orderNo` and names the way of paying, so a customer who switches to another one needs a
 * new call.
 */
export const updatePayTypeAndPayStartTimeApi = endpoint<{ orderNo: string; payType: PayType }, unknown>(
  '/operation/rechargeOrder/updatePayTypeAndPayStartTime',
  { code: 'UpdatePayTypeAndPayStartTime', once: true },
)
/**
 * Goes by `payId`, which identifies the payment and not the order, so the caller must keep it from
 * the start of the payment until the outcome is known.
 */
export const payFailApi = endpoint<{ payId: string; payType: PayType }, unknown>('/sys/payOrder/payFail', {
  code: 'UpdateToPayFail',
  once: true,
})
