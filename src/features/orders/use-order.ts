import { watch } from 'vue'
import { useReading } from '@/core/requests/reading'
import { onReturn } from '@/core/navigation/on-return'
import { closeDialog } from '@/runtime'
import type { OrderKind } from './kinds'
import { useOrderPages } from './order-pages'
import { useDeadline } from './use-deadline'
import { useOrderActions } from './use-order-actions'

/** The order that a details page was opened with, as the cloud has it on every show. */
export function useOrder<Of>(kind: OrderKind<Of>) {
  const pages = useOrderPages()
  const name = String((pages.params as Record<string, unknown>)[kind.parameter] ?? '')
  const {
    value: order,
    state,
    problem,
    reload,
  } = useReading(
    // Nothing, but no refusal: the order is gone.
    async () => (await kind.reader(name).read()) ?? null,
  )
  onReturn(() => void reload())

  const { text: timeLeft, follow } = useDeadline(() => {
    // What was asked there is about an order that has changed.
    closeDialog()
    void reload()
  })
  watch(order, (found) => found && void follow(found))

  const actions = useOrderActions(
    () => void reload(),
    () => pages.toList(kind),
  )
  return { pages, order, state, problem, reload, timeLeft, ...actions }
}
