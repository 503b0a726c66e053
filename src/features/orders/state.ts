import { OrderStatus } from '@/core/enums'

/** What an order's status means for whoever pays it. */
export type OrderState = 'toPay' | 'inReview' | 'paid' | 'canceled'

const states: Partial<Record<number, OrderState>> = {
  [OrderStatus.UNPAID]: 'toPay',
  [OrderStatus.PAYMENT_FAILURE]: 'toPay',
  [OrderStatus.PENDING_REVIEW]: 'inReview',
  [OrderStatus.CANCELED]: 'canceled',
  [OrderStatus.WAITDELIVER]: 'paid',
  [OrderStatus.SHIPPED]: 'paid',
  [OrderStatus.RECEIVED]: 'paid',
}

/** Nothing for a status that the app doesn't know: such an order offers no actions. */
export const orderState = (status: number | undefined): OrderState | undefined => states[Number(status)]

interface OrderLook {
  title: string
  tip: string
  /** One picture beside the title, one at the other end. */
  pictures: readonly [string, string]
}

const serve = 'solvane.app.serve'
const china = '/static/svg/service/traffic-recharge'
const international = '/static/intl-svg/service/extend-warranty'

/** While an order is to be paid, its tip is the time left. */
export const orderLooks: Record<OrderState, OrderLook> = {
  toPay: {
    title: `${serve}.trafficRecharge.waitForPayment`,
    tip: '',
    pictures: [`${china}/obligation-icon1.svg`, `${china}/obligation-icon2.svg`],
  },
  inReview: {
    title: '',
    tip: `${serve}.extendWarranty.reviewTips`,
    pictures: [`${china}/obligation-icon1.svg`, '/static/svg/service/common/to-be-reviewed-icon.svg'],
  },
  paid: {
    title: `${serve}.trafficRecharge.dealDone`,
    tip: `${serve}.trafficRecharge.dealDoneTips`,
    pictures: [`${china}/oder-done-icon1.svg`, `${china}/oder-done-icon2.svg`],
  },
  canceled: {
    title: `${serve}.trafficRecharge.cancelTheOrder`,
    tip: `${serve}.trafficRecharge.cancelTheOrderTips`,
    pictures: [`${china}/cancel-icon1.svg`, `${china}/cancel-icon2.svg`],
  },
}

/** On the International site nothing is paid. */
export const internationalPictures: Partial<Record<OrderState, OrderLook['pictures']>> = {
  inReview: [`${international}/waiting-icon.svg`, `${international}/review-status-icon.svg`],
  paid: [`${international}/done-icon.svg`, `${international}/paid-status-icon.svg`],
  canceled: [`${international}/warn-icon.svg`, `${international}/cancel-status-icon.svg`],
}

const logistics: Partial<Record<number, string>> = {
  [OrderStatus.SHIPPED]: '/static/svg/service/module-repurchase/car.svg',
  [OrderStatus.RECEIVED]: '/static/svg/service/module-repurchase/received.svg',
}
export const logisticsIcon = (status: number | undefined): string | undefined => logistics[Number(status)]
