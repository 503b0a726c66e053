/*
 * Runs the life of data plan and module orders: create, pay, cancel, receive and delete. Seeded
 * and new orders share one list, newest first, and routes change the order objects in place. An
 * order is looked up through orderOf, which first takes over a payment that has arrived, so state
 * checks come after it. Creating goes through add, once the route has recomputed the price.
 * Clients see orders through recordOf, which adds names in their language.
 */
import { groupBy } from 'es-toolkit'
import { DeviceName, DeviceType, OrderStatus, OrderType, PayType } from '@/core/enums'
import { ResponseCode } from '@/core/http/envelope'
import type { GoodsPriceDetail, ModuleOrderRequest, ShippingAddress } from '@/core/records/module-order'
import type { LogisticInfo, OrderListQuery, OrderRecord, RechargeOrder } from '@/core/records/order'
import { paged } from '@/demo/answers'
import { formatCurrentTime } from '@/demo/clock'
import { chineseOrEnglish } from '@/demo/labels'
import { gprsPNs, recordId, stationIDs } from '@/demo/world'
import { isBound } from '../bound-devices'
import { Refusal, type Call, type Routes } from '../call'
import { memory } from '../memory'
import { paymentOf, prePay } from '../payments'
import { progressOf } from '../work'
import { newId, type World } from '../world'
import { devicesOf } from './devices'
import { warrantyOrders } from './warranties'

const { UNPAID, PENDING_REVIEW, PAYMENT_FAILURE, CANCELED, WAITDELIVER, SHIPPED, RECEIVED } = OrderStatus
const { TRAFFIC_RECHARGE, MODULE_REPURCHASE } = OrderType

/**
 * Makes fields required that the routes here depend on. Payments know an order by its payId alone,
 * while the other routes use id or orderNo.
 */
interface Order extends OrderRecord {
  id: string
  orderNo: string
  payId: string
  orderType: OrderType
  state: OrderStatus
  /** Nobody's for those of the first day. */
  userId?: string
  /**
   * The modules that a data plan is for; module orders have none. Clients get them from a route of
   * their own, not within the record.
   */
  modules?: RechargeOrder['deviceInfoBOList']
}

/** My Orders offer no second one. */
export const HAS_INVOICE = 2

/**
 * Sent as the code of a normal answer, whereas the next one goes out with a refusal.
 */
const THE_TIME_IS_OVER = 96003
const THE_PLAN_HAS_GONE = 96002
/** ms to pay an order. */
const TO_PAY = 30 * 60_000

/**
 * A price is for one module, so three modules on the first plan cost 29.7.
 */
const plans = [
  { id: recordId(71, 1), price: 9.9, duration: 1, unit: '月' },
  { id: recordId(71, 2), price: 50, duration: 6, unit: '月' },
  { id: recordId(71, 3), price: 90, duration: 1, unit: '年' },
]
/**
 * The price of a tier holds for every piece: 9 cost 270, but 10 cost 255. A null maximum means
 * that no further tier follows.
 */
const tiers: GoodsPriceDetail[] = [
  { minCount: 1, maxCount: 9, price: 30, desc: '零售价' },
  { minCount: 10, maxCount: null, price: 25.5, desc: '批发价' },
]
const goods = [
  { id: recordId(72, 1), goodsName: 'SV-4G-3 (中国移动)' },
  { id: recordId(72, 2), goodsName: 'SV-4G-3 (中国联通)' },
]
const goodsPicture = '/sim/storage/web/icon/%E9%80%9A%E8%AE%AF%E6%A8%A1%E5%9D%97-4G.svg'

const plants: [id: string, name: string][] = [
  [stationIDs.STATIONID_ONE, 'Plant01'],
  [stationIDs.STATIONID_TWO, 'Plant02'],
  [stationIDs.STATIONID_THREE, 'Plant03'],
]
/** The first plant's modules come on both pages; the last plant's are too old to be recharged. */
const modules = Array.from({ length: 14 }, (_, index) => {
  // Positions 0 to 3 and 12 to 13 belong to the first plant, 4 to 8 to the second and 9 to 11 to
  // the third. With ten on a page, the first plant thus shows up on both.
  const [plantId, powerPlantName] = plants[index < 4 || index > 11 ? 0 : index < 9 ? 1 : 2]!
  // Known numbers are used first, and positions beyond them get a made-up one: 5 would give
  // 30817010T2401R5.
  const pn = Object.values(gprsPNs)[index] ?? `308170${String(index + 5).padStart(2, '0')}T2401R${index}`
  const dataSource = index === 3 || (index >= 9 && index <= 11) ? '200' : '100'
  // The month is a single digit from 1 to 9, which the fixed zero before it needs. Position 10
  // gives 2027-02-15.
  return { pn, plantId, powerPlantName, dataSource, expirationTime: `2027-0${(index % 9) + 1}-15` }
})

