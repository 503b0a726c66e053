/**
 * A record that a page was opened with: the object itself, or the URI-encoded JSON that the cloud and web pages send. A
 * damaged one, or none after a reload, counts as empty.
 */
export function readRecord<T extends object>(sent: unknown, empty: T): T {
  if (typeof sent === 'object') return { ...empty, ...sent }
  if (typeof sent !== 'string' || !sent) return empty
  try {
    return { ...empty, ...(JSON.parse(decodeURIComponent(sent)) as Partial<T>) }
  } catch {
    return empty
  }
}
