/*
 * Covers settings sent to devices from afar: parameters, grid codes, firmware, resets and PV
 * strings, mostly with answers that fail, come late or get lost. open() brings the app to one page
 * with its parameters, and the tests steer the simulated cloud through /sim/work, fault() and
 * hold(). These have to be set before the tap whose request they concern. Tests that use sooner()
 * install the page's clock first, since the app's waiting runs on timers that the test moves on.
 */
import { expect, fault, hears, hold, knowPhone, shown, sooner, test, type Page } from './app'

const inverter = {
  dataSourceCode: '100',
  productTypeCode: '202',
  productModelCode: '001.000.000',
  sn: '30214501A2305170010216',
}

/**
 * Signs the phone in, loads the address, waits for the app and then opens the named page on top of
 * it. The order is fixed: window.app can't be used before it is ready. The address matters where
 * the kind of phone or the page beneath plays a part.
 */
async function open(
  page: Page,
  site: 'china' | 'intl',
  name: string,
  params: Record<string, unknown> = {},
  address = '/',
): Promise<void> {
  await knowPhone(page, { as: 'owner', site })
  await page.goto(address)
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(([to, given]) => window.app!.open(to, given), [name, params] as const)
  await expect(shown(page, name)).toBeVisible()
}
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Looks inside the named page, because the pages beneath it may have a Back button of their own.
 */
const back = (page: Page, name: string) =>
  shown(page, name).getByRole('button', { name: 'Back', exact: true }).click()

test('one bit is set through the cloud and the others stay; whoever leaves is asked whether to keep it', async ({
  page,
}) => {
  // Installed before the page loads, so that the timers which the app starts are under the test's
  // control from the beginning.
  await page.clock.install()
  await open(page, 'intl', 'Intl_ParamSetting', inverter)
  await page.getByText('Every editor').click()
  const list = shown(page, 'Intl_ParamSetting_ParamList')
  // Read from the right, bits 0, 2 and 4 are set. Lighting is bit 1, so 10101 becomes 10111 at the
  // end.
  await expect(list).toContainText('10101')

  // The device refuses first, and says why.
  const reason = 'The device is in standby'
  // Tells the simulated cloud how the next batch goes; what the caller gives comes last and
  // overrides the rest.
  const going = (course: object) =>
    page.request.post('/sim/work', { data: { kind: 'batch', at: 1, ...course } })
  await going({ ends: 'refused', reason })
  // The box is tapped once in either round. After the refusal it has to be empty again: had the
  // refused bit been kept, the second tap would clear it and the list would still say 10101.
  for (const outcome of [reason, 'Setting saved']) {
    await list.getByText('Functions').click()
    await page.getByRole('checkbox', { name: '1 - Lighting' }).click()
    await button(page, 'OK').click()
    await expect(page.getByText(outcome).first()).toBeVisible()
    await going({})
  }
  // The fifth bit has no option in the list.
  await expect(list).toContainText('10111')

  // Going from the list to the page before it asks nothing; the question comes when the device
  // itself is left.
  await back(page, 'Intl_ParamSetting_ParamList')
  await back(page, 'Intl_ParamSetting')
  await expect(page.getByText('How should the parameters be saved?')).toBeVisible()
  await page.getByRole('radio', { name: 'Save permanently' }).click()
  await button(page, 'OK').click()
  await sooner(page, () => expect(shown(page, 'Intl_ParamSetting')).toBeHidden({ timeout: 500 }))
})

test('a notification that would end the pages of a changed device asks first whether to keep the change', async ({
  page,
}) => {
  // Starts as an Android phone on another page of the app, so that there is something beneath the
  // device's page when the notification arrives.
  await open(page, 'china', 'ParamSetting', inverter, '/?phone=android#/pages/my/my')
  await page.getByText('Every editor').click()
  await page.request.post('/sim/work', { data: { kind: 'batch', at: 1 } })
  await page.getByText('Functions').click()
  await page.getByRole('checkbox', { name: '1 - Lighting' }).click()
  await button(page, 'OK').click()
  await expect(page.getByText('Setting saved').first()).toBeVisible()
  await page.evaluate(() => window.sim.notify({ extras: { type: '80' } }))
  await expect(page.getByText('How should the parameters be saved?')).toBeVisible()
  // While the question stands unanswered, the page to which the notification leads must not be
  // open yet.
  await expect(shown(page, 'Alarm')).toHaveCount(0)
})

