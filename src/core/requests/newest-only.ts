/** When requests overlap, only the newest one's answer arrives; the others resolve to nothing. */
export function newestOnly<A extends unknown[], T>(
  work: (...args: A) => Promise<T>,
): (...args: A) => Promise<T | undefined> {
  let newest = 0
  return async (...args) => {
    const own = ++newest
    try {
      const result = await work(...args)
      return own === newest ? result : undefined
    } catch (error) {
      if (own === newest) throw error
      return undefined
    }
  }
}
