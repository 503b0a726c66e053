import { useOwnBack } from '@/core/navigation/own-back'
import { usePage } from '@/core/navigation/page'
import { navigator, router } from '@/core/navigation/router'
import type { OrderType } from '@/core/enums'
import type { RouteName } from '@/core/routes'
import type { OrderKind } from './kinds'

/** The ways between the pages of an order. They need its name and nothing else: all that counts is read anew. */
export function useOrderPages() {
  const page = usePage()

  const open = (
    { pages, parameter }: OrderKind,
    target: 'details' | 'pay' | 'result',
    name: string,
    how: 'push' | 'replace' = 'replace',
  ) => page.open(pages[target], { [parameter]: name }, how)

  /** Back to a page where the user came from it, else on to it, with the orders of one kind. */
  function backTo(target: RouteName, orderType?: OrderType): void {
    const beneath = navigator.stack.findLastIndex(({ name }) => name === target)
    if (beneath >= 0) void page.back(navigator.stack.length - 1 - beneath)
    else void page.open(target, orderType ? { orderType } : {}, 'replace')
  }
  /** Every way back leads to one page. Gives what the title bar does. */
  function endIn(target: RouteName, orderType?: OrderType): () => void {
    // It leads there without a network, too.
    router.preload(target)
    return useOwnBack(() => backTo(target, orderType))
  }

  const toList = ({ type, pages }: OrderKind) => backTo(pages.list, type)
  const endInList = ({ type, pages }: OrderKind) => endIn(pages.list, type)

  /** My Orders with one kind of orders. */
  const openMyOrders = (orderType: OrderType, how: 'push' | 'replace' = 'push') =>
    page[how]('MyOrder', { orderType })

  return { ...page, open, endIn, toList, endInList, openMyOrders }
}
