import { expect, it } from 'vitest'
import { PayType } from '@/core/enums'
import { PhoneError, type PaymentAnswer } from '@/phone'
import { createPayments, type OrderReader, type Payable, type Standing } from './payment'

/** The same numbers in every run. */
function chances(seed: number) {
  const next = () => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  return {
    below: (end: number) => Math.floor(next() * end),
    happens: (share: number) => next() < share,
    of: <T>(list: readonly T[]): T => list[Math.floor(next() * list.length)]!,
  }
}

/** One visit to a payment app. While it is open, the user can still pay there. */
interface Visit {
  isOpen: boolean
  hasTaken: boolean
}

/**
 * Two orders, a cloud that learns late, payment apps that say what they like, and a user who taps, waits, gives up, goes on to
 * the other order and kills the app. Whatever is under way ends in any order.
 */
async function live(seed: number, steps: number): Promise<string[]> {
  const { below, happens, of } = chances(seed)
  const story: string[] = []
  const faults: string[] = []
  const stored = new Map<string, string>()
  let isFull = false
  let now = 1e12
  let step = 0
  /** What takes so long that the user goes on meanwhile. A killed app hears of none of it. */
  let turns: { at: number; act: () => void }[] = []
  const soon = (act: () => void) =>
    happens(0.7) ? act() : void turns.push({ at: step + 1 + below(12), act })
  const later = <T>(end: (resolve: (value: T) => void, reject: (error: unknown) => void) => void) =>
    new Promise<T>((resolve, reject) => soon(() => end(resolve, reject)))

  const orders = ['a', 'b'].map((key) => {
    const order = {
      key,
      isPaid: false,
      visits: [] as Visit[],
      /** What the user said to its payment under way. */
      isSure: undefined as boolean | undefined,
      seen: undefined as Standing<Payable> | undefined,
    }
    const reader: OrderReader<Payable> = {
      key,
      // The answer is as old as its way is long.
      read: () =>
        later((resolve, reject) => {
          if (happens(0.15)) return reject(new Error('no network'))
          const answer: Payable = { state: order.isPaid ? 'paid' : 'toPay', payId: key, money: 20 }
          soon(() => resolve(answer))
        }),
    }
    return { ...{ order, reader } }
  })
  let inSight = orders[0]!.order
  const orderOf = (payId: string) => orders.find(({ order }) => order.key === payId)!.order

  const start = () =>
    createPayments<Payable>({
      app: {
        prepare: ({ payId }) =>
          later((resolve) => resolve(happens(0.1) || orderOf(payId).isPaid ? undefined : payId)),
        call(_payType, payId) {
          const order = orderOf(payId as string)
          story.push(`calls for ${order.key}`)
          if (order !== inSight) faults.push('pays an order that the user has left')
          if (!order.isSure && order.visits.some(({ isOpen, hasTaken }) => isOpen || hasTaken)) {
            faults.push('pays again without a question')
          }
          const visit: Visit = { isOpen: true, hasTaken: false }
          order.visits.push(visit)
          return later<PaymentAnswer>((resolve, reject) => {
            const word = of(['paid', 'unknown', 'canceled', 'refused', 'silence'] as const)
            story.push(`${order.key}: ${word}`)
            if (word === 'silence') return
            // A payment app that has taken the money never says for sure that it hasn't.
            if ((word === 'canceled' || word === 'refused') && !visit.hasTaken) {
              visit.isOpen = false
              return word === 'refused' ? resolve(word) : reject(new PhoneError('cancelled', 'user'))
            }
            resolve(word === 'paid' && visit.hasTaken ? 'paid' : 'unknown')
          })
        },
        returned: () => later((resolve) => resolve()),
        reportFailure: () => later((resolve) => resolve(undefined)),
      },
      storage: {
        get: <T>(key: string) => JSON.parse(stored.get(key) ?? 'null') as T | undefined,
        set: (key, value) => !isFull && Boolean(stored.set(key, JSON.stringify(value))),
      },
      clock: { now: () => now, wait: () => later((resolve) => resolve()) },
    })

  let payments = start()
  let patience: AbortController[] = []
  const see = (at: (typeof orders)[number], work: Promise<Standing<Payable> | undefined>) => {
    const app = payments
    void work.then((standing) => {
      if (!standing || app !== payments) return
      story.push(`${at.order.key} is ${standing.state}`)
      at.order.seen = standing
      if (standing.state === 'paid' && !at.order.isPaid) faults.push('shown as paid, and it is not')
    })
  }

  for (; step < steps && !faults.length; step++) {
    now += below(5000)
    const due = turns.filter(({ at }) => at <= step)
    turns = turns.filter(({ at }) => at > step)
    for (const { act } of due) act()
    const at = orders[happens(0.8) ? 0 : 1]!
    const { order, reader } = at
    inSight = order
    const signal = () => {
      const one = new AbortController()
      patience.push(one)
      return { signal: one.signal }
    }
    const chance = below(30)
    if (chance < 12) {
      // A user who was told that the order may be paid can still say yes, for one payment.
      const sure = order.seen?.state === 'unconfirmed' && happens(0.2)
      story.push(`taps pay for ${order.key}${sure ? ', sure' : ''}`)
      const work = payments.pay(reader, of([PayType.ALIPAY, PayType.WECHATPAY]), {
        agreed: 20,
        sure,
        isInSight: () => inSight === order,
        ...signal(),
      })
      see(at, work)
      if (order.isSure === undefined) {
        const app = payments
        order.isSure = sure
        void work.then(() => app === payments && (order.isSure = undefined))
      }
    } else if (chance < 16) {
      see(at, payments.check(reader, { questions: of([1, 3]), ...signal() }))
    } else if (chance < 19) {
      for (const one of patience.splice(0)) one.abort()
    } else if (chance < 20) {
      await new Promise(setImmediate)
      story.push('killed')
      turns = []
      patience = []
      for (const one of orders) Object.assign(one.order, { seen: undefined, isSure: undefined })
      payments = start()
    } else if (chance < 21) {
      isFull = !isFull
    } else if (chance < 22) {
      now += of([-1, 1]) * 86_400_000
    } else if (chance < 24) {
      const visit = order.visits.find(({ isOpen }) => isOpen)
      if (visit) {
        story.push(`${order.key} takes money`)
        Object.assign(visit, { hasTaken: true, isOpen: false })
      }
    } else if (chance < 25) {
      order.isPaid ||= order.visits.some(({ hasTaken }) => hasTaken)
    }
    await new Promise(setImmediate)
  }
  return faults.length ? [`seed ${seed}`, ...story, ...faults] : []
}

it('never pays twice without a question, nor shows as paid what is not, whatever happens in whatever order', async () => {
  for (let seed = 1; seed <= 500; seed++) expect(await live(seed, 100)).toEqual([])
}, 30_000)
