/*
 * Brings communication modules into a home network through the pages of the app, with the devices
 * simulated in `window.roof` and the phone in `window.sim`. `start` opens the app with a clock
 * under the test's control, and the small helpers then do the steps shared by the tests: choose a
 * module, choose the network, type its password, go on. Since time is moved by hand, a test starts
 * a configuration, runs the clock and then looks at the outcome. Besides the pages, some tests
 * read the state of the simulated devices themselves.
 */
import { expect, knowPhone, shown, sooner, test, type Page } from './app'

/**
 * `known` is spread last, so a caller can replace the site. The clock is installed before the page
 * loads, and the wait for `window.roof` matters because tests change the simulated devices right
 * after this.
 */
async function start(page: Page, known: object, phone = 'android') {
  await knowPhone(page, { site: 'intl', ...known })
  await page.clock.install({ time: new Date('2026-06-21T12:00:00+02:00') })
  await page.goto(`/?phone=${phone}`)
  await page.waitForFunction(() => window.roof)
}

/**
 * The position in this list is how tests name a module: `nth(0)` is WIFI00000000000001 and
 * `nth(2)` is WIFI00000000000003.
 */
const modules = (page: Page) => shown(page, 'IntlConnectingDevice').locator('.search-list .card button')
const next = (page: Page, name: string, text = 'Next') =>
  shown(page, name).getByRole('button', { name: text, exact: true }).click()

async function chooseHome(page: Page) {
  await shown(page, 'Intl_SelectHomeWiFi').getByRole('button', { name: 'Select a WiFi network' }).click()
  await page.getByRole('button', { name: 'Home', exact: true }).click()
}
async function typePassword(page: Page, password: string) {
  const home = shown(page, 'Intl_SelectHomeWiFi')
  await home.getByRole('textbox', { name: 'Enter the WiFi password' }).fill(password)
  await home.getByText(/^I agree/).click()
}

test('the module tapped last goes online at the second try, while a notice lies over the page', async ({
  page,
}) => {
  // An expired sign-in has left them.
  const passwords = JSON.stringify({ Home: 'of another' })
  // An init script runs before the page's own scripts, so the app finds the old password as it
  // starts. The field for the same network must still be empty later.
  await page.addInitScript((kept) => sessionStorage.setItem('secure wifi', kept), passwords)
  await start(page, { as: 'nobody' })
  // The first module is slow to connect, so that the tap on the third comes while the first is
  // still busy.
  await page.evaluate(() => void (window.sim.peripherals[0]!.connectTime = 4000))
  await page.getByRole('button', { name: 'Tools' }).click()
  await page.getByText('WiFi configuration', { exact: true }).click()
  await shown(page, 'IntlSelectConnectionMode').getByText('Bluetooth', { exact: true }).first().click()
  await modules(page).nth(0).click()
  await modules(page).nth(2).click()
  await next(page, 'IntlConnectingDevice')
  await chooseHome(page)
  const home = shown(page, 'Intl_SelectHomeWiFi')
  const password = home.getByRole('textbox', { name: 'Enter the WiFi password' })
  await expect(password).toHaveValue('')
  await typePassword(page, 'moonshine')
  // The password is that of Home alone.
  for (const [from, to, held] of [
    ['Home', 'Garden', ''],
    ['Garden', 'Home', 'moonshine'],
  ] as const) {
    // Changing to the other network empties the field, and changing back brings the typed password
    // again. A password kept without its network would show up for "Garden", too.
    await home.getByLabel(from, { exact: true }).click()
    await page.getByRole('dialog').getByRole('button', { name: to, exact: true }).click()
    await expect(password).toHaveValue(held)
  }
  await next(page, 'Intl_SelectHomeWiFi', 'Start configuration')
  // The name proves that the last tap counted, although the first module began to connect earlier.
  await expect(shown(page, 'IntlNetworkConfig')).toContainText('WIFI00000000000003')
  // `runFor` fires the timers that fall due on the way, so the whole attempt with the wrong
  // password ends within this one call.
  await page.clock.runFor(20_000)
  const failed = shown(page, 'IntlDistributionNetworkFail')
  await expect(failed).toContainText('The WiFi network refused the communication module.')
  await next(page, 'IntlDistributionNetworkFail', 'Configure again')

  await modules(page).nth(2).click()
  await next(page, 'IntlConnectingDevice')
  await typePassword(page, 'sunshine')
  await next(page, 'Intl_SelectHomeWiFi', 'Start configuration')
  await expect(shown(page, 'IntlNetworkConfig')).toBeVisible()
  // Another page is laid over the running configuration. `void` keeps `evaluate` from waiting for
  // what `push` returns.
  await page.evaluate(() => void window.app!.navigator.push('Intl_Register'))
  await expect(shown(page, 'Intl_Register')).toBeVisible()
  await page.clock.runFor(20_000)
  // The configuration has had its 20 seconds, but its outcome must not push away the page on top.
  // Only after the step back does the success page appear.
  await expect(shown(page, 'Intl_Register')).toBeVisible()
  await page.evaluate(() => void window.app!.navigator.back())
  await next(page, 'IntlDistributionNetworkSuccess', 'Done')
  await expect(shown(page, 'Intl_Login')).toBeVisible()
  // Asks the simulated modules themselves: only the third has joined, and the first, tapped by
  // mistake, has no network.
  expect(await page.evaluate(() => window.roof.modules.map(({ station }) => station.ssid))).toEqual([
    '',
    '',
    'Home',
  ])
})

