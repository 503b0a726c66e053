import { PayType } from '@/core/enums'
import type { Call } from './call'
import { memory } from './memory'
import { progressOf } from './work'
import type { World } from './world'

/** What the payment apps took, whether the orders know of it or not. */
const taken = memory(() => [] as { payId: string; payType: PayType; time: Date }[])

export const paymentsOf = (world: World) => taken(world)

/** A payment app tells of its payment by what the cloud gave it for the order. */
export function takePayment(
  world: World,
  { orderInfo }: { orderInfo: { prepayid?: string } | string },
): void {
  const isAlipay = typeof orderInfo === 'string'
  const payId = isAlipay ? new URLSearchParams(orderInfo).get('out_trade_no') : orderInfo.prepayid
  taken(world).push({
    payId: payId ?? '',
    payType: isAlipay ? PayType.ALIPAY : PayType.WECHATPAY,
    time: new Date(),
  })
}

/** The payment of an order once the cloud has heard of it: each question counts. */
export function paymentOf(world: World, payId: string | undefined) {
  const payment = taken(world).find((one) => one.payId === payId)
  return payment && progressOf(world, 'payment', payment.payId, 1).state === 'done' ? payment : undefined
}

/** For WeChat Pay with a field that is none of its business, as the real cloud does. */
export const prePay = ({ body, now }: Call<{ payId: string; payType: PayType }>) =>
  body.payType === PayType.ALIPAY
    ? { prePayOrderInfo: `app_id=2021&out_trade_no=${body.payId}&sign=simulated` }
    : {
        ...{ appid: 'wx2021', partnerid: '1900000109', package: 'Sign=WXPay', noncestr: 'n0nce' },
        ...{ prepayid: body.payId, timestamp: String(Math.floor(now.getTime() / 1000)), sign: 'simulated' },
        orderNo: 'none of its business',
      }
