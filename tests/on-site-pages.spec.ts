/*
 * Follows a user who is not signed in from the login page to devices on site, over the hotspot of
 * a module or over Bluetooth. The simulated phone and roof on the window are changed in the middle
 * of a test: a module becomes busy, a network is left, Bluetooth goes off or answers slow down.
 * The pages must then show what is known and recover once the link is back. The tests enter
 * through one shared start, which fixes the time, chooses the kind of phone and opens the local
 * tools.
 */
import { expect, knowPhone, pull, shown, test, type Page } from './app'

const noon = new Date('2026-06-21T12:00:00+02:00')

async function start(page: Page, phone = 'android') {
  await knowPhone(page, { as: 'nobody', site: 'intl' })
  // The clock has to be installed before the page loads, so that the app's timers run on it and
  // can be moved forward.
  await page.clock.install({ time: noon })
  await page.goto(`/?phone=${phone}`)
  await page.getByRole('button', { name: 'Tools' }).click()
  await page.getByText('Local commissioning', { exact: true }).click()
}

const inverter = 'INV6000000000000A1'
const card = (page: Page, list: string, sn: string) =>
  shown(page, list).locator('.device-card', { hasText: sn })

test('from the login page to an inverter over the hotspot, though the module is busy at first', async ({
  page,
}) => {
  await start(page)
  await page.getByText('WiFi', { exact: true }).click()
  const join = shown(page, 'Intl_LocalDebug')
  await expect(join.getByRole('button', { name: 'Next' })).toBeDisabled()
  await join.getByText('Not connected').click()
  await page.getByRole('button', { name: 'WIFI00000000000001' }).click()
  // The module is made busy only after it was joined, just before Next leads to the reading of its
  // devices. Void keeps the assigned value from being sent back to the test.
  await page.evaluate(() => void (window.roof.accessPoints[0]!.busy = true))
  await join.getByRole('button', { name: 'Next' }).click()

  const own = card(page, 'Intl_LocalDebugDeviceList', inverter)
  await expect(own).toContainText('The device is busy')
  await page.evaluate(() => void (window.roof.accessPoints[0]!.busy = false))
  await pull(page)
  // A digit from 1 to 9 must follow the label, so neither dashes nor a plain 0 will do.
  await expect(own).toContainText(/Real-time power:\s*[1-9]/)

  await own.click()
  const entry = shown(page, 'Intl_LocalDebug_DeviceDetails')
  await entry.getByText('Real-time data').click()
  const values = shown(page, 'Intl_InverterDetailLocalDebugDetails')
  await expect(values.getByText('MPPT1', { exact: true })).toBeVisible()
  await expect(values.locator('.statistics__line').first()).toContainText(/Daily generation: [1-9]/)
  await page.goBack()

  // The link is gone: what was known stands with its time.
  const before = await entry.locator('.headline-card').innerText()
  // Joining another network cuts the phone off from the module, so the refresh can get no answer.
  await page.evaluate(() => window.sim.join('Home'))
  await entry.getByRole('button', { name: 'Refresh' }).click()
  await expect(page.getByText('did not answer in time')).toBeVisible({ timeout: 30_000 })
  // The text of the whole card is compared, so neither the values nor their time may change
  // through the failed refresh.
  expect(await entry.locator('.headline-card').innerText()).toBe(before)
})

