import type { Capability } from './capability'

export type PaymentProvider = 'wxpay' | 'alipay'

export interface Payment extends Capability {
  /** Order information as the cloud gave it. Rejects as cancelled, or with the provider's message. */
  pay(order: { provider: PaymentProvider; orderInfo: unknown }): Promise<void>
}
