// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { nextTick, reactive } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import PagedRows from './PagedRows.vue'

afterEach(() => vi.unstubAllGlobals())

it('brings more rows only as long as their end is near', async () => {
  /** What the phone tells of the end once it has drawn the rows. */
  let draw = (_isIntersecting: boolean) => {}
  // Replaces the browser's observer, so the test itself decides when the end counts as near.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private tell: (entries: object[]) => void) {}
      observe(element: Element) {
        // Other elements may be observed too; only the end marker's callback is kept.
        if (element.className !== 'paged-rows__end') return
        draw = (isIntersecting) => this.tell([{ isIntersecting }])
      }
      disconnect() {}
    },
  )
  const list = reactive({
    rows: [1],
    hasMore: true,
    // Adds one row at once, and the limit of nine is not reached here, so only nearness can stop
    // the loading.
    loadMore() {
      list.rows = [...list.rows, list.rows.length]
      list.hasMore = list.rows.length < 9
    },
  })
  mount(PagedRows<number>, { props: { list }, global: { stubs: { RowPage: true, QxLoading: true } } })
  await nextTick()
  for (const [isNear, count] of [
    [true, 2],
    [true, 3],
    [false, 3],
  ] as const) {
    // The second "near" must load again although nothing changed from the first: one more row did
    // not push the end away. "Not near" leaves three rows.
    draw(isNear)
    await nextTick()
    expect(list.rows).toHaveLength(count)
  }
})
