/*
 * Opens the same pages for two devices on top of each other, goes back to the lower one and checks
 * that it still acts for its own device. Before each test an owner on the international site
 * starts the app at a fixed time. The helpers walk through network choice and search, and each
 * leaves a known number of pages behind, which the tests count on when they go back. Had the app
 * kept one shared choice, the later device would show up on the lower page.
 */
import { expect, knowPhone, shown, sooner, test, type Page } from './app'

/** A page for one device may lie over the same page for another: each keeps what it was opened for. */

const [first, second] = ['WIFI00000000000001', 'WIFI00000000000003'] as const
/**
 * These go to the pages as parameters and tell them which device they are for. The two differ in
 * each field, so a mix-up shows.
 */
const inverter = { sn: 'INV6000000000000A1', productTypeCode: '202', productProtocol: '600.000.000' }
const hybrid = { sn: 'HYB0010000000000C3', productTypeCode: '220', productProtocol: '001.000.000' }

const open = (page: Page, name: string, params: object = {}) =>
  page.evaluate(([to, given]) => window.app!.navigator.push(to, { ...given }), [name, params] as const)
const back = (page: Page, pages: number) => page.evaluate((count) => window.app!.navigator.back(count), pages)
const join = (page: Page, ssid: string) => page.evaluate((to) => window.sim.join(to), ssid)
/**
 * The button is sought within the page on view, because a covered page of the same name may have
 * the same button.
 */
const tap = (page: Page, name: string, text: string) =>
  shown(page, name).getByRole('button', { name: text, exact: true }).click()

test.beforeEach(async ({ page }) => {
  await knowPhone(page, { as: 'owner', site: 'intl' })
  await page.clock.install({ time: new Date('2026-06-21T12:00:00+02:00') })
  await page.goto('/?phone=android&holds=firmware')
  await page.waitForFunction(() => window.app?.ready)
})

async function chooseHome(page: Page, network: string, password: string): Promise<void> {
  const home = shown(page, 'Intl_SelectHomeWiFi')
  await home.locator('.home-wifi__form .qx-input').first().click()
  // The list of networks opens in a dialog, so it is sought in the whole page and not within the
  // form.
  await page.getByRole('dialog').getByRole('button', { name: network, exact: true }).click()
  await home.getByRole('textbox', { name: 'Enter the WiFi password' }).fill(password)
  await home.getByText(/^I agree/).click()
}

/**
 * Leaves three pages behind: connection mode, home network and module network. A second run lays
 * three more on top, so going back by 3 returns to the last page of the first run.
 */
async function overHotspot(page: Page, network: string, password: string): Promise<void> {
  await open(page, 'IntlSelectConnectionMode')
  await shown(page, 'IntlSelectConnectionMode').getByText('WiFi', { exact: true }).click()
  await chooseHome(page, network, password)
  await tap(page, 'Intl_SelectHomeWiFi', 'Next')
  await expect(shown(page, 'Intl_SelectModuleWiFi')).toBeVisible()
}

/** Up to the module's own page. */
async function overBluetooth(page: Page, search: string, place: number): Promise<void> {
  // Leaves two pages behind, the search and what Next opens. The place counts from 0, so 2 means
  // the third device found.
  await open(page, search)
  await shown(page, search).locator('.search-list .card button').nth(place).click()
  await tap(page, search, 'Next')
}

test('a module gets the network that was chosen for it, over its access point', async ({ page }) => {
  await overHotspot(page, 'Home', 'sunshine')
  await overHotspot(page, 'Garden', '')
  await back(page, 3)
  await join(page, first)
  await tap(page, 'Intl_SelectModuleWiFi', 'Start')
  await sooner(page, () => expect(shown(page, 'Intl_ConnectWiFiSuccess')).toBeVisible({ timeout: 100 }))
  // Garden was chosen last, but the page that was returned to had been opened after choosing Home.
  // The module must therefore get Home.
  expect(await page.evaluate(() => window.roof.modules[0]!.station.ssid)).toBe('Home')
})

test('a module gets the network that was chosen for it, over Bluetooth', async ({ page }) => {
  await overBluetooth(page, 'IntlConnectingDevice', 0)
  await chooseHome(page, 'Home', 'sunshine')
  await overBluetooth(page, 'IntlConnectingDevice', 2)
  // The second search and its module page are taken off, which uncovers the form that was filled
  // in for the first module.
  await back(page, 2)
  await tap(page, 'Intl_SelectHomeWiFi', 'Start configuration')
  await expect(shown(page, 'IntlNetworkConfig')).toContainText(first)
  await sooner(page, () =>
    expect(shown(page, 'IntlDistributionNetworkSuccess')).toBeVisible({ timeout: 100 }),
  )
  // The third module was chosen last and has to stay without a network, just like the second,
  // which nobody touched.
  expect(await page.evaluate(() => window.roof.modules.map(({ station }) => station.ssid))).toEqual([
    'Home',
    '',
    '',
  ])
})

