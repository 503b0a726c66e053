import { computed, hasInjectionContext, inject, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onReachBottom, pageKey } from '@/runtime'
import { isSuccess, Refused, type ApiEnvelope, type PagedResult } from '@/core/http/envelope'
import { newestOnly } from './newest-only'
import { noAnswer } from './no-answer'
import { resultOr } from './reading'

export interface PageRequest {
  pageNo: number
  pageSize: number
}

export interface PagedListOptions<Row> {
  /** One page of rows; the filters are the caller's. */
  fetch: (
    page: PageRequest,
  ) => Promise<ApiEnvelope<Pick<PagedResult<Row>, 'records' | 'total' | 'current' | 'pages'>>>
  pageSize?: number
  /** What tells a row from the others, where that isn't its `id`. */
  idOf?: (row: Row) => unknown
  /** The page's own pull and scroll load the list, unless it stands in a part that has others. */
  followPage?: boolean
}

/**
 * A list that loads by pages: `reload` starts again at the first one, `loadMore` adds the next. What stands on the screen
 * stays there until its successor has come.
 */
export function usePagedList<Row>({
  fetch,
  pageSize = 10,
  idOf: nameOf = (row) => (row as { id?: unknown }).id,
  followPage = true,
}: PagedListOptions<Row>) {
  const idOf = (row?: Row) => row && nameOf(row)
  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  const current = ref(0)
  const pages = ref(0)
  const state = ref<'idle' | 'loading' | 'loaded' | 'failed'>('idle')
  const problem = shallowRef<Refused>()
  const request = newestOnly(fetch)
  /** The page that was asked for last. */
  let asked = 0
  /** Position of the row whose own page the user has gone to. */
  let opened = 0

  async function load(pageNo: number): Promise<void> {
    asked = pageNo
    // The new answer may not reach that far.
    if (pageNo === 1) opened = 0
    state.value = 'loading'
    try {
      const reply = await request({ pageNo, pageSize })
      if (!reply) return
      const page = resultOr(reply, null)
      rows.value = pageNo === 1 ? (page?.records ?? []) : [...rows.value, ...(page?.records ?? [])]
      total.value = page?.total ?? rows.value.length
      current.value = page?.current ?? pageNo
      pages.value = page?.pages ?? pageNo
      state.value = 'loaded'
    } catch (error) {
      noAnswer(error)
      problem.value = error instanceof Refused ? error : undefined
      state.value = 'failed'
    }
  }

  const hasMore = computed(() => current.value < pages.value)
  const reload = () => load(1)
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  /** For another question: none of the old one's rows may stand there meanwhile, and its answer is read from the top. */
  async function start(): Promise<void> {
    rows.value = []
    page?.scroller?.scrollTo({ top: 0, behavior: 'instant' })
    await reload()
  }
  /** Its answer may be older than what the user has done since, and an equal question would end it. */
  const isReloading = () => state.value === 'loading' && asked === 1
  const loadMore = async () => {
    // Where a first page failed, `hasMore` still speaks of the question before.
    if (rows.value.length && hasMore.value && state.value !== 'loading') await load(current.value + 1)
  }

  /** For the return from there: brings the row's part of the list up to date, so that the user finds his place again. */
  async function refreshOpened(index = opened): Promise<void> {
    if (rows.value.length <= pageSize || isReloading()) return reload()
    const from = index - (index % pageSize)
    const old = rows.value.slice(from, from + pageSize)
    const reply = await fetch({ pageNo: from / pageSize + 1, pageSize }).catch(() => undefined)
    // The next page may have come meanwhile, and does no harm.
    const now = rows.value
    if (!isSuccess(reply) || old.some((row, i) => row !== now[from + i])) return
    const records = reply?.result?.records ?? []
    // What the user did on its page took it off this list: an alarm that is handled, a warning that is closed.
    const hasLeft = !records.some((row) => idOf(row) === idOf(now[index]))
    if (hasLeft && reply?.result?.total === total.value - 1) return removeRow(index)
    const isSame =
      records.length === old.length &&
      records.every((row, i) => idOf(row) !== undefined && idOf(row) === idOf(old[i]))
    if (!isSame || reply?.result?.total !== total.value) return reload()
    rows.value = [...now.slice(0, from), ...records, ...now.slice(from + pageSize)]
  }

  /** A row was deleted: the others stand where they stood, and the last page brings up what has moved into it. */
  async function removeRow(index: number): Promise<void> {
    const before = (rows.value = rows.value.filter((_, i) => i !== index))
    if (isReloading()) return reload()
    const last = current.value
    const reply = await fetch({ pageNo: last, pageSize }).catch(() => undefined)
    if (rows.value !== before || !isSuccess(reply)) return reload()
    const page = reply?.result
    rows.value = [...before.slice(0, (last - 1) * pageSize), ...(page?.records ?? [])]
    total.value = page?.total ?? rows.value.length
    pages.value = page?.pages ?? last
  }

  if (followPage) {
    onPullDownRefresh(reload)
    onReachBottom(() => void loadMore())
  }

  return {
    rows,
    total,
    state,
    problem,
    hasMore,
    reload,
    start,
    loadMore,
    setOpened: (index: number) => void (opened = index),
    refreshOpened,
    removeRow,
    /** Nothing came, and nothing is on its way. */
    isEmpty: computed(() => state.value === 'loaded' && rows.value.length === 0),
    isFirstLoad: computed(() => state.value === 'loading' && rows.value.length === 0),
  }
}
