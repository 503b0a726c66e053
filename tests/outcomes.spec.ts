/*
 * Checks that the outcome of a change reaches a user who has meanwhile gone to another page, and
 * that it says what it belongs to. Each test holds the answer back, leaves the page or opens the
 * next one, and passes the release function to hears with the expected words.
 */
import { expect, fault, hears, hold, knowPhone, shown, test } from './app'

const NOTICES = '/device/sysUserAlarmNotifyConfig'

test('a change that is refused after its page was left is told by name, whatever code the cloud gives', async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner', site: 'intl' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(() => window.app!.open('Intl_PushNotify'))
  const notices = shown(page, 'Intl_PushNotify')
  await notices.getByRole('switch').first().click()
  // Set after the page has shown its switches, so the query that filled them is not held up.
  const answer = await hold(page, `${NOTICES}/queryAlarmNotifyConfig`)
  await fault(page, {
    path: `${NOTICES}/saveConfig`,
    kind: 'refused',
    code: 60099,
    message: 'Not allowed today',
  })
  await notices.getByRole('button', { name: 'Save' }).click()
  await page.goBack()
  await page.getByRole('alertdialog').getByRole('button').last().click()
  await expect(notices).toHaveCount(0)
  // The leading colon demands that a name stands before the cloud's message.
  await hears(page, answer, ': Not allowed today')
})

test('what was set for one device is told by its number over the page of the next', async ({ page }) => {
  const inverter = { dataSourceCode: '100', productTypeCode: '202', productModelCode: '001.000.000' }
  const open = (sn: string) =>
    page.evaluate((params) => window.app!.open('ParamSetting', params), { ...inverter, sn })
  await knowPhone(page, { as: 'owner' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await open('30214501A2305170010216')
  await page.getByText('Every editor').click()
  await page.getByText('Functions').click()
  await page.getByRole('checkbox', { name: '1 - Lighting' }).click()
  await page.request.post('/sim/work', { data: { kind: 'batch', at: 1 } })
  const answer = await hold(page, 'batchSendParam')
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  // The same page for another device now lies on top, so the message can't lean on what is in view
  // and has to carry the first number.
  await open('30214502B2306C10027')
  await hears(page, answer, '30214501A2305170010216 Functions: Setting saved')
})

test('a string that was refused is named, for an inverter has many', async ({ page }) => {
  await knowPhone(page, { as: 'owner' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(() => window.app!.open('ComponentEdit', { sn: '30214501A2305170010216', index: 1 }))
  const string = shown(page, 'ComponentEdit')
  // Waits for the stored value, so that a filled form is submitted.
  await expect(string.getByLabel('Number of modules')).toHaveValue('18')
  const answer = await hold(page, '/saveOrUpdate')
  await fault(page, { path: '/saveOrUpdate', kind: 'refused', message: 'Not allowed today' })
  await string.getByRole('button', { name: 'Submit' }).click()
  await page.goBack()
  await expect(string).toHaveCount(0)
  // The index counts from zero: index 1 in the call above is PV2 in the message.
  await hears(page, answer, '30214501A2305170010216 PV2: Not allowed today')
})
