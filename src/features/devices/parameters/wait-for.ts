import { openLoading } from '@/runtime'

/** Covers the page until the work is done, or until the user has waited enough: the work itself then goes on. */
export async function waitFor(work: Promise<unknown>, text: string): Promise<void> {
  let leave = () => {}
  const left = new Promise<void>((resolve) => (leave = resolve))
  const close = openLoading(text, { stop: leave })
  await Promise.race([work.catch(() => undefined), left])
  close()
}