/** The modules that users bound. */
async function ownModules(call: Call) {
  const gateways = await devicesOf(call, { parentCode: DeviceName.GATEWAY })
  // Brings devices into the same shape as the fixed modules, so that one filter and one grouping
  // can handle both. Only bound modules of the fourth generation stay.
  return gateways
    .filter(({ productTypeCode }) => productTypeCode === DeviceType.FOURTH_GENERATION)
    .filter(({ sn }) => isBound(call.world, sn))
    .map(({ pn, powerPlantId: plantId, powerPlantName, dataSourceCode: dataSource, expirationTime }) => ({
      ...{ pn, plantId, powerPlantName, dataSource, expirationTime: expirationTime ?? '' },
    }))
}

/**
 * Newest first, as an order takes the first entry for its latest news.
 */
const track: LogisticInfo[] = [
  { stateName: '运输中', time: '2026-01-12 08:10:00', context: '【苏州市】快件已到达 苏州转运中心' },
  { stateName: '运输中', time: '2026-01-11 21:44:00', context: '【杭州市】快件已发往 苏州转运中心' },
  { stateName: '已揽收', time: '2026-01-11 18:02:00', context: '【杭州市】快递员已揽收' },
]

/**
 * Makes a seeded order whose values all follow from its index, so they are the same in each world.
 * Fields in more are spread last and win.
 */
function standing(index: number, orderType: OrderType, state: OrderStatus, more?: Partial<Order>): Order {
  // Relies on the numbers of OrderStatus: WAITDELIVER and whatever is higher counts as paid. The
  // shipping details further down use SHIPPED in the same way.
  const isPaid = state >= WAITDELIVER
  const isModule = orderType === MODULE_REPURCHASE
  const amount = (index % 4) + 1
  // Index 13 gives 13 % 4 + 1 = 2 modules and 19.8. The product is rounded later, as it may carry
  // tiny binary fractions.
  const money = amount * (isModule ? 30 : 9.9)
  const day = `2026-01-${String(index + 1).padStart(2, '0')}`
  // A condition that is false spreads nothing, so an unpaid order lacks the payment fields
  // altogether instead of having empty ones.
  return {
    id: recordId(73, index),
    payId: recordId(74, index),
    orderNo: `${isModule ? 'M' : 'F'}202601${String(index).padStart(6, '0')}`,
    orderType,
    state,
    amount,
    totalMoney: Number(money.toFixed(2)),
    createdTime: `${day} 09:12:40`,
    ...(isPaid && {
      realMoney: Number(money.toFixed(2)),
      payType: (index % 2) + 1 === 1 ? PayType.WECHATPAY : PayType.ALIPAY,
      payTime: `${day} 09:14:05`,
      tradeNo: `42000025${index}20260101`,
    }),
    ...(state === CANCELED && { cancelTime: `${day} 09:42:40` }),
    ...(state === RECEIVED && { receiveTime: `${day} 18:30:00`, invoiceStatus: 1 }),
    ...(isModule
      ? {
          goodsName: goods[0]!.goodsName,
          goodsNumber: amount,
          ...{ recipient: '王小明', phone: '13900000003', address: '江苏省苏州市吴中区太湖东路 9 号' },
          ...(state >= SHIPPED && {
            ...{ logisticsCompanyName: '顺丰速运', trackingNumber: `SF10086${index}0021` },
            ...{ newestLogisticInfo: track[0], logisticInfoList: track },
          }),
        }
      : {
          ...{ duration: 1, unit: '月' },
          modules: modules.slice(0, amount).map((module) => ({
            ...{ pn: module.pn, plantId: module.plantId, plantName: module.powerPlantName },
            expireTime: module.expirationTime,
          })),
        }),
    ...more,
  }
}

