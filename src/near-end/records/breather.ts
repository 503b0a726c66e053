/** Work may go on this long before the page gets its turn. */
const slice = 8

/** Await the result between steps of long work: it lets the page draw and take taps when a slice is used up. */
export function createBreather(): () => Promise<void> | undefined {
  let began = performance.now()
  return () => {
    if (performance.now() - began < slice) return undefined
    return new Promise((resolve) => {
      setTimeout(() => {
        began = performance.now()
        resolve()
      })
    })
  }
}
