import { expect, test as base, type Locator, type Page, type Request } from '@playwright/test'
import type { SimControls } from '../sim/phone/world'
import type { Navigator } from '../src/runtime/navigator'

export { expect, type Page } from '@playwright/test'
export { knowPhone } from '../tools/known-phone.mjs'

declare global {
  interface Window {
    /** What `openFirstPage` hands to tests. */
    app?: {
      ready: boolean
      open: (name: string, params?: Record<string, unknown>) => Promise<string>
      navigator: Navigator
    }
    /** The simulated phone of an address with `?phone=`. */
    sim: SimControls
  }
}

/** Each test has a simulated cloud of its own, which begins anew, and can be reached on a machine without a network, too. */
export const test = base.extend<{ ownCloud: void }>({
  ownCloud: [
    async ({ context, baseURL }, use, { testId }) => {
      await context.addCookies([{ name: 'world', value: testId, url: baseURL! }])
      await context.request.post('/sim/reset')
      await context.addInitScript(() => {
        if (!navigator.onLine) Object.defineProperty(navigator, 'onLine', { value: true })
      })
      await use()
    },
    { auto: true },
  ],
})

/** A page of the app that can be seen, by its route name. */
export const shown = (page: Page, name: string) =>
  page.locator(`.page:not(.page--hidden)[data-page="${name}"]`)

/** What the cloud gets wrong from now on: see sim/cloud/faults.ts. */
export const fault = (page: Page, data: object) => page.request.post('/sim/faults', { data })

/**
 * The next request of a path waits until the returned function lets it go on: a delay would be too short for a slow machine.
 * Where its answer is held the cloud has done it already.
 */
export async function hold(
  page: Page,
  path: string,
  what: 'request' | 'answer' = 'request',
): Promise<() => Promise<void>> {
  let letGo = () => {}
  const free = new Promise<void>((resolve) => (letGo = resolve))
  let held: Request | undefined
  await page.route(new RegExp(`${path}(\\?|$)`), async (route) => {
    // Not by the option "times": when such a route ends, Playwright lets go of whatever else is held.
    if (held) return route.fallback()
    held = route.request()
    const response = what === 'answer' ? await route.fetch() : undefined
    await free
    await (response ? route.fulfill({ response }) : route.continue())
  })
  return async () => {
    letGo()
    await (await held?.response())?.finished()
    await page.evaluate(() => new Promise(requestAnimationFrame))
  }
}

/** What is said in passing once `cause` lets it: a slow machine that began to look only then would come too late. */
export async function hears(page: Page, cause: () => Promise<void>, text: string): Promise<void> {
  const heard = page.waitForFunction(
    (wanted) =>
      [...document.querySelectorAll('[role="alert"]')].some((one) => one.textContent.includes(wanted)),
    text,
    { timeout: 30_000 },
  )
  await Promise.all([heard, cause()])
}

/** Where an element is, once its page takes taps. While Playwright waits for that by itself, it scrolls the element about. */
export async function placeOf(element: Locator) {
  await element.scrollIntoViewIfNeeded()
  await element.click({ trial: true, scroll: 'none' })
  return (await element.boundingBox())!
}

/** What a finger does to bring a page up to date. */
export const pull = (page: Page) =>
  page.evaluate(async () => {
    const track = [...document.querySelectorAll('.page:not(.page--hidden) .van-pull-refresh__track')].at(-1)!
    const touch = (type: string, clientY: number) => {
      const point = new Touch({ identifier: 1, target: track, clientX: 100, clientY })
      const touches = type === 'touchend' ? [] : [point]
      track.dispatchEvent(
        new TouchEvent(type, { touches, changedTouches: [point], bubbles: true, cancelable: true }),
      )
    }
    touch('touchstart', 100)
    for (const y of [150, 250, 400]) {
      touch('touchmove', y)
      await new Promise(requestAnimationFrame)
    }
    touch('touchend', 400)
  })

/** Pauses, time-outs and the work of devices pass at once. What is said in passing needs a step shorter than it stands. */
export const sooner = (page: Page, happens: () => Promise<void>, step = 2000) =>
  expect(async () => {
    await page.clock.runFor(step)
    await happens()
  }).toPass({ intervals: [50] })
