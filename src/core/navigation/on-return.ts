import { pageEvents } from '@/core/events'
import { CHANGED_LATE } from '@/core/requests/submit'
import { onHide, onShow } from '@/runtime'

/**
 * Runs each time the user comes back to the page, since the one that he was on may have changed something, and when a change
 * ends that he didn't wait for.
 */
export function onReturn(handler: () => unknown): void {
  let isFirst = true
  let isShown = false
  onShow(() => {
    isShown = true
    if (!isFirst) void handler()
    isFirst = false
  })
  onHide(() => (isShown = false))
  pageEvents.on(CHANGED_LATE, () => {
    if (isShown) void handler()
  })
}