test('over Bluetooth the module tapped last is the one, also after it was out of reach', async ({ page }) => {
  await start(page, 'ios')
  await page.getByText('Bluetooth', { exact: true }).first().click()
  const search = shown(page, 'Intl_LocalDebug_ConnectingDevice')
  const modules = search.locator('.search-list .card button')
  await expect(modules).toHaveCount(3)
  // The first module takes 3000 ms to connect, so it is still at it when the third is tapped.
  await page.evaluate(() => void (window.sim.peripherals[0]!.connectTime = 3000))
  await modules.nth(0).click()
  await modules.nth(2).click()
  const next = search.getByRole('button', { name: 'Next' })
  await expect(next).toBeEnabled()
  await expect(modules.nth(2)).toHaveAttribute('aria-pressed', 'true')
  // 4000 ms is past those 3000, so a late success of the first module would have shown by now. It
  // must not take the choice away from the third.
  await page.clock.runFor(4000)
  await expect(modules.nth(2)).toHaveAttribute('aria-pressed', 'true')
  await next.click()

  // Devices that the app has no tables for stand beside the others.
  const list = 'Intl_BluetoothLocalDebugDeviceList'
  await expect(card(page, list, 'WIFI00000000000003')).toContainText(/\d+\s*%/)
  await expect(card(page, list, 'HYB6000000000000F6')).toContainText('--')
  await expect(card(page, list, 'INV9990000000000G7')).toContainText('--')

  // Bluetooth goes off before the values are opened, so their first reading fails and Retry
  // appears. It is on again before Retry is pressed.
  await page.evaluate(() => window.sim.setBluetooth(false))
  await card(page, list, 'HYB6000000000000F6').click()
  await page.getByText('Real-time data', { exact: true }).click()
  const values = shown(page, 'Intl_Ble_LocalDebug_InverterDetails')
  const retry = values.getByRole('button', { name: 'Retry' })
  await expect(retry).toBeVisible({ timeout: 30_000 })
  await page.evaluate(() => window.sim.setBluetooth(true))
  await retry.click()
  await expect(values.locator('.energy-flow')).toBeVisible({ timeout: 30_000 })
})

test('modules are found as soon as the user has allowed it, without another tap', async ({ page }) => {
  await start(page, 'harmony')
  await page.getByText('Bluetooth', { exact: true }).first().click()
  const search = shown(page, 'Intl_LocalDebug_ConnectingDevice')
  // The three modules must appear with no tap after the one on Bluetooth.
  await expect(search.locator('.search-list .card button')).toHaveCount(3)
})

test('a browser lists the modules itself: whoever picks none can look again', async ({ page }) => {
  await page.addInitScript(() => {
    const answers = ['', 'Headphones', 'QX_WIFI00000000000001']
    // Each call takes the next name from the list. If it is empty or none is left, the call fails
    // with NotFoundError, as a browser does when its chooser is closed without a choice.
    const requestDevice = async () => {
      const name = answers.shift()
      if (!name) throw new DOMException('Closed', 'NotFoundError')
      // An EventTarget accepts listeners, as a real Bluetooth device does.
      return Object.assign(new EventTarget(), { id: name, name })
    }
    // The browser's own property can't simply be assigned to, so it is defined anew. This happens
    // in an init script, before the app's code can look at it.
    Object.defineProperty(navigator, 'bluetooth', {
      value: { getAvailability: () => Promise.resolve(true), requestDevice },
    })
  })
  await start(page, 'none')
  await page.getByText('Bluetooth', { exact: true }).first().click()
  const search = shown(page, 'Intl_LocalDebug_ConnectingDevice')
  await search.getByRole('button', { name: 'Search' }).click()
  await search.getByRole('button', { name: 'Search' }).click()
  // Other Bluetooth devices that were picked must not be listed: exactly one button is expected,
  // with the module's name.
  await expect(search.locator('.search-list .card button')).toHaveText('QX_WIFI00000000000001')
})

test('a refresh that the user left half-way goes on when he is back', async ({ page }) => {
  await start(page)
  const list = 'Intl_LocalDebugDeviceList'
  await page.evaluate(() => window.sim.join('WIFI00000000000001'))
  await page.evaluate((name) => window.app!.open(name), list)
  const own = card(page, list, inverter)
  await expect(own).toContainText(/Real-time power:\s*[1-9]/)
  // The first reading has to be over, so that the Loading seen below belongs to the pull.
  await expect(own).not.toContainText('Loading')
  await page.evaluate(() => void Object.assign(window.roof.faults, { delay: 1, longestDelay: 4000 }))
  await pull(page)
  await expect(own).toContainText('Loading')
  await own.click()
  await expect(shown(page, 'Intl_LocalDebug_DeviceDetails')).toBeVisible()
  // The delay is taken away while the list is covered, so that the refresh can finish quickly once
  // the user is back.
  await page.evaluate(() => void (window.roof.faults.delay = 0))
  await page.goBack()
  await expect(own).toBeVisible()
  await expect(own).not.toContainText('Loading')

  // In the phone's settings he goes on to the next module.
  await page.evaluate(() => {
    // The network changes between hide and show, while the app is in the background. Only on its
    // return can it notice that another module's devices are to be listed.
    window.sim.hide()
    window.sim.join('WIFI00000000000003')
    window.sim.show()
  })
  await expect(card(page, list, 'HYB6000000000000F6')).toBeVisible()
  await expect(own).toBeHidden()
})
