/*
 * Keeps a user's work orders as a paged list, along with tab labels that carry counts. Tab, search
 * text and filter are separate pieces of state that `query` joins into one request. Each fetch
 * sends that same request twice, once for the page of orders and once for the counts. A change of
 * tab, text or filter is stored first and then starts the list anew.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { flowOrderPageApi, tabCountApi } from '@/api/work-order'
import { WorkOrderCountKey, WorkOrderTab, type WorkOrderStatus } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { WorkOrderCounts, WorkOrderQuery } from '@/core/records/work-order'
import { newestOnly } from '@/core/requests/newest-only'
import { usePagedList } from '@/core/requests/paged-list'
import { letClientTell } from '@/core/requests/who-tells'
import { hasButtonPermission } from '@/core/session/permissions'

/** What the drawer narrows the list down by. */
export type WorkOrderFilter = Pick<
  WorkOrderQuery,
  'type' | 'deadlineStart' | 'deadlineEnd' | 'createdTimeStart' | 'createdTimeEnd'
> & { statusList: WorkOrderStatus[] }

/**
 * A function and not a constant, so that each caller gets its own object and its own `statusList`
 * array.
 */
export const noFilter = (): WorkOrderFilter => ({
  type: '',
  statusList: [],
  deadlineStart: '',
  deadlineEnd: '',
  createdTimeStart: '',
  createdTimeEnd: '',
})

/** The cloud takes an empty list for no state at all. */
export const sentFilter = (filter: WorkOrderFilter) => ({
  ...filter,
  statusList: filter.statusList.length ? filter.statusList : null,
})

const parts = {
  toDo: {
    tab: WorkOrderTab.MY_TO_DO_LIST,
    text: 'solvane.app.serve.workOrderModule.myToDoList',
    count: WorkOrderCountKey.MY_TO_DO_COUNT,
  },
  done: {
    tab: WorkOrderTab.MY_HAVE_DONE,
    text: 'solvane.app.serve.workOrderModule.iHaveDoneIt',
    count: WorkOrderCountKey.MY_DONE_COUNT,
  },
  created: {
    tab: WorkOrderTab.I_CREATE,
    text: 'solvane.app.serve.workOrderModule.iCreate',
    count: WorkOrderCountKey.MY_CREATION_COUNT,
  },
  copied: {
    tab: WorkOrderTab.COPY_ME,
    text: 'solvane.app.serve.workOrderModule.copyMe',
    count: WorkOrderCountKey.MY_DELIVERY_COUNT,
  },
  all: {
    tab: WorkOrderTab.ALL,
    text: 'solvane.app.common.layout.all',
    count: WorkOrderCountKey.SUM_NUMBER_COUNT,
  },
}

/** The user's work orders by his part in them. */
export function useWorkOrderList() {
  const isHandler = hasButtonPermission('CreateMyWorkOrderButton')
  // Worked out once per call of `useWorkOrderList`. `place` is an index into this array, so its
  // meaning depends on the permission: 1 is `done` for a handler and `copied` for anybody else.
  const offered = isHandler ? [parts.toDo, parts.done, parts.all] : [parts.created, parts.copied, parts.all]
  const place = ref(0)
  const idOrSn = ref('')
  const filter = shallowRef(noFilter())

  // `place` must stay within 0 to 2, as `offered` has three entries and the `!` hides a miss from
  // the type check.
  const query = () => ({
    ...sentFilter(filter.value),
    idOrSn: idOrSn.value,
    roleTabMark: offered[place.value]!.tab,
  })

  const counts = shallowRef<WorkOrderCounts>({})
  const readCounts = newestOnly(tabCountApi)
  async function count(asked: WorkOrderQuery): Promise<void> {
    const reply = await readCounts(asked).catch(letClientTell)
    // A reply that isn't a success leaves the former counts on the tabs. A success without a
    // result empties them.
    if (isSuccess(reply)) counts.value = reply?.result ?? {}
  }

  const list = usePagedList({
    query,
    fetch(asked) {
      // Not awaited, so slow or failing counts don't hold up the orders.
      void count(asked)
      return flowOrderPageApi(asked)
    },
  })

  return reactive({
    ...list,
    place,
    filter,
    tabs: computed(() =>
      offered.map(({ text, count: key }) => {
        // Only a missing count drops the brackets. A count of 0 passes `??` and is shown as "(0)".
        const found = counts.value[key] ?? ''
        return { name: found === '' ? t(text) : `${t(text)} (${found})` }
      }),
    ),
    choose(index: number): void {
      place.value = index
      void list.start()
    },
    search(text: string): void {
      idOrSn.value = text
      void list.start()
    },
    apply(next: WorkOrderFilter): void {
      filter.value = next
      void list.start()
    },
  })
}
