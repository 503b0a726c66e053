/*
 * Drives the app with a mouse in a wide window without touch, where clicking, dragging and the
 * wheel have to do what a finger does on a phone. The pointer is brought over an element before
 * the wheel is turned, since the wheel acts on what lies below the pointer.
 */
import { expect, knowPhone, shown, test } from './app'

test.use({ hasTouch: false, isMobile: false, viewport: { width: 1280, height: 800 } })

test('a mouse clicks through the first pictures', async ({ page }) => {
  await page.goto('/')
  const dots = page.locator('.guide__dot')
  await dots.first().waitFor()
  await page.locator('.guide__picture').first().click()
  await expect(dots.nth(1)).toHaveAttribute('aria-current', 'true')
  // The dot jumps to the third picture. Clicks on the third and the fourth then lead out of the
  // guide to the login page.
  await dots.nth(2).click()
  await page.locator('.guide__picture').nth(2).click()
  await page.locator('.guide__picture').nth(3).click()
  await expect(shown(page, 'Intl_Login')).toBeVisible()
})

test('a mouse is the finger: it turns wheels and swipes rows, and a drag is no tap', async ({ page }) => {
  await knowPhone(page, { as: 'owner', site: 'intl' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(() => window.app!.open('IntlCreateStation'))
  await page.getByRole('group', { name: 'Plant type' }).getByRole('button').click()
  const chosen = page.locator('.van-picker-column__item--selected')
  await expect(chosen).toHaveText('Residential PV')
  await chosen.hover()
  await page.mouse.wheel(0, 100)
  await expect(chosen).toHaveText('Residential Storage')

  await page.evaluate(() => window.app!.open('Intl_News'))
  await shown(page, 'Intl_News').getByRole('button', { name: 'Business notices' }).click()
  const list = shown(page, 'Intl_NewsList')
  const row = list.locator('.message-row').first()
  // Waits until the page stands still and takes taps.
  await row.click({ trial: true })
  const { x, y, width } = (await row.boundingBox())!
  await page.mouse.move(x + width - 40, y + 20)
  await page.mouse.down()
  // The pointer goes 160 pixels to the left in 8 moves of 20. If the release counted as a click on
  // the row, the message would open and the Delete button would not be there to press.
  await page.mouse.move(x + width - 200, y + 20, { steps: 8 })
  await page.mouse.up()
  await list.getByRole('button', { name: 'Delete' }).first().click()
  await expect(page.getByRole('alertdialog')).toBeVisible()
})

test('its wheel scrolls the page, also over a chart', async ({ page }) => {
  await knowPhone(page)
  await page.goto('/#/pages/overview/overview')
  const overview = shown(page, 'Overview')
  await overview.locator('.chart-plot canvas').hover()
  const scroller = overview.locator('.page__scroller')
  const scrolled = () => scroller.evaluate(({ scrollTop }) => scrollTop)
  const before = await scrolled()
  await page.mouse.wheel(0, 100)
  // The wheel call returns without waiting for the scrolling to end, so the position is polled.
  await expect.poll(scrolled).toBeGreaterThan(before)
})
