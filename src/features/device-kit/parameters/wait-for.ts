import { openLoading } from '@/runtime'

/**
 * Covers the page until the work is done, or until the user has waited enough: the work itself then goes on, and this gives
 * nothing.
 */
export async function waitFor<T>(work: Promise<T>, text: string): Promise<T | undefined> {
  let leave = () => {}
  const left = new Promise<undefined>((resolve) => (leave = () => resolve(undefined)))
  const close = openLoading(text, { stop: leave })
  const result = await Promise.race([work.catch(() => undefined), left])
  close()
  return result
}
