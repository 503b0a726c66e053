import { minBy, range } from 'es-toolkit'
import { computed, inject, nextTick, ref, watch, type Ref } from 'vue'
import { pageKey } from '@/runtime'

const PER_BOX = 5

/**
 * Puts rows into boxes of a few. Where others come or go above, the boxes stay with their rows, and the screen with the row that
 * the user looks at: iPhones don't see to that themselves.
 */
export function useBoxes<Row>(
  /** Holds the boxes, each with an element for every row. */
  element: Readonly<Ref<HTMLElement | null>>,
  rows: Readonly<Ref<readonly Row[]>>,
  keyOf: (row: Row) => unknown,
) {
  const page = inject(pageKey, undefined)
  /** Where the first row stands: above 0 when some have gone, below when others have come. */
  const first = ref(0)
  const rowAt = (box: number) => Math.max(0, box * PER_BOX - first.value)
  const boxes = computed(() => {
    const end = first.value + rows.value.length
    return range(Math.floor(first.value / PER_BOX), Math.ceil(end / PER_BOX)).map((key) => ({
      key,
      rows: rows.value.slice(rowAt(key), rowAt(key + 1)),
    }))
  })

  function inSight(listed: readonly Row[]) {
    const view = page?.scroller?.getBoundingClientRect()
    const isSeen = (one: Element) => {
      const { top, bottom, height } = one.getBoundingClientRect()
      return view && height && bottom > view.top && top < view.bottom
    }
    return [...(element.value?.querySelectorAll(':scope > .row-page') ?? [])].flatMap((box, number) => {
      const from = rowAt(Math.floor(first.value / PER_BOX) + number)
      return [...(isSeen(box) ? box.children : [])].flatMap((one, index) => {
        const row = listed[from + index]
        return row && isSeen(one) ? [{ one, place: from + index, key: keyOf(row) }] : []
      })
    })
  }

  let tapped: unknown
  function tap({ target }: Event): void {
    tapped = inSight(rows.value).find(({ one }) => one.contains(target as Node))?.key
  }

  watch(rows, async (now, before) => {
    const scroller = page?.scroller
    if (!scroller || before.every((row, index) => row === now[index])) return
    const places = new Map(now.map((row, index) => [keyOf(row), index]))
    const found = inSight(before).flatMap(({ one, place, key }) =>
      places.has(key) ? [{ one, key, gone: place - places.get(key)! }] : [],
    )
    // Who comes back looks for the row that he had opened. Any other may have gone far away by itself.
    const kept = found.find(({ key }) => key === tapped) ?? minBy(found, ({ gone }) => Math.abs(gone))
    if (!kept) return
    const { top } = kept.one.getBoundingClientRect()
    const isAtTop = !scroller.scrollTop
    first.value += kept.gone
    await nextTick()
    // At the top the user sees what is new.
    if (!isAtTop) scroller.scrollTop += kept.one.getBoundingClientRect().top - top
  })
  return { boxes, tap }
}
