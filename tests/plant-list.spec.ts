/*
 * Covers the home of the International site: the long list of plants, its states and filters, the
 * lists of devices, the search and the demo site. start() signs the phone in, opens the home and
 * returns locators that are resolved anew at every use, so they stay valid while the list is
 * replaced. Where the order of answers matters, a test holds one back or replaces it by path, and
 * does so before the step that sends the request.
 */
import { expect, fault, hold, knowPhone, shown, test, type Page } from './app'

const PLANTS = '/device/plantPowerPlantModel/getAppPlantMatrix'

/** Opens the International home in English; without a name the demo site's. */
async function start(page: Page, as?: string) {
  // The phone has to be known before the page is opened, since the home reads its plants as it
  // loads.
  await knowPhone(page, { as, site: 'intl' })
  await page.goto('/#/pages/international/home/index')
  const home = shown(page, 'IntlHome')
  await expect(home).toBeVisible()
  return {
    home,
    cards: home.locator('.plant-card'),
    status: (name: string) => home.getByRole('tab', { name }),
  }
}

test('a thousand plants: next pages, a plant, and back to where the list was', async ({ page }) => {
  const { home, cards, status } = await start(page, 'distributor')
  await expect(status('All')).toHaveText(/^1000/)
  const plant = cards.filter({ hasText: 'House 70' })
  await expect(async () => {
    // Goes down in steps until the card turns up. Rows are fetched page by page and dropped again
    // once passed, so the card can't be looked for in the document from the start.
    await home.locator('.page__scroller').evaluate((scroller) => scroller.scrollBy(0, 3000))
    await expect(plant).toBeVisible({ timeout: 100 })
  }).toPass()
  // Whatever has been passed is let go.
  expect(await cards.count()).toBeLessThan(50)
  await plant.scrollIntoViewIfNeeded()
  // Measured after the card has been scrolled into view and right before the tap, so it is the
  // place to which the list must return.
  const before = (await plant.boundingBox())!.y
  // The list may still be fetching its next page.
  const readAgain = page.waitForResponse(
    (reply) => reply.url().endsWith(PLANTS) && reply.request().postDataJSON().pageNo === 1,
  )
  await plant.click()
  await expect(shown(page, 'IntlStationDetail')).toBeVisible()
  await page.goBack()
  // On the way back the list reads its first page again. The position is compared after that
  // answer, because fresh rows could still push the card away.
  await readAgain
  await expect(plant).toBeVisible()
  // With a precision of 0 the two positions may differ by less than half a pixel.
  expect((await plant.boundingBox())!.y).toBeCloseTo(before, 0)
})

test('states and filters: the newest choice wins', async ({ page }) => {
  const { home, cards, status } = await start(page, 'distributor')
  await expect(cards.first()).toBeVisible()
  // The request for Offline is held, while the later one for Alarm is answered. When the older
  // answer is let go at last, it must not replace the newer list.
  const late = await hold(page, PLANTS)
  await status('Offline').click()
  await status('Alarm').click()
  await expect(status('Alarm')).toHaveAttribute('aria-selected', 'true')
  await expect(cards.first()).toContainText('Alarm')
  await late()
  await expect(cards.first()).toContainText('Alarm')

  await status('All').click()
  const filter = home.getByRole('button', { name: 'Filter' })
  await filter.click()
  const sheet = page.getByRole('dialog', { name: 'Filter' })
  await sheet.getByRole('button', { name: 'Microgrid' }).click()
  await sheet.getByRole('button', { name: 'OK' }).click()
  await expect(status('All')).toHaveText(/^0/)
  await expect(home).toContainText('No data')
  await expect(filter).toHaveAttribute('aria-pressed', 'true')

  // The sheet opens with the choices made before. Microgrid, which had left no plant, is therefore
  // tapped again to take it out.
  await filter.click()
  await sheet.getByRole('button', { name: 'Commercial PV' }).click()
  await sheet.getByRole('button', { name: 'Microgrid' }).click()
  await sheet.getByRole('button', { name: '100% Feed-in' }).click()
  await sheet.getByRole('button', { name: '0-20', exact: true }).click()
  // The ranges of capacity exclude each other: 100-1000 takes the place of 0-20, as the text of
  // the sheet and the capacities below show.
  await sheet.getByRole('button', { name: '100-1000' }).click()
  await expect(sheet).toContainText('100-1000kWp')
  await sheet.getByRole('button', { name: 'OK' }).click()
  // Matches a count from 1 to 999 followed by something that isn't a digit. Neither 0 nor the
  // unfiltered 1000 fits, so this also waits until the filtered list has arrived; reading the
  // capacities below doesn't wait.
  await expect(status('All')).toHaveText(/^[1-9]\d{0,2}\D/)
  for (const capacity of await home.locator('.plant-card__capacities b').allInnerTexts()) {
    expect(parseFloat(capacity)).toBeGreaterThanOrEqual(100)
    expect(parseFloat(capacity)).toBeLessThanOrEqual(1000)
  }
  await filter.click()
  // Reset takes effect at once, without OK.
  await sheet.getByRole('button', { name: 'Reset' }).click()
  await expect(status('All')).toHaveText(/^1000/)
})

