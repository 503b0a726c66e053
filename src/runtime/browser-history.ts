import type { Navigator } from './navigator'

/**
 * Keeps the browser's history one entry a page: its back button asks the page like the phone's key does,
 * and a refused back restores the address.
 */
export function followHistory(navigator: () => Navigator) {
  let depth = 0
  let ownSteps = 0
  let pending: (() => void) | undefined

  const depthOf = (state: unknown) =>
    typeof state === 'object' && state !== null && 'depth' in state ? Number(state.depth) : undefined

  window.addEventListener('popstate', async (event) => {
    if (ownSteps > 0) {
      ownSteps--
      pending?.()
      pending = undefined
      return
    }
    const reached = depthOf(event.state)
    if (reached === undefined) {
      // Typed by hand: it has no depth yet.
      const address = location.hash
      history.replaceState({ depth }, '')
      await navigator().push(address.replace(/^#/, ''))
      return
    }
    const steps = depth - reached
    if (steps === 0) return
    const result = steps > 0 ? await navigator().back(steps, 'browser') : 'refused'
    if (result !== 'done' && depth !== reached) step(depth - reached)
  })

  function step(by: number, then?: () => void): void {
    ownSteps++
    pending = then
    history.go(by)
  }

  return function moved(to: number, address: string): void {
    const write = () => history.replaceState({ depth: to }, '', `#${address}`)
    const here = depthOf(history.state) ?? depth
    depth = to
    if (to > here) history.pushState({ depth: to }, '', `#${address}`)
    else if (to < here) step(to - here, write)
    else write()
  }
}
