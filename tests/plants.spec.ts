/*
 * Follows a single plant of the China site: the way to it from the overview and the list, its
 * guests, its anti-backflow setting, its devices and alarms, and its deletion. Most tests enter
 * through openPlant(), which goes straight to the plant's address; two come through the list,
 * because they check what the list does on return. Several leave a page while an answer is held
 * and then expect the outcome to be told elsewhere. The ids come from the demo world and not from
 * copies kept here.
 */
import type { Request } from '@playwright/test'
import { stationIDs } from '../src/demo/world'
import { expect, fault, hears, hold, knowPhone, pull, shown, test, type Page } from './app'

const { STATIONID_ONE: one, STATIONID_TWO: two } = stationIDs

/** Opens a plant of the China site, in English, as whoever comes from an alarm or a message. */
async function openPlant(page: Page, as: string | undefined, stationId: string) {
  await knowPhone(page, { as })
  await page.goto(`/#/pages/station/station-detail/index?stationId=${stationId}`)
  // Plant0 is part of the names Plant01 and Plant02, so the check below serves for either.
  const plant = shown(page, 'StationDetail')
  // Two phones at once take their time on a slow machine.
  await expect(plant.getByRole('heading', { name: 'Plant0' })).toBeVisible({ timeout: 60_000 })
  // The menu is a locator and not yet a found element, so a visitor without a menu gets this far,
  // too.
  return { plant, menu: plant.getByRole('button', { name: 'More' }) }
}

test('from the overview to the plants that are offline, to one of them, and back to its place', async ({
  page,
}) => {
  await knowPhone(page, { as: 'distributor' })
  await page.goto('/')
  await shown(page, 'Overview').getByRole('button', { name: 'Offline' }).click()
  const list = shown(page, 'Station')
  const cards = list.locator('.summary-card')
  await expect(list.getByRole('tab', { name: 'Offline' })).toHaveAttribute('aria-selected', 'true')
  await list.getByRole('button', { name: 'Sort' }).click()
  await list.getByRole('option', { name: '↓ Installed capacity' }).click()
  // Three digits before the point show that the largest plants have come to the top. The fault
  // below must be set after that, or it would hit the request for sorting and not the one for the
  // next page.
  await expect(cards.first()).toContainText(/\d{3}\.\d+ kWp/)

  await fault(page, { path: '/getAppPlantMatrix', kind: 'refused' })
  const plant = cards.nth(9)
  await expect(async () => {
    await list.locator('.page__scroller').evaluate((scroller) => scroller.scrollBy(0, 600))
    await expect(list.getByRole('button', { name: 'Retry' })).toBeVisible({ timeout: 100 })
  }).toPass()
  // nth() counts from 0: the refused page leaves the tenth card in place, and the eleventh appears
  // after the retry.
  await list.getByRole('button', { name: 'Retry' }).click()
  await expect(cards.nth(10)).toBeAttached()

  await plant.scrollIntoViewIfNeeded()
  const name = await plant.locator('b').first().innerText()
  const { y } = (await plant.boundingBox())!
  // What the list knew stands at once.
  await hold(page, '/getPlantById')
  // The held answer is never let go, so the heading can come only from what the list already knew.
  await plant.click()
  await expect(shown(page, 'StationDetail').getByRole('heading', { name })).toBeVisible()
  // The list below is out of reach for the keyboard, too.
  const left = page.locator('.page--hidden[data-page="Station"] button').first()
  // Focusing an element that can't take the focus does nothing and throws no error, so the next
  // line is the real check.
  await left.focus()
  await expect(left).not.toBeFocused()
  await page.goBack()
  await expect(plant).toContainText(name)
  expect((await plant.boundingBox())!.y).toBe(y)
})

test('a guest looks at a plant and changes nothing', async ({ page, browser, context, baseURL }) => {
  const { menu } = await openPlant(page, 'owner', two)
  await menu.click()
  await page.getByRole('option', { name: 'Guest access' }).click()
  const guests = shown(page, 'StationAuthorization')
  const give = guests.getByRole('button', { name: 'Give access' })
  const box = guests.getByRole('search').locator('input')
  const found = guests.getByRole('status')
  await box.fill('guest')
  await expect(found).toContainText('guest@solvane.test')
  // The user found for the text before doesn't get in.
  await box.fill('guest of nobody')
  // The old result has to go as soon as the text no longer matches it. If it stayed, Give access
  // would go to a user who isn't the one typed.
  await expect(found).toHaveCount(0)
  await expect(guests.getByRole('alert')).toHaveText('No such user')
  await expect(give).toBeDisabled()
  await box.fill('guest@solvane.test')
  await expect(found).toContainText('guest')
  const answer = await hold(page, '/authorize')
  await give.click()
  // The page is left before the answer comes. The message must therefore name plant and guest, as
  // nothing on the screen tells them any more.
  await page.goBack()
  await expect(shown(page, 'StationDetail')).toBeVisible()
  await hears(page, answer, 'Plant02 guest: Access given')

  // A second phone beside the first: nothing stored is taken over and only the cookies are copied.
  // The visitor must still find the access that was given a moment ago.
  const other = await browser.newContext({ baseURL, storageState: undefined })
  await other.addCookies(await context.cookies())
  const visitor = await openPlant(await other.newPage(), 'guest', two)
  // Waits for content before counting what a guest must not see. On a page that is still empty, a
  // count of 0 would prove nothing.
  await expect(visitor.plant).toContainText('Daily generation')
  await expect(visitor.plant.getByText('Anti-backflow')).toHaveCount(0)
  await expect(visitor.menu).toHaveCount(0)
  await visitor.plant.getByRole('tab', { name: 'Information' }).click()
  await expect(visitor.plant).toContainText('Installation date')
  await expect(visitor.plant.getByRole('button', { name: 'Edit' })).toHaveCount(0)
  await other.close()

  await menu.click()
  await page.getByRole('option', { name: 'Guest access' }).click()
  const remove = guests.getByRole('button', { name: 'Delete: guest' })
  const question = page.getByRole('alertdialog')
  // The first round is cancelled and must leave the guest in the list, or there would be nothing
  // to tap in the second.
  await remove.click()
  await question.getByRole('button', { name: 'Cancel' }).click()
  await remove.click()
  await question.getByRole('button', { name: 'OK' }).click()
  await expect(guests).toContainText('No guests')
})

