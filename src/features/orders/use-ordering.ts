import { t } from '@/core/locale/i18n'
import type { ApiEnvelope } from '@/core/http/envelope'
import { router } from '@/core/navigation/router'
import { outcomeOf } from '@/core/requests/outcome'
import { useSubmit } from '@/core/requests/submit'
import { showToast } from '@/runtime'
import type { OrderKind } from './kinds'
import { useOrderPages } from './order-pages'

const TIME_TO_READ = 5000

const newCode = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join(
    '',
  )

interface Ordering {
  /** Answers with what the order's pages are opened with. */
  create(unionCode: string): Promise<ApiEnvelope<string | undefined>>
  how: 'push' | 'replace'
  /** The order exists, or may exist. */
  ordered?(): void
  refused?(code: number | undefined): void
}

/** Places an order once and leads to its payment. After a lost answer the user looks whether it is there. */
export function useOrdering(kind: OrderKind, { create, how, ordered, refused }: Ordering) {
  const pages = useOrderPages()
  /** An order whose payment page could not be fetched. */
  let made: string | undefined
  /** The answer was lost, and My Orders could not be fetched either. */
  let mayBeMade = false
  let unionCode = newCode()
  router.preload(kind.pages.pay)

  const { busy, submit } = useSubmit(async () => {
    if (!made && !mayBeMade) {
      const outcome = await outcomeOf(create(unionCode))
      if (outcome.state === 'refused') {
        unionCode = newCode()
        // The client tells only some refusals.
        if (outcome.message) showToast(outcome.message)
        return refused?.(outcome.code)
      }
      ordered?.()
      made = outcome.state === 'done' ? outcome.result : undefined
      mayBeMade = !made
    }
    const name = made
    if (!name) {
      showToast(t('solvane.app.serve.myOrder.mayBeOrdered'), { duration: TIME_TO_READ, mask: false })
    }
    pages.whenOnTop(async () => {
      const move = await (name ? pages.open(kind, 'pay', name, how) : pages.openMyOrders(kind.type!, how))
      if (move === 'refused') return
      made = undefined
      mayBeMade = false
      unionCode = newCode()
    })
  })
  return { busy, submit }
}
