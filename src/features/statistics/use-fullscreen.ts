import { inject, ref } from 'vue'
import { useOverviewStore } from '@/app/messages/overview-store'
import { lockLandscape, lockPortrait } from '@/core/phone-bridge/screen'
import { onBackPress, onHide, onUnload, pageKey, tabBar } from '@/runtime'

/** Holds the phone sideways while a chart fills the screen. Whatever takes the page away, the next one stands upright. */
export function useLandscape(changed: (flag: boolean) => void = () => undefined, first = false) {
  const page = inject(pageKey)
  const fullscreen = ref(first)

  function setFullscreen(flag: boolean): void {
    if (flag === fullscreen.value) return
    fullscreen.value = flag
    void (flag ? lockLandscape() : lockPortrait())
    changed(flag)
  }
  // A notice can come over the chart; while the whole app is in the background, the chart stays as it is.
  onHide(() => {
    if (!page?.visible.value) setFullscreen(false)
  })
  onUnload(() => setFullscreen(false))
  return { fullscreen, setFullscreen }
}

/** A chart card over the whole screen. `changed` tells the host, which hides all else. */
export function useFullscreen(options: { onTabPage: boolean; changed: (flag: boolean) => void }) {
  const { fullscreen: fullscreenFlag, setFullscreen } = useLandscape((flag) => {
    if (options.onTabPage) (flag ? tabBar.hide : tabBar.show)()
    options.changed(flag)
  }, useOverviewStore().fullscreenFlag)
  onBackPress(() => {
    setFullscreen(false)
    return false
  })
  return { fullscreenFlag, handleSwitchFullscreen: () => setFullscreen(!fullscreenFlag.value) }
}