test('who came over Bluetooth stays on it, whatever was joined on a page above', async ({ page }) => {
  await overBluetooth(page, 'Intl_LocalDebug_ConnectingDevice', 0)
  const list = shown(page, 'Intl_BluetoothLocalDebugDeviceList')
  await list.getByText(inverter.sn).click()
  const entry = shown(page, 'Intl_BluetoothLocalDebug_DeviceDetails')
  await expect(entry).toContainText(/Real-time power/)

  await join(page, second)
  await open(page, 'Intl_LocalDebug')
  await tap(page, 'Intl_LocalDebug', 'Next')
  // This list is reached over the access point and shows a device of the second module, so the
  // phone now has both ways open at once.
  await expect(shown(page, 'Intl_LocalDebugDeviceList')).toContainText('HYB6000000000000F6')
  await back(page, 2)
  await entry.getByText('Parameters', { exact: true }).click()
  // The page has to be the Bluetooth one although a network is joined. A number followed by a
  // percent sign shows that values really arrived that way.
  await shown(page, 'Intl_Ble_LocalDebug_ParamSetting').getByText('Power settings').click()
  await sooner(page, () =>
    expect(shown(page, 'Intl_Ble_LocalDebug_ParamSettingDetails')).toContainText(/\d %/, { timeout: 100 }),
  )
})

test('records are listed under the device that they came from', async ({ page }) => {
  await join(page, first)
  const acquisition = shown(page, 'LocalDebugIntelligentDiagnosis')
  async function acquire(device: object): Promise<void> {
    await open(page, 'LocalDebugIntelligentDiagnosis', device)
    await expect(acquisition.getByRole('checkbox')).toHaveCount(3)
    for (const kind of ['Fault waveform', 'Parameter file']) {
      await acquisition.getByRole('checkbox', { name: kind }).click()
    }
    await tap(page, 'LocalDebugIntelligentDiagnosis', 'Get data')
    await sooner(page, () => expect(acquisition).toContainText('Done', { timeout: 100 }))
  }
  await acquire(inverter)
  await join(page, second)
  // The serial number is replaced, so these records belong to another device than the hybrid used
  // in the last step.
  await acquire({ ...hybrid, sn: 'HYB0010000000000I9' })
  await back(page, 1)
  await tap(page, 'LocalDebugIntelligentDiagnosis', 'Details')
  const details = shown(page, 'LocalDebugIntelligentDiagnosisDetails')
  await expect(details).toContainText(inverter.sn)
  // Both devices have delivered records by now. One entry under the inverter's number shows that
  // the other's are not mixed in, and the reload that they are told apart by what is stored.
  await expect(details.locator('.acquired-record')).toHaveCount(1)
  await page.reload()
  await expect(details).toContainText(inverter.sn)
  await expect(details.locator('.acquired-record')).toHaveCount(1)

  // The inverter answers for the hybrid one, too, and by its version could be that.
  await join(page, first)
  // The phone is back at the module of the inverter while the page is opened for the hybrid. The
  // answer must be recognised by who sent it, and not be filed under the hybrid.
  await open(page, 'LocalDebugIntelligentDiagnosis', hybrid)
  await sooner(page, () => expect(acquisition).toContainText('Another device answered', { timeout: 100 }))
})

test('firmware and grid codes go to the device that they were chosen for', async ({ page }) => {
  await join(page, first)
  const upgrade = 'Intl_LocalDebug_FirmwareUpgrade'
  // Opens the page anew for the given device, so the second call covers the first page instead of
  // changing its choice.
  async function choosePackage(device: object, name: string): Promise<void> {
    await open(page, upgrade, device)
    await shown(page, upgrade).getByRole('button', { name: 'Package' }).click()
    await page.getByText(name).click()
    await expect(shown(page, upgrade)).toContainText(name)
  }
  await choosePackage(inverter, 'INV600_201004000.binw')
  await choosePackage(hybrid, 'HYB001_201004000.binw')
  await back(page, 1)
  await expect(shown(page, upgrade)).toContainText('INV600_201004000.binw')

  const gridCode = 'Intl_LocalDebug_GridCode'
  async function chooseStandard(device: object, country: string, standard: string): Promise<void> {
    await open(page, gridCode, device)
    await shown(page, gridCode).getByRole('button', { name: 'Grid code' }).click()
    await shown(page, 'Intl_LocalDebug_GridCode_Select').getByText(country, { exact: true }).click()
    await page.getByRole('radio', { name: standard }).click()
    await expect(shown(page, gridCode)).toContainText(standard)
  }
  await chooseStandard(inverter, 'Australia', 'AS/NZS 4777.2 A')
  await chooseStandard(
    { ...inverter, sn: 'INV0010000000000B2', productProtocol: '001.000.000' },
    'Belgium',
    'C10/11',
  )
  await back(page, 1)
  await expect(shown(page, gridCode)).toContainText('AS/NZS 4777.2 A')
})
