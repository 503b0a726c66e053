import { onScopeDispose } from 'vue'
import { pageEvents } from '@/core/events'
import { onShow, type MoveResult } from '@/runtime'

/** For pages that open another one to have something picked there. */
export function useAskPage() {
  let settle: ((answer?: unknown) => void) | undefined
  onShow(() => settle?.())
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
      void open().then((result) => result === 'refused' && settle?.())
    })
  }
}
