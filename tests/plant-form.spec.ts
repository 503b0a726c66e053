/*
 * Drives the forms that create and edit a plant, and checks what they send and what they show
 * afterwards. The first test goes through the steps of creation on the China site, past a refusal,
 * a double tap and a success page that can't be loaded. The others open the edit form of the
 * International site, two of them with a plant made up for the purpose, and look at tariff
 * periods, untouched fields and the currency. They begin with start(), because openPage() needs
 * window.app to be ready.
 */
import { expect, fault, hears, hold, knowPhone, shown, test, type Page } from './app'

// Gives the browser a fixed position and the right to read it, so that choosing a location doesn't
// hang on a prompt.
test.use({ geolocation: { latitude: 30.2, longitude: 120.1 }, permissions: ['geolocation'] })

const PLANT = '1701412846210138202'

const openPage = (page: Page, name: string, params = {}) =>
  page.evaluate(([target, given]) => window.app!.open(target, given), [name, params] as const)

async function start(page: Page, site: 'china' | 'intl') {
  await knowPhone(page, { as: 'manager', site })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
}

test('a plant is created once: refused at first, then tapped twice', async ({ page }) => {
  await start(page, 'china')
  await openPage(page, 'CreateStation')
  const form = shown(page, 'CreateStation')
  const field = (name: string) => form.getByRole('group', { name, exact: true })
  // Takes the value at which the wheel stands when it opens; nothing is turned before OK.
  const choose = async (name: string) => {
    await field(name).getByRole('button').click()
    // The wheels of the field before may still be on their way out.
    await page.getByRole('dialog', { name }).getByRole('button', { name: 'OK' }).click()
  }

  await form.getByRole('textbox', { name: 'Plant name' }).fill('Villa Sonne')
  // Typed key by key, with a comma as decimal sign. The list at the end has to show it as 12.5
  // kWp.
  await form.getByRole('textbox', { name: 'Installed capacity' }).pressSequentially('12,5')
  await field('Location').getByRole('button').click()
  // While the page slides in, a tap may miss the button in its frame.
  await expect(async () => {
    // isHidden() answers at once without waiting. Once a tap has worked and the form is back, a
    // further round doesn't look for the button in a frame that may be gone.
    if (await form.isHidden()) await page.frameLocator('iframe').locator('#confirm').click({ timeout: 1000 })
    await expect(form).toBeVisible({ timeout: 2000 })
  }).toPass()
  // The address follows from the location, so the test waits for it before it goes on.
  await expect(form.getByRole('textbox', { name: 'Address' })).not.toHaveValue('')
  await choose('Plant type')
  await choose('Grid connection type')
  await form.getByRole('button', { name: 'Next' }).click()
  await form.getByRole('tab', { name: 'Electricity price' }).click()
  await form.getByRole('button', { name: 'Next' }).click()
  await fault(page, { path: 'creationPowerPlant', kind: 'refused', message: 'Not today' })
  const done = form.getByRole('button', { name: 'Done' })
  await done.click()
  await expect(page.getByText('Not today')).toBeVisible()

  // A user who leaves now would lose all that he has typed.
  await page.goBack()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  const answer = await hold(page, 'creationPowerPlant')
  // The answer is held back, so the second tap comes while the first request is still open. A form
  // that sent both would leave two plants in the list.
  await done.dblclick()
  // The page that says so can't be fetched.
  const script = /create-station-success[^/]*\.js/
  await page.route(script, (route) => route.abort())
  await hears(page, answer, 'Created')
  const lost = page.getByRole('alertdialog')
  // By now the cloud has created the plant. A dialog saying that nothing was submitted would lead
  // the user to create it again.
  await expect(lost).not.toContainText('not been submitted')
  await lost.getByRole('button', { name: 'Cancel' }).click()
  await page.unroute(script)
  // The form has to remember that the plant exists: this tap leads to the success page, and the
  // list must still hold one Villa Sonne.
  await done.click()
  const created = shown(page, 'CreateStationSuccess')
  await created.getByRole('button', { name: 'Skip' }).click()
  await expect(shown(page, 'Station').getByText('Villa Sonne')).toHaveCount(1)
  await expect(shown(page, 'Station').getByText('12.5 kWp')).toHaveCount(1)
})

