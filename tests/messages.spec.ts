/*
 * Checks that a message opens the page it is about and that the number of unread ones sinks with
 * it. Two of the tests start from six unread business notices and follow that number step by step.
 * Deleting a message and marking all as read both pass through a question that has to be
 * confirmed. A lost request and an unusual answer of the cloud are staged as well, to see that the
 * badge and the push switch still work.
 */
import { recordId } from '../src/demo/world'
import { expect, fault, knowPhone, placeOf, shown, test, type Page } from './app'

/** A finger that draws a row to the left. */
async function swipe(page: Page, row: ReturnType<Page['locator']>): Promise<void> {
  const { x, y, width } = await placeOf(row)
  const finger = await page.context().newCDPSession(page)
  // The end of a touch carries no points, so a call without a position sends an empty list.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', at?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: at ? [{ x: at, y: y + 20 }] : [] })
  await touch('touchStart', x + width - 40)
  // Seven moves of 20 pixels take the finger from 40 to 180 pixels off the right edge, 140 in all.
  for (let step = 1; step < 8; step++) await touch('touchMove', x + width - 40 - step * 20)
  await touch('touchEnd')
}

for (const site of ['china', 'intl'] as const) {
  test(`${site}: messages lead to what they are about, and the badges follow`, async ({ page }) => {
    await knowPhone(page, { as: 'owner', site })
    const [centre, list] = site === 'china' ? ['News', 'NewsList'] : ['Intl_News', 'Intl_NewsList']
    await page.goto(`/#/pages/${site === 'china' ? '' : 'international/'}my/news/news`)
    const kind = (name: string) => shown(page, centre).getByRole('button', { name })
    await expect(kind('Business notices')).toContainText('6')
    await kind('Business notices').click()

    const message = (name: string) => shown(page, list).getByRole('button', { name })
    await message('Alarm: grid voltage too high').click()
    await expect(shown(page, site === 'china' ? 'AlarmDetails' : 'Intl_AlarmDetail')).toBeVisible()
    await page.goBack()
    await message('You may look at a plant').click()
    await expect(shown(page, site === 'china' ? 'StationDetail' : 'IntlStationDetail')).toBeVisible()
    await page.goBack()
    await page.goBack()
    // Two of the six notices were opened above, so four are left.
    await expect(kind('Business notices')).toContainText('4')

    await kind('System notices').click()
    const rows = shown(page, list).locator('.message-row')
    await expect(rows.first()).toBeVisible()
    const last = rows.filter({ hasText: '2026-01-04' })
    // The list may grow while it is scrolled. So the row that is last at the moment is scrolled to
    // again and again, until the one of 2026-01-04 is visible.
    await expect(async () => {
      await rows.last().scrollIntoViewIfNeeded()
      await expect(last).toBeVisible({ timeout: 200 })
    }).toPass()
    // A screen reader presses the button of a closed row, which must not open the message, too.
    await last.getByRole('button', { name: 'Delete' }).dispatchEvent('click')
    await page.getByRole('button', { name: 'Cancel' }).click()
    await expect(shown(page, list)).toBeVisible()
    await swipe(page, last)
    await last.getByRole('button', { name: 'Delete' }).click()
    await page.getByRole('button', { name: 'Confirm' }).click()
    await expect(last).toHaveCount(0)
    // The user stays where he was.
    await expect(rows.filter({ hasText: '2026-01-05' })).toBeInViewport()

    await page.getByRole('button', { name: 'Mark all messages as read?' }).click()
    await page.getByRole('button', { name: 'Confirm' }).click()
    await expect(page.getByRole('button', { name: 'Mark all messages as read?' })).toHaveCount(0)
    await page.goBack()
    await expect(kind('System notices').locator('em')).toHaveCount(0)
  })
}

test('what was opened counts as read, although the first word of it is lost behind its page', async ({
  page,
}) => {
  async function openAndLose(path: string, open: () => Promise<void>, opened: string): Promise<void> {
    // Only the first request is held until the opened page is visible, and then aborted. Later
    // ones fall through to the next handler and can be answered.
    let isLost = false
    await page.route(new RegExp(`${path}$`), async (route) => {
      if (isLost) return route.fallback()
      isLost = true
      await expect(shown(page, opened)).toBeVisible()
      await route.abort()
    })
    // An aborted request has no response, so this wait ends only when a repeated one is answered.
    // It starts before the opening, or a quick answer could be missed.
    await Promise.all([page.waitForResponse(new RegExp(`${path}$`)), open()])
  }
  await knowPhone(page, { as: 'owner' })
  await page.goto('/?phone=android#/pages/my/news/news')
  const unread = shown(page, 'News').getByRole('button', { name: 'Business notices' }).locator('em')
  await expect(unread).toHaveText('6')

  const about = { type: '100', id: recordId(61, 2) }
  const notify = () => page.evaluate((extras) => window.sim.notify({ extras }), about)
  await openAndLose('/interiorSetReadExternal', notify, 'HealthConsultationDetail')
  await page.goBack()
  await expect(unread).toHaveText('5')

  await unread.click()
  const message = shown(page, 'NewsList').getByRole('button', { name: 'Alarm: grid voltage too high' })
  // The pattern is tied to the end of the address, so it does not also catch
  // /interiorSetReadExternal.
  await openAndLose('/interiorSetRead', () => message.click(), 'AlarmDetails')
  await page.goBack()
  await page.goBack()
  await expect(unread).toHaveText('4')
})

test('the push switch moves the cloud also where that says 0 and 1', async ({ page }) => {
  await knowPhone(page, { as: 'owner' })
  await fault(page, { path: '/getPushButtonSign', kind: 'answer', count: 2, result: 0 })
  await page.goto('/#/pages/my/news/setting')
  // The wait is set up before the tap, as the request may leave at once. That it leaves at all is
  // what the test checks.
  const flipped = page.waitForRequest(/pushButtonSwitchover/)
  await shown(page, 'NewsSetting').getByRole('switch', { checked: true }).click()
  await flipped
})
