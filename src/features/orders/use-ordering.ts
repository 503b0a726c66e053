import { inject } from 'vue'
import type { OrderType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { Refused, type ApiEnvelope } from '@/core/http/envelope'
import { fromPage } from '@/core/navigation/page-titles'
import { router } from '@/core/navigation/router'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import { outcomeOf, type Outcome } from '@/core/requests/outcome'
import { useSubmit } from '@/core/requests/submit'
import { useUsersStore } from '@/core/session/users-store'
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
  /** What the user reads of it once he has left the page. */
  title: string
  /** Nothing when it can't be ordered now, and then the user knows why. */
  contents(): Contents | undefined | Promise<Contents | undefined>
  /** Answers with what the order's pages are opened with. */
  send(contents: Contents, unionCode: string): Promise<ApiEnvelope<string | undefined>>
  how: 'push' | 'replace'
  /** The order exists, or may exist. */
  ordered?(): void
  refused?(code: number | undefined): void
}

/** Orders on their way, and those that the user was not led to yet, by what they hold. Ordering the same again leads to these. */
const sending = new Map<string, Promise<Outcome<string | undefined>>>()
const unseen = new Map<string, { kind: OrderKind; name?: string }>()

/**
 * Called when My Orders are asked for. Once the user has `seen` the answer, he knows whether an order that may have been lost is
 * there: the next one is sent.
 */
export function lookForLostOrders(type: OrderType | ''): { seen: () => void } {
  const lost = [...unseen].filter(([, { kind, name }]) => !name && (!type || kind.type === type))
  return { seen: () => lost.forEach(([key, order]) => unseen.get(key) === order && unseen.delete(key)) }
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
  const { kind, title, contents, send, how, ordered, refused } = ordering
  const pages = useOrderPages()
  const tell = useOutcomeToast()
  const page = inject(pageKey)
  router.preload(kind.pages.pay)

  return useSubmit(async () => {
    const wanted = await contents()
    if (!wanted) return
    const key = JSON.stringify([useUsersStore().userInformation.id, kind.type, wanted])
    const known = unseen.get(key)
    if (known?.name && !(await isOpen(kind, known.name))) unseen.delete(key)
    if (!unseen.has(key)) {
      const request = sending.get(key) ?? outcomeOf(send(wanted, newCode()))
      sending.set(key, request)
      const outcome = await request
      sending.delete(key)
      if (outcome.state === 'refused') {
        // The client tells only some refusals.
        if (outcome.message) showToast(fromPage(outcome.message, page))
        return refused?.(outcome.code)
      }
      unseen.set(key, { kind, name: outcome.state === 'done' ? outcome.result : undefined })
    }
    ordered?.()
    const { name } = unseen.get(key)!
    const said = t(`solvane.app.serve.myOrder.${name ? 'ordered' : 'mayBeOrdered'}`)
    tell(said, title, async () => {
      if (!name) showToast(said, { duration: TIME_TO_READ, mask: false })
      const move = await (name ? pages.open(kind, 'pay', name, how) : pages.openMyOrders(kind.type!, how))
      // One that may have been lost stays until its user has seen My Orders.
      if (name && move !== 'refused') unseen.delete(key)
    })
  })
}
