import { test as base, type Page } from '@playwright/test'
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

/** Each test has a simulated cloud of its own, which begins anew. */
export const test = base.extend<{ ownCloud: void }>({
  ownCloud: [
    async ({ context, baseURL }, use, { testId }) => {
      await context.addCookies([{ name: 'world', value: testId, url: baseURL! }])
      await context.request.post('/sim/reset')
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
