import { onBackPress } from '@/runtime'

/** Whatever leads back from this page, but the app itself, does `leave` instead. Gives what the title bar does. */
export function useOwnBack(leave: () => void): () => void {
  onBackPress(({ from }) => {
    if (from === 'app') return false
    leave()
    return true
  })
  return leave
}
