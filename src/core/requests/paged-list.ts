import { differenceBy, uniqBy } from 'es-toolkit'
import { computed, hasInjectionContext, inject, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onReachBottom, pageKey } from '@/runtime'
import { pageEvents } from '@/core/events'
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
  /** Asked for by the first page. Later ones go on with that, whatever has been chosen since. */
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

/** For a record that was deleted on its own page: it leaves each list at once, also while the cloud is out of reach. */
export const DELETED = 'deleted'
declare module '@/core/events' {
  interface PageEvents {
    [DELETED]: [id: unknown]
  }
}

/**
 * A list that loads by pages, while the cloud's own list moves. A page that plainly goes on from the rows that stand there is
 * added. Where it doesn't, and when the user pulls or comes back, all of them are read anew from the top and take the old ones'
 * place: so each row stands there once, and none is passed over.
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
  /** What the first page was asked with. */
  let question: Query | undefined

  async function ask(pageNo: number, size: number): Promise<Listed<Row>> {
    const page = resultOr(await fetch({ ...question, pageNo, pageSize: size } as Query & PageRequest), null)
    const records = page?.records ?? []
    return { records, total: page?.total ?? records.length }
  }

  /** The first `count` rows and the rest of their page, in one answer unless the cloud gives fewer at once. */
  async function readTop(count: number): Promise<Listed<Row>> {
    const depth = Math.max(1, Math.ceil(count / pageSize)) * pageSize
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

  /**
   * The same for a user who looks at one of the rows that stand there: it must be among them. Where 5 are missing, and the cloud
   * counts only 2 fewer, new ones have pushed at least 3 further down. How far nobody knows, so twice as many are read, and the
   * list grows by as many as his last one has sunk: else it would double each time.
   */
  async function readAnew(count: number): Promise<Listed<Row>> {
    const listed = await readTop(count)
    const missing = differenceBy(rows.value, listed.records, keyOf).length
    const fewer = total.value - listed.total
    const isLonger = missing > Math.max(0, fewer) && frame?.scroller?.scrollTop
    if (!isLonger) return listed
    const longer = await readTop(2 * count + missing - fewer)
    const his = new Set(rows.value.map(keyOf))
    const sunk = longer.records.findLastIndex((row) => his.has(keyOf(row))) + 1 - rows.value.length
    return { ...longer, records: longer.records.slice(0, count + Math.max(0, sunk)) }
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

  /** For a pull and each return: what stands there stays until its answer has come. */
  async function reload(): Promise<void> {
    question = query?.()
    await show(() => readAnew(rows.value.length))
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
      if (!goesOn) return readAnew(rows.value.length + pageSize)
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
    if (state.value === 'loading' || (!rows.value.length && hasMore.value)) await reload()
  }

  if (frame) pageEvents.on(DELETED, (id) => void removeRow(rows.value.findIndex((row) => keyOf(row) === id)))
  if (followPage && frame) {
    onPullDownRefresh(reload)
    onReachBottom(() => void loadMore())
    onReturn(reload)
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
    removeRow,
    /** Nothing came, and nothing is on its way. */
    isEmpty: computed(() => state.value === 'loaded' && rows.value.length === 0),
    isFirstLoad: computed(() => state.value === 'loading' && rows.value.length === 0),
  }
}
