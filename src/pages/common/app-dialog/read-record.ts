/** Records travel between pages as URI-encoded JSON; a damaged one counts as empty. */
export function readRecord<T extends object>(text: unknown, empty: T): T {
  if (typeof text !== 'string' || !text) return empty
  try {
    return { ...empty, ...(JSON.parse(decodeURIComponent(text)) as Partial<T>) }
  } catch {
    return empty
  }
}
