import { onScopeDispose } from 'vue'
import { pageEvents } from '@/core/events'
import { onShow, type MoveResult } from '@/runtime'

/** For pages that open another one to have something picked there. */
export function useAskPage() {
  let settle: ((answer?: unknown) => void) | undefined
  /** Who looks into another app until the page has come returns to this one without having been there. */
  let isOpening = false
  onShow(() => isOpening || settle?.())
  onScopeDispose(() => settle?.(), true)

  /** What the opened page hands back by its event; nothing when the user returns without. */
  return <T>(event: string, open: () => Promise<MoveResult>): Promise<T | undefined> => {
    // The second half of a double tap: the page that opens answers the first.
    if (settle) return Promise.resolve(undefined)
    return new Promise((resolve) => {
      const stop = pageEvents.once(event, (answer) => settle?.(answer))
      settle = (answer) => {
        settle = undefined
        stop()
        resolve(answer as T | undefined)
      }
      isOpening = true
      void open().then((result) => {
        isOpening = false
        if (result === 'refused') settle?.()
      })
    })
  }
}
