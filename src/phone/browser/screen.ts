/*
 * Locks the orientation of the screen, and works out the keyboard's height from how much of the
 * window the visual viewport leaves uncovered.
 */
import { unsupported } from '../capability'
import type { Keyboard } from '../keyboard'
import type { Orientation } from '../orientation'
import { listen } from './dom'

interface LockableOrientation {
  lock?(orientation: string): Promise<void>
}

const lockable = () => globalThis.screen?.orientation as LockableOrientation | undefined

export const orientation: Orientation = {
  get available() {
    return typeof lockable()?.lock === 'function'
  },
  async lock(wanted) {
    // Desktops have the function and always refuse.
    const refused = unsupported('This browser leaves the turning to the user.')
    // A missing function and a refusing one end in the same error.
    await (lockable()?.lock?.(wanted) ?? Promise.reject(refused)).catch(() => Promise.reject(refused))
  },
}

export const keyboard: Keyboard = {
  onHeightChange(listener) {
    const view = window.visualViewport
    let height = 0
    return listen(view, ['resize', 'scroll'], () => {
      // The scale undoes pinch zoom, which shrinks the view as well: zoomed twice, 800 − 400 × 2 =
      // 0, while a keyboard gives 800 − 500 × 1 = 300.
      const covered = view ? Math.round(window.innerHeight - view.height * view.scale) : 0
      // Less than that is the browser's own bar.
      const next = covered > 120 ? covered : 0
      if (next !== height) listener((height = next))
    })
  },
  hide: () => (document.activeElement as HTMLElement | null)?.blur(),
}
