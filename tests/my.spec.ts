/*
 * Walks through the pages behind the My tab: account, language, factors, currency and signing out,
 * for an owner, for the demo site and for somebody who has just registered. The tests with an
 * owner or the demo site reach these pages by taps, while those for a newcomer open pages by name
 * through the app object on the window. Refused, unheard and held requests are staged just before
 * the step they are meant for, so the order of fault and tap matters. What counts is what the user
 * then sees, and in one case how often a change was sent.
 */
import { expect, fault, hold, knowPhone, shown, test, type Page } from './app'

/** The My tab of the China site in English, on the demo site unless somebody signs in. */
async function openMyTab(page: Page, as?: string): Promise<void> {
  await knowPhone(page, { as })
  await page.goto('/#/pages/overview/overview')
  await page.getByText('Me', { exact: true }).click()
  await expect(shown(page, 'My')).toBeVisible()
}

const signOut = (page: Page) => page.getByRole('button', { name: 'Sign out' })
const dialog = (page: Page) => page.getByRole('alertdialog')

test('an owner looks at the account, changes the photo and signs out', async ({ page }) => {
  await openMyTab(page, 'owner')
  // The entry shows the number with its middle masked, 139****0003, while the account page behind
  // it gives all of 13900000003.
  await page.getByRole('button', { name: /139\*{4}0003/ }).click()
  const account = shown(page, 'Account')
  await expect(account).toContainText('13900000003')

  const photo = account.getByRole('button', { name: 'Tap to change the photo' })
  await photo.click()
  // The wait for the file chooser starts before the tap that opens it. It is awaited only
  // afterwards, as awaiting it here would block that tap.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('option', { name: 'Choose from album' }).click()
  // A screenshot of the photo itself serves as a real PNG. The name ends in capitals, and the
  // address checked below must end in lower-case .png.
  await (await chooser).setFiles({ name: 'me.PNG', mimeType: 'image/png', buffer: await photo.screenshot() })
  await expect(page.getByText('Uploaded')).toBeVisible()
  await expect(photo.locator('img')).toHaveAttribute('src', /userImg\/.+-\d+\.png$/)
  await page.goBack()

  // A refusal leaves the question open, to be tried again.
  await fault(page, { path: '/auth/sysAuth/logout', kind: 'refused', code: 45001 })
  await signOut(page).click()
  await dialog(page).getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Refused')).toBeVisible()
  // The second OK is pressed without tapping Sign out again, so it works only if the dialog is
  // still open after the refusal.
  await dialog(page).getByRole('button', { name: 'OK' }).click()
  await expect(shown(page, 'Login')).toBeVisible()
  // The stored token is polled, as it need not be emptied at the very moment the login page shows.
  await expect.poll(() => page.evaluate(() => JSON.parse(localStorage.users).token)).toBe('')
})

test('an account that could not be read is read before it can be changed', async ({ page }) => {
  await openMyTab(page, 'owner')
  // The fault is set after the My tab has opened, so that it meets the reading done for the
  // account page.
  await fault(page, { path: '/getUserInfo', kind: 'refused' })
  await page.getByRole('button', { name: /139\*{4}0003/ }).click()
  await expect(page.getByText('Refused')).toBeVisible()
  // The tap has to bring the missing account first: the field must open with the name the cloud
  // holds, not empty.
  await shown(page, 'Account').getByText('Parent distributor').click()
  await expect(page.getByRole('textbox', { name: 'Parent distributor' })).toHaveValue('Helios Installations')
})

test('the demo site has a way out, too', async ({ page }) => {
  await openMyTab(page)
  await page.getByText('Terms and policies').click()
  await expect(page.getByText('Not available on the demo site')).toBeVisible()
  await signOut(page).click()
  await dialog(page).getByRole('button', { name: 'OK' }).click()
  await expect(shown(page, 'Login')).toBeVisible()
})

test('another language holds at once, also on the page below', async ({ page }) => {
  await openMyTab(page, 'owner')
  await page.getByRole('button', { name: 'Language' }).click()
  await page.getByRole('radio', { name: 'Deutsch' }).click()
  await expect(shown(page, 'Multilingual').getByRole('heading')).toHaveText('Sprache')
  await page.goBack()
  // The My page lay below while the language changed, and its own texts must have changed with it.
  await expect(page.getByRole('button', { name: 'Sprache Deutsch' })).toBeVisible()
  await expect(page.getByText('Übersicht')).toBeVisible()
})