test('a module that is left while it joins goes online, and the one tapped meanwhile stays connected', async ({
  page,
}) => {
  await start(page, { as: 'owner' })
  // While `pending` is on, the first module doesn't finish joining. This lets the test decide when
  // the good news comes.
  const keepPending = (on: boolean) =>
    page.evaluate((pending) => void (window.roof.modules[0]!.troubles.pending = pending), on)
  await keepPending(true)
  await page.evaluate(() => void window.app!.navigator.push('IntlConnectingDevice'))
  await modules(page).nth(0).click()
  await next(page, 'IntlConnectingDevice')
  await chooseHome(page)
  await typePassword(page, 'sunshine')
  await next(page, 'Intl_SelectHomeWiFi', 'Start configuration')
  await expect(shown(page, 'IntlNetworkConfig')).toBeVisible()
  await page.clock.runFor(6000)
  await next(page, 'IntlNetworkConfig', 'Back')
  await expect(page.getByRole('alertdialog')).toContainText('also when you go back')
  await page.getByRole('button', { name: 'Confirm', exact: true }).click()

  // The third module is connected while the first is still joining. Only then is the first let go,
  // so its news arrives in the middle of other work.
  await modules(page).nth(2).click()
  await expect(modules(page).nth(2)).toHaveAttribute('aria-pressed', 'true')
  await keepPending(false)
  const news = page.getByText('WIFI00000000000001: The device is online')
  // Each round moves the clock by one second and looks only briefly, so that the passing notice is
  // caught while it stands.
  await sooner(page, () => expect(news).toBeVisible({ timeout: 100 }), 1000)
  // Checked again after the news: the first module going online must not take the connection from
  // the third.
  await expect(modules(page).nth(2)).toHaveAttribute('aria-pressed', 'true')
})

test('an iPhone takes its own network for the home, and never the hotspot of a module', async ({ page }) => {
  await start(page, { as: 'owner' }, 'ios')
  const join = (ssid: string) => page.evaluate((to) => window.sim.join(to), ssid)
  // The phone is on a hotspot before the page opens, so the first look at the network already has
  // to turn it down.
  await join('WIFI00000000000001')
  await page.evaluate(() => void window.app!.navigator.push('Intl_SelectHomeWiFi'))
  const network = shown(page, 'Intl_SelectHomeWiFi').locator('.home-wifi__form').getByRole('button').first()
  // The rows build on one another. The hotspot leaves the choice empty, "Home" is taken over, and
  // a return to the hotspot keeps "Home" instead of replacing or clearing it.
  for (const [joined, name] of [
    ['WIFI00000000000001', 'Select a WiFi network'],
    ['Home', 'Home'],
    ['WIFI00000000000001', 'Home'],
  ] as const) {
    await join(joined)
    // Some time passes before the check, so that a network taken up late would show as well.
    await page.clock.runFor(5000)
    await expect(network).toHaveAccessibleName(name)
  }
})

