import { useOwnBack } from '@/core/navigation/own-back'
import { usePage } from '@/core/navigation/page'
import { navigator } from '@/core/navigation/router'
import type { OrderType } from '@/core/enums'
import type { RouteName } from '@/core/routes'
import type { OrderKind } from './kinds'
import { useMyOrderStore } from './my-order-store'

/** The ways between the pages of an order. They need its name and nothing else: all that counts is read anew. */
export function useOrderPages() {
  const page = usePage()

  const open = (
    { pages, parameter }: OrderKind,
    target: 'details' | 'pay' | 'result',
    name: string,
    how: 'push' | 'replace' = 'replace',
  ) => page.open(pages[target], { [parameter]: name }, how)

  /** Back to a page where the user came from it, else on to it. */
  function backTo(target: RouteName): void {
    const beneath = navigator.stack.findLastIndex(({ name }) => name === target)
    if (beneath >= 0) void page.back(navigator.stack.length - 1 - beneath)
    else void page.replace(target)
  }
  /** Every way back leads to one page. Gives what the title bar does. */
  const endIn = (target: RouteName, prepare?: () => void) =>
    useOwnBack(() => {
      prepare?.()
      backTo(target)
    })

  /** My Orders, when it isn't beneath, begins with this order's kind. */
  function showKind({ type, pages }: OrderKind): void {
    const isOpen = navigator.stack.some(({ name }) => name === pages.list)
    if (type && !isOpen) useMyOrderStore().updateOrderType(type)
  }
  function toList(kind: OrderKind): void {
    showKind(kind)
    backTo(kind.pages.list)
  }
  const endInList = (kind: OrderKind) => endIn(kind.pages.list, () => showKind(kind))

  /** My Orders with one kind of orders. */
  function openMyOrders(type: OrderType, how: 'push' | 'replace' = 'push') {
    useMyOrderStore().updateOrderType(type)
    return page[how]('MyOrder')
  }

  return { ...page, open, endIn, toList, endInList, openMyOrders }
}
