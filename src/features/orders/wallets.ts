import { delay, pick } from 'es-toolkit'
import { payFailApi, prePayApi, updatePayTypeAndPayStartTimeApi } from '@/api/order'
import { PayChannel, PayType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { outcomeOf } from '@/core/requests/outcome'
import { isHarmonyOS } from '@/core/validate/platform'
import { phone, type PaymentProvider } from '@/phone'
import { showToast } from '@/runtime'
import type { Order } from './kinds'
import { createPayments } from './payment'

interface Wallet {
  provider: PaymentProvider
  channel: PayChannel
  name: string
  icon: string
  app: { packageName: string; scheme: string }
  missing: string
}

const key = (name: string) => `solvane.app.serve.trafficRecharge.${name}`

const walletOf = (payType: PayType): Wallet =>
  payType === PayType.WECHATPAY
    ? {
        provider: 'wxpay',
        channel: PayChannel.WECHAT_APP_PAY,
        name: key('weixinPay'),
        icon: '/static/svg/service/traffic-recharge/weixinPay-icon.svg',
        app: { packageName: 'com.tencent.mm', scheme: 'weixin://' },
        missing: key('wechatAppIsNotInstall'),
      }
    : {
        provider: 'alipay',
        channel: PayChannel.ALIPAY_APP_PAY,
        name: key('aliPay'),
        icon: '/static/svg/service/traffic-recharge/aliPay-icon.svg',
        app: {
          packageName: 'com.eg.android.AlipayGphone',
          scheme: isHarmonyOS() ? 'alipays://' : 'alipay://',
        },
        missing: key('alipayAppIsNotInstall'),
      }

/** The first one is chosen at first. */
export const payWays = () =>
  (isHarmonyOS() ? [PayType.ALIPAY] : [PayType.WECHATPAY, PayType.ALIPAY]).map((payType) => ({
    payType,
    ...walletOf(payType),
  }))

const names: Record<number, string> = {
  [PayType.WECHATPAY]: key('weixinPay'),
  [PayType.ALIPAY]: key('aliPay'),
  3: key('applePay'),
}
export const payWayName = (payType: number | undefined): string =>
  names[Number(payType)] ? t(names[Number(payType)]!) : ''

const forWeChat = ['appid', 'noncestr', 'package', 'partnerid', 'prepayid', 'timestamp', 'sign'] as const

/** Orders that may have been paid, and that the user wants to pay all the same: for the next sheet alone. */
export const paidAllTheSame = new Set<string>()

export const payments = createPayments<Order>({
  app: {
    async prepare({ payId, number, kind }, payType) {
      const { app, missing, channel } = walletOf(payType)
      // Where the system doesn't tell, the call itself will.
      if (phone.apps.isInstalled(app) === false) return void showToast(t(missing))
      const request = { payChannel: channel, payType, payId, extraParam: {} }
      const outcome = payId ? await outcomeOf(prePayApi(request)) : undefined
      const order = outcome?.state === 'done' ? outcome.result : undefined
      const prepared =
        payType === PayType.WECHATPAY ? order && pick(order, forWeChat) : order?.prePayOrderInfo
      if (!prepared) {
        // The HTTP client tells only some refusals.
        if (outcome?.state !== 'refused') showToast(t('solvane.app.common.layout.networkError'))
        else if (outcome.message) showToast(outcome.message)
        return undefined
      }
      if (kind.isTimed)
        void updatePayTypeAndPayStartTimeApi({ orderNo: number, payType }).catch(() => undefined)
      return prepared
    },
    call: (payType, orderInfo) => phone.payment.pay({ provider: walletOf(payType).provider, orderInfo }),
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
  clock: { now: Date.now, wait: delay },
})
