import { inject, nextTick, onBeforeUnmount, ref, watch } from 'vue'
import { useOverviewStore } from '@/app/messages/overview-store'
import { lockLandscape, lockPortrait } from '@/core/phone-bridge/screen'
import { onUnload, pageKey, tabBar, useBackLayer } from '@/runtime'

/**
 * A chart over the whole screen, which the phone holds sideways; it takes the class "chart-full". Back leaves it. Whatever takes
 * the chart or its page away, the next one stands upright. Pages hide what lies over the chart by the store's `fullscreenFlag`.
 */
export function useFullscreen() {
  const page = inject(pageKey, undefined)
  const fullscreen = ref(false)

  /** Pages hide the rest meanwhile, so the scroller forgets. */
  let place = 0
  async function returnToPlace(): Promise<void> {
    await lockPortrait()
    await nextTick()
    page?.scroller?.scrollTo({ top: place, behavior: 'instant' })
  }

  function setFullscreen(flag: boolean): void {
    if (flag === fullscreen.value) return
    if (flag) place = page?.scroller?.scrollTop ?? 0
    fullscreen.value = flag
    void (flag ? lockLandscape() : returnToPlace())
    if (page?.route.tabBar) (flag ? tabBar.hide : tabBar.show)()
    useOverviewStore().setFullscreenFlag(flag)
  }
  useBackLayer(fullscreen, () => setFullscreen(false))
  // A notice can come over the chart; while the whole app is in the background, the chart stays as it is.
  watch(
    () => page?.visible.value,
    (visible) => visible || setFullscreen(false),
    { flush: 'sync' },
  )
  onUnload(() => setFullscreen(false))
  onBeforeUnmount(() => setFullscreen(false))
  return { fullscreen, setFullscreen }
}