test('quick install: the grid code at the second try, the export limit, the network and a new plant', async ({
  page,
}) => {
  await start(page, { as: 'owner' })
  // Without its data logger.
  await page.evaluate(() => void window.roof.modules[0]!.devices.pop())
  await page.getByText('Service', { exact: true }).click()
  await page.getByText('Quick install', { exact: true }).click()
  await modules(page).nth(0).click()
  // Where the inverter stands there is a network without the internet. Nothing that follows needs it.
  await page.evaluate(() => window.sim.join('Cellar'))
  await next(page, 'IntlConnectingDevice')
  await expect(shown(page, 'Intl_DeviceManagement')).toContainText('INV6000000000000A1')
  await next(page, 'Intl_DeviceManagement')

  const system = shown(page, 'Intl_GridCodeSetting')
  const limit = system.locator('.qx-cell', { hasText: 'Feed-in power limit' })
  await expect(limit).toContainText('1 kW')
  await limit.click()
  await expect(page.getByText('Range: [0,50]')).toBeVisible()
  await page.getByRole('textbox', { name: 'Feed-in power limit' }).fill('12.3')
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  await expect(limit).toContainText('12.3 kW')
  // The device holds the limit in tenths: 12.3 kW on the page is 123 when read back.
  expect(await page.evaluate(() => window.roof.modules[0]!.devices[1]!.read('66750'))).toBe(123)

  await system.getByText('New grid code').click()
  // The country of the present one is open.
  await expect(page.getByRole('radio', { name: 'VDE-AR-N 4105' }).first()).toBeChecked()
  await page.getByRole('button', { name: 'Australia' }).click()
  await page.getByRole('radio', { name: /AS\/NZS 4777.2 A/ }).click()
  await page.evaluate(() => window.sim.join('Home'))
  // Set before the tap, so that the sending gets no success. After 130 seconds the page has given
  // up and offers "Next" again, and with the loss ended the same choice goes through.
  await page.evaluate(() => void (window.roof.faults.lose = 1))
  await next(page, 'Intl_GridCodeSetting')
  await expect(system.getByRole('button', { name: /^Sending/ })).toBeVisible()
  await page.clock.runFor(130_000)
  await page.evaluate(() => void (window.roof.faults.lose = 0))
  await next(page, 'Intl_GridCodeSetting')

  // The page before shows what the device holds now.
  await expect(shown(page, 'Intl_SelectHomeWiFi')).toBeVisible()
  await page.goBack()
  // The lookahead leaves out the row "Current transformer", which also begins with "Current". The
  // remaining row must name the new grid code, not the one held at the start.
  await expect(system.locator('.qx-cell', { hasText: /Current(?! transformer)/ })).toContainText('AS/NZS')
  await next(page, 'Intl_GridCodeSetting')

  await chooseHome(page)
  await typePassword(page, 'sunshine')
  await next(page, 'Intl_SelectHomeWiFi')
  await expect(shown(page, 'IntlNetworkConfig')).toBeVisible()
  await page.clock.runFor(20_000)
  await shown(page, 'Intl_CreateOrselectPlant').getByText('Create a new plant').click()
  // The serial numbers are values of fields, not text of the page, so they are read from the
  // inputs. Polling allows for the module's number being filled in after the form appears.
  const serials = shown(page, 'IntlCreateStation').getByRole('textbox')
  await expect
    .poll(() => serials.evaluateAll((all) => all.map((field) => (field as HTMLInputElement).value)))
    .toContain('WIFI00000000000001')
})
