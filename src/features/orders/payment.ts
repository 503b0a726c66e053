import type { PayType } from '@/core/enums'
import { letClientTell, tellOnce } from '@/core/requests/who-tells'
import { isCancelled, type PaymentAnswer } from '@/phone'
import type { OrderState } from './state'

/**
 * Only the order in the cloud tells whether it is paid. What the payment app says, its silence and the return to our app are
 * reasons to ask there.
 */
export interface Payable {
  state: OrderState | undefined
  /** What it costs; nothing where the cloud doesn't say. */
  money: number | undefined
  /** Id of the order's payment record in the cloud. */
  payId: string
}

export interface OrderReader<Order extends Payable> {
  /** Names the order on this phone. */
  key: string
  /** Nothing, or a rejection, when it can't be read. */
  read(): Promise<Order | undefined>
}

interface PaymentApp<Order extends Payable> {
  /** What the payment app wants of the cloud. Nothing without such an app, and then the user knows why. */
  prepare(order: Order, payType: PayType): Promise<unknown>
  call(payType: PayType, prepared: unknown): Promise<PaymentAnswer>
  /** Settles when the user is back in our app. */
  returned(): Promise<void>
  /** Tells the cloud that an attempt has surely failed. */
  reportFailure(payId: string, payType: PayType): Promise<unknown>
}

/** A payment that was handed to a payment app and whose end the cloud hasn't told. It outlives a killed app. */
interface Note {
  payId: string
  payType: PayType
  time: number
  /** Nothing while the payment app keeps silent. */
  word?: PaymentAnswer | 'canceled'
  /** An attempt before this one may have been paid. */
  doubt?: boolean
}

/**
 * "open": to be paid, and no money is on its way. "failed": the same, after an attempt that was surely refused. "unconfirmed":
 * may have been paid. "tooLate": the same, but the order was canceled. "closed": nothing can be paid any more. "unread": the
 * cloud could not be asked.
 */
export type PaymentState = 'paid' | 'open' | 'failed' | 'unconfirmed' | 'tooLate' | 'closed' | 'unread'

export interface Standing<Order> {
  state: PaymentState
  order?: Order
}

export interface PaymentParts<Order extends Payable> {
  app: PaymentApp<Order>
  storage: { get<T>(key: string): T | undefined; set(key: string, value: unknown): boolean }
  /** Told when a payment begins, and when the cloud knows its end. */
  changed?: () => void
  clock: { now(): number; wait(ms: number): Promise<void> }
}

interface Payment {
  /** What the user was told that it costs. */
  agreed: number | undefined
  /** He pays although money may be on its way already. */
  sure?: boolean
  /** He waits no longer. */
  signal?: AbortSignal
  /** Whether he is still before this order: over another one no payment app may open. */
  isInSight: () => boolean
  /** Told when he is back from the payment app. */
  returned?: () => void
}

interface Patience<Order> {
  questions?: number
  /** The user waits no longer. */
  signal?: AbortSignal
  /** Told when the cloud must be asked again. */
  waiting?: (order: Order | undefined) => void
}

const STORED = 'payments'
const QUESTIONS = 10
/** So often the cloud must say "unpaid" before a payment app is believed that no money was taken. */
const TO_BELIEVE = 3
/** What the cloud hasn't heard of by then was hardly paid. The user may pay again, after a question. */
const LONG_AGO = 10 * 60_000
const BETWEEN = 2000

const endOf = (signal?: AbortSignal) =>
  new Promise<void>((resolve) => {
    if (signal?.aborted) resolve()
    signal?.addEventListener('abort', () => resolve())
  })

const isDenied = ({ word }: Note) => word === 'canceled' || word === 'refused'

/** Whether money may be on its way. */
const isInDoubt = (note: Note | undefined): note is Note => Boolean(note && (note.doubt || !isDenied(note)))

/** Nothing when the cloud may still learn of a payment. */
function stateOf({ state }: Payable, note: Note | undefined): PaymentState | undefined {
  if (state === 'paid') return 'paid'
  if (state === 'canceled' && isInDoubt(note)) return 'tooLate'
  if (state !== 'toPay' && state !== 'inReview') return 'closed'
  if (!note) return state === 'toPay' ? 'open' : 'unconfirmed'
  if (state === 'inReview' || !isDenied(note)) return undefined
  if (note.doubt) return 'unconfirmed'
  return note.word === 'canceled' ? 'open' : 'failed'
}