test.describe('elsewhere', () => {
  test.use({ timezoneId: 'Asia/Kolkata' })

  test('a date with its time begins now, and comes back as it was set', async ({ page }) => {
    // 10:11:12 in this time zone is 04:41:12 in UTC. A mix-up of the two anywhere between the
    // wheel and the device would show another hour below.
    await page.clock.install({ time: new Date('2026-08-09T10:11:12+05:30') })
    await open(page, 'intl', 'Intl_ParamSetting', inverter)
    await page.getByText('Every editor').click()
    await page.getByText('Next service').click()
    await button(page, 'OK').click()
    const list = shown(page, 'Intl_ParamSetting_ParamList')
    // The seconds are left out, as the clock moves on while the test waits.
    await sooner(page, () => expect(list).toContainText('2026-08-09 10:11:', { timeout: 100 }))
  })
})

test('a grid code that does not fit lists why; one that fits is what the device then holds', async ({
  page,
}) => {
  await open(page, 'china', 'GridCodeSetting', { sn: inverter.sn, deviceType: '202' })
  const setting = shown(page, 'GridCodeSetting')
  async function send(country: string, standard: string): Promise<void> {
    await setting.getByRole('button', { name: 'Grid code' }).click()
    await shown(page, 'DeviceGridCode').getByText(country, { exact: true }).click()
    await page.getByRole('radio', { name: standard }).click()
    await button(page, 'OK').click()
  }
  // Waits for the code that the device holds now, so that a late reading can't overwrite the
  // choice made next.
  await expect(setting).toContainText('VDE-AR-N 4105')
  await send('South Korea', 'KEPCO')
  await expect(shown(page, 'GridCodeFault')).toContainText('220 V is beyond what this device is made for')
  // The refused code leaves the setting page in place beneath the list of faults, and the next one
  // is sent from there.
  await back(page, 'GridCodeFault')
  await send('Portugal', 'Azores')
  await expect(page.getByText('Grid code set')).toBeVisible()
  await back(page, 'GridCodeSetting')
  // Opened afresh, the page has to show what the device holds and not what was tapped before.
  await page.evaluate((sn) => window.app!.open('GridCodeSetting', { sn, deviceType: '202' }), inverter.sn)
  await expect(setting).toContainText('Azores')
})

test('a grid code that the cloud alone knows comes to the phone, and from there to a converter on site', async ({
  page,
}) => {
  await page.clock.install()
  await knowPhone(page, { as: 'owner', site: 'intl' })
  await page.goto('/?phone=android')
  await page.waitForFunction(() => window.app?.ready)
  // Opened with a type and no serial number: the codes are fetched for later use, before any
  // device is at hand.
  await page.evaluate(() => window.app!.open('IntlDeviceGridCode', { deviceType: 'EMS_PCS' }))
  const download = page.getByRole('button', { name: 'Download all' })
  await download.click()
  // The button goes away when the codes are on the phone. The part on site mustn't begin earlier.
  await expect(download).toBeHidden()

  await page.evaluate(() => {
    // The phone has to be in the device's network before the local page opens. Returning the
    // result of open() makes evaluate wait for it.
    window.sim.join('WIFI00000000000001')
    const converter = { sn: 'PCS0010000000000D4', productTypeCode: '209', productProtocol: '001.000.000' }
    return window.app!.open('Intl_LocalDebug_GridCode', converter)
  })
  const setting = shown(page, 'Intl_LocalDebug_GridCode')
  await setting.getByRole('button', { name: 'Grid code' }).click()
  await shown(page, 'Intl_LocalDebug_GridCode_Select').getByText('Italy', { exact: true }).click()
  await page.getByRole('radio', { name: 'CEI 0-16' }).click()
  await button(page, 'OK').click()
  await sooner(page, () => expect(setting).toBeHidden({ timeout: 100 }))
  // Asks the simulated device itself, because a page that closes without an error doesn't prove
  // that the code arrived there.
  const powerFactor = () => page.evaluate(() => window.roof.modules[0]!.devices[4]!.read('1037'))
  expect(await powerFactor()).toBe(-900)
})

test('one firmware file fails, the others arrive, and a retry brings it, too', async ({ page }) => {
  await open(page, 'china', 'FirmwareManagement')
  await page.getByRole('button', { name: 'Inverter', exact: true }).click()
  const list = shown(page, 'DeviceFirmware')
  await list.getByRole('checkbox', { name: 'Select all' }).click()
  // Refuses one of the two selected files, and does so once: the retry further down gets it
  // without the fault being lifted.
  await fault(page, { path: 'INV600_201005000.binw', kind: 'refused' })
  await button(page, 'Download').click()
  await expect(list.getByRole('alert')).toContainText('Not downloaded: INV600_201005000.binw')
  // The failed file isn't counted: of two selected, one is done and one failed, which gives 1/1.
  // After the retry it is 2/2.
  await expect(list).toContainText('Downloaded: 1/1')
  await button(page, 'Retry').click()
  await expect(list).toContainText('Downloaded: 2/2')
  await expect(list.getByRole('alert')).toBeHidden()
})

