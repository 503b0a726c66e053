import { uniqBy } from 'es-toolkit'
import { computed, hasInjectionContext, inject, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onReachBottom, pageKey } from '@/runtime'
import { Refused, type ApiEnvelope, type PagedResult } from '@/core/http/envelope'
import { onReturn } from '@/core/navigation/on-return'
import { newestOnly } from './newest-only'
import { letClientTell } from './who-tells'
import { resultOr } from './reading'

export interface PageRequest {
  pageNo: number
  pageSize: number
}

type Listed<Row> = Pick<PagedResult<Row>, 'records' | 'total'>

export interface PagedListOptions<Row, Query extends object> {
  /** What is asked for. Later pages ask like the first one, whatever has been chosen since. */
  query?: () => Query
  /** One page of rows. */
  fetch: (request: Query & PageRequest) => Promise<ApiEnvelope<Listed<Row> | null>>
  pageSize?: number
  /** What tells a row from the others, where that isn't its `id`. */
  idOf?: (row: Row) => unknown
  /**
   * The list is read at once and follows the page's pull, scroll and return, unless it stands in a part that has others or
   * waits for a word.
   */
  followPage?: boolean
}

/** How many rows the cloud is asked for at once. */
const MOST = 500

/**
 * A list that loads by pages, while the cloud's own list moves. A page that plainly goes on from the rows that stand there is
 * added. Where it doesn't, and when the user comes back, all of them are read anew from the top and take the old ones' place: so
 * each row stands there once, and none is passed over.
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
  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  const hasMore = computed(() => rows.value.length < total.value)
  const state = ref<'idle' | 'loading' | 'loaded' | 'failed'>('idle')
  const problem = shallowRef<Refused>()
  /** What the list was begun with, whatever has been chosen since. */
  let question: Query | undefined

  async function ask(pageNo: number, size: number): Promise<Listed<Row>> {
    const page = resultOr(await fetch({ ...question, pageNo, pageSize: size } as Query & PageRequest), null)
    const records = page?.records ?? []
    return { records, total: page?.total ?? records.length }
  }

  /** The first `depth` rows, in one answer unless the cloud gives fewer at once. */
  async function readTop(depth: number): Promise<Listed<Row>> {
    const first = await ask(1, Math.min(depth, MOST))
    let { records } = first
    for (let pageNo = 2; records.length && records.length < Math.min(depth, first.total); pageNo++) {
      const next = await ask(pageNo, first.records.length)
      const all = uniqBy([...records, ...next.records], keyOf)
      // The cloud counts rows that it doesn't give.
      if (all.length === records.length) return { records, total: all.length }
      records = all
    }
    return { records: records.slice(0, depth), total: first.total }
  }

  const wholePages = (count: number) => Math.ceil(count / pageSize) * pageSize
  async function readAnew(depth: number): Promise<Listed<Row>> {
    const listed = await readTop(depth)
    const known = new Set(rows.value.map(keyOf))
    // Known rows that the answer lacks are gone, or moved down by new ones: the total tells how many are new at least.
    const missing = known.size - listed.records.filter((row) => known.has(keyOf(row))).length
    const more = listed.total - total.value
    const come = missing + more > 0 ? Math.max(missing, more) : 0
    return come > 0 && frame?.scroller?.scrollTop ? readTop(depth + wholePages(come)) : listed
  }

  /** Only the newest reading counts: an older one answers another question, or knows nothing of the user's last change. */
  const newest = newestOnly((read: () => Promise<Listed<Row>>) => read())
  async function show(read: () => Promise<Listed<Row>>): Promise<void> {
    state.value = 'loading'
    try {
      const listed = await newest(read)
      if (!listed) return
      rows.value = listed.records
      total.value = listed.total
      state.value = 'loaded'
    } catch (error) {
      letClientTell(error)
      problem.value = error instanceof Refused ? error : undefined
      state.value = 'failed'
    }
  }

  async function reload(): Promise<void> {
    question = query?.()
    const depth = wholePages(rows.value.length)
    await show(async () => {
      const listed = await readTop(pageSize)
      // Who pulls may read on while the answer is on its way.
      return depth && frame?.scroller?.scrollTop ? readAnew(depth) : listed
    })
  }

  /** Called at each return to the list. */
  async function refresh(): Promise<void> {
    const depth = wholePages(rows.value.length)
    await (depth ? show(() => readAnew(depth)) : reload())
  }

  async function loadMore(): Promise<void> {
    // Where a first page failed, `hasMore` still speaks of the question before.
    if (!rows.value.length || !hasMore.value || state.value === 'loading') return
    // Whole ones: after `removeRow` the next page begins with rows that are known, and all is read anew.
    const pages = Math.floor(rows.value.length / pageSize)
    await show(async () => {
      const next = await ask(pages + 1, pageSize)
      const records = [...rows.value, ...next.records]
      const goesOn = next.total === total.value && uniqBy(records, keyOf).length === records.length
      if (!goesOn) return readAnew((pages + 1) * pageSize)
      // An empty page is the end, whatever the cloud counts.
      return { records, total: next.records.length ? next.total : records.length }
    })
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
    total.value--
    // What is on its way may still hold the row.
    if (state.value === 'loading' || (!rows.value.length && hasMore.value)) await refresh()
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
    /** Nothing came, and nothing is on its way. */
    isEmpty: computed(() => state.value === 'loaded' && rows.value.length === 0),
    isFirstLoad: computed(() => state.value === 'loading' && rows.value.length === 0),
  }
}