export function createPayments<Order extends Payable>({ app, storage, changed, clock }: PaymentParts<Order>) {
  const notes = () => storage.get<Record<string, Note>>(STORED) ?? {}
  function write(key: string, note: Note | undefined): boolean {
    const { [key]: _old, ...others } = notes()
    const isWritten = storage.set(STORED, note ? { ...others, [key]: note } : others)
    changed?.()
    return isWritten
  }
  /** Orders that lists may still show as unpaid. */
  const paid = new Set<string>()
  /** Another payment can have begun since the note was read. */
  const isStill = (key: string, note: Note) => notes()[key]?.time === note.time

  /** How the order stands. While a payment may be on its way, the cloud is asked until it knows, or the user has waited enough. */
  async function check<Found extends Order>(
    { key, read }: OrderReader<Found>,
    { questions = QUESTIONS, signal, waiting }: Patience<Found> = {},
  ): Promise<Standing<Found>> {
    const stopped = endOf(signal)
    let order: Found | undefined
    const answerOf = tellOnce()
    for (let asked = 1; ; asked++) {
      // What happens while the cloud answers is none of that answer's.
      const note = notes()[key]
      // On a bad line one question can take a minute.
      const found = await Promise.race([answerOf(read), stopped])
      order = found ?? order
      const state = found && stateOf(found, note)
      const isTooEarly = note && (state === 'open' || state === 'failed') && asked < TO_BELIEVE
      if (state && !isTooEarly) {
        if (state === 'failed') await app.reportFailure(note!.payId, note!.payType).catch(letClientTell)
        if (state === 'paid' && !paid.has(key)) {
          paid.add(key)
          changed?.()
        }
        // A status that the app doesn't know says nothing about the money.
        const isSettled = found.state && state !== 'unconfirmed' && state !== 'tooLate'
        if (note && isSettled && isStill(key, note)) write(key, undefined)
        return { state, order }
      }
      if (!note || asked >= questions || signal?.aborted) break
      waiting?.(order)
      await Promise.race([clock.wait(BETWEEN), stopped])
    }
    return { state: order ? 'unconfirmed' : 'unread', order }
  }

  const paying = new Set<string>()

  /**
   * One payment, from the tap until the cloud was asked; nothing for a tap on the same order meanwhile. Where money may be on its
   * way already it comes back "unconfirmed", and pays only who is `sure`. Another amount than the one `agreed` to, and an order
   * out of sight, come back "open".
   */
  async function pay(
    reader: OrderReader<Order>,
    payType: PayType,
    { agreed, sure = false, signal, isInSight, returned }: Payment,
  ): Promise<Standing<Order> | undefined> {
    if (paying.has(reader.key)) return undefined
    paying.add(reader.key)
    try {
      const before = await check(reader, { signal, questions: sure ? 1 : undefined })
      const { order, state } = before
      const isOpen = state === 'open' || state === 'failed' || (sure && state === 'unconfirmed')
      if (!order || order.state !== 'toPay' || !isOpen) return before
      if (order.money === undefined || order.money !== agreed) return { state: 'open', order }

      const stopped = endOf(signal)
      const isWanted = () => !signal?.aborted && isInSight()
      const prepared = isWanted() && (await Promise.race([app.prepare(order, payType), stopped]))
      if (!prepared || !isWanted()) return { state: 'open', order }
      const { payId } = order
      const note: Note = { payId, payType, time: clock.now(), ...(notes()[reader.key] && { doubt: true }) }
      // Without the note a killed app would let him pay again.
      if (!write(reader.key, note)) return { state: 'open', order }

      const hear = (word: Note['word']) => {
        // A late word says nothing of a later attempt.
        if (isStill(reader.key, note)) write(reader.key, { ...note, word })
      }
      const back = app.returned()
      const call = app
        .call(payType, prepared)
        .then(hear, (error: unknown) => hear(isCancelled(error) ? 'canceled' : 'unknown'))
      await Promise.race([call, back, stopped])
      returned?.()
      // A word can come a moment after the user. If he must wait longer, he is told so.
      const { word } = notes()[reader.key] ?? {}
      const isVague = word === 'paid' || word === 'unknown'
      const after = await check(reader, { signal, questions: isVague ? 1 : TO_BELIEVE })
      return after.state === 'unread' ? { state: 'unconfirmed', order } : after
    } finally {
      paying.delete(reader.key)
    }
  }

  return {
    check,
    pay,
    isUnderWay: ({ key }: { key: string }) => key in notes(),
    mayBePaid: ({ key }: { key: string }) => isInDoubt(notes()[key]),
    /** What is known here of an order that a list shows as unpaid. */
    known({ key }: { key: string }): 'paid' | 'unconfirmed' | undefined {
      const note = notes()[key]
      if (paid.has(key)) return 'paid'
      return isInDoubt(note) && clock.now() - note.time < LONG_AGO ? 'unconfirmed' : undefined
    },
  }
}