/** Newest first. */
const ordersOf = memory(() => {
  // Each state gives one data plan order with an odd number and one module order with an even
  // number, 16 in total. RECEIVED stands twice, so that one data plan order has its invoice and
  // another can still get one.
  const states = [UNPAID, PENDING_REVIEW, PAYMENT_FAILURE, CANCELED, WAITDELIVER, SHIPPED, RECEIVED, RECEIVED]
  const all = states.flatMap((state, index) => [
    // The first to have been received has its invoice.
    standing(2 * index + 1, TRAFFIC_RECHARGE, state, index === 6 ? { invoiceStatus: HAS_INVOICE } : {}),
    standing(2 * index + 2, MODULE_REPURCHASE, state, state === SHIPPED ? { invoiceStatus: 1 } : {}),
  ])
  // Built from old to new and then turned round. add puts new orders in front, which keeps this
  // order.
  return all.reverse()
})
/**
 * An object around the address, so that a route can replace what is saved.
 */
const addressOf = memory(() => ({ saved: undefined as ShippingAddress | undefined }))

/** The orders that the user has made, and those of the first day. */
export const ownOrders = ({ world, user }: Pick<Call, 'world' | 'user'>): readonly Order[] =>
  ordersOf(world).filter(({ userId }) => !userId || userId === user.id)

/**
 * Open orders can be paid or canceled. A failed payment leaves an order open, so it can be tried
 * again.
 */
const isOpen = ({ state }: Order) => state === UNPAID || state === PAYMENT_FAILURE

/** Takes over what payment apps have told. Each question about an order counts. */
function settle(world: World, order: Order, now: Date): Order {
  // Payments are asked about open orders only, so a paid or canceled order isn't changed by a
  // later question.
  const payment = isOpen(order) ? paymentOf(world, order.payId) : undefined
  if (payment) {
    // Modules must still be sent, so they wait for delivery. A data plan counts as shipped at
    // once, and the user can confirm it right away.
    Object.assign(order, {
      state: order.orderType === MODULE_REPURCHASE ? WAITDELIVER : SHIPPED,
      realMoney: order.totalMoney,
      payType: payment.payType,
      payTime: formatCurrentTime(now),
      tradeNo: `4200${order.payId}`,
    })
  }
  return order
}

const stateNames: Record<number, [zh: string, en: string]> = {
  [UNPAID]: ['待付款', 'To be paid'],
  [PENDING_REVIEW]: ['待审核', 'In review'],
  [PAYMENT_FAILURE]: ['支付失败', 'Payment failed'],
  [CANCELED]: ['已取消', 'Canceled'],
  [WAITDELIVER]: ['待发货', 'To be shipped'],
  [SHIPPED]: ['已发货', 'Shipped'],
  [RECEIVED]: ['已收货', 'Received'],
}

function recordOf(order: Order, lang: string): OrderRecord {
  const place = chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1
  // Owner and modules are taken out before the order goes to a client.
  const { modules: _modules, userId: _userId, ...record } = order
  return {
    ...record,
    stateName: stateNames[order.state]![place],
    orderTypeName:
      order.orderType === MODULE_REPURCHASE
        ? ['模块复购', 'Modules'][place]
        : ['流量充值', 'Data plan'][place],
    ...(order.payType && {
      payTypeName: [
        ['微信支付', 'WeChat Pay'],
        ['支付宝', 'Alipay'],
      ][order.payType - 1]![place],
    }),
  }
}

type Named = { id?: string; orderId?: string; orderNo?: string }
function orderOf({ world, user, body, now }: Call<Named>): Order {
  // Clients use different fields for the same thing. The first one present wins, and its value may
  // be an id or an order number.
  const name = body.orderNo ?? body.orderId ?? body.id
  const order = ownOrders({ world, user }).find(({ id, orderNo }) => name === id || name === orderNo)
  if (!order) throw new Refusal('订单不存在', 'There is no such order')
  // Settles before anyone looks at the state. Callers can thus meet an order that was open in the
  // last list and is paid now.
  return settle(world, order, now)
}
const details = (call: Call<Named>) => recordOf(orderOf(call), call.lang)

/**
 * Makes a new refusal for each use. Its code tells the client that the order's state is the
 * reason.
 */
const changed = () =>
  new Refusal('订单状态已变更', 'The order has changed meanwhile', ResponseCode.ORDER_STATUS_ERROR)