test('anti-backflow says what the device was told', async ({ page }) => {
  const { plant } = await openPlant(page, 'owner', one)
  await plant.getByRole('button', { name: 'Anti-backflow' }).click()
  const devices = shown(page, 'AntiReflux')
  const device = devices.locator('.card').filter({ hasText: '5000 W' })
  await expect(device).toContainText('On')
  // Barn is turned down with a message, and Carport raises a question that is answered with
  // Cancel. Neither leads away from the list, from which the third device is then opened.
  await devices.getByRole('button', { name: 'Barn' }).click()
  await expect(page.getByText('This device does not support this')).toBeVisible()
  await devices.getByRole('button', { name: 'Carport' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()

  await device.click()
  const parameters = shown(page, 'ParamSetting_ParamList')
  await parameters.getByRole('button', { name: 'Anti-backflow' }).click()
  await page.getByRole('dialog').getByText('0 - ').click()
  await page.getByRole('button', { name: 'OK' }).click()
  // Shows the new value once the device has taken it, hence the longer time.
  await expect(parameters.getByRole('button', { name: 'Anti-backflow' })).toContainText('0 - ', {
    timeout: 15_000,
  })
  await page.goBack()
  // Leaving the parameters of a changed device asks how long to keep the change. Only after the
  // answer is the list of devices back, and it must say Off where it said On.
  await page.getByRole('radio', { name: 'Keep until restart' }).click()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(device).toContainText('Off')
})

test('a plant stays when it may not be deleted; devices by state', async ({ page }) => {
  // Only where there are many of a kind are they told apart by their state.
  const deviceStatusCountBO = { runningNumber: 39, offlineNumber: 1 }
  const many = [{ parentCode: 'Inverter', deviceCount: 40, deviceStatusCountBO }]
  // The answer is given for up to nine requests, because the counts may be read more than once.
  await fault(page, { path: '/deviceCountByPlantId', kind: 'answer', count: 9, result: many })
  const { plant, menu } = await openPlant(page, 'owner', one)
  await plant.getByRole('tab', { name: 'Devices' }).click()
  await plant.getByRole('tab', { name: 'Inverter(' }).click()
  await plant.getByRole('tab', { name: 'Offline(1)' }).click()
  await expect(plant.locator('.summary-card')).toHaveCount(1)

  await fault(page, { path: '/deletePowerPlant', kind: 'refused', message: 'An order is open' })
  await menu.click()
  await page.getByRole('option', { name: 'Delete plant' }).click()
  const confirm = page.getByRole('alertdialog').getByRole('button').last()
  await confirm.click()
  await expect(page.getByText('An order is open')).toBeVisible()
  // The refusal has been used up, and the question is still open after it. The same button now
  // deletes the plant.
  await confirm.click()
  await expect(shown(page, 'StationDetail')).toHaveCount(0)
})

test('a pull brings the new alarms of a plant, and its new guests', async ({ page }) => {
  const { plant } = await openPlant(page, 'owner', one)
  await plant.getByRole('tab', { name: 'Alarms' }).click()
  // Waits until the first loading has ended, so that the request seen below belongs to the pull.
  await expect(plant.locator('.paged-rows')).toHaveAttribute('aria-busy', 'false')
  // The next page comes by itself.
  const isFirstPage = (request: Request) =>
    request.url().endsWith('/getAlarmHistoryDate') && request.postDataJSON().pageNo === 1
  // The wait is started before the pull. The other way round, a quick request could be over before
  // anyone listens.
  await Promise.all([page.waitForRequest(isFirstPage), pull(page)])

  await page.evaluate((powerPlantId) => void window.app!.open('StationAuthorization', { powerPlantId }), one)
  await expect(shown(page, 'StationAuthorization').locator('.visitors')).toHaveAttribute('aria-busy', 'false')
  await Promise.all([page.waitForRequest(/sysAuthGuestPermissionModel\/query/), pull(page)])
})

test('whoever leaves a plant while it is being deleted hears the end, and the list knows', async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner' })
  await page.goto('/#/pages/station/station')
  const card = shown(page, 'Station').locator('.summary-card').filter({ hasText: 'Plant01' })
  await card.click()
  await shown(page, 'StationDetail').getByRole('button', { name: 'More' }).click()
  await page.getByRole('option', { name: 'Delete plant' }).click()
  const answer = await hold(page, '/deletePowerPlant')
  const sent = page.waitForRequest(/deletePowerPlant/)
  await page.getByRole('alertdialog').getByRole('button').last().click()
  // The deletion has to be under way before the page is left; this test is about its answer coming
  // late.
  await sent
  // One step back may not reach the list, so it goes on at once, without a pause between rounds,
  // until the card is visible.
  await expect(async () => {
    await page.goBack()
    await expect(card).toBeVisible({ timeout: 300 })
  }).toPass({ intervals: [0] })
  // Nor can it be read anew.
  await page.route('**/getAppPlantMatrix', (route) => route.abort())
  // With the list unreadable, the card can vanish only because the end of the deletion was passed
  // on to it.
  await hears(page, answer, 'Plant01: Deleted')
  await expect(card).toHaveCount(0)
})