test('devices of a series, filtered by rated power', async ({ page }) => {
  const { home, status } = await start(page, 'owner')
  await home.getByRole('heading').getByRole('button', { name: 'Plant' }).click()
  await page.getByRole('option', { name: 'Gateway' }).click()
  // Gateways have three states to choose from and no filter, unlike the inverters further down.
  await expect(home.getByRole('tab')).toHaveCount(3)
  await expect(home.getByRole('button', { name: 'Filter' })).toBeHidden()
  await expect(home.locator('.device-card').first()).toContainText(/Signal strength:\s*\d+/)

  // Found by its place in the heading and not by name, as the series is no longer Plant.
  await home.getByRole('heading').getByRole('button').click()
  await page.getByRole('option', { name: 'Inverter' }).click()
  await expect(status('All')).toHaveText(/^12/)
  await home.getByRole('button', { name: 'Filter' }).click()
  const sheet = page.getByRole('dialog', { name: 'Filter' })
  const ok = sheet.getByRole('button', { name: 'OK' })
  await sheet.getByPlaceholder('Minimum').fill('10')
  // A minimum alone isn't accepted: the sheet stays open and asks for the maximum.
  await ok.click()
  await expect(page.getByText('Enter the maximum power')).toBeVisible()
  await sheet.getByPlaceholder('Maximum').fill('-50')
  // The minus sign is dropped while typing, so -50 becomes 50 and the range below is 10 to 50.
  await expect(sheet.getByPlaceholder('Maximum')).toHaveValue('50')
  const asked = page.waitForRequest(/devicePage$/)
  await ok.click()
  // The limits are sent as text, and a changed filter begins again at the first page.
  expect((await asked).postDataJSON()).toMatchObject({ minRatedPower: '10', maxRatedPower: '50', pageNo: 1 })
  await home.locator('.device-card').first().click()
  await expect(shown(page, 'Intl_DeviceDetail')).toBeVisible()
})

test('the filter still tells the region that narrows the plants after a look at devices', async ({
  page,
}) => {
  const { home } = await start(page, 'owner')
  const filter = home.getByRole('button', { name: 'Filter' })
  const sheet = page.getByRole('dialog', { name: 'Filter' })
  const series = (name: string) => page.getByRole('option', { name, exact: true }).click()
  await filter.click()
  await sheet.getByRole('button', { name: 'Region' }).click()
  // Goes down level by level. No restriction ends the choice below Suzhou, and the sheet then
  // names the region from the smallest part to the largest.
  for (const place of ['China', 'Jiangsu', 'Suzhou', 'No restriction'])
    await shown(page, 'SelectRegion').getByRole('option', { name: place, exact: true }).click()
  await expect(sheet).toContainText('Suzhou/Jiangsu/China')
  await sheet.getByRole('button', { name: 'OK' }).click()
  await home.getByRole('heading').getByRole('button').click()
  await series('Gateway')
  // The button is gone while gateways are listed, but the region must outlive that. Otherwise the
  // plants would come back narrowed with nothing to tell why.
  await expect(filter).toBeHidden()
  await home.getByRole('heading').getByRole('button').click()
  await series('Plant')
  await expect(filter).toHaveAttribute('aria-pressed', 'true')
  await filter.click()
  await expect(sheet).toContainText('Suzhou/Jiangsu/China')
})

test('search remembers the words that found something, and follows what becomes of it', async ({ page }) => {
  const { home } = await start(page, 'owner')
  await home.getByRole('button', { name: 'Search by plant name' }).click()
  const search = shown(page, 'IntlSearchHistory')
  const box = search.getByRole('search').locator('input')
  await box.fill('nowhere')
  await box.press('Enter')
  await expect(search).toContainText('No data')
  // Written in lower case, it still finds Plant04.
  await box.fill('plant04')
  await box.press('Enter')
  await expect(search.locator('.plant-card')).toHaveCount(1)
  await box.fill('')
  await expect(search.locator('.plant-card')).toHaveCount(0)
  await expect(search).toContainText('Recent searches')
  // The word that found nothing must not be among the recent searches, though it was entered
  // first.
  await expect(search.getByRole('button', { name: 'nowhere' })).toHaveCount(0)

  // After a reload the remembered words can't come from the memory of the page.
  await page.reload()
  await search.getByRole('button', { name: 'plant04' }).click()
  await expect(search.locator('.plant-card')).toContainText('Plant04')
  await search.locator('.plant-card').click()
  await shown(page, 'IntlStationDetail').getByRole('button', { name: 'More' }).click()
  await page.getByText('Delete plant').click()
  await page.getByRole('button', { name: 'OK' }).click()
  // Nobody searches again here: the result that was left open has to drop the deleted plant by
  // itself.
  await expect(search).toContainText('No data')
  await box.fill('')
  await search.getByRole('button', { name: 'Delete' }).click()
  await expect(search.getByRole('button', { name: 'plant04' })).toHaveCount(0)
})

test('no plants yet, and no answer', async ({ page }) => {
  // Set before the home is opened, so that its very first reading fails.
  await fault(page, { path: PLANTS, kind: 'refused', message: 'Not now' })
  const { home, cards, status } = await start(page, 'owner')
  await expect(home.getByRole('alert')).toContainText('Not now')
  await home.getByRole('button', { name: 'Retry' }).click()
  await expect(cards).toHaveCount(6)
  await status('Offline').click()
  // An empty state among existing plants just says so. The invitation to create a plant belongs to
  // an empty All, which the next answer brings about.
  await expect(home).toContainText('No data')

  await fault(page, { path: PLANTS, kind: 'answer', result: { records: [], total: 0, current: 1, pages: 0 } })
  await status('All').click()
  await home.getByRole('button', { name: 'Tap to create a plant' }).click()
  await expect(home.getByText('Quick install')).toBeVisible()
})

test('the demo site shows its plants and refuses to search', async ({ page }) => {
  const { home, cards } = await start(page)
  await expect(cards).toHaveCount(6)
  await home.getByRole('button', { name: 'Filter' }).click()
  await expect(page.getByText('Not available on the demo site')).toBeVisible()
  // The message must come in place of the sheet, not on top of it.
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
