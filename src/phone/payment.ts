import type { Capability } from './capability'

export type PaymentProvider = 'wxpay' | 'alipay'

/**
 * What a payment app says when it gives the screen back. "refused" only where surely no money was taken: a lost connection, a
 * payment that is still under way (Alipay's 8000 and 6004) and every code that isn't known are "unknown".
 */
export type PaymentAnswer = 'paid' | 'refused' | 'unknown'

export interface Payment extends Capability {
  /**
   * Order information as the cloud gave it. Rejects as cancelled when the user did. It may never settle: the user can leave the
   * payment app without a word.
   */
  pay(order: { provider: PaymentProvider; orderInfo: unknown }): Promise<PaymentAnswer>
}
