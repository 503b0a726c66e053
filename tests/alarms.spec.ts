/*
 * Plays the alarm pages in a browser: the list and its search, work orders, and the settings for
 * who is notified and how. Most tests begin with `open`, which starts the app as the plant owner
 * and goes straight to a page by its route name. Faults and holds on the cloud's paths then stand
 * for refusals and slow answers. The expectations concern what the user sees, where he is in the
 * list, and the body that is sent when he saves.
 */
import { expect, fault, hold, knowPhone, shown, test, type Page } from './app'

const ALARMS = '/device/devAlarm/getAlarmPage'
const NOTICES = '/device/sysUserAlarmNotifyConfig'

/**
 * Waits until the app says that it is ready, because `window.app` doesn't exist while the page is
 * still loading. A fault for the first read must be set before this is called, as the page reads
 * its data at once.
 */
async function open(page: Page, route: string, site: 'china' | 'intl' = 'china') {
  await knowPhone(page, { as: 'owner', site })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate((name) => window.app!.open(name), route)
  return shown(page, route)
}

test('alarms of the tab: a failure is told, the newest state wins, and the user finds his place again', async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner' })
  await fault(page, { path: ALARMS, kind: 'refused' })
  const tab = await open(page, 'Alarm')
  const cards = tab.locator('.alarm-card')
  await tab.getByRole('alert').getByRole('button', { name: 'Retry' }).click()
  await expect(cards.first()).toContainText('Create work order')

  // The answer for `All` is held while the user moves on to `Handled`. When it comes, its open
  // alarms must not replace the handled ones.
  const late = await hold(page, ALARMS)
  await tab.getByRole('tab', { name: 'All' }).click()
  await tab.getByRole('tab', { name: 'Handled' }).click()
  await expect(cards.first()).not.toHaveClass(/alarm-card--open/)
  await late()
  await expect(tab.locator('.alarm-card--open')).toHaveCount(0)

  await tab.getByRole('tab', { name: 'All' }).click()
  const old = cards.filter({ hasText: 'GPS antenna' })
  await expect(async () => {
    // New rows are drawn once, and taken out again while they are far: one that was missed is looked for from the top.
    await tab.locator('.page__scroller').evaluate((scroller) => {
      // Scrolls on by 1500 pixels. A position that didn't change means the end of the list, and
      // the search starts over from the top.
      const { scrollTop } = scroller
      scroller.scrollBy(0, 1500)
      if (scroller.scrollTop === scrollTop) scroller.scrollTo(0, 0)
    })
    // The short timeout turns a card that isn't drawn yet into a quick miss, after which the loop
    // scrolls again.
    await old.scrollIntoViewIfNeeded({ timeout: 200 })
  }).toPass()
  const before = (await old.boundingBox())!.y
  await old.click()
  await expect(shown(page, 'AlarmDetails')).toContainText('GPS antenna')
  // Going back reads the list again. The position is compared after that answer, since it is the
  // new rows that could shift the card.
  const readAgain = page.waitForResponse((reply) => reply.url().endsWith(ALARMS))
  await page.goBack()
  await readAgain
  await expect(old).toBeVisible()
  expect((await old.boundingBox())!.y).toBe(before)

  // Other alarms are read from the top.
  await tab.getByRole('tab', { name: 'Handled' }).click()
  await expect(cards.first()).toBeInViewport()
})

test('who moves by keyboard comes back to the alarm that he opened', async ({ page }) => {
  const tab = await open(page, 'Alarm')
  // The third card, so that a focus that merely falls on the first one doesn't pass.
  const card = tab.locator('.alarm-card').nth(2).getByRole('button').first()
  await card.focus()
  await page.keyboard.press('Enter')
  await expect(shown(page, 'AlarmDetails')).toBeVisible()
  await page.goBack()
  await expect(card).toBeFocused()
})

test('a word that finds alarms is remembered; a search leaves the list of another device alone', async ({
  page,
}) => {
  const sn = '30214501A2305170010216'
  const all = await open(page, 'Intl_Alarm', 'intl')
  const pending = all.getByRole('tab', { name: /Pending/ })
  await expect(pending).toHaveText(/\(32\)/)
  // `void` drops the result of `push`, as `evaluate` would wait for a promise that it is given.
  await page.evaluate((of) => void window.app!.navigator.push('Intl_Alarm', { sn: of }), sn)
  const own = shown(page, 'Intl_Alarm')
  await expect(own.getByRole('tab', { name: /Pending/ })).toHaveText(/\(11\)/)

  const search = shown(page, 'Intl_AlarmSearch')
  // `nothing` finds no alarm and must be missing from the remembered words below; `Plant01` finds
  // all 11 of this device.
  for (const [word, count] of [
    ['nothing', 0],
    ['Plant01', 11],
  ] as const) {
    await own.locator('.qx-search').click()
    await search.locator('input').fill(word)
    await search.locator('input').press('Enter')
    await expect(own.getByRole('tab', { name: /Pending/ })).toHaveText(`Pending (${count})`)
  }
  await own.locator('.qx-search').click()
  await expect(search.locator('.search-words div button')).toHaveText(['Plant01'])
  // The first step back leaves the search and keeps its word. The second leaves the device, and
  // the list of all alarms has neither the word nor the smaller count.
  await page.goBack()
  await expect(own.locator('.qx-search input')).toHaveValue('Plant01')
  await page.goBack()
  await expect(own.locator('.qx-search input')).toHaveValue('')
  await expect(pending).toHaveText(/\(32\)/)
})

