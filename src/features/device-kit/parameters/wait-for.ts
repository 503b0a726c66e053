import { openLoading } from '@/runtime'

/** Uncovers the page, as the user's own "Cancel" does. */
export let endWait = (): void => {}

/**
 * Covers the page until the work is done, or until the user has waited enough: the work itself then goes on, and this gives
 * nothing.
 */
export async function waitFor<T>(work: Promise<T>, text: string): Promise<T | undefined> {
  const left = new Promise<undefined>((resolve) => (endWait = () => resolve(undefined)))
  const close = openLoading(text, { stop: endWait })
  const result = await Promise.race([work.catch(() => undefined), left])
  close()
  return result
}