function cancel(call: Call<Named>): null {
  const order = orderOf(call)
  // A payment that came in meanwhile has already moved the order on, so canceling is refused here
  // and the payment stays.
  if (!isOpen(order)) throw changed()
  Object.assign(order, { state: CANCELED, cancelTime: formatCurrentTime(call.now) })
  return null
}
function remove(call: Call<Named>): null {
  const order = orderOf(call)
  if (order.state !== CANCELED) throw changed()
  // ownOrders returns a filtered copy, and cutting from that would change nothing. The order has
  // to leave the list of the world itself.
  const orders = ordersOf(call.world)
  orders.splice(orders.indexOf(order), 1)
  return null
}

/**
 * Stores an unpaid order for the user and returns it. The callers have checked the price before.
 * Given fields come last, and the deadline is half an hour after creation: 10:00 gives 10:30.
 */
function add(call: Call<never>, fields: Partial<Order>): Order {
  const { world, user, now } = call
  const id = newId(world)
  const order = {
    ...{ id, payId: newId(world), orderNo: `N${id.slice(-12)}`, state: UNPAID, userId: user.id },
    ...{ createdTime: formatCurrentTime(now) },
    orderExpirationTime: formatCurrentTime(new Date(now.getTime() + TO_PAY)),
    ...fields,
  } as Order
  ordersOf(world).unshift(order)
  return order
}

const MODULES = '/operation/moduleExchange'
const RECHARGE = '/operation/rechargeOrder'

