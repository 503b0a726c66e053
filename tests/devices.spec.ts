/*
 * Opens the detail pages of several kinds of devices and checks how they hold up when the cloud
 * refuses, the day changes or the user has fewer rights. Most tests begin with `open`, which signs
 * in, loads the page and hands back locators for its parts. Faults are set just before the step
 * that is to meet them, and the same step is then often repeated to show that the page recovers.
 * Tests about the passing of a day hide and show the simulated phone, because the return to the
 * app is what must bring new figures.
 */
import { expect, fault, knowPhone, shown, test, type Page } from './app'

const DEVICES = '/device/devDeviceModel'
const EQUIPMENT = '/#/pages/station/equipment'
const inverter = '30214501A2305170010216'
const hybrid = '30526001H2305J00010011'

/**
 * The phone is made known before the address is loaded, and the visible "Information" tab tells
 * that the page is ready. The locators returned search anew whenever they are used, so they also
 * hold after a reload and for dialogs that open later. `confirm` is the last button of the open
 * dialog.
 */
async function open(page: Page, name: string, path: string, as = 'owner') {
  await knowPhone(page, { as, site: 'china', lang: 'en_US' })
  await page.goto(`${EQUIPMENT}/${path}`)
  const device = shown(page, name)
  await expect(device.getByRole('tab', { name: 'Information' })).toBeVisible()
  return {
    device,
    tab: (title: string) => device.getByRole('tab', { name: title }).click(),
    menu: device.locator('.qx-navbar').getByRole('button', { name: 'More' }),
    confirm: page.getByRole('alertdialog').getByRole('button').last(),
  }
}

test('an inverter: new name and capacity, and parameters of his own', async ({ page }) => {
  const { device, tab, confirm } = await open(page, 'InverterDetail', `inverter-detail/index?sn=${inverter}`)
  await tab('Information')
  // Only the first attempt is refused. The dialog has to stay open with its text, so that a second
  // tap on the same button can succeed.
  await fault(page, { path: `${DEVICES}/updateDevice`, kind: 'refused', message: 'Not now' })
  await device.getByText('Name', { exact: true }).click()
  const name = page.getByRole('alertdialog').getByRole('textbox')
  await name.fill('Roof south')
  await confirm.click()
  await expect(page.getByText('Not now')).toBeVisible()
  // What was typed is still there.
  await expect(name).toHaveValue('Roof south')
  await confirm.click()
  await expect(device.getByRole('heading', { name: 'Roof south' })).toBeVisible()

  await device.getByText('Installed capacity').click()
  await page.getByRole('alertdialog').getByRole('textbox').fill('0.8')
  await confirm.click()
  await expect(device.getByText('0.8 kW')).toBeVisible()

  await tab('Parameters')
  await expect(device.getByText('AC active power')).toBeVisible()
  await device.getByRole('button', { name: 'Customize' }).click()
  const choice = shown(page, 'CustomParameter')
  // What the user chooses replaces the parameters shown before rather than adding to them: "Total
  // Yield" appears at the end, and "AC active power" must be gone.
  await choice.getByText('Total Yield').click()
  await fault(page, { path: `${DEVICES}/updateUserParamList`, kind: 'refused', message: 'Not now' })
  await choice.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Not now')).toBeVisible()
  await choice.getByRole('button', { name: 'OK' }).click()
  await expect(device.getByText('Total Yield')).toBeVisible()
  await expect(device.getByText('AC active power')).toBeHidden()
})

test('one answer fails and the others stand; a failed refresh takes nothing away', async ({ page }) => {
  // Set before the page opens, so that its first reading of the DC side fails while the other
  // cards get their answers.
  await fault(page, { path: `${DEVICES}/dcParam`, kind: 'refused' })
  const { device } = await open(page, 'HybridInverterDetail', `hybrid-inverter-detail/index?sn=${hybrid}`)
  const dcSide = device.locator('.answer-card', { hasText: 'DC side' })
  await expect(device.getByText('A-phase')).toBeVisible()
  await expect(device.getByText('Daily generation').first()).toBeVisible()
  // Five inputs are enough to tell the two places apart: the card is checked for the first, and
  // the page behind "More" for the fifth.
  const inputs = [1, 2, 3, 4, 5].map((n) => ({
    mpptName: `MPPT${n}`,
    voltage: '600',
    current: '8',
    power: '4.8',
  }))
  // This answer has to outlast "Retry", as the page behind "More" and the way back must show the
  // same inputs.
  await fault(page, { path: `${DEVICES}/dcParam`, kind: 'answer', count: 9, result: inputs })
  await dcSide.getByRole('button', { name: 'Retry' }).click()
  await expect(dcSide.getByText('MPPT1')).toBeVisible()

  // The page before still shows the device, though its record can't be read again.
  await dcSide.getByRole('button', { name: 'More' }).click()
  await expect(shown(page, 'DcParams').getByText('MPPT5')).toBeVisible()
  // Set only while `DcParams` lies on top, so the refusal meets the reading that the return sets
  // off. The message proves that this reading was tried and failed before the old content is
  // checked.
  await fault(page, { path: `${DEVICES}/getDeviceDetails`, kind: 'refused', message: 'Not now' })
  await page.goBack()
  await expect(page.getByText('Not now')).toBeVisible()
  await expect(dcSide.getByText('MPPT1')).toBeVisible()
  await expect(device.getByRole('heading', { name: hybrid })).toBeVisible()
})

