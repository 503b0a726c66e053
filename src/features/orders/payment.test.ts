/*
 * Runs the payments against one fake order whose cloud, payment app, storage and clock hang on a
 * single mutable object, which the tests change before or during a payment. What the payment app
 * says and whether it takes money are set apart, so the two can contradict each other. A payment
 * goes from a tap through the question before it, the call and the questions after it, and the
 * tests compare its standing with the number of calls. Each start() builds new payments over the
 * same storage, which plays a restart of the app.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { PayType } from '@/core/enums'
import { PhoneError, type PaymentAnswer } from '@/phone'
import { createPayments, type Payable, type PaymentParts } from './payment'
import type { OrderState } from './state'

type Word = PaymentAnswer | 'canceled' | 'silence'

/** One order, its cloud, and a payment app that takes money apart from what it says. */
function world() {
  // Lives outside start(), so a note written by one run is found by the next.
  const stored = new Map<string, unknown>()
  const it = {
    order: 'toPay' as OrderState | undefined,
    /** The question at which the cloud knows of a payment. */
    knowsAt: 1,
    word: 'paid' as Word,
    takesMoney: true,
    money: 20 as number | undefined,
    offline: false,
    killed: false,
    full: false,
    payments: 0,
    calls: 0,
    questions: 0,
    failures: 0,
    now: 0,
    prepare: (): Promise<unknown> => Promise.resolve('order information'),
    report: (): Promise<unknown> => Promise.resolve(),
  }
  // Counts the successful reads since money was taken. With knowsAt 3 the first two still say
  // "toPay" and the third says "paid". Offline reads throw before they count.
  let sinceKnown = 0
  const reader = {
    key: 'module 7',
    async read(): Promise<Payable | undefined> {
      it.questions++
      if (it.offline) throw new Error('no network')
      if (it.payments && it.order === 'toPay' && ++sinceKnown >= it.knowsAt) it.order = 'paid'
      return { state: it.order, payId: 'p7', money: it.money }
    },
  }
  const parts: PaymentParts<Payable> = {
    app: {
      // Looks prepare up at each call, so a test can swap it while payments exist.
      prepare: () => it.prepare(),
      call() {
        it.calls++
        if (it.takesMoney) it.payments++
        if (it.word === 'silence') return new Promise(() => undefined)
        if (it.word === 'canceled') return Promise.reject(new PhoneError('cancelled', 'user'))
        return Promise.resolve(it.word)
      },
      // A killed app never sees the user return. Together with "silence" this leaves pay()
      // pending, with its note already stored.
      returned: () => (it.killed ? new Promise(() => undefined) : Promise.resolve()),
      reportFailure() {
        it.failures++
        return it.report()
      },
    },
    storage: {
      // Copies on the way in and out, so a note can't be changed through a shared object, only by
      // another write.
      get: <T>(key: string) => structuredClone(stored.get(key)) as T | undefined,
      set: (key, value) => !it.full && Boolean(stored.set(key, structuredClone(value))),
    },
    clock: { now: () => it.now, wait: async (ms) => void (it.now += ms) },
  }
  const start = () => {
    const payments = createPayments(parts)
    // Agrees to 20, the cloud's price, unless a test says otherwise; another amount would come
    // back "open" without a call.
    const pay = (of: typeof reader, payType: PayType, more = {}) =>
      payments.pay(of, payType, { agreed: 20, isInSight: () => true, ...more })
    return { ...payments, pay }
  }
  return { it, reader, start }
}

let { it: cloud, reader, start } = world()
// Tests replace reader.read and the cloud's fields, so each one needs a new world.
beforeEach(() => void ({ it: cloud, reader, start } = world()))

