import { clamp } from 'es-toolkit'
import { ref, shallowRef } from 'vue'

/** A page of the cloud's list, from the place `start` on. */
export interface RowsPage<Row> {
  start: number
  records: readonly Row[]
  /** How many the whole list has. */
  total: number
}

/**
 * Rows read page by page from a list that moves meanwhile. Each stands there once, by its key; those above and below a page that
 * is read again stay until it is their turn.
 */
export function movingRows<Row>(keyOf: (row: Row) => unknown, pageSize: number) {
  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  /** Down to here the cloud's rows are listed, but for those that have come since. */
  const reached = ref(0)
  /** Where the cloud has the rows that are up to date. */
  const places = new Map<unknown, number>()
  /** The key at each place that the present look has read: pages that touch here hold neighbours. */
  const justRead = new Map<number, unknown>()

  function begin(page: RowsPage<Row>): void {
    rows.value = []
    total.value = page.total
    reached.value = 0
    forget()
    put(page)
  }

  /** Another total says that rows have come or gone, but not where. */
  function hear(now: number): void {
    if (now === total.value) return
    reached.value -= Math.max(0, total.value - now)
    total.value = now
    forget()
  }
  function forget(): void {
    places.clear()
    justRead.clear()
  }

  /** Puts a page in the place of the rows between which it belongs. False where nothing listed tells that. */
  function put({ start, records, total: now }: RowsPage<Row>, isNext = false): boolean {
    hear(now)
    const end = start + records.length
    // With as many rows come as gone, only their places tell.
    const isElsewhere = (row: Row, index: number) =>
      (places.get(keyOf(row)) ?? start + index) !== start + index
    if (records.some(isElsewhere)) forget()

    const before = rows.value
    const indexOf = (key: unknown) => (key === undefined ? -1 : before.findIndex((row) => keyOf(row) === key))
    const keys = new Set(records.map(keyOf))
    const known = before.flatMap((row, index) => (keys.has(keyOf(row)) ? [index] : []))
    // A row that has come here from far away doesn't count.
    const near = known.filter((index) => Math.abs(index - known[known.length >> 1]!) <= pageSize)

    // What stood between two pages that follow each other has gone.
    const above = indexOf(justRead.get(start - 1))
    const below = end < now ? indexOf(justRead.get(end)) : before.length
    const unheld = isNext ? before.length : before.findIndex((row) => places.get(keyOf(row)) === end)
    const from = !start ? 0 : above >= 0 ? above + 1 : (near[0] ?? unheld)
    if (from < 0) return false
    const to =
      below >= 0 ? below : near.length ? near.at(-1)! + 1 : start || unheld >= 0 ? unheld : before.length
    // The first page holds none of the old ones: the list begins anew.
    if (!start && !near.length && to === before.length) reached.value = 0
    const others = (part: Row[]) => part.filter((row) => !keys.has(keyOf(row)))
    rows.value = [...others(before.slice(0, from)), ...records, ...others(before.slice(Math.max(from, to)))]
    records.forEach((row, index) => {
      places.set(keyOf(row), start + index)
      justRead.set(start + index, keyOf(row))
    })
    if (start <= reached.value) reached.value = Math.max(reached.value, Math.min(start + pageSize, now))
    return true
  }

  /** Where to read on for the rows in sight; nothing when they are up to date. */
  function nextLook(inSight: ReadonlySet<unknown>, drift: number): number | undefined {
    const keys = rows.value.map(keyOf)
    // At the top of the list the user sees what is new.
    if (inSight.has(keys[0]) && places.get(keys[0]) !== 0) return 0
    const index = keys.findIndex((key) => inSight.has(key) && !places.has(key))
    if (index < 0) return undefined
    const known = keys.map((key) => places.get(key))
    const up = known.findLastIndex((place, other) => place !== undefined && other < index)
    const down = known.findIndex((place, other) => place !== undefined && other > index)
    const [over, under] = [known[up], known[down]]
    const highest = (under ?? Infinity) - 1
    // The row has gone, which shows once those around it are read together.
    if (highest <= (over ?? -1)) return over === undefined || justRead.has(over) ? under : over
    const guess =
      over !== undefined && (under === undefined || index - up <= down - index)
        ? over + index - up
        : under !== undefined
          ? under + index - down
          : index + drift
    return clamp(guess, (over ?? -1) + 1, highest)
  }

  return {
    rows,
    total,
    reached,
    begin,
    hear,
    put,
    nextLook,
    /** All rows may be out of date. */
    forget,
    /** What is read from now on belongs together. */
    readAfresh: () => justRead.clear(),
  }
}