test('back leaves a full screen first, and the page stands where it was', async ({ page }) => {
  const { device } = await open(page, 'HybridInverterDetail', `hybrid-inverter-detail/index?sn=${hybrid}`)
  await device.getByRole('button', { name: 'Expand' }).click()
  await expect(device.getByRole('button', { name: 'Collapse' })).toBeVisible()
  // The first step back only ends the full screen. The button being in the viewport shows that the
  // page wasn't scrolled back to its top.
  await page.goBack()
  await expect(device.getByRole('tab', { name: 'Information' })).toBeVisible()
  await expect(device.getByRole('button', { name: 'Expand' })).toBeInViewport()
})

test('who comes back the next morning finds the figures of that day', async ({ page }) => {
  // A fixed start makes the dates certain: 15:00 on 21 June plus the 20 hours below is 11:00 on 22
  // June at the same offset. The clock must be installed before the page loads.
  await page.clock.install({ time: new Date('2026-06-21T15:00:00+02:00') })
  await knowPhone(page, { as: 'demo', site: 'china', lang: 'en_US' })
  // `slice(1)` drops the leading slash of `EQUIPMENT`, so the address has `?phone=android`
  // directly before its `#`. After the `#` it would belong to the route.
  await page.goto(`/?phone=android${EQUIPMENT.slice(1)}/hybrid-inverter-detail/index?sn=${hybrid}`)
  const device = shown(page, 'HybridInverterDetail')
  const made = device.locator('.power-summary')
  await expect(made).toContainText('Daily generation')
  await expect(device.getByText('2026-06-21')).toBeVisible()
  const before = await made.textContent()
  // The night passes while the app is hidden, and the date is checked only after it is shown
  // again.
  await page.evaluate(() => window.sim.hide())
  await page.clock.fastForward('20:00:00')
  await page.evaluate(() => window.sim.show())
  await expect(device.getByText('2026-06-22')).toBeVisible()
  // The new date can appear before the new figures do, so the text is read repeatedly until it
  // differs from the evening's.
  await expect.poll(() => made.textContent()).not.toBe(before)
})

test('the curves of a health warning follow the day, too', async ({ page }) => {
  // Moves the clock of the simulated cloud, not that of the page. Noon in UTC keeps clear of
  // midnight in most time zones.
  const day = (date: string) => page.request.post('/sim/clock', { data: { time: `${date}T12:00:00Z` } })
  await day('2026-06-21')
  await knowPhone(page, { as: 'owner', site: 'china', lang: 'en_US' })
  await page.goto('/?phone=android#/pages/service/health-consultation/detail?id=1681654200610000001')
  const warning = shown(page, 'HealthConsultationDetail')
  await expect(warning.getByText('2026-06-21', { exact: true })).toBeVisible()
  await day('2026-06-22')
  // Hiding and showing in one go is enough here: the return itself has to make the page ask for
  // the day again.
  await page.evaluate(() => (window.sim.hide(), window.sim.show()))
  await expect(warning.getByText('2026-06-22', { exact: true })).toBeVisible()
})

test('settings: not while the device is offline, and never for a guest', async ({ page }) => {
  const path = 'inverter-detail/index?sn=30214590A2401X0090'
  const own = await open(page, 'InverterDetail', path)
  await own.menu.click()
  await page.getByRole('option', { name: 'Parameters' }).click()
  await expect(page.getByText('The device is offline')).toBeVisible()

  // From now on the cloud calls the user a visitor. The reload is needed for the page to ask about
  // his rights anew.
  await fault(page, {
    path: '/device/plantPowerPlantModel/checkSharePower',
    kind: 'answer',
    result: { visitor: true },
  })
  await page.reload()
  await own.tab('Information')
  // The wait for the address comes first, because a menu that just isn't drawn yet would also
  // count as hidden.
  await expect(own.device.getByText('Plant address')).toBeVisible()
  await expect(own.menu).toBeHidden()
})

test('behind a module stands what has a page, and a battery has none', async ({ page }) => {
  const { device, tab } = await open(
    page,
    'CommunicationModuleDetail',
    'communication-module-detail/index?sn=30817001P230500011',
  )
  // One record without a page and one with a page come in the same answer, so the list itself has
  // to leave out the battery.
  const records = [
    { id: '1', sn: 'BATTERY', name: 'Battery', productTypeCode: '888' },
    { id: '2', sn: hybrid, name: 'Hybrid inverter', productTypeCode: '220' },
  ]
  await fault(page, { path: `${DEVICES}/loadedDevicePage`, kind: 'answer', result: { records, total: 2 } })
  await tab('Connected devices')
  // Once the inverter is visible the answer has been drawn. Before that, the check for the missing
  // battery would pass on an empty list.
  await expect(device.getByRole('button', { name: 'Hybrid inverter' })).toBeVisible()
  await expect(device.getByText('Battery', { exact: true })).toBeHidden()
})
