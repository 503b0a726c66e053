/*
 * Carries out what a user can do with an order: pay, cancel, remove or confirm receipt.
 * Cancelling, removing and confirming start with a question and end in `send`, which sends the
 * request once, tells the outcome and then runs what follows. Paying and cancelling also pass
 * `isFree`, which looks whether an earlier payment is still on its way. Each action notes its
 * order in `subject` before it tells anything, and `takeBack` aborts the question that was asked
 * last.
 */
import { confirmReceiveApi } from '@/api/order'
import { OrderStatus } from '@/core/enums'
import { pageEvents } from '@/core/events'
import { ResponseCode, type ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useSubject } from '@/core/navigation/page-subject'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import type { OrderRecord } from '@/core/records/order'
import { DELETED } from '@/core/requests/paged-list'
import { onceSender, type Look } from '@/core/requests/send-once'
import { useSubmit } from '@/core/requests/submit'
import { showModal, showToast } from '@/runtime'
import { isRemoved, type Order } from './kinds'
import { useOrderPages } from './order-pages'
import { paidAllTheSame, payments } from './wallets'

const serve = (key: string) => t(`solvane.app.serve.${key}`)

/** What can be done with an order, and what is asked before. `changed` reads it again, `removed` follows it when it has gone. */
export function useOrderActions(changed: () => void, removed: (order: Order) => void = changed) {
  const pages = useOrderPages()
  const tell = useOutcomeToast()
  /** Whoever has left reads which order something was done with. */
  let subject: Order | undefined
  useSubject(() => subject?.number)

  let asked = new AbortController()
  // Each question gets a controller of its own, since an aborted one stays aborted and would close
  // the next question at once. Several keys become lines of one text, in the order given.
  function ask(...keys: string[]): Promise<boolean> {
    asked = new AbortController()
    const { signal } = asked
    return showModal({
      title: t('solvane.app.common.layout.tips'),
      content: keys.map(serve).join('\n'),
      signal,
    })
  }

  // Replaced on each look, so that `stop` aborts the check that runs now and a later check starts
  // with a fresh signal.
  let patience = new AbortController()
  const { submit: look } = useSubmit(
    ({ kind, name }: Order) => {
      patience = new AbortController()
      return payments.check(kind.reader(name), { signal: patience.signal })
    },
    { stop: () => patience.abort() },
  )
  /** Whether no money is on its way. "sure": it may be, and the user goes on all the same. */
  async function isFree(order: Order): Promise<boolean | 'sure'> {
    subject = order
    if (!payments.isUnderWay(order)) return true
    // Without a payment under way this isn't reached, so the cloud is asked only when there is
    // something to clear up. A look that yields no standing ends below, with the order read again
    // and `false`.
    const standing = await look(order)
    if (standing?.state === 'open' || standing?.state === 'failed') return true
    if (standing?.state === 'unconfirmed') {
      // Over another order's page the question would seem to be about that one.
      await new Promise<void>((resolve) => tell(serve('myOrder.notConfirmed'), resolve))
      // Declining gives `false`, agreeing gives 'sure'. Callers that only test for truth go on
      // with both.
      return (await ask('myOrder.mayBePaid')) && 'sure'
    }
    if (standing?.state === 'unread') tell(t('solvane.app.common.layout.networkError'))
    else changed()
    return false
  }

  async function pay(order: Order, how: 'push' | 'replace' = 'replace'): Promise<void> {
    const free = await isFree(order)
    if (!free) return
    // The mark has to be set before the page opens, so that it is there for the payment that
    // follows. A refused move takes it back, or it would wait for some later payment of this
    // order. A plain `true` sets no mark.
    pages.whenOnTop(async () => {
      if (free === 'sure') paidAllTheSame.add(order.key)
      const move = await pages.open(order.kind, 'pay', order.name, how)
      if (move === 'refused') paidAllTheSame.delete(order.key)
    })
  }

  const sendOnce = onceSender()
  const { submit: send } = useSubmit(
    async (
      order: Order,
      request: () => Promise<ApiEnvelope<unknown>>,
      look: Look,
      toast: string,
      after: () => void,
    ) => {
      subject = order
      // Kept outside the callback because the result of `sendOnce` is used as a mere yes or no. It
      // stays undefined when the request throws, and then the order isn't read again.
      let code: number | undefined
      const sent = await sendOnce(async () => {
        const reply = await request()
        code = reply.code
        return reply
      }, look)
      if (sent) {
        tell(serve(toast), () => {
          showToast(serve(toast))
          // The cloud has another status than the one shown here, so the order is read again.
          // Other failures leave it as it is.
          after()
        })
      } else if (code === ResponseCode.ORDER_STATUS_ERROR) changed()
    },
  )
  // Builds the look that tells `sendOnce` whether the change has happened. It reads the order
  // anew, because the one passed in still has its old status; a read that finds nothing doesn't
  // count as a success.
  const has =
    ({ kind, name }: Order, status: OrderStatus): Look =>
    async () => {
      const now = await kind.reader(name).read()
      return now && (now.record as OrderRecord).state === status
    }

  // Needs a kind that has `cancel`: the assertion below isn't checked at run time. The payment is
  // looked up only after the user has agreed, and 'sure' is enough to go on.
  async function cancel(order: Order): Promise<void> {
    if (!(await ask('trafficRecharge.cancelTips')) || !(await isFree(order))) return
    await send(
      order,
      () => order.kind.cancel!(order),
      has(order, OrderStatus.CANCELED),
      'trafficRecharge.cancelSuccess',
      changed,
    )
  }
  async function remove(order: Order): Promise<void> {
    // The order is all that he has to show the hotline.
    const warning = payments.mayBePaid(order) ? ['myOrder.paidTooLate'] : []
    // With a warning the question has two lines, the warning first.
    if (!(await ask(...warning, 'trafficRecharge.deleteTips'))) return
    await send(
      order,
      () => order.kind.remove!(order),
      () => isRemoved(order),
      'trafficRecharge.deleteSuccess',
      () => {
        // Announced before `removed`, which may lead away from the page.
        pageEvents.emit(DELETED, order.id)
        removed(order)
      },
    )
  }
  async function confirmReceipt(order: Order): Promise<void> {
    if (!(await ask('myOrder.confirmReceiptTips'))) return
    await send(
      order,
      () => confirmReceiveApi({ orderNo: order.number }),
      has(order, OrderStatus.RECEIVED),
      'myOrder.receiveSuccessfully',
      changed,
    )
  }

  return {
    pay,
    cancel,
    remove,
    confirmReceipt,
    /** What is being asked is about an order that has changed. */
    takeBack: () => asked.abort(),
  }
}
