import { deleteOrderApi, getFlowOrderByNoApi, listOrderApi, rechargeOrderCancelOrderApi } from '@/api/order'
import {
  delExchangeOrderApi,
  moduleExchangeCancelOrderApi,
  moduleExchangeDetailsApi,
} from '@/api/module-order'
import { getDetailByOrderIdApi } from '@/api/warranty'
import { OrderType } from '@/core/enums'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { OrderRecord } from '@/core/records/order'
import type { ExtendWarrantyOrder } from '@/core/records/warranty'
import { recordOf } from '@/core/requests/reading'
import type { RouteName } from '@/core/routes'
import { amountOf, measureWord } from './money'
import type { OrderReader, Payable } from './payment'
import { orderState } from './state'

/** An order of any kind, as the pages that pay it see it. */
export interface Order<Of = unknown> extends Payable {
  kind: OrderKind
  /** What its pages are opened with. */
  name: string
  /** Names it on this phone, for its payment. */
  key: string
  id: string
  /** The order number as users read it. */
  number: string
  payType: number | undefined
  record: Of
}

export interface OrderKind<Of = unknown> {
  /** The kind's number in My Orders, where it is listed there. */
  type?: OrderType
  /** Key of what users call its orders. */
  title: string
  parameter: 'orderNo' | 'orderId' | 'id'
  pages: { list: RouteName; details: RouteName; pay: RouteName; result: RouteName }
  /** An order must be paid within a time that the cloud names. */
  isTimed: boolean
  reader(name: string): OrderReader<Order<Of>>
  cancel?(order: Order): Promise<ApiEnvelope<unknown>>
  remove?(order: Order): Promise<ApiEnvelope<unknown>>
  /** What the result tells of a paid order. */
  facts(order: Of): { label: string; value: string | number | undefined }[]
}

const keyOf = ({ parameter }: OrderKind, name: string) => `${parameter} ${name}`

const orderOf = (kind: OrderKind, name: string, record: OrderRecord): Order<OrderRecord> => ({
  kind,
  name,
  key: keyOf(kind, name),
  id: record.id ?? '',
  number: record.orderNo ?? '',
  payId: record.payId ?? '',
  state: orderState(record.state),
  money: amountOf(record.totalMoney),
  payType: record.payType,
  record,
})

const readOf = async <T>(request: Promise<ApiEnvelope<T>>): Promise<T | undefined> => recordOf(await request)

/** Null when My Orders don't hold it, nothing when they can't be read. */
async function findListed(
  orderType: OrderType,
  orderNo: string | undefined,
  state: OrderRecord['state'] | '' = '',
): Promise<OrderRecord | null | undefined> {
  const query = { orderType, state, delFlag: 0, appMark: 1 } as const
  for (let pageNo = 1, pages = 1; pageNo <= pages; pageNo++) {
    const reply = await listOrderApi({ ...query, pageNo, pageSize: 50 })
    if (!isSuccess(reply) || !reply.result) return undefined
    const listed = reply.result.records.find((one) => one.orderNo === orderNo)
    if (listed) return listed
    pages = reply.result.pages
  }
  return null
}

/** Whether an order was deleted; nothing when the cloud doesn't say. */
export async function isRemoved({ kind, number }: Order): Promise<boolean | undefined> {
  const listed = kind.type && (await findListed(kind.type, number))
  return listed === undefined ? undefined : !listed
}

/** The single order can come without its ids. They are needed to pay and to delete it. */
async function withIds(record: OrderRecord): Promise<OrderRecord> {
  const { orderNo, state } = record
  const isDone = !['toPay', 'canceled'].includes(orderState(record.state) ?? '')
  if (isDone || (record.id && record.payId)) return record
  const listed = await findListed(OrderType.TRAFFIC_RECHARGE, orderNo, state)
  return listed ? { ...listed, ...record, id: listed.id, payId: listed.payId } : record
}

