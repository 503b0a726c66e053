/*
 * Connects the payment flow of `createPayments` to the wallets on this phone. A pay type selects
 * its entry in `wallets`, which supplies the provider, the channel, the app to look for and the
 * part of the reply that the provider is given. `prepare` turns an order into that part, and
 * `call` hands it to the phone. Each change of a payment raises `payStatus` in the recharge store,
 * which is how `paymentNews` gets computed again in templates.
 */
import { delay, mapValues, pick } from 'es-toolkit'
import { payFailApi, prePayApi, updatePayTypeAndPayStartTimeApi } from '@/api/order'
import { AppUrlScheme, PayChannel, PayType } from '@/core/enums'
import { accepted, Refused } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { PrePayReply } from '@/core/records/order'
import { letClientTell } from '@/core/requests/who-tells'
import { isHarmonyOS } from '@/core/validate/platform'
import { phone, type PaymentProvider } from '@/phone'
import { showToast } from '@/runtime'
import type { Order } from './kinds'
import { createPayments } from './payment'
import { useTrafficRechargeStore } from './recharge-store'
import type { OrderState } from './state'

interface Wallet {
  provider: PaymentProvider
  channel: PayChannel
  name: string
  icon: string
  /**
   * A function, so that the platform is asked when the app is looked for and not when the module
   * loads.
   */
  app: () => { packageName: string; scheme: string }
  /** Said when the app isn't there. */
  missing: string
  /**
   * An empty result makes `prepare` refuse the payment.
   */
  orderInfo: (order: PrePayReply) => unknown
}

/**
 * The fields that are passed on; `pick` drops whatever else the reply holds.
 */
const forWeChat = ['appid', 'noncestr', 'package', 'partnerid', 'prepayid', 'timestamp', 'sign'] as const

/**
 * Keyed by the whole enum: a new pay type doesn't compile until it has a wallet here.
 */
const wallets: Record<PayType, Wallet> = {
  [PayType.WECHATPAY]: {
    provider: 'wxpay',
    channel: PayChannel.WECHAT_APP_PAY,
    name: 'solvane.app.serve.trafficRecharge.weixinPay',
    icon: '/static/svg/service/traffic-recharge/weixinPay-icon.svg',
    app: () => ({ packageName: 'com.tencent.mm', scheme: AppUrlScheme.WECHAT }),
    missing: 'solvane.app.serve.trafficRecharge.wechatAppIsNotInstall',
    orderInfo: (order) => pick(order, forWeChat),
  },
  [PayType.ALIPAY]: {
    provider: 'alipay',
    channel: PayChannel.ALIPAY_APP_PAY,
    name: 'solvane.app.serve.trafficRecharge.aliPay',
    icon: '/static/svg/service/traffic-recharge/aliPay-icon.svg',
    app: () => ({
      packageName: 'com.eg.android.AlipayGphone',
      scheme: isHarmonyOS() ? AppUrlScheme.HARMONY_ALIPAY : AppUrlScheme.ANDROID_AND_IOS_ALIPAY,
    }),
    missing: 'solvane.app.serve.trafficRecharge.alipayAppIsNotInstall',
    orderInfo: (order) => order.prePayOrderInfo,
  },
}

/** The first one is chosen at first. */
export const payWays = () =>
  (isHarmonyOS() ? [PayType.ALIPAY] : [PayType.WECHATPAY, PayType.ALIPAY]).map((payType) => ({
    payType,
    ...wallets[payType],
  }))

/**
 * Wider than `wallets`: a type listed only here has a name to show but can't be chosen or paid
 * with.
 */
const names: Record<number, string> = {
  ...mapValues(wallets, ({ name }) => name),
  // The app only shows it.
  3: 'solvane.app.serve.trafficRecharge.applePay',
}
/**
 * An undefined or unknown type gives an empty text: `Number(undefined)` is NaN, which no key
 * matches.
 */
export const payWayName = (payType: number | undefined): string =>
  names[Number(payType)] ? t(names[Number(payType)]!) : ''

/** What an unpaid order of a list says in place of its state, as long as this phone knows more. Reactive. */
export function paymentNews(order: { key: string; state: OrderState | undefined }) {
  // Changes with each payment, which `payments` can't tell a template.
  void useTrafficRechargeStore().payStatus
  // Only an order still to be paid is looked up. For the others, and where nothing is known, the
  // result is undefined and the list keeps its own text. Any known state but 'paid' reads as not
  // confirmed.
  const state = order.state === 'toPay' ? payments.known(order) : undefined
  const text = state === 'paid' ? 'trafficRecharge.paymentSuccess' : 'myOrder.notConfirmed'
  return state && { state, text: t(`solvane.app.serve.${text}`) }
}

/** Orders that may have been paid, and that the user wants to pay all the same: for the next sheet alone. */
export const paidAllTheSame = new Set<string>()

export const payments = createPayments<Order>({
  app: {
    // Ends in one of three ways: nothing when the app is missing, which the user has then been
    // told; an exception when there is nothing to pay with; otherwise what `call` needs.
    async prepare({ payId, number, kind }, payType) {
      const { app, missing, channel, orderInfo } = wallets[payType]
      // Where the system doesn't tell, the call itself will.
      if (phone.apps.isInstalled(app()) === false) return void showToast(t(missing))
      const request = { payChannel: channel, payType, payId, extraParam: {} }
      // Without a `payId` no request is sent, and the check below throws.
      const order = payId && accepted(await prePayApi(request))
      const prepared = order && orderInfo(order)
      if (!prepared) throw new Refused({})
      // Sent only once the payment is prepared, and not awaited: neither a slow nor a failed
      // answer holds up the wallet.
      if (kind.isTimed)
        void updatePayTypeAndPayStartTimeApi({ orderNo: number, payType }).catch(letClientTell)
      return prepared
    },
    call: (payType, orderInfo) => phone.payment.pay({ provider: wallets[payType].provider, orderInfo }),
    // Resolves the next time the app is shown, and has no time limit of its own. The listener
    // removes itself first, so later shows don't reach it.
    returned: () =>
      new Promise((resolve) => {
        const stop = phone.system.onShow(() => {
          stop()
          resolve()
        })
      }),
    reportFailure: (payId, payType) => payFailApi({ payId, payType }),
  },
  storage: {
    get: (name) => phone.storage.get(name),
    set: (name, value) => phone.storage.set(name, value),
  },
  // The store is fetched on each call, not when the module loads, because Pinia may not be
  // installed by then.
  changed: () => useTrafficRechargeStore().updatePayStatus(),
  clock: { now: Date.now, wait: delay },
})
