import { debounce } from 'es-toolkit'
import { inject, nextTick, onBeforeUnmount, watch, type Ref } from 'vue'
import { onHide, onPageScroll, pageKey } from '@/runtime'

/** Tells which rows are in sight, and keeps them where they stand when others come or go above them. */
export function useSight<Row>(
  /** Holds the rows in boxes of `perBox`. */
  element: Readonly<Ref<HTMLElement | null>>,
  perBox: number,
  rows: Readonly<Ref<readonly Row[]>>,
  keyOf: (row: Row) => unknown,
  tell: (from: number, to: number) => unknown,
): void {
  const page = inject(pageKey, undefined)
  if (!page) return

  const boxes = () => [...(element.value?.querySelectorAll(':scope > .row-page') ?? [])]
  /** Each row in sight, with how far down it begins. */
  function inSight(): { index: number; top: number }[] {
    const view = page!.scroller?.getBoundingClientRect()
    const seen = (elements: Element[]) =>
      elements.flatMap((one, index) => {
        const { top, bottom, height } = one.getBoundingClientRect()
        return view && height && bottom > view.top && top < view.bottom ? [{ one, index, top }] : []
      })
    return seen(boxes()).flatMap(({ one, index: box }) =>
      seen([...one.children]).map(({ index, top }) => ({ index: box * perBox + index, top })),
    )
  }

  function say(): void {
    const seen = inSight()
    if (seen.length) tell(seen[0]!.index, seen.at(-1)!.index + 1)
  }
  const sayAtRest = debounce(say, 150)
  onPageScroll(sayAtRest)
  onHide(say)
  onBeforeUnmount(sayAtRest.cancel)

  watch(rows, async (now, before) => {
    const { scroller } = page
    // At the top the user sees what is new.
    if (!scroller?.scrollTop || before.every((row, index) => row === now[index])) return
    const stood = inSight().map(({ index, top }) => ({ key: before[index] && keyOf(before[index]), top }))
    await nextTick()
    const keys = now.map(keyOf)
    const kept = stood.find(({ key }) => keys.includes(key))
    if (!kept) return
    const place = keys.indexOf(kept.key)
    const row = boxes()[Math.floor(place / perBox)]?.children[place % perBox]
    if (row) scroller.scrollTop += row.getBoundingClientRect().top - kept.top
  })
}