export const routes: Routes = {
  listOrderApi({ world, user, body, lang }: Call<OrderListQuery>) {
    // An empty type or state means no filter. The list shows states as they are stored, without
    // asking for payments.
    const found = ownOrders({ world, user }).filter(
      ({ orderType, state }) =>
        (body.orderType === '' || body.orderType === orderType) &&
        (body.state === '' || body.state === state),
    )
    return paged(
      found.map((order) => recordOf(order, lang)),
      body,
    )
  },
  [`${RECHARGE}/getFlowOrderByNo`]: details,
  [`${RECHARGE}/cancelOrder`]: cancel,
  [`${RECHARGE}/deleteOrder`]: remove,
  getDetailListByOrderNoApi(call: Call<Named>) {
    // The plan's duration is copied to each module, and the modules are grouped by plant name. An
    // order without modules gives an empty object.
    const { modules: cards = [], duration, unit } = orderOf(call)
    return groupBy(
      cards.map(({ pn, plantName }) => ({ pn, duration, unit, plantName })),
      ({ plantName }) => plantName,
    )
  },
  '/operation/order/confirmReceive'(call: Call<Named>) {
    const order = orderOf(call)
    // Only a shipped order can be received. Being received is also what makes it eligible for an
    // invoice.
    if (order.state !== SHIPPED) throw changed()
    Object.assign(order, {
      ...{ state: RECEIVED, receiveTime: formatCurrentTime(call.now), invoiceStatus: 1 },
    })
    return null
  },

  async communicateEquipmentsApi(
    call: Call<{ pageNo: number; pageSize: number; searchKey: string; isVivovi: boolean | null }>,
  ) {
    const { pageNo, pageSize, searchKey, isVivovi } = call.body
    const own = await ownModules(call)
    // Bound modules come first. Newcomers see only those, other users the fixed ones as well. A
    // null isVivovi takes both kinds, true those whose source isn't '100'. The search covers
    // number and plant name and minds upper and lower case.
    const found = [...own, ...(call.user.isNewcomer ? [] : modules)].filter(
      ({ pn, powerPlantName, dataSource }) =>
        (isVivovi === null || isVivovi === (dataSource !== '100')) &&
        `${pn} ${powerPlantName}`.includes(searchKey),
    )
    // The page is cut before grouping, so a plant can appear on more than one page. Page 2 with
    // size 10 takes positions 10 to 19.
    return groupBy(
      found.slice((pageNo - 1) * pageSize, pageNo * pageSize),
      ({ powerPlantName }) => powerPlantName,
    )
  },
  '/operation/flowPlan/query': () => plans,
  submitOrderApi(call: Call<RechargeOrder>) {
    const { deviceInfoBOList, orderGoodsList, totalMoney } = call.body
    const plan = plans.find(({ id }) => id === orderGoodsList[0]?.goodsId)
    const amount = deviceInfoBOList.length
    // The client sends the total it has shown, and it must equal price times modules. Comparing
    // two decimals as text avoids binary fractions: 3 * 9.9 and 29.7 both become "29.70". A plan
    // that is gone gets the same refusal.
    if (!plan || (plan.price * amount).toFixed(2) !== Number(totalMoney).toFixed(2))
      throw new Refusal('套餐已变更，请重新选择', 'The plan has changed: choose again', THE_PLAN_HAS_GONE)
    const { duration, unit } = plan
    return add(call as Call<never>, {
      ...{ orderType: TRAFFIC_RECHARGE, amount, duration, unit, modules: deviceInfoBOList },
      totalMoney: Number(totalMoney),
    })
  },

  /** Ends at the question that a test names, else when the time is really over. */
  '/operation/order/generatePaymentTime'(call: Call<Named>) {
    const order = orderOf(call)
    // The T makes the stored time a standard form, which is read as local time. An order made at
    // 09:00 has 20 minutes left at 09:10, sent as 1200000 ms.
    const left = Date.parse(`${order.createdTime!.replace(' ', 'T')}`) + TO_PAY - call.now.getTime()
    const isOver = progressOf(call.world, 'deadline', order.id, Infinity).state !== 'running'
    // An order that is paid by now keeps its state, though the answer still says that the time is
    // over.
    if (isOver && isOpen(order)) order.state = CANCELED
    // The orders of the first day wait for ever.
    return isOver ? { code: THE_TIME_IS_OVER } : { expireTime: left > 0 ? left : TO_PAY }
  },
  prePayApi(call: Call<{ payId: string; payType: PayType }>) {
    const { world, body, now } = call
    const order = ordersOf(world).find(({ payId }) => payId === body.payId)
    // Warranty orders are paid here as well, but live in another list, so an unknown payId is
    // looked up there. A known order is settled first, which refuses a second payment.
    const isPayable = order
      ? isOpen(settle(world, order, now))
      : warrantyOrders(world).some(({ payId }) => payId === body.payId)
    if (!isPayable) throw changed()
    return prePay(call)
  },
  updatePayTypeAndPayStartTimeApi: () => null,
  payFailApi({ world, body }: Call<{ payId: string }>) {
    const order = ordersOf(world).find(({ payId }) => payId === body.payId)
    // Unknown payments and orders that are no longer open are passed over silently. The order can
    // still be paid afterwards.
    if (order && isOpen(order)) order.state = PAYMENT_FAILURE
    return null
  },

  [`${MODULES}/getGoodInfo`]: () => ({ price: 30, goodsPriceDetailBOList: tiers }),
  [`${MODULES}/queryAllGoods`]: ({ origin }: Call) =>
    goods.map((one) => ({
      ...one,
      goodsImgUrl: origin + goodsPicture,
      goodsSmallImgUrl: origin + goodsPicture,
    })),
  queryUserAddressApi: ({ world }: Call) => addressOf(world).saved ?? null,
  addUserAddressApi({ world, body }: Call<ShippingAddress>) {
    // Replaces the address saved before. It keeps the id if there is one and gets a new one
    // otherwise.
    addressOf(world).saved = { ...body, id: body.id || newId(world) }
    return null
  },
  createOrderApi(call: Call<ModuleOrderRequest>) {
    const { orderGoodsList, totalMoney, recipient, phoneNumber, remark, ...place } = call.body
    // Only the first entry counts. Without any, the number is 0, which lies below the lowest tier,
    // so the order is refused.
    const { goodsId = '', goodsNumber = 0 } = orderGoodsList[0] ?? {}
    // Finds the tier that holds the number, with 9999 as the limit of the open one. 12 pieces fall
    // into the second: 12 * 25.5 = 306.00 is the total that the next check expects.
    const price = tiers.findLast(
      ({ minCount, maxCount }) => (minCount ?? 0) <= goodsNumber && goodsNumber <= (maxCount || 9999),
    )
    if (!price || (Number(price.price) * goodsNumber).toFixed(2) !== totalMoney.toFixed(2))
      throw new Refusal('价格已变更，请重新确认', 'The price has changed: look again')
    const { province, city, district, address } = place
    // Takes the checked total and joins the parts of the address without any separator, as Chinese
    // addresses are written. The name is looked up by id, so it doesn't depend on what the client
    // calls the goods.
    return add(call as Call<never>, {
      ...{ orderType: MODULE_REPURCHASE, amount: goodsNumber, goodsNumber, totalMoney, recipient, remark },
      phone: phoneNumber,
      address: province + city + district + address,
      goodsName: goods.find(({ id }) => id === goodsId)?.goodsName,
    })
  },
  [`${MODULES}/details`]: details,
  [`${MODULES}/cancelOrder`]: cancel,
  [`${MODULES}/delExchangeOrder`]: remove,
}
