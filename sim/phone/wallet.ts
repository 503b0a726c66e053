import { PhoneError, type Payment } from '@/phone'
import type { SimWorld } from './world'

export interface SimWallet {
  /** What it tells the app; "nothing": the user leaves it without a word. */
  answers: 'paid' | 'canceled' | 'refused' | 'unknown' | 'nothing'
  /** Whether it takes the money; as the answer has it unless given. */
  pays?: boolean
  /** ms that it lies over the app. */
  time: number
}

interface Surroundings {
  log(entry: string): void
  hide(): void
  show(): void
  /** The real ones do so themselves, whatever they tell the app. */
  tellCloud(orderInfo: unknown): Promise<unknown>
}

/** WeChat Pay and Alipay. */
export const createWallet = (world: SimWorld, around: Surroundings): Payment => ({
  available: true,
  async pay({ provider, orderInfo }) {
    around.log(`pay ${provider}`)
    const { answers, time, pays = !['canceled', 'refused'].includes(answers) } = world.wallet
    around.hide()
    if (pays) await around.tellCloud(orderInfo)
    await new Promise((resolve) => setTimeout(resolve, time))
    around.show()
    if (answers === 'nothing') return new Promise(() => undefined)
    if (answers === 'canceled') throw new PhoneError('cancelled', 'The user went back.')
    return answers
  },
})
