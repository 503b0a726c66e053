/*
 * Changes settings of devices on a simulated roof and checks what the pages claim about them when
 * answers are lost, links break or the user leaves too early. Each test begins with a phone that
 * nobody is signed in on and a clock that can be moved, and pages are opened by name after the
 * phone has joined a module. Faults are switched on right before the sending they should hit and
 * off again before the recovery. What was not confirmed must be shown as unknown until the device
 * has been read again, and the simulated device is the final measure of what was really set.
 */
import { expect, knowPhone, shown, sooner, test, type Page } from './app'

const inverter = {
  sn: 'INV0010000000000B2',
  productTypeCode: '202',
  productProtocol: '001.000.000',
  hasDtuDevice: '',
}
const module = 'WIFI00000000000001'

async function open(page: Page, name: string, params: object = inverter): Promise<void> {
  await page.waitForFunction(() => window.app?.ready)
  // The network is joined before the page opens, since the page reads the device through it. A
  // test that needs another module has to join that one after this call.
  await page.evaluate((ssid) => window.sim.join(ssid), module)
  await page.evaluate(([to, given]) => window.app!.open(to, { ...given }), [name, params] as const)
  await expect(shown(page, name)).toBeVisible()
}
test.beforeEach(async ({ page }) => {
  await knowPhone(page, { as: 'nobody', site: 'intl' })
  // Installed before the page is loaded, so that the app's waiting times run on this clock.
  await page.clock.install({ time: new Date('2026-06-21T12:00:00+02:00') })
  await page.goto('/?phone=android&holds=firmware')
})

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const back = (page: Page, name: string) =>
  shown(page, name).getByRole('button', { name: 'Back', exact: true }).click()
/**
 * Takes a rate: 1 loses the answers, 0 lets them through again. It acts on the roof, so it holds
 * for what is sent from then on.
 */
const loseAnswers = (page: Page, rate: number) =>
  page.evaluate((lose) => void (window.roof.faults.lose = lose), rate)

test('a limit is set though the answer gets lost, and whoever leaves is asked whether to keep it', async ({
  page,
}) => {
  await open(page, 'Intl_ParamSettingLocalDebug')
  await page.getByText('Power settings').click()
  const list = shown(page, 'Intl_ParamSettingDetailsLocalDebug')
  await list.getByText('Active power limit').click()
  const field = page.getByRole('textbox', { name: 'Active power limit' })
  await expect(page.getByText('Range: 0 to 110')).toBeVisible()
  // Just above the upper end of the range, 110, so the value must be refused before anything is
  // set.
  await field.fill('111')
  await button(page, 'OK').click()
  await expect(page.getByText('The value is out of range')).toBeVisible()
  await page.clock.runFor(2000)

  await field.fill('12.5')
  await loseAnswers(page, 1)
  await button(page, 'OK').click()
  await page.clock.runFor(2000)
  await loseAnswers(page, 0)
  // The limit must appear although its first answers were lost. The check has a timeout of only
  // 100 ms, so that a try that comes too early ends quickly.
  await sooner(page, () => expect(list).toContainText('12.5 %', { timeout: 100 }))
  // Also for who was looking at the device.
  await expect(list.getByRole('img', { name: 'Setting saved' })).toBeVisible()

  // He leaves before the device has the next one.
  await list.getByText('Active power limit').click()
  await field.fill('13.5')
  // The way back starts right after OK, without waiting for the mark that the setting is saved.
  await button(page, 'OK').click()
  await back(page, 'Intl_ParamSettingDetailsLocalDebug')
  await back(page, 'Intl_ParamSettingLocalDebug')
  // The question comes on leaving the settings, and the page closes only after it has been
  // answered.
  await page.getByRole('radio', { name: 'Save permanently' }).click()
  await button(page, 'OK').click()
  await sooner(page, () => expect(shown(page, 'Intl_ParamSettingLocalDebug')).toBeHidden({ timeout: 100 }))
  // The restart shows whether 13.5 was really kept: a value that was set only for the time being
  // would not be read again below.
  await page.evaluate(() => window.roof.modules[0]!.devices[2]!.restart())
  await open(page, 'Intl_ParamSettingLocalDebug')
  await page.getByText('Power settings').click()
  await expect(list).toContainText('13.5 %')
})

