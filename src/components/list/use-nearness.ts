import { inject, onBeforeUnmount, watch, type Ref } from 'vue'
import { pageKey } from '@/runtime'

/** Tells when an element comes to within `distance` pixels of what the page shows, and when it leaves. */
export function useNearness(
  element: Readonly<Ref<HTMLElement | null>>,
  distance: number,
  tell: (entry: IntersectionObserverEntry) => void,
): void {
  const page = inject(pageKey, undefined)
  let observer: IntersectionObserver | undefined
  watch(
    element,
    (target) => {
      observer?.disconnect()
      if (!target) return
      observer = new IntersectionObserver((entries) => tell(entries.at(-1)!), {
        root: page?.scroller ?? target.closest('.page__scroller'),
        rootMargin: `${distance}px 0px`,
      })
      observer.observe(target)
    },
    { flush: 'post' },
  )
  onBeforeUnmount(() => observer?.disconnect())
}