test('factors are not lost by a tap too many; the one change of the currency is sent once', async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner', site: 'intl' })
  await page.goto('/#/pages/international/home/index')
  await page.getByText('Me', { exact: true }).click()
  await page.getByRole('button', { name: 'Environmental factors' }).click()
  const factors = shown(page, 'Intl_IncomeEp')
  await factors.getByRole('textbox').first().fill('0.5')
  await page.getByRole('button', { name: 'Back' }).click()
  // Cancel answers the question that Back raised. The page stays with the 0.5 typed in, so Submit
  // can still send it.
  await page.getByRole('button', { name: 'Cancel' }).click()
  await factors.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Submitted')).toBeVisible()
  await expect(factors).toBeHidden()

  await page.getByRole('button', { name: /^Earnings currency/ }).click()
  await page.getByText('EUR', { exact: true }).click()
  const sent: string[] = []
  // The listener is added before the fault and the tap, so that a repeated sending would be
  // counted, too.
  page.on('request', (request) => {
    if (/saveGeneral/.test(request.url())) sent.push(request.url())
  })
  await fault(page, { path: '/saveGeneralSettings', kind: 'unheard' })
  await page.getByRole('button', { name: 'Submit' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Changes saved')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Earnings currency EUR' })).toBeVisible()
  // This comes after the new currency is visible on the page. Two entries would mean that the
  // change had been sent again because its answer was not heard.
  expect(sent).toHaveLength(1)
})

/**
 * Pages for each site that a newcomer can open without having stored anything for them.
 */
const neverSet = {
  china: [
    'News',
    'MyIncomeEp',
    'ModifyName',
    'ReportSetting',
    'DeviceDataSetting',
    'HealthNotificationSetting',
  ],
  intl: ['Intl_News', 'Intl_IncomeUnit', 'Intl_IncomeEp', 'IntlDeviceDataSetting', 'Intl_NotifySetting'],
}
/** Somebody who has just registered opens the app. */
async function startAsNewcomer(page: Page, site: 'china' | 'intl'): Promise<void> {
  const account = 'new@solvane.test'
  const ask = (path: string, data: object) => page.request.post(`/${site}/api/auth/sysAuth/${path}`, { data })
  // The code is asked for before registering, because the registration has to present it. Both
  // calls go straight to the cloud's interface, without the app's own pages.
  await ask('sendVerificationCode', { account, operation: 1 })
  const proof = { email: account, verificationCode: '123456' }
  await ask('register', { ...proof, userName: 'newcomer', password: 'Solar2026' })
  // The phone is made to know the newcomer only now, after the account has been registered.
  await knowPhone(page, { as: 'newcomer', site })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
}
for (const site of ['china', 'intl'] as const) {
  test(`${site}: an empty chart leads to the first plant, a failed one says so`, async ({ page }) => {
    await startAsNewcomer(page, site)
    const home = site === 'china' ? 'Overview' : 'IntlHome'
    const open = () => page.evaluate((to) => window.app!.open(to, { activeTabKey: 2 }), home)
    await open()
    const chart = shown(page, home).locator('.statistics')
    await expect(chart).toContainText('Create your first plant')
    await chart.getByRole('button', { name: 'Create plant' }).click()
    // The sites part here: one opens the page for a new plant, the other asks for a device code to
    // be scanned first.
    if (site === 'china') await expect(shown(page, 'CreateStation')).toBeVisible()
    else await expect(page.getByText('Scan a device code to create a plant')).toBeVisible()

    await fault(page, {
      path: site === 'china' ? '/getChartDataByUserId' : '/getUserTrendCurve',
      kind: 'refused',
    })
    // The page is opened a second time so that the chart is loaded again, now with the refusal. A
    // failure must not look like an account without plants.
    await open()
    await expect(chart).toContainText('Could not be loaded')
    await expect(chart).not.toContainText('first plant')
  })

  test(`${site}: what a new user never set is no failure`, async ({ page }) => {
    await startAsNewcomer(page, site)
    for (const name of neverSet[site]) {
      await page.evaluate((to) => window.app!.open(to), name)
      const top = shown(page, name)
      // Waiting for a card or the empty notice comes first. On a page that is still blank, the
      // check that no failure is shown would pass without proving anything.
      await expect(top.locator('.card, .qx-empty').first()).toBeVisible()
      await expect(top.getByText('Could not be loaded')).toBeHidden()
    }
  })
}

test('a page that is opened again before a change is answered shows what the change led to', async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner', site: 'intl' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  const open = () => page.evaluate(() => window.app!.open('Intl_IncomeUnit'))
  await open()
  const euro = shown(page, 'Intl_IncomeUnit').getByRole('radio', { name: 'EUR' })
  await euro.click()
  // From here on the answer to the saving is kept back until the returned function is called.
  const answer = await hold(page, 'saveGeneralSettings')
  await page.getByRole('button', { name: 'Submit' }).click()
  // The request must have left before the page is closed, or there would be no change under way
  // when the page is opened again.
  await Promise.all([
    page.waitForRequest(/saveGeneralSettings/),
    page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click(),
  ])
  await page.goBack()
  // Its currencies come at once, the chosen one waits.
  await Promise.all([page.waitForResponse(/getDictDetailByLabelName/), open()])
  await answer()
  // The new page has to end up with EUR, although it was opened while the saving was still
  // unanswered.
  await expect(euro).toBeChecked()
})
