import { ref } from 'vue'
import { useOverviewStore } from '@/app/messages/overview-store'
import { lockLandscape, lockPortrait } from '@/core/phone-bridge/screen'
import { onBackPress, onUnload, tabBar } from '@/runtime'

/** A chart card over the whole screen, held sideways. `changed` tells the host, which hides all else. */
export function useFullscreen(options: { onTabPage: boolean; changed: (flag: boolean) => void }) {
  const fullscreenFlag = ref(useOverviewStore().fullscreenFlag)

  function set(flag: boolean): void {
    fullscreenFlag.value = flag
    if (options.onTabPage) (flag ? tabBar.hide : tabBar.show)()
    void (flag ? lockLandscape() : lockPortrait())
    options.changed(flag)
  }
  const leave = () => fullscreenFlag.value && set(false)
  onBackPress(() => {
    leave()
    return false
  })
  // Whatever took the page away, the next one stands upright.
  onUnload(leave)

  return { fullscreenFlag, handleSwitchFullscreen: () => set(!fullscreenFlag.value) }
}
