import { computed, inject, ref, watchEffect } from 'vue'
import { openHome } from '@/app/startup/home'
import { navigatorKey, onPageScroll, pageKey } from '@/runtime'

type Answer = boolean | void | (() => Answer | Promise<Answer>)
/** Runs before the page is left; only a true answer lets the bar go back. */
export type BeforeBack = boolean | (() => Answer | Promise<Answer>)

const SAME_TAP = 250

/** What the title bars of both sites do. */
export function useTitleBar(title: () => string, beforeBack: () => BeforeBack | undefined) {
  const page = inject(pageKey, undefined)
  const navigator = inject(navigatorKey, undefined)
  /** Place of the page on the stack, from 1; 0 outside the app. */
  const depth = computed(() => (navigator && page ? navigator.stack.indexOf(page) + 1 : 0))

  if (page) watchEffect(() => void (page.title = title()))

  const scrolled = ref(false)
  if (page) onPageScroll((top) => (scrolled.value = top > 0))

  async function leave(): Promise<void> {
    const hook = beforeBack()
    let answer: Answer | undefined = typeof hook === 'function' ? await hook() : true
    if (typeof answer === 'function') answer = await answer()
    // The hook may have led elsewhere itself.
    if (answer && page) void navigator?.back(1, 'app', page)
  }

  let lastTap = -SAME_TAP
  function back(): void {
    const now = performance.now()
    const again = now - lastTap < SAME_TAP
    lastTap = now
    if (!again) void leave()
  }

  function goHome(path: string): void {
    if (path) void navigator?.replaceAll(path)
    else void openHome()
  }

  return { depth, scrolled, back, goHome }
}
