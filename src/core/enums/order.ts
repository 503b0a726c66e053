/**
 * Codes for payments, orders and invoices, where WeChat is 14 as a channel but 1 as a type, and
 * Alipay 23 but 2, so the two objects can't stand in for each other.
 */
export const PayChannel = {
  WECHAT_APP_PAY: 14,
  ALIPAY_APP_PAY: 23,
} as const
export type PayChannel = (typeof PayChannel)[keyof typeof PayChannel]

export const PayType = {
  WECHATPAY: 1,
  ALIPAY: 2,
} as const
export type PayType = (typeof PayType)[keyof typeof PayType]

export const OrderType = {
  ALL: 0,
  TRAFFIC_RECHARGE: 1,
  MODULE_REPURCHASE: 2,
} as const
export type OrderType = (typeof OrderType)[keyof typeof OrderType]

/**
 * ALL shares the type with the real states, so the compiler also accepts 0 where one order's own
 * state is meant.
 */
export const OrderStatus = {
  ALL: 0,
  UNPAID: 100,
  PENDING_REVIEW: 101,
  PAYMENT_FAILURE: 102,
  CANCELED: 109,
  WAITDELIVER: 200,
  SHIPPED: 201,
  RECEIVED: 300,
} as const
export type OrderStatus = (typeof OrderStatus)[keyof typeof OrderStatus]

/** How a payment ended. */
export const TradeStatus = {
  SUCCESS: 0,
  FAIL: 1,
} as const
/**
 * SUCCESS is 0, so a truthiness test on this type takes a paid trade for a failed one.
 */
export type TradeStatus = (typeof TradeStatus)[keyof typeof TradeStatus]

export const InvoiceRecordStatus = {
  INVOICING: 1,
  INVOICED: 2,
} as const
export type InvoiceRecordStatus = (typeof InvoiceRecordStatus)[keyof typeof InvoiceRecordStatus]

export const InvoiceType = {
  PLAIN_INVOICE: 1,
  SPECIAL_INVOICE: 2,
} as const
export type InvoiceType = (typeof InvoiceType)[keyof typeof InvoiceType]

/** Whom a plain invoice is made out to. */
export const InvoiceTitleType = {
  ENTERPRISE: 1,
  INDIVIDUAL_OR_NON_BUSINESS_UNIT: 2,
} as const
export type InvoiceTitleType = (typeof InvoiceTitleType)[keyof typeof InvoiceTitleType]
