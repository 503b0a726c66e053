import { intersection } from 'es-toolkit'
import { inject } from 'vue'
import type { OrderType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { Refused, type ApiEnvelope } from '@/core/http/envelope'
import { tellOf, useSubject } from '@/core/navigation/page-subject'
import { router } from '@/core/navigation/router'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import { outcomeOf, type Outcome } from '@/core/requests/outcome'
import { useSubmit } from '@/core/requests/submit'
import { unanswered } from '@/core/requests/unanswered'
import { pageKey, showToast } from '@/runtime'
import type { OrderKind } from './kinds'
import { useOrderPages } from './order-pages'

const TIME_TO_READ = 5000

const newCode = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join(
    '',
  )

interface Ordering<Contents> {
  kind: OrderKind
  /** Nothing when it can't be ordered now, and then the user knows why. */
  contents(): Contents | undefined | Promise<Contents | undefined>
  /** Answers with what the order's pages are opened with. */
  send(contents: Contents, unionCode: string): Promise<ApiEnvelope<string | undefined>>
  how: 'push' | 'replace'
  /** The order exists, or may exist. */
  ordered?(): void
  refused?(code: number | undefined): void
}

/** Orders on their way, by what they hold. */
const sending = new Map<string, Promise<Outcome<string | undefined>>>()
/** One that its user was not led to yet. Without a name it may have been lost. Ordering the same again leads to it. */
interface Unseen {
  type?: OrderType
  name?: string
}

/**
 * Called when My Orders are asked for. Once the user has `seen` the answer, he knows whether an order that may have been lost is
 * there: the next one is sent.
 */
export function lookForLostOrders(type: OrderType | ''): { seen: () => void } {
  const lost = () =>
    unanswered.all('order').flatMap(({ key, trace }) => {
      const order = trace as Unseen
      return order.name || sending.has(key) || (type && order.type !== type) ? [] : [key]
    })
  const before = lost()
  return { seen: () => intersection(before, lost()).forEach(unanswered.forget) }
}

/** Whether it still waits for its payment. Where nobody knows, its payment page will tell. */
async function isOpen(kind: OrderKind, name: string): Promise<boolean> {
  try {
    return (await kind.reader(name).read())?.state === 'toPay'
  } catch (error) {
    return !(error instanceof Refused)
  }
}

/** Places an order once and leads to its payment. After a lost answer the user looks whether it is there. */
export function useOrdering<Contents>(ordering: Ordering<Contents>) {
  const { kind, contents, send, how, ordered, refused } = ordering
  const pages = useOrderPages()
  const tell = useOutcomeToast()
  const page = inject(pageKey)
  const title = t(kind.title)
  useSubject(() => title)
  router.preload(kind.pages.pay)

  return useSubmit(async () => {
    const wanted = await contents()
    if (!wanted) return
    const { type } = kind
    const ownKey = () => unanswered.keyOf('order', [type, wanted])
    const key = ownKey()
    let order = sending.has(key) ? undefined : (unanswered.find(key)?.trace as Unseen | undefined)
    if (order?.name && !(await isOpen(kind, order.name))) order = undefined
    if (!order) {
      // The app can be closed before the answer comes.
      unanswered.keep({ key, trace: { type }, title })
      const request = sending.get(key) ?? outcomeOf(send(wanted, newCode()))
      sending.set(key, request)
      const outcome = await request
      sending.delete(key)
      // Somebody else is signed in.
      if (key !== ownKey()) return unanswered.forget(key)
      if (outcome.state === 'refused') {
        unanswered.forget(key)
        tellOf(page, outcome.message)
        return refused?.(outcome.code)
      }
      order = { type, name: outcome.state === 'done' ? outcome.result : undefined }
      unanswered.keep({ key, trace: order, title: order.name ? '' : title })
    }
    ordered?.()
    const { name } = order
    const said = t(`solvane.app.serve.myOrder.${name ? 'ordered' : 'mayBeOrdered'}`)
    tell(said, async () => {
      if (!name) showToast(said, { duration: TIME_TO_READ, mask: false })
      const move = await (name ? pages.open(kind, 'pay', name, how) : pages.openMyOrders(kind.type!, how))
      // One that may have been lost stays until its user has seen My Orders.
      if (name && move !== 'refused') unanswered.forget(key)
    })
  })
}
