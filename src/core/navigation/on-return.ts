import { onShow } from '@/runtime'

/** Runs each time the user comes back to the page: the one that he was on may have changed something. */
export function onReturn(handler: () => unknown): void {
  let isFirst = true
  onShow(() => {
    if (!isFirst) void handler()
    isFirst = false
  })
}