test('a tariff keeps all its times, whichever period is shortened first', async ({ page }) => {
  await start(page, 'intl')
  const open = () => openPage(page, 'IntlEditStation', { stationId: PLANT, isFromInformationTab: 'true' })
  await open()
  const form = shown(page, 'IntlEditStation')
  const save = form.getByRole('button', { name: 'Save' })
  const periods = form.locator('.price-editor__period')
  // Column 0 of the wheels is the start of the period and column 1 its end. The click is
  // dispatched straight to the entry, because a real one would need it to be in view and
  // uncovered.
  const shorten = async (period: number, column: number, time: string) => {
    await periods
      .nth(period)
      .getByRole('button', { name: /\d\d:\d\d-/ })
      .click()
    await page
      .locator('.van-picker-column')
      .nth(column)
      .getByText(time, { exact: true })
      .dispatchEvent('click')
    await page.getByRole('button', { name: 'OK' }).click()
  }

  await form.getByRole('radio', { name: 'Time-of-use price' }).click()
  await periods.getByRole('button', { name: 'Add' }).click()
  // The first period becomes 00:00-23:00 while the added one still overlaps it. Saving is refused,
  // but the shortened time must stay in the form.
  await shorten(0, 1, '23:00')
  await save.click()
  await expect(page.getByText('The periods overlap')).toBeVisible()
  await expect(periods.getByRole('button', { name: '00:00-23:00' })).toBeVisible()
  // Now the second period starts at 23:00, just where the first one ends. Periods that merely
  // touch don't overlap, so this save goes through.
  await shorten(1, 0, '23:00')
  await save.click()
  await expect(page.getByText('Changes saved')).toBeVisible()

  // The old form has to be gone before the next one opens, or the checks below might read the
  // times from it and not from what was saved.
  await expect(form).toBeHidden()
  await open()
  await expect(periods.getByRole('button', { name: /\d\d:\d\d-/ })).toHaveCount(2)
  await expect(periods.getByRole('button', { name: '23:00-24:00' })).toBeVisible()
})

/**
 * A plant without a currency and without any priceSetBO; the tests below add to it or use it as it
 * is.
 */
const roof = {
  ...{ id: PLANT, name: 'Roof', userKwp: 12, city: 'Ulm', powerPlantType: '1', networkType: 1 },
  ...{ monetaryUnit: null, monetaryUnitName: null },
}

test('a remark can be changed whatever else the plant holds, which all goes back as it came', async ({
  page,
}) => {
  await start(page, 'intl')
  // The period ends at noon and its dates at the end of June, so the tariff leaves gaps. Changing
  // the remark must neither stumble over them nor fill them.
  const period = { powerPriceType: 1, isTimePrice: 1, price: 9999, startTime: '00:00', endTime: '12:00' }
  const priceTimeDivisionBOList = [{ startDate: '01-01', endDate: '06-30', priceTimeDivisionList: [period] }]
  const unseen = { deviceDataSourceCode: '100', snList: ['30214591A2401X0091'] }
  const plant = { ...roof, ...unseen, priceSetBO: { priceTimeDivisionBOList } }
  await fault(page, { path: '/getPlantById', kind: 'answer', result: plant })
  await openPage(page, 'IntlEditStation', { stationId: PLANT })
  const form = shown(page, 'IntlEditStation')
  await form.getByRole('textbox', { name: 'Remarks' }).fill('By the lake')
  const sent = page.waitForRequest((request) => request.url().endsWith('/updatePowerPlant'))
  await form.getByRole('button', { name: 'Save' }).click()
  // The currency wasn't touched, so it goes back as null, although the form shows one for such a
  // plant.
  expect((await sent).postDataJSON()).toMatchObject({
    ...{ remark: 'By the lake', ...unseen },
    priceSetBO: { monetaryUnit: null, priceTimeDivisionBOList },
  })
})

test('the wheel of a plant without a currency begins at the one that the form shows', async ({ page }) => {
  await start(page, 'intl')
  await fault(page, { path: '/getPlantById', kind: 'answer', result: roof })
  await openPage(page, 'IntlEditStation', { stationId: PLANT, isFromInformationTab: 'true' })
  const form = shown(page, 'IntlEditStation')
  const currency = form.getByRole('group', { name: 'Currency' }).getByRole('button')
  await expect(currency).toHaveAccessibleName(/EUR/)
  await currency.click()
  // OK without turning the wheel takes the entry at which it opened. Had it begun at another
  // currency than the one shown, the name would change here.
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click()
  await expect(currency).toHaveAccessibleName(/EUR/)
  const sent = page.waitForRequest((request) => request.url().endsWith('/updatePowerPlant'))
  await form.getByRole('button', { name: 'Save' }).click()
  // Confirming the wheel makes the shown currency a real choice: EUR is now sent as 5, where an
  // untouched one would stay null.
  expect((await sent).postDataJSON()).toMatchObject({ priceSetBO: { monetaryUnit: 5 } })
})