test('a value that is only confirmed stays as the device has it, whatever its editor', async ({ page }) => {
  const device = { ...inverter, sn: 'INV9000000000000H8', productProtocol: '900.000.000' }
  // The values the device is to hold, by address, one for each editor named below. The blank at
  // the end of the label is there on purpose: an editor that trims it would change the value
  // merely by being confirmed.
  const values = { 100: 1, 101: 0x8005, 104: 0x173b0a, 106: 'Roof ', 114: 100_002_003, 118: -12345, 119: 95 }
  // Writes what is given, if anything, and then reads all the addresses of the table. Called
  // without an argument it only reads.
  const held = (given = {}) =>
    page.evaluate(
      ([sn, wanted, own]) => {
        const one = window.roof.modules[2]!.devices.find((each) => each.sn === sn)!
        for (const [address, value] of Object.entries(own)) one.write(address, value as number)
        return Object.fromEntries(wanted.map((address) => [address, one.read(address)]))
      },
      [device.sn, Object.keys(values), given] as const,
    )
  await open(page, 'Intl_ParamSettingLocalDebug', device)
  // Opening the page joined the first module, but this device belongs to the third, so the phone
  // moves over before the values are read.
  await page.evaluate(() => window.sim.join('WIFI00000000000003'))
  // Makes sure that the device holds the values unchanged before the editors are tried, so that a
  // later difference can only come from them.
  expect(await held(values)).toEqual(values)
  await page.getByText('Every editor').click()
  const list = shown(page, 'Intl_ParamSettingDetailsLocalDebug')
  // The raw -12345 is shown in hundredths, as -123.45.
  await expect(list).toContainText('-123.45 V')
  for (const name of ['Mode', 'Functions', 'Start of day', 'Label', 'Profile version', 'Offset', 'Limit']) {
    const row = list.getByRole('button', { name })
    await row.click()
    // OK is pressed with nothing changed. The editor has to turn the value into its own form and
    // back without loss.
    await button(page, 'OK').click()
    const saved = row.getByRole('img', { name: 'Setting saved' })
    await sooner(page, () => expect(saved).toBeVisible({ timeout: 100 }))
  }
  // Reads the device itself, not the page, which might show a rounded or tidied value.
  expect(await held()).toEqual(values)
})

test('what a broken link left unknown is told once the device answers again', async ({ page }) => {
  await open(page, 'Intl_ParamSettingLocalDebug')
  await page.getByText('Power settings').click()
  const list = shown(page, 'Intl_ParamSettingDetailsLocalDebug')
  async function set(name: string, value: string): Promise<void> {
    await list.getByText(name).click()
    await page.getByRole('textbox', { name }).fill(value)
    await button(page, 'OK').click()
  }
  // The old value must be on the page first. Otherwise the dashes below could merely mean that
  // nothing had been read yet.
  await expect(list).toContainText('55 %')
  await loseAnswers(page, 1)
  await set('Active power limit', '44')
  // The device may or may not have taken 44, so neither that nor the old 55 may be claimed.
  await sooner(page, () => expect(list).toContainText('-- %', { timeout: 100 }))
  await loseAnswers(page, 0)
  // Another setting is used to get the device talking again. The unknown limit must then be read
  // along with it and turn out to be 44.
  await set('Power ramp rate', '7')
  await sooner(page, () => expect(list).toContainText('44 %', { timeout: 100 }))
})

test('after a grid code that nobody confirmed the next one is sent whole', async ({ page }) => {
  await open(page, 'Intl_LocalDebug_GridCode')
  const setting = shown(page, 'Intl_LocalDebug_GridCode')
  async function send(country: string, standard: string): Promise<void> {
    await setting.getByRole('button', { name: 'Grid code' }).click()
    await shown(page, 'Intl_LocalDebug_GridCode_Select').getByText(country, { exact: true }).click()
    await page.getByRole('radio', { name: standard }).click()
    // Waits until the chosen standard has arrived on the first page, so that OK sends that one and
    // not the code shown before.
    await expect(setting).toContainText(standard)
    await button(page, 'OK').click()
  }
  await expect(setting).toContainText('VDE-AR-N 4105')
  // Joining without a name leaves the phone in no module's network, so the code sent next can't
  // reach the device.
  await page.evaluate(() => window.sim.join())
  await send('Australia', 'AS/NZS 4777.2 A')
  // What it holds now, nobody knows.
  await sooner(page, () => expect(setting).toContainText('Select a grid code', { timeout: 100 }))
  await page.evaluate((ssid) => {
    window.sim.hide()
    window.sim.join(ssid)
    window.sim.show()
  }, module)
  // The device still has its first code, as nothing reached it. The page must find that out by
  // reading and not show the Australian one.
  await sooner(page, () => expect(setting).toContainText('VDE-AR-N 4105', { timeout: 100 }))
  await send('Belgium', 'C10/11')
  await sooner(page, () => expect(setting).toBeHidden({ timeout: 100 }))
  // The page is opened afresh, so that C10/11 comes from the device and not from what was chosen
  // before.
  await open(page, 'Intl_LocalDebug_GridCode')
  await expect(setting).toContainText('C10/11')
})

