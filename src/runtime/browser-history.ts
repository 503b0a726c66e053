import type { Navigator } from './navigator'

const depthOf = (state: unknown): number | undefined =>
  typeof state === 'object' && state !== null && 'depth' in state ? Number(state.depth) : undefined

/** Depth of an entry below the bottom page, so that back can close a popup there instead of leaving the app. */
const FLOOR = -1

/** Browsers keep no more entries than this, and stop counting. */
const MOST_ENTRIES = 50
/** How long a step that tells of itself takes at most. */
const SILENCE = 400

/**
 * Keeps the browser's history one entry a page: its back button asks the page like the phone's key does,
 * and a refused back restores the address.
 */
export function followHistory(navigator: () => Navigator) {
  /** Addresses of the pages on the stack, and those that the browser's entries show. */
  let wanted: string[] = []
  const written: string[] = []
  let at = depthOf(history.state) ?? FLOOR
  /** The browser steps to another entry later than it is asked to: nothing may be written meanwhile. */
  let stepping = false
  let typed: string | undefined

  /**
   * Links inside a web page's frame leave entries among ours. A step onto one of them changes nothing here, and nothing tells of
   * it: then it is taken again.
   */
  let length = history.length
  let hasForeign = false
  let again: ReturnType<typeof setTimeout> | undefined
  const lookForForeign = () => {
    hasForeign ||= history.length > length || history.length >= MOST_ENTRIES
  }

  function step(by: number, tries = MOST_ENTRIES): void {
    lookForForeign()
    stepping = true
    history.go(by)
    if (hasForeign && tries) again = setTimeout(step, SILENCE, by, tries - 1)
  }

  function settle(): void {
    while (!stepping && wanted.length) {
      const wrong = wanted.findIndex((address, depth) => written[depth] !== address)
      if (wrong < 0) {
        const top = wanted.length - 1
        return at === top ? undefined : step(top - at)
      }
      // An entry is written where the browser stands, or right above.
      if (at > wrong) return step(wrong - at)
      if (at < wrong - 1) return step(wrong - 1 - at)
      const state = { depth: wrong }
      if (at === wrong) history.replaceState(state, '', `#${wanted[wrong]}`)
      else {
        lookForForeign()
        history.pushState(state, '', `#${wanted[wrong]}`)
        length = history.length
        written.length = wrong
      }
      written[wrong] = wanted[wrong]!
      at = wrong
    }
  }

  if (at === FLOOR) history.replaceState({ depth: FLOOR }, '')

  window.addEventListener('popstate', async (event) => {
    const reached = depthOf(event.state)
    clearTimeout(again)
    if (stepping) {
      stepping = false
      at = reached ?? at
      const address = typed
      typed = undefined
      settle()
      if (address !== undefined) await navigator().openTyped(address)
    } else if (reached === undefined) {
      // Typed by hand: it becomes a page, which writes an entry of its own.
      typed = location.hash
      written.length = at + 1
      step(-1)
    } else {
      const steps = at - reached
      const leaves = at === 0 && reached === FLOOR
      at = reached
      if (leaves && !navigator().holdsBack('browser')) return history.back()
      if (steps > 0 && !leaves) await navigator().back(steps, 'browser')
      settle()
    }
  })

  return function moved(depth: number, address: string): void {
    wanted = [...wanted.slice(0, depth), address]
    settle()
  }
}