test('an upgrade shows its own end, not that of the last one, also after a visit elsewhere', async ({
  page,
}) => {
  await open(page, 'china', 'CloudFirmwareUpgrade', { sn: inverter.sn })
  const upgrade = shown(page, 'CloudFirmwareUpgrade')
  await upgrade.getByRole('button', { name: 'Package' }).click()
  await page.getByText('INV600_201005000.binw').click()
  // Installed only now, with the package chosen and before the tap, so that the timers which ask
  // for progress are moved by pass() alone.
  await page.clock.install()
  await button(page, 'Upgrade now').click()
  // The cloud still tells of last year's success.
  await expect(upgrade).toContainText('Preparing the upgrade')
  await expect(upgrade).not.toContainText('Upgrade complete')

  // Lets ten seconds pass for the page, which brings one question about the progress, and waits
  // for its answer. The wait is set up first, since the question may be sent while the clock still
  // runs.
  async function pass(): Promise<void> {
    const answer = page.waitForResponse(/getFirmwareUpgradeStatus/)
    await page.clock.runFor(10_000)
    await answer
  }
  await pass()
  await expect(upgrade).toContainText('25%')
  await back(page, 'CloudFirmwareUpgrade')
  await page.evaluate((sn) => window.app!.open('CloudFirmwareUpgrade', { sn }), inverter.sn)
  // Opening the page again asks at once. That moves the upgrade from 25% to 50% without a pass,
  // and two more passes bring it to its end.
  await expect(upgrade).toContainText('50%')
  await pass()
  await pass()
  await expect(upgrade).toContainText('Upgrade complete')
})

test('a reset whose answer is lost is followed; where the cloud knows of none, nobody is told to send it again', async ({
  page,
}) => {
  await page.clock.install()
  await open(page, 'intl', 'Intl_PowerSetting', inverter)
  // In both cases the app gets no answer to the command. In the first the cloud turns out to know
  // of the reset, and following it leads to success. In the second it knows of none, and the user
  // is told to check before trying again.
  for (const [kind, end] of [
    ['unheard', 'Device reset'],
    ['broken', 'check before you try again'],
  ]) {
    await fault(page, { path: '/batchSendParam', kind })
    await button(page, 'Reset').click()
    await button(page, 'OK').click()
    const progress = shown(page, 'Intl_PowerProgress')
    await sooner(page, () => expect(progress).toContainText(end!, { timeout: 500 }))
    // Back to the settings, where the second round finds its Reset button.
    await back(page, 'Intl_PowerProgress')
  }
})

test('a lost network is told once while a reset is followed, and the way back stays open', async ({
  page,
}) => {
  await page.clock.install()
  await open(page, 'intl', 'Intl_PowerSetting', inverter)
  // The reset never ends, so the app keeps asking about it throughout the test.
  await page.request.post('/sim/work', { data: { kind: 'batch', ends: 'never' } })
  await button(page, 'Reset').click()
  await button(page, 'OK').click()
  const progress = shown(page, 'Intl_PowerProgress')
  await expect(progress).toBeVisible()
  // From here on a notice stands as long as the test looks at it.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000)

  const notice = page.getByRole('alert')
  const isTold = () =>
    sooner(page, () => expect(notice).toContainText('Network error', { timeout: 100 }), 200)
  await page.context().setOffline(true)
  await isTold()
  // Five seconds offline bring further failures. The first notice has to run out in that time, and
  // none of them may raise it again.
  for (let second = 0; second < 5; second++) {
    await page.clock.runFor(1000)
    // The network doesn't follow the page's clock. Waiting for a real request that fails gives
    // those of the app time to fail as well.
    await page.evaluate(() => fetch('/').catch(() => undefined))
  }
  await expect(notice).toBeHidden()

  await page.context().setOffline(false)
  // One answer has to get through before the network goes again. It ends the first loss, so the
  // second one is told anew.
  const answer = page.waitForResponse(/getSendMsgList/)
  await page.clock.runFor(1000)
  await answer
  await page.context().setOffline(true)
  await isTold()
  await back(page, 'Intl_PowerProgress')
  await sooner(page, () => expect(shown(page, 'Intl_PowerSetting')).toBeVisible({ timeout: 100 }), 100)
})

