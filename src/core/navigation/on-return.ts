import { inject } from 'vue'
import { pageEvents } from '@/core/events'
import { CHANGED_LATE } from '@/core/requests/submit'
import { onShow, pageKey } from '@/runtime'

/**
 * Runs each time the user comes back to the page, since the one that he was on may have changed something, and when a change
 * ends that he didn't wait for.
 */
export function onReturn(handler: () => unknown): void {
  const page = inject(pageKey)
  let isFirst = true
  onShow(() => {
    if (!isFirst) void handler()
    isFirst = false
  })
  pageEvents.on(CHANGED_LATE, () => {
    if (page?.isShown) void handler()
  })
}
