import { onBeforeUnmount, watch } from 'vue'
import { tabBar } from '@/runtime'

/** The app's tab bar goes as long as something covers the whole page. */
export function useTabBarCover(isCovered: () => boolean | undefined): void {
  // A chart in full screen has hidden it already, and brings it back itself.
  let hides = false
  function cover(covered = false): void {
    if (covered && tabBar.hidden.value) return
    if (covered || hides) (covered ? tabBar.hide : tabBar.show)()
    hides = covered
  }
  watch(isCovered, cover)
  onBeforeUnmount(() => cover())
}
