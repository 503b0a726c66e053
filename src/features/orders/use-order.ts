import { onScopeDispose, ref, watch } from 'vue'
import { useReading } from '@/core/requests/reading'
import { onReturn } from '@/core/navigation/on-return'
import type { Order, OrderKind } from './kinds'
import { useOrderPages } from './order-pages'
import type { PaymentState } from './payment'
import { useDeadline } from './use-deadline'
import { useOrderActions } from './use-order-actions'
import { payments } from './wallets'

/** The order that a details page was opened with, as the cloud has it on every show. */
export function useOrder<Of>(kind: OrderKind<Of>) {
  const pages = useOrderPages()
  const name = String((pages.params as Record<string, unknown>)[kind.parameter] ?? '')
  const reader = kind.reader(name)

  /** How a payment stands that was begun on this phone. */
  const payment = ref<PaymentState>()
  let patience = new AbortController()
  onScopeDispose(() => patience.abort())

  /** Null: nothing, but no refusal. The order is gone. */
  async function read(): Promise<Order<Of> | null | undefined> {
    patience.abort()
    const { signal } = (patience = new AbortController())
    if (!payments.isUnderWay(reader)) {
      payment.value = undefined
      return (await reader.read()) ?? null
    }
    const standing = await payments.check(reader, {
      signal,
      waiting(found) {
        payment.value = 'unconfirmed'
        if (found) reading.data.value = found
      },
    })
    if (!signal.aborted) payment.value = standing.state
    return standing.order
  }
  const reading = useReading(read)
  const { data: order, state, problem, reload } = reading
  onReturn(() => void reload())

  const { takeBack, ...actions } = useOrderActions(
    () => void reload(),
    () => pages.toList(kind),
  )
  const { text: timeLeft, follow } = useDeadline(() => {
    takeBack()
    void reload()
  })
  watch(order, (found) => found && void follow(found))

  return { pages, order, state, problem, reload, payment, timeLeft, ...actions }
}