// Seconds are the waits of pay() and the check() after it, 2 each. For silence with knowsAt 12,
// pay() asks 3 times (4 s) and check() asks 9 more times (16 s), which makes 20. After "paid" or
// "unknown" pay() asks just once, so it adds none.
it.each<[Word, takesMoney: boolean, knowsAt: number, first: string, end: string, seconds: number]>([
  ['paid', true, 1, 'paid', 'paid', 0],
  ['paid', true, 3, 'unconfirmed', 'paid', 2],
  ['paid', false, 1, 'unconfirmed', 'unconfirmed', 18],
  ['unknown', true, 3, 'unconfirmed', 'paid', 2],
  ['unknown', false, 1, 'unconfirmed', 'unconfirmed', 18],
  ['silence', true, 1, 'paid', 'paid', 0],
  ['silence', true, 2, 'paid', 'paid', 2],
  ['silence', true, 12, 'unconfirmed', 'paid', 20],
  ['silence', false, 1, 'unconfirmed', 'unconfirmed', 22],
  ['canceled', false, 1, 'open', 'open', 4],
  // The cloud knows of the failure now.
  ['refused', false, 1, 'failed', 'open', 4],
  // The payment app took the money and says otherwise.
  ['refused', true, 1, 'paid', 'paid', 0],
  ['canceled', true, 1, 'paid', 'paid', 0],
  ['canceled', true, 3, 'paid', 'paid', 4],
])('the payment app says %s, takes money: %s, the cloud knows at %i: %s, then %s', async (...course) => {
  const [word, takesMoney, knowsAt, first, end, seconds] = course
  Object.assign(cloud, { word, takesMoney, knowsAt })
  const payments = start()
  expect((await payments.pay(reader, PayType.ALIPAY))?.state).toBe(first)
  expect((await payments.check(reader)).state).toBe(end)
  expect([cloud.calls, cloud.now / 1000]).toEqual([1, seconds])
  expect(cloud.failures).toBe(first === 'failed' ? 1 : 0)
})

it('pays once for two taps, and again only for who is sure while money may be on its way', async () => {
  cloud.word = 'unknown'
  cloud.takesMoney = false
  const payments = start()
  // The first call marks the order as being paid before it first awaits, so the second gets
  // nothing.
  const [first, second] = await Promise.all([
    payments.pay(reader, PayType.ALIPAY),
    payments.pay(reader, PayType.ALIPAY),
  ])
  expect([first?.state, second, cloud.calls]).toEqual(['unconfirmed', undefined, 1])
  // A list offers to pay again once the cloud should have heard of it.
  expect(payments.known(reader)).toBe('unconfirmed')
  // Past the ten minutes in which a list shows the order as unconfirmed. The note itself stays,
  // which is why pay() below still asks for `sure`.
  cloud.now += 15 * 60_000
  expect(payments.known(reader)).toBeUndefined()

  expect((await payments.pay(reader, PayType.ALIPAY))?.state).toBe('unconfirmed')
  expect(cloud.calls).toBe(1)

  // The second attempt is canceled. The first one still counts.
  cloud.word = 'canceled'
  // A note was there already, so the new one carries `doubt`: a denial of this attempt can't clear
  // the earlier one, and no failure is reported either.
  expect((await payments.pay(reader, PayType.ALIPAY, { sure: true }))?.state).toBe('unconfirmed')
  cloud.word = 'refused'
  expect((await payments.pay(reader, PayType.ALIPAY, { sure: true }))?.state).toBe('unconfirmed')
  expect([cloud.calls, cloud.failures]).toEqual([3, 0])
  expect((await payments.pay(reader, PayType.ALIPAY))?.state).toBe('unconfirmed')
  expect(cloud.calls).toBe(3)
})

it('gives up a payment that the user has left for another order, which it does not hold up', async () => {
  let end: (prepared: string) => void = () => undefined
  cloud.prepare = () => new Promise((resolve) => (end = resolve))
  const payments = start()
  let isInSight = true
  const left = payments.pay(reader, PayType.ALIPAY, { isInSight: () => isInSight })
  await vi.waitFor(() => expect(cloud.questions).toBe(1))
  isInSight = false
  cloud.prepare = () => Promise.resolve('order information')
  expect((await payments.pay({ ...reader, key: 'module 8' }, PayType.ALIPAY))?.state).toBe('paid')
  // The payment app's information arrives after the user has left. pay() looks again whether the
  // order is in sight and stops before it writes a note, so the one call is that of the other
  // order.
  end('order information')
  expect((await left)?.state).toBe('open')
  expect([cloud.calls, payments.isUnderWay(reader)]).toEqual([1, false])
})

it('a slow look at a refused payment says nothing of the next one', async () => {
  Object.assign(cloud, { word: 'refused', takesMoney: false })
  const payments = start()
  const { read } = reader
  // Offline from the call on, so the refused attempt keeps its note and the check below has
  // something to report.
  reader.read = () => {
    cloud.offline = cloud.calls > 0
    return read()
  }
  await payments.pay(reader, PayType.ALIPAY)
  reader.read = read
  cloud.offline = false

  // Holds check() inside its report of the failure, after it has read the old note and before it
  // would erase it.
  let reported: (value?: unknown) => void = () => undefined
  cloud.report = () => new Promise((resolve) => (reported = resolve))
  const look = payments.check(reader)
  await vi.waitFor(() => expect(cloud.failures).toBe(1))

  cloud.report = () => Promise.resolve()
  // A note is told from a later one by its time, so the clock must move on before the second
  // payment.
  Object.assign(cloud, { word: 'silence', takesMoney: true, knowsAt: 9, now: 60_000 })
  expect((await payments.pay(reader, PayType.ALIPAY))?.state).toBe('unconfirmed')
  // The old look now goes on to clear its note, finds one with another time and leaves it alone.
  reported()
  await look
  expect([cloud.calls, payments.isUnderWay(reader)]).toEqual([2, true])
})

