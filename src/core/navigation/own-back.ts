import { inject } from 'vue'
import { onBackPress, pageKey } from '@/runtime'

/** Whatever leads back from this page, but the app itself, does `leave` instead. Gives what the title bar does. */
export function useOwnBack(leave: () => void): () => void {
  const page = inject(pageKey)
  function leaveForUser(): void {
    leave()
    // He has gone, not the page's own work: what that still changes is read again where he is.
    if (page) page.hasLedOn = false
  }
  onBackPress(({ from }) => {
    if (from === 'app') return false
    leaveForUser()
    return true
  })
  return leaveForUser
}