export const dataPlan: OrderKind<OrderRecord> = {
  type: OrderType.TRAFFIC_RECHARGE,
  title: 'solvane.app.serve.trafficRecharge.trafficRecharge',
  parameter: 'orderNo',
  pages: { list: 'MyOrder', details: 'OrderDetails', pay: 'OrderPay', result: 'OrderResult' },
  isTimed: true,
  reader: (name) => ({
    key: keyOf(dataPlan, name),
    async read() {
      const record = await readOf(getFlowOrderByNoApi({ orderNo: name }))
      return record && orderOf(dataPlan, name, await withIds({ orderNo: name, ...record }))
    },
  }),
  cancel: ({ number: orderNo }) => rechargeOrderCancelOrderApi({ orderNo }),
  remove: ({ id }) => deleteOrderApi({ id }),
  facts: ({ orderNo, amount }) => [
    { label: t('solvane.app.serve.trafficRecharge.orderNo'), value: orderNo },
    { label: t('solvane.app.serve.trafficRecharge.numOfComMod'), value: `${amount ?? '--'}${measureWord()}` },
  ],
}

export const moduleOrder: OrderKind<OrderRecord> = {
  type: OrderType.MODULE_REPURCHASE,
  title: 'solvane.app.serve.repurchaseMudule.repurchase',
  parameter: 'orderId',
  pages: {
    list: 'MyOrder',
    details: 'ModuleOrderDetail',
    pay: 'ModuleOrderPay',
    result: 'ModuleOrderResult',
  },
  isTimed: true,
  reader: (name) => ({
    key: keyOf(moduleOrder, name),
    async read() {
      const record = await readOf(moduleExchangeDetailsApi({ orderId: name }))
      return record && orderOf(moduleOrder, name, { id: name, ...record })
    },
  }),
  cancel: ({ number: orderNo }) => moduleExchangeCancelOrderApi({ orderNo }),
  remove: ({ id }) => delExchangeOrderApi({ id }),
  facts: ({ orderNo, createdTime }) => [
    { label: t('solvane.app.serve.extendWarranty.orderNumber'), value: orderNo },
    { label: t('solvane.app.serve.extendWarranty.createTime'), value: createdTime },
  ],
}

/** By bank transfer, say: the cloud has it as unpaid until somebody has booked the money. */
const isPaidElsewhere = ({ paymentMethod, orderStatus }: ExtendWarrantyOrder) =>
  paymentMethod === 1 && orderState(orderStatus) === 'toPay'

/** Bought elsewhere; the app only pays it. */
export const extendedWarranty: OrderKind<ExtendWarrantyOrder> = {
  title: 'solvane.app.serve.extendWarranty.equipmentExtendWarranty',
  parameter: 'id',
  pages: {
    list: 'ExtendWarrantyList',
    details: 'ExtendWarrantyInfo',
    pay: 'ExtendWarrantyPay',
    result: 'ExtendWarrantyOrderResult',
  },
  isTimed: false,
  reader: (name) => ({
    key: keyOf(extendedWarranty, name),
    async read() {
      const record = await readOf(getDetailByOrderIdApi({ id: name }))
      return (
        record && {
          kind: extendedWarranty,
          name,
          key: keyOf(extendedWarranty, name),
          id: name,
          number: record.orderId || record.id,
          payId: record.payId ?? '',
          state: isPaidElsewhere(record) ? undefined : orderState(record.orderStatus),
          money: amountOf(record.orderAmount),
          payType: record.payType,
          record,
        }
      )
    },
  }),
  facts: (record) => [
    { label: t('solvane.app.serve.extendWarranty.orderNumber'), value: record.orderId || record.id },
    {
      label: t('solvane.app.serve.extendWarranty.equipmentAmount'),
      value: `${record.deviceQuantity}${measureWord()}`,
    },
    { label: t('solvane.app.serve.extendWarranty.createTime'), value: record.createdTime },
  ],
}

/** An entry of My Orders. */
export function listedOrder(record: OrderRecord): Order<OrderRecord> {
  const kind = record.orderType === OrderType.MODULE_REPURCHASE ? moduleOrder : dataPlan
  return orderOf(kind, String((kind === moduleOrder ? record.id : record.orderNo) ?? ''), record)
}