it('a killed app asks for the payment of before, and pays no second time', async () => {
  cloud.word = 'silence'
  cloud.knowsAt = 4
  cloud.killed = true
  void start().pay(reader, PayType.WECHATPAY)
  await vi.waitFor(() => expect(cloud.calls).toBe(1))

  const after = start()
  expect(after.isUnderWay(reader)).toBe(true)
  // The stored note makes the new run ask until the fourth question says "paid", so it returns
  // before it gets to a call.
  expect((await after.pay(reader, PayType.WECHATPAY))?.state).toBe('paid')
  expect(cloud.calls).toBe(1)
  expect(start().isUnderWay(reader)).toBe(false)
})

it.each([
  ['can not be read', { offline: true }, 'unread'],
  ['was paid elsewhere', { order: 'paid' }, 'paid'],
  ['was canceled', { order: 'canceled' }, 'closed'],
  ['is being reviewed', { order: 'inReview' }, 'unconfirmed'],
  ['has a status from later versions', { order: undefined }, 'closed'],
  ['finds no room for its note', { full: true }, 'open'],
  ['gets nothing for the payment app', { prepare: () => Promise.resolve(undefined) }, 'open'],
  ['costs more than the user was told', { money: 990 }, 'open'],
  ['costs nobody knows what', { money: undefined }, 'open'],
])('never calls the payment app for an order that %s', async (_what, change, state) => {
  Object.assign(cloud, change)
  // Even `sure` doesn't get past these. An order in review comes back "unconfirmed", which `sure`
  // would accept, but its state isn't "toPay".
  expect((await start().pay(reader, PayType.ALIPAY, { sure: true }))?.state).toBe(state)
  expect(cloud.calls).toBe(0)
})

it.each<[Word, string, known: boolean]>([
  ['paid', 'tooLate', true],
  ['silence', 'tooLate', true],
  ['canceled', 'closed', false],
])('an order is canceled while it is paid, and the payment app says %s: %s', async (word, state, known) => {
  Object.assign(cloud, { word, takesMoney: word !== 'canceled', knowsAt: 99 })
  const { read } = reader
  // The order is "toPay" before the call and canceled in each read after it.
  reader.read = () => {
    if (cloud.calls) cloud.order = 'canceled'
    return read()
  }
  expect((await start().pay(reader, PayType.ALIPAY))?.state).toBe(state)
  // The same is found on a later day.
  expect((await start().check(reader)).state).toBe(state)
  // "tooLate" keeps the note because money may be gone; "closed" after a cancellation settles it
  // and erases it.
  expect(start().isUnderWay(reader)).toBe(known)
})

it('keeps what may have been paid while the cloud is out of reach, and can be left', async () => {
  cloud.word = 'silence'
  const payments = start()
  const stop = new AbortController()
  const read = reader.read
  reader.read = () => {
    cloud.offline = cloud.calls > 0
    return read()
  }
  // pay() turns "unread" into "unconfirmed" because the payment app was called. A plain check()
  // reports "unread" and keeps the note.
  expect((await payments.pay(reader, PayType.ALIPAY))?.state).toBe('unconfirmed')
  expect((await payments.check(reader)).state).toBe('unread')
  expect(payments.isUnderWay(reader)).toBe(true)

  reader.read = read
  cloud.offline = false
  cloud.knowsAt = 9
  cloud.questions = 0
  // Gives up at the first wait. The loop may start one more question before it sees the signal,
  // hence at most two.
  const waiting = vi.fn(() => stop.abort())
  expect((await payments.check(reader, { signal: stop.signal, waiting })).state).toBe('unconfirmed')
  expect(cloud.questions).toBeLessThanOrEqual(2)

  // This question never ends, so the signal must end it. No order was read in this check, so it is
  // "unread" and not "unconfirmed".
  reader.read = () => new Promise(() => undefined)
  const later = new AbortController()
  const check = payments.check(reader, { signal: later.signal })
  later.abort()
  expect((await check).state).toBe('unread')
})