test('who has left while a grid code was sent is told how that ended', async ({ page }) => {
  await open(page, 'china', 'GridCodeSetting', { sn: inverter.sn, deviceType: '202' })
  await expect(shown(page, 'GridCodeSetting')).toContainText('VDE-AR-N 4105')
  const reason = 'The device is in standby'
  await page.request.post('/sim/work', { data: { kind: 'grid code', at: 1, ends: 'refused', reason } })
  const answer = await hold(page, 'distributeGridCode')
  await button(page, 'OK').click()
  // Shows that the code is on its way. Going back earlier could leave the page before anything was
  // sent.
  await expect(page.getByRole('button', { name: /^Sending/ })).toBeVisible()
  await back(page, 'GridCodeSetting')
  // The message begins with the serial number, because the page that showed the device has been
  // left.
  await hears(page, answer, `${inverter.sn}: ${reason}`)
})

test('what comes late of one device never shows, nor is set, under the next', async ({ page }) => {
  const next = { ...inverter, sn: 'NEXT' }
  const openNext = (name: string) =>
    page.evaluate(([to, params]) => window.app!.open(to, params), [name, next] as const)

  // Holds the reading for the first device before its page opens. The page is then left and opened
  // for the next device, whose answer comes at once.
  const strings = await hold(page, 'getPvStringConfig')
  await open(page, 'china', 'ComponentConfigure', inverter)
  await back(page, 'ComponentConfigure')
  const string = { sn: next.sn, pvStringNo: 1, manufacturerName: 'Next maker', moduleName: 'Next module' }
  const ofNext = { path: '/getPvStringConfig', kind: 'answer', result: [string] }
  await fault(page, ofNext)
  await openNext('ComponentConfigure')
  await expect(shown(page, 'ComponentConfigure')).toContainText('Next module')
  // Now the strings of the first device arrive, after those of the next. Neither the list nor the
  // form opened from it may take them over.
  await strings()
  await fault(page, ofNext)
  await page.getByRole('button', { name: 'PV1' }).click()
  await expect(shown(page, 'ComponentEdit')).toContainText('Next maker')

  await page.evaluate((params) => window.app!.open('ParamSetting', params), inverter)
  await page.getByText('Every editor').click()
  await page.getByText('Functions').click()
  await page.getByRole('checkbox', { name: '1 - Lighting' }).click()
  await page.request.post('/sim/work', { data: { kind: 'batch', at: 1 } })
  const groups = await hold(page, 'getDevSendParamList')
  const asked = page.waitForRequest(/getDevSendParamList/)
  await button(page, 'OK').click()
  // Makes sure that the held request is the one for the first device; otherwise letting it go
  // below would prove nothing.
  expect((await asked).postDataJSON().sn).toBe(inverter.sn)
  await fault(page, {
    path: '/getDevSendParamList',
    kind: 'answer',
    result: [{ name: 'Next group', groupId: 1, paramList: [] }],
  })
  // The page is opened for the next device while the groups of the first are still on their way.
  await openNext('ParamSetting')
  await expect(shown(page, 'ParamSetting')).toContainText('Next group')
  await groups()
  await expect(shown(page, 'ParamSetting')).toContainText('Next group')
})

test('a PV string that is still being saved is not lost to the next one', async ({ page }) => {
  await open(page, 'china', 'ComponentConfigure', inverter)
  const edit = (name: string) => shown(page, 'ComponentConfigure').getByRole('button', { name }).click()
  const count = shown(page, 'ComponentEdit').getByLabel('Number of modules')
  // Does nothing in the first round, where no save is pending. From then on it lets go the save of
  // the round before.
  let answer = async (): Promise<unknown> => undefined
  for (const [name, modules] of [
    ['PV1', '17'],
    ['PV2', '9'],
  ] as const) {
    await edit(name)
    // The form waits for what is still being saved.
    await answer()
    // Filling waits until the field can be edited, and so until the pending save has been
    // answered.
    await count.fill(modules)
    answer = await hold(page, '/saveOrUpdate')
    await button(page, 'Submit').click()
    // Left before the save is answered, so the form asks first. Confirming must not drop what has
    // been sent.
    await page.goBack()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click()
  }
  // The save of PV2 is still open here. Once it is answered, PV1 must show its own 17 and not the
  // 9 that was entered last.
  await edit('PV1')
  await answer()
  await expect(count).toHaveValue('17')
})
