import { computed, hasInjectionContext, inject, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onReachBottom, pageKey } from '@/runtime'
import { Refused, type ApiEnvelope, type PagedResult } from '@/core/http/envelope'
import { onReturn } from '@/core/navigation/on-return'
import { movingRows, type RowsPage } from './moving-rows'
import { noAnswer } from './no-answer'
import { resultOr } from './reading'

export interface PageRequest {
  pageNo: number
  pageSize: number
}

export interface PagedListOptions<Row, Query extends object> {
  /** What is asked for. Later pages ask like the first one, whatever has been chosen since. */
  query?: () => Query
  /** One page of rows. */
  fetch: (
    request: Query & PageRequest,
  ) => Promise<ApiEnvelope<Pick<PagedResult<Row>, 'records' | 'total'> | null>>
  pageSize?: number
  /** What tells a row from the others, where that isn't its `id`. */
  idOf?: (row: Row) => unknown
  /**
   * The list is read at once and follows the page's pull, scroll and return, unless it stands in a part that has others or
   * waits for a word.
   */
  followPage?: boolean
}

/** How many pages a look at the rows in sight may take. */
const PAGES_A_LOOK = 3

/**
 * A list that loads by pages, while the cloud's own list moves: each row stands there once, none is passed over, and who comes
 * back finds his place. `reload` starts again at the first page, `loadMore` adds the next.
 */
export function usePagedList<Row, Query extends object = object>({
  query,
  fetch,
  pageSize = 10,
  idOf = (row) => (row as { id?: unknown }).id,
  followPage = true,
}: PagedListOptions<Row, Query>) {
  const frame = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  const keyOf = (row: Row) => idOf(row) ?? row
  const moving = movingRows(keyOf, pageSize)
  const { rows, total, reached } = moving
  const state = ref<'idle' | 'loading' | 'loaded' | 'failed'>('idle')
  const problem = shallowRef<Refused>()
  const hasMore = computed(() => reached.value < total.value)

  /** What the listed rows answer. */
  let question: Query | undefined
  /** The list that was begun last: answers for an older one come too late. */
  let newest = 0
  let isReloading = false
  const underWay = new Map<number, Promise<RowsPage<Row>>>()
  let inSight = new Set<unknown>()
  let looks = 0

  async function ask(asked: Query | undefined, pageNo: number): Promise<RowsPage<Row>> {
    const page = resultOr(await fetch({ ...asked, pageNo, pageSize } as Query & PageRequest), null)
    const records = page?.records ?? []
    return { start: (pageNo - 1) * pageSize, records, total: page?.total ?? records.length }
  }
  /** The page with this place. All who need it wait for one answer: an equal request would end the first. */
  function read(place: number): Promise<RowsPage<Row>> {
    const pageNo = Math.floor(place / pageSize) + 1
    const known = underWay.get(pageNo)
    if (known) return known
    const answer = ask(question, pageNo).finally(() => {
      if (underWay.get(pageNo) === answer) underWay.delete(pageNo)
    })
    underWay.set(pageNo, answer)
    return answer
  }

  function fail(error: unknown): void {
    noAnswer(error)
    problem.value = error instanceof Refused ? error : undefined
    state.value = 'failed'
  }

  async function reload(): Promise<void> {
    const own = ++newest
    const asked = query?.()
    underWay.clear()
    isReloading = true
    state.value = 'loading'
    try {
      const page = await ask(asked, 1)
      if (own !== newest) return
      question = asked
      moving.begin(page)
      state.value = 'loaded'
    } catch (error) {
      if (own === newest) fail(error)
    }
    if (own === newest) isReloading = false
  }

  async function loadMore(): Promise<void> {
    // Where a first page failed, `hasMore` still speaks of the question before.
    if (!rows.value.length || !hasMore.value || state.value === 'loading') return
    const own = newest
    moving.readAfresh()
    state.value = 'loading'
    try {
      let page
      do {
        page = await read(reached.value)
        if (own !== newest) return
        moving.hear(page.total)
        // As many as have gone may have moved up to the page before.
      } while (reached.value < page.start)
      moving.put(page, true)
      state.value = 'loaded'
    } catch (error) {
      if (own === newest) fail(error)
    }
  }

  /** Reads anew what stands in sight, unless that has happened since the user came back or the list has moved. */
  async function look(): Promise<void> {
    if (isReloading || frame?.isShown === false) return
    const [own, list] = [++looks, newest]
    moving.readAfresh()
    const before = total.value
    const depth = reached.value - rows.value.length
    for (let count = 0; count < PAGES_A_LOOK; count++) {
      const place = moving.nextLook(inSight, depth + total.value - before)
      if (place === undefined) return
      const page = await read(place).catch(noAnswer)
      if (!page || list !== newest) return
      const fits = moving.put(page)
      if (own !== looks) return
      // Rows that were pushed so far that nothing is left to find them by.
      if (!fits && (count || total.value === before)) return start()
    }
  }

  /** Called at each return to the list. */
  async function refresh(): Promise<void> {
    // A reload on its way may bring an answer that is older than the user's last change.
    if (isReloading || !rows.value.length) return reload()
    if (state.value !== 'loading') underWay.clear()
    moving.forget()
    if (!rows.value.some((row) => inSight.has(idOf(row)))) see(0, pageSize)
    // Without keys no row can be found again.
    await (inSight.size ? look() : reload())
  }

  function see(from: number, to: number): void {
    const ids = rows.value.slice(from, to).map(idOf)
    inSight = new Set(ids.filter((id) => id !== undefined))
  }

  /** For another question: none of the old one's rows may stand there meanwhile, and its answer is read from the top. */
  async function start(): Promise<void> {
    rows.value = []
    frame?.scroller?.scrollTo({ top: 0, behavior: 'instant' })
    await reload()
  }

  /** A row was deleted: the others stay where they are. */
  async function removeRow(index: number): Promise<void> {
    if (!rows.value[index]) return
    rows.value = rows.value.filter((_, place) => place !== index)
    moving.hear(total.value - 1)
    if (isReloading || (!rows.value.length && hasMore.value)) await reload()
  }

  if (followPage && frame) {
    onPullDownRefresh(reload)
    onReachBottom(() => void loadMore())
    onReturn(refresh)
    void reload()
  }

  return {
    rows,
    total,
    state,
    problem,
    hasMore,
    keyOf,
    reload,
    start,
    loadMore,
    refresh,
    removeRow,
    /** The rows that the user sees now, for `PagedRows` to tell. */
    look(from: number, to: number): Promise<void> {
      see(from, to)
      return look()
    },
    /** Nothing came, and nothing is on its way. */
    isEmpty: computed(() => state.value === 'loaded' && rows.value.length === 0),
    isFirstLoad: computed(() => state.value === 'loading' && rows.value.length === 0),
  }
}