test('who leaves while something is being sent is told how it ended, and it is sent whole', async ({
  page,
}) => {
  // An empty object replaces the default parameters, since the list is not about a single device.
  await open(page, 'Intl_LocalDebugDeviceList', {})
  const list = shown(page, 'Intl_LocalDebugDeviceList')
  await expect(list).toContainText('INV0010000000000B2')
  // The entry belongs to the whole list, so the device is picked in a second step.
  const enter = async (entry: string) => {
    await list.getByRole('button', { name: entry }).click()
    await page.getByRole('option', { name: /INV0010000000000B2/ }).click()
  }
  const slowly = (delay: number) =>
    page.evaluate(
      (rate) => void Object.assign(window.roof.faults, { delay: rate, longestDelay: 3000 }),
      delay,
    )

  await enter('Grid code')
  const setting = shown(page, 'Intl_LocalDebug_GridCode')
  await expect(setting).toContainText('VDE-AR-N 4105')
  await setting.getByRole('button', { name: 'Grid code' }).click()
  await shown(page, 'Intl_LocalDebug_GridCode_Select').getByText('Australia', { exact: true }).click()
  await page.getByRole('radio', { name: 'AS/NZS 4777.2 A' }).click()
  // Answers slow down only after everything has been chosen, so that just the sending is drawn out
  // and is still going on when the user leaves.
  await slowly(1)
  await button(page, 'OK').click()
  await back(page, 'Intl_LocalDebug_GridCode')
  // The message names the device, because the user is no longer on its page when it comes.
  const told = page.getByText('INV0010000000000B2: Sent')
  await sooner(page, () => expect(told).toBeVisible({ timeout: 100 }), 700)
  // Back to full speed before the code is read again, which proves that it arrived whole.
  await slowly(0)
  await enter('Grid code')
  await expect(setting).toContainText('AS/NZS 4777.2 A')
  await back(page, 'Intl_LocalDebug_GridCode')

  await enter('Serial number')
  await shown(page, 'LocalDebug_Sn_Setting').getByRole('textbox').fill('NEW0010000000000Z9')
  await slowly(1)
  await button(page, 'OK').click()
  await page.goBack()
  // The list has to show the new serial number although the user left while it was being sent.
  await sooner(page, () => expect(list).toContainText('NEW0010000000000Z9', { timeout: 100 }))
})

test('an upgrade in parts that was cut off has failed, and begins anew', async ({ page }) => {
  const hybrid = { sn: 'HYB0010000000000C3', productTypeCode: '220', productProtocol: '001.000.000' }
  const name = 'Intl_LocalDebug_FirmwareUpgrade'
  const upgrade = shown(page, name)
  // Chooses the package each time, as a new attempt after a failure starts from the choice again.
  async function begin(): Promise<void> {
    await upgrade.getByRole('button', { name: 'Package' }).click()
    await page.getByText('HYB001_201004000.binw').click()
    await button(page, 'Upgrade now').click()
    await expect(upgrade).toContainText('Upgrading')
  }
  await open(page, name, hybrid)
  await begin()
  // The upgrade has to be well under way before it is cut off, so the test waits for 34%.
  await sooner(page, () => expect(upgrade).toContainText('34%', { timeout: 100 }))
  // A user who joins the module again is led back, also where the phone doesn't name the network.
  await page.goto('/?phone=harmony&holds=firmware')
  await open(page, 'Intl_LocalDebug', {})
  await button(page, 'Next').click()
  // The page that was loaded anew doesn't carry on from 34% but reports the failure and offers
  // Retry.
  await expect(upgrade).toContainText('Upgrade failed')
  await button(page, 'Retry').click()
  await begin()
  await sooner(page, () => expect(upgrade).toContainText('Upgrade complete', { timeout: 100 }))
  await open(page, 'Intl_LocalDebug_FirmwareUpgradeDeviceList', {})
  // The version in the list matches the number in the package's name, 201004000, which is written
  // here as 201.004.000.
  await expect(page.locator('.upgrade-device', { hasText: hybrid.sn })).toContainText('201.004.000')
})
