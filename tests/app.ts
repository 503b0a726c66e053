import { test as base, type Page } from '@playwright/test'

export { expect, type Page } from '@playwright/test'
export { knowPhone } from '../tools/known-phone.mjs'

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
