import type { PageInstance } from '@/runtime'

interface Untold {
  message: string
  /** The page that asked. */
  page?: PageInstance
  /** The page shows it beside the field that it is about: only who has left the page must be told. */
  besideField?: boolean
}

/**
 * Why the cloud refused something, where the HTTP client leaves the telling to the page that asked. Whoever deals with a
 * refusal takes it; what nobody took is shown by `useSubmit`.
 */
let untold: Untold | undefined

export const leaveUntold = (message: string, more: Omit<Untold, 'message'> = {}): void =>
  void (untold = { message, ...more })

/** With `page`, another page's refusal is left alone. */
export function takeUntold(page?: PageInstance): Partial<Untold> {
  if (page && untold?.page && untold.page !== page) return {}
  const taken = untold
  untold = undefined
  return taken ?? {}
}
