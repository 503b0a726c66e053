/*
 * Answers the routes for device warranties and for orders that extend them. Warranties are a fixed
 * table made from the demo serial numbers, while orders are kept per world and change when a
 * payment is found. That happens on reading: list and detail both go through recordOf, which
 * settles a paid order before it adds the texts in the caller's language.
 */
import { OrderStatus } from '@/core/enums'
import type { ExtendWarrantyOrder } from '@/core/records/warranty'
import { paged } from '@/demo/answers'
import { formatCurrentTime } from '@/demo/clock'
import { chineseOrEnglish } from '@/demo/labels'
import { hybridInverterSNs, inverterSNs, recordId } from '@/demo/world'
import { Refusal, type Call, type Routes } from '../call'
import { memory } from '../memory'
import { paymentOf } from '../payments'
import type { World } from '../world'

const { UNPAID, PENDING_REVIEW, PAYMENT_FAILURE, CANCELED, SHIPPED } = OrderStatus

/**
 * A device's place in this list decides its id and its warranty, so a new serial in the middle
 * shifts those after it. Index 2 is out of warranty and index 4 unknown. Index 14 fits both tests,
 * and as the test by five comes first, it is unknown.
 */
const sns = [...Object.values(inverterSNs), ...Object.values(hybridInverterSNs)]
/** In warranty, out of it, and unknown. */
const warranties = sns.map((equipmentSn, index) => ({
  id: recordId(75, index + 1),
  equipmentSn,
  warrantyStatus: index % 5 === 4 ? 2 : index % 3 === 2 ? 1 : 0,
  closingDate: index % 5 === 4 ? null : index % 3 === 2 ? '2025-08-31' : '2030-03-14',
}))

/**
 * recordOf looks up the text without a fallback, so a status that an order can have needs an entry
 * here.
 */
const stateNames: Record<number, [zh: string, en: string]> = {
  [UNPAID]: ['待付款', 'To be paid'],
  [PENDING_REVIEW]: ['待审核', 'In review'],
  [PAYMENT_FAILURE]: ['支付失败', 'Payment failed'],
  [CANCELED]: ['已取消', 'Canceled'],
  [SHIPPED]: ['已支付', 'Paid'],
}

/**
 * The left-out fields aren't stored; recordOf adds them on each read.
 */
type Order = Omit<ExtendWarrantyOrder, 'orderStatusDesc' | 'orderType' | 'monetaryUnitDesc'>

/**
 * One order is made for each entry, and the code below picks special cases by index: 3 has no
 * contract date, 4 was paid online, 5 by bank. The amount of the last, 480 * 7 = 3360, has to
 * agree with its bank payment, so reordering means changing both places.
 */
const states = [UNPAID, PAYMENT_FAILURE, PENDING_REVIEW, CANCELED, SHIPPED, SHIPPED]
export const warrantyOrders = memory(() =>
  states.map((orderStatus, index): Order => ({
    id: recordId(76, index + 1),
    payId: recordId(77, index + 1),
    orderId: `EW2026010${index + 1}`,
    orderStatus,
    customerName: 'Olivia Sommer',
    contractDate: index === 3 ? null : `2026-01-0${index + 1}`,
    createdTime: `2026-01-0${index + 1} 10:20:30`,
    deviceQuantity: index + 2,
    orderAmount: 480 * (index + 2),
    // The last was paid by bank transfer.
    paymentMethod: index === 5 ? 1 : 0,
    ...(index === 4 && { payType: 2, payFinishTime: '2026-01-05 10:24:11', tradeNo: '2026010522001' }),
    ...(index === 5 && {
      offlinePaymentOrderBO: {
        ...{ accountDate: '2026-01-07', paymentChannelDesc: 'Bank', checkedTime: '2026-01-08 09:00:00' },
        ...{ paymentAmount: 3360, monetaryUnitDesc: 'CNY' },
      },
    }),
    itemList: [
      { deviceAttr: 'SV-50K-T6', attrDeviceQuantity: 1, warrantyPeriod: 12 },
      { deviceAttr: 'SV-10K-H1', attrDeviceQuantity: index + 1, warrantyPeriod: 24 },
    ],
  })),
)

function recordOf(world: World, order: Order, lang: string, now: Date): ExtendWarrantyOrder {
  // The comparison relies on the numeric order of OrderStatus: only a status below CANCELED asks
  // for a payment, so a canceled order stays canceled.
  const payment = order.orderStatus < CANCELED ? paymentOf(world, order.payId) : undefined
  if (payment) {
    const { payType } = payment
    // This writes to the stored order, so later reads see it as paid. The finish time is the clock
    // of the read that found the payment.
    Object.assign(order, {
      orderStatus: SHIPPED,
      payType,
      payFinishTime: formatCurrentTime(now),
      tradeNo: '4200',
    })
  }
  const place = chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1
  return {
    ...order,
    orderStatusDesc: stateNames[order.orderStatus]![place],
    orderType: ['延保订单', 'Extended warranty'][place]!,
    monetaryUnitDesc: 'CNY',
  }
}

export const routes: Routes = {
  webGetDevWarrantyApi: ({ body }: Call<{ snOrDeviceName: string; pageNo: number; pageSize: number }>) =>
    paged(
      warranties.filter(({ equipmentSn }) => equipmentSn.includes(body.snOrDeviceName.trim())),
      body,
    ),
  // All orders pass through recordOf before the page is cut, so payments are also noticed for
  // orders on other pages.
  warrantyOrderPageApi: ({ world, body, lang, now }: Call<{ pageNo: number; pageSize: number }>) =>
    paged(
      warrantyOrders(world).map((order) => recordOf(world, order, lang, now)),
      body,
    ),
  getDetailByOrderIdApi({ world, body, lang, now }: Call<{ id: string }>) {
    const order = warrantyOrders(world).find(({ id }) => id === body.id)
    if (!order) throw new Refusal('订单不存在', 'There is no such order')
    return recordOf(world, order, lang, now)
  },
}