test('an alarm offers one work order, then its progress', async ({ page }) => {
  const tab = await open(page, 'Alarm')
  await tab.locator('.alarm-card', { hasText: 'Create work order' }).first().click()
  const alarm = shown(page, 'AlarmDetails')
  await alarm.getByRole('button', { name: 'Create work order' }).click()
  const form = shown(page, 'CreateWorkOrder')
  await form.getByRole('textbox', { name: 'Name' }).fill('Olivia')
  await form.getByRole('textbox', { name: 'Contact phone' }).fill('13900000003')
  await form.getByRole('button', { name: 'Submit' }).click()
  await expect(form).toHaveCount(0)
  // After the form closes, the alarm may be on top or lie under another page, so the loop steps
  // back only while it is hidden.
  await expect(async () => {
    if (await alarm.isHidden()) await page.goBack()
    await expect(alarm.getByRole('button', { name: 'View progress' })).toBeVisible({ timeout: 1000 })
  }).toPass()
  await expect(alarm.getByRole('button', { name: 'Create work order' })).toHaveCount(0)
})

test('the switch shows what the cloud has taken', async ({ page }) => {
  const settings = await open(page, 'NotifySetting')
  const toggle = settings.getByRole('switch')
  await expect(toggle).toBeChecked()
  await fault(page, { path: `${NOTICES}/saveConfig`, kind: 'refused' })
  // With the refusal held, the switch can be seen to move at once, and then to return when the
  // answer arrives.
  const answer = await hold(page, `${NOTICES}/saveConfig`)
  await toggle.click()
  await expect(toggle).not.toBeChecked()
  await answer()
  await expect(toggle).toBeChecked()
  await expect(settings).toContainText('Notification methods')
})

test('recipients: an account and a proven contact are told, and nobody else', async ({ page }) => {
  await knowPhone(page, { as: 'owner' })
  await fault(page, { path: `${NOTICES}/queryAlarmNotifyConfig`, kind: 'refused' })
  const recipients = await open(page, 'PushNotify')
  // Without the stored list there is no `Save`, which would overwrite recipients that the user has
  // not seen.
  await expect(recipients.getByRole('button', { name: 'Save' })).toHaveCount(0)
  await recipients.getByRole('button', { name: 'Retry' }).click()

  const people = recipients.locator('.person-card')
  // A new recipient is added at the end, hence `last`. The list of sources is a dialog outside the
  // page, so it is looked up from `page`.
  const add = async (source: string) => {
    await recipients.getByRole('button', { name: 'Add' }).click()
    await people.last().getByRole('button', { name: 'Source' }).click()
    await page.getByRole('dialog').getByText(source).click()
  }
  await add('Platform user')
  const name = people.first().getByRole('textbox')
  await name.fill('manager')
  await expect(people.first()).toContainText('manager@solvane.test')

  await add('Custom contact')
  await people.last().getByText('Email').click()
  const proof = shown(page, 'ChangeAlarmEmail')
  await proof.getByLabel('Email').fill('neighbour@solvane.test')
  await proof.getByRole('button', { name: 'Get code' }).click()
  await proof.locator('fieldset input').fill('123456')
  await expect(people.last()).toContainText('neighbour@solvane.test')

  // Saved at once: the account found before doesn't count any more.
  await name.fill('distributor')
  const saved = page.waitForRequest((request) => request.url().endsWith(`${NOTICES}/saveConfig`))
  await recipients.getByRole('button', { name: 'Save' }).click()
  const { receiverList } = (await saved).postDataJSON()
  // Items may have more fields than these, but the array must have exactly two, so a leftover
  // recipient would fail.
  expect(receiverList).toMatchObject([
    { email: 'distributor@solvane.test' },
    { email: 'neighbour@solvane.test', emailVerified: true },
  ])
  await expect(recipients).toHaveCount(0)
  // Opened afresh, to show that the names and kinds come back from the cloud.
  await page.evaluate(() => window.app!.open('PushNotify'))
  await expect(people).toHaveCount(2)
  await expect(name).toHaveValue('distributor')
  await expect(people.last()).toContainText('Custom contact')
})

test('a recipient of health notices whose record lacks the name is saved as it was', async ({ page }) => {
  // One name is null and the other is missing altogether. Filling in an empty text for the null
  // would fail the comparison at the end.
  const receiverList = [{ userId: '5', userName: null, phone: '13811112222' }, { userId: '6' }]
  const path = `${NOTICES}/queryEarlyWarningNotifyConfig`
  await fault(page, { path, kind: 'answer', count: 2, result: { id: '3', receiverList } })
  const form = await open(page, 'HealthPushNotification')
  await form.getByRole('switch').first().click()
  const saved = page.waitForRequest(/saveEarlyWarningConfig/)
  await form.getByRole('button', { name: 'OK' }).click()
  expect((await saved).postDataJSON()).toMatchObject({ innerMsgPushFlag: true, receiverList })
})
