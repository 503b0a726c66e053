/*
 * Plays a user of the app against a simulated cloud: feedback, work orders, the help centre and
 * alarms. The tests enter through open, look for their controls in the page it returns, and use
 * shown for pages reached later. Where an answer is to be refused, lost or late, the fault or hold
 * is set before the step that sends the request. What counts is then what the user sees, and in
 * some tests the number of records that ask reads from the cloud, past the app's own pages.
 */
import { readFileSync } from 'node:fs'
import { expect, fault, hold, knowPhone, shown, test, type Page } from './app'

type Site = 'china' | 'intl'
const FLOW = '/manage/flowOrder'

/**
 * The phone's user and site are prepared before the page loads, so they are there when the app
 * starts. The route is then opened by name through the app itself, not by an address.
 */
async function open(page: Page, route: string, params: object = {}, as = 'owner', site: Site = 'china') {
  await knowPhone(page, { as, site })
  await page.goto('/')
  // Until the app's script has run, window.app is undefined; the question mark keeps the poll
  // going, and the next line can rely on the object.
  await page.waitForFunction(() => window.app?.ready)
  // evaluate passes just one argument into the page, so route and parameters travel as a pair.
  await page.evaluate(([name, given]) => window.app!.open(name, given), [route, params] as [string, never])
  return shown(page, route)
}

/** Asks the simulated cloud as the page's user would. */
async function ask<T>(page: Page, path: string, data: object = {}, site: Site = 'china'): Promise<T> {
  // Needs a page on which somebody is signed in: without a users entry JSON.parse gives null, and
  // reading its token throws.
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('users')!).token as string)
  // The site is the first part of the address, so a FLOW page query on the default site goes to
  // /china/api/manage/flowOrder/page.
  const reply = await page.request.post(`/${site}/api${path}`, { data, headers: { token, lang: 'en_US' } })
  return ((await reply.json()) as { result: T }).result
}

const picture = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)
/**
 * Returns once the files are chosen, not once they are uploaded. Callers therefore wait for the
 * counter, such as 1/5, or for the Retry button before they go on.
 */
async function attach(page: Page, kind: 'photo' | 'video', files: { name: string; buffer: Buffer }[]) {
  await page.getByRole('button', { name: `Add ${kind}` }).click()
  // The wait begins before the click that opens the chooser, since an event that fires earlier
  // would be missed. It is awaited only afterwards, or the click would never come.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('option', { name: 'Choose from album' }).click()
  // The type follows the kind and not the file name: clip.mp4 below holds the content of a webm
  // file and is sent as video/webm.
  const mimeType = kind === 'photo' ? 'image/png' : 'video/webm'
  await (await chooser).setFiles(files.map((file) => ({ ...file, mimeType })))
}

// Both sites go through the same steps; what differs is the prefix of the routes and the path that
// takes the feedback.
for (const site of ['china', 'intl'] as const) {
  test(`feedback on the ${site} site keeps each of its files, and the form when it is refused`, async ({
    page,
  }) => {
    const prefix = site === 'intl' ? 'Intl_' : ''
    const form = await open(page, `${prefix}FeedBack`, {}, 'owner', site)
    await form.getByPlaceholder('Enter', { exact: true }).fill('30214501A2305170010216')
    await form.getByPlaceholder('Describe').fill('The roof is on fire, see the pictures.')
    // As phones name what they take.
    const photo = { name: 'image.png', buffer: picture }
    // Two files with the same name and the same bytes: both must count, so neither name nor
    // content may be used to merge them.
    await attach(page, 'photo', [photo, photo])
    await expect(form).toContainText('2/5')
    await attach(page, 'video', [{ name: 'clip.mp4', buffer: readFileSync('sim/cloud/clip.webm') }])
    await expect(form).toContainText('3/5')

    const path = site === 'intl' ? '/operation/workOrder/createFeedbackOrder' : `${FLOW}/createFlowOrder`
    // The refusal meets the first submit only. Its message must appear and the form must still
    // hold its three files, because the second submit sends them without attaching anything again.
    await fault(page, { path, kind: 'refused', code: 10001, message: 'No room today' })
    await form.getByRole('button', { name: 'Submit feedback' }).click()
    await expect(page.getByText('No room today')).toBeVisible()
    await expect(form).toContainText('3/5')

    // The cloud takes it, and its answer is lost.
    await fault(page, { path, kind: 'unheard' })
    await form.getByRole('button', { name: 'Submit feedback' }).click()
    const list = shown(page, `${prefix}FeedBackList`)
    // A count of one covers both mistakes: a feedback given up because its answer was lost would
    // be missing, and one sent again would stand here twice.
    await expect(list.getByText('The roof is on fire')).toHaveCount(1)
    await list.getByText('The roof is on fire').click()
    // Only images served from the cloud's storage match. Three are expected, two photos and the
    // video, which shows up as an image too.
    const files = shown(page, `${prefix}FeedBackDetail`).locator('.upload-tile img[src*="/sim/storage/"]')
    await expect(files).toHaveCount(3)
    const addresses = await files.evaluateAll((images: HTMLImageElement[]) => images.map(({ src }) => src))
    // Had the equally named photos been stored under one address, three tiles would still be
    // visible but the set would hold only two entries.
    expect(new Set(addresses).size).toBe(3)
  })
}

test('a feedback with another photo is another one, also while the first is being sent', async ({ page }) => {
  const text = 'The roof is on fire, see the picture.'
  await open(page, 'FeedBack')
  // The answers are kept back until answer is called after the loop, so the first feedback is
  // still on its way when the second is sent.
  const answer = await hold(page, `${FLOW}/createFlowOrder`)
  // Text and file name stay the same in both rounds; only the bytes differ, the second buffer
  // being the picture twice in a row.
  for (const buffer of [picture, Buffer.concat([picture, picture])]) {
    const form = shown(page, 'FeedBack')
    await form.getByRole('button', { name: 'Other' }).click()
    await form.getByPlaceholder('Describe').fill(text)
    await attach(page, 'photo', [{ name: 'image.png', buffer }])
    await expect(form).toContainText('1/5')
    const sent = page.waitForRequest(/createFlowOrder/)
    await form.getByRole('button', { name: 'Submit feedback' }).click()
    // Going back before the request has left could cancel the sending instead of overtaking it.
    await sent
    // The second round ends here and stays on the form, from where the released answer leads to
    // the list. Only the first has to leave and open a new form.
    if (buffer !== picture) break
    await page.goBack()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click()
    await page.evaluate(() => window.app!.open('FeedBack'))
  }
  await answer()
  await expect(shown(page, 'FeedBackList').getByText(text)).toHaveCount(2)
})

test('a photo that was not stored is not left out without a word', async ({ page }) => {
  const form = await open(page, 'FeedBack')
  await form.getByRole('button', { name: 'Other' }).click()
  await form.getByPlaceholder('Describe').fill('See the picture.')
  // Set before the photo is attached, because the upload starts with the choice of the file and
  // not with the submit.
  await fault(page, { path: '/ossUpload', kind: 'refused' })
  await attach(page, 'photo', [{ name: 'image.png', buffer: picture }])
  await form.getByRole('button', { name: 'Retry' }).waitFor()
  const question = page.getByRole('alertdialog')
  // Cancel has to leave the form as it was, so that the next submit asks the same question; only
  // Confirm sends the feedback without the photo.
  for (const answer of ['Cancel', 'Confirm']) {
    await form.getByRole('button', { name: 'Submit feedback' }).click()
    await expect(question).toContainText('Some files have not been uploaded')
    await question.getByRole('button', { name: answer }).click()
  }
  await expect(page.getByText('Submitted. Thank you')).toBeVisible()
  await expect(form.getByRole('button', { name: 'Retry' })).toBeHidden()
})

test('a reminder whose answer is lost was sent, and is not offered again', async ({ page }) => {
  const order = await open(page, 'WorkOrderDetail', { id: '1681654200120000003' }, 'manager')
  const bell = order.getByRole('button', { name: 'Remind the assignee' })
  // The cloud receives the reminder, so the app has to find out that it worked instead of
  // reporting a failure and inviting a second one.
  await fault(page, { path: `${FLOW}/pushReminderMessage`, kind: 'unheard' })
  await bell.click()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Reminder sent')).toBeVisible()
  await expect(bell).toBeHidden()
})

test('a new work order: another device drops the alarm, and a lost draft makes no second order', async ({
  page,
}) => {
  const form = await open(page, 'CreateWorkOrder', {}, 'distributor')
  // Names match by part and regardless of case unless exact is set, so "Name" would also find
  // "Plant name".
  const row = (name: string) => form.getByRole('group', { name, exact: true })
  const sn = row('Device SN').getByRole('textbox')
  await sn.fill('30214591A2401X0091')
  await row('Alarm').getByRole('button').click()
  await page.getByRole('option').first().click()
  await expect(row('Description').getByRole('textbox')).toHaveValue(/^30214591A2401X0091 reported \d/)

  await sn.fill('305260022306000022')
  // Moves the focus out of the SN field. The plant name that fills in next shows that the new
  // device is known, and only then is it meaningful that the alarm is empty.
  await row('Module PN').getByRole('textbox').focus()
  await expect(row('Plant name').getByRole('textbox')).not.toHaveValue('')
  await expect(row('Alarm').getByRole('textbox')).toHaveValue('')
  // The description written for the first device names its SN and the time of its alarm; it must
  // be replaced by one for the new SN.
  await expect(row('Description').getByRole('textbox')).toHaveValue('305260022306000022 reported an alarm')

  await row('Name').getByRole('textbox').fill('Olivia')
  await row('Contact phone').getByRole('textbox').fill('13900000003')
  await fault(page, { path: `${FLOW}/draftFlowOrder`, kind: 'refused', code: 10001, message: 'Busy' })
  const submit = form.getByRole('button', { name: 'Submit' })
  await submit.click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Busy')).toBeVisible()
  // This time the draft arrives and only its answer is lost. The form must close all the same,
  // without a second draft turning into another order.
  await fault(page, { path: `${FLOW}/draftFlowOrder`, kind: 'unheard' })
  await submit.click()
  await expect(form).toBeHidden()
  const { records } = await ask<{ records: object[] }>(page, `${FLOW}/page`, {
    roleTabMark: 0,
    idOrSn: '305260022306000022',
  })
  // One was there before.
  expect(records).toHaveLength(2)
})

test('a corrected work order is sent, though the first one has arrived without an answer', async ({
  page,
}) => {
  const form = await open(page, 'CreateWorkOrder', {}, 'distributor')
  const field = (name: string) => form.getByRole('group', { name, exact: true }).getByRole('textbox')
  const idOrSn = '305260022306000022'
  await field('Device SN').fill(idOrSn)
  await field('Name').fill('Olivia')
  await field('Contact phone').fill('13900000003')
  // The address is filled in from the device, so waiting for it keeps the submit from running
  // ahead of that lookup.
  await expect(field('Address')).not.toHaveValue('')
  await fault(page, { path: `${FLOW}/createFlowOrder`, kind: 'unheard' })
  // The orders are counted before; a look at them fails, too.
  await fault(page, { path: `${FLOW}/page`, kind: 'slow', delay: 0 })
  // Faults on one path are used up in turn: the slow one without delay lets the first count pass,
  // and this one hits the look after sending. The app then cannot tell whether the order arrived.
  await fault(page, { path: `${FLOW}/page`, kind: 'refused' })
  const submit = async () => {
    await form.getByRole('button', { name: 'Submit' }).click()
    await page.getByRole('button', { name: 'Confirm' }).click()
  }
  await submit()
  await expect(page.getByText('It may have worked')).toBeVisible()
  // The changed text makes it a different order. Taking it for the one that has already arrived
  // would lose the correction.
  await field('Description').fill('It is the other fan')
  await submit()
  await expect(form).toBeHidden()
  const { records } = await ask<{ records: object[] }>(page, `${FLOW}/page`, { roleTabMark: 0, idOrSn })
  // One was there before.
  expect(records).toHaveLength(3)
})

test('a fault is handled over two visits, and handed on only to whom was chosen', async ({ page }) => {
  const id = '1681654200120000003'
  const order = await open(page, 'WorkOrderDetail', { id }, 'distributor')
  // A locator is resolved at each use, so it can be made before the page is open and serves both
  // visits.
  const form = shown(page, 'HandleWorkOrder')
  await order.getByRole('button', { name: 'Handle' }).click()
  await form.getByRole('group', { name: 'Solution' }).getByRole('button').click()
  await page.getByRole('checkbox', { name: 'Device replaced' }).click()
  await page.getByRole('checkbox', { name: 'Part replaced' }).click()
  await page.getByRole('button', { name: 'OK' }).click()
  await form.getByRole('group', { name: 'Fault name' }).getByRole('button').click()
  const names = shown(page, 'SelectFaultName')
  await names.getByPlaceholder('Search fault names').fill('xyz')
  await names.getByPlaceholder('Search fault names').fill('display')
  await names.getByText('Display stays dark').click()
  await form.getByRole('button', { name: 'Save' }).click()

  await order.getByRole('button', { name: 'Handle' }).click()
  // The checkbox was found by the part "Part replaced" of its name; the field shows the full
  // label, joined to the other by the list comma.
  await expect(form.getByRole('group', { name: 'Solution' }).getByRole('textbox')).toHaveValue(
    'Device replaced、Part replaced or repaired',
  )
  await expect(form.getByRole('group', { name: 'Fault name' }).getByRole('textbox')).toHaveValue(
    'Display stays dark',
  )

  // Whom a typed name doesn't choose, it drops.
  await form.getByRole('button', { name: 'Reassign' }).click()
  const assignee = form.getByRole('group', { name: 'Assignee' })
  await assignee.getByRole('button', { name: 'Mira Stone' }).click()
  // Typing over the name undoes the choice of Mira Stone. The submit must then ask for an
  // assignee, and not send her or the bare text.
  await assignee.getByRole('textbox').fill('Olivia')
  await form.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Select the assignee')).toBeVisible()
  await assignee.getByRole('button', { name: 'Olivia Sommer' }).click()
  await fault(page, { path: `${FLOW}/operateWorkOrder`, kind: 'unheard' })
  // The log is where the app could see whether the step arrived. With this look refused as well,
  // it can only say that it may have worked.
  await fault(page, { path: `${FLOW}/flowOrderLogs`, kind: 'refused' })
  await form.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('It may have worked')).toBeVisible()
  // Nobody must believe that his second choice holds.
  await assignee.getByRole('textbox').fill('Mira')
  await assignee.getByRole('button', { name: 'Mira Stone' }).click()
  await form.getByRole('button', { name: 'Submit' }).click()
  // Olivia Sommer was already assigned by the unanswered request, so the later choice of Mira
  // Stone comes too late and the user is told so.
  await expect(page.getByText('Your earlier version has arrived')).toBeVisible()
  await expect(form).toBeHidden()
  await expect(order.getByRole('button', { name: 'Handle' })).toBeHidden()
})

test('what somebody else has closed is no longer offered', async ({ page }) => {
  const id = '1681654200120000004'
  const order = await open(page, 'WorkOrderDetail', { id })
  await expect(order.getByRole('button', { name: 'Handle' })).toBeVisible()
  await order.getByRole('button', { name: 'Handle' }).click()
  await expect(shown(page, 'HandleWorkOrder')).toBeVisible()
  // Changes the order past the open page, which still holds the record from before.
  await ask(page, `${FLOW}/operateWorkOrder`, { orderId: id, operateType: 6 })
  // Set before going back, since the return is what fetches the details anew. While that answer is
  // held, the old text must not give way to an empty page.
  const news = await hold(page, `${FLOW}/generalDetails`)
  await page.goBack()
  // The old record stands until the new one is there.
  await expect(order.getByText('The display stays dark.').first()).toBeVisible()
  await news()
  await expect(order.getByRole('button', { name: 'Reopen' })).toBeVisible()
})

test('half a filter is no filter: the list goes on as it began', async ({ page }) => {
  const list = await open(page, 'MyWorkOrder', {}, 'manager')
  await list.getByRole('tab', { name: 'All (28)' }).click()
  await expect(list.getByText('1681654200120000001')).toBeVisible()
  await list.getByRole('button', { name: 'Filter' }).click()
  await page.getByRole('button', { name: 'In progress', exact: true }).click()
  // A click beside the panel closes it without confirming the status just picked.
  await page.mouse.click(20, 400)
  await expect(page.getByRole('button', { name: 'In progress', exact: true })).toBeHidden()
  const last = list.getByText('Yearly check, part 22.').first()
  // More entries come as the list is scrolled, so each try scrolls 1500 pixels further and looks
  // only briefly before the next one.
  await expect(async () => {
    await list.locator('.page__scroller').evaluate((scroller) => scroller.scrollBy(0, 1500))
    await expect(last).toBeVisible({ timeout: 100 })
  }).toPass()
})

test('the help centre can be read after a failure: a manual, and a video that plays', async ({ page }) => {
  // The manuals are requested as soon as the page opens, so the fault has to come before open.
  await fault(page, { path: '/sys/sysContentManagementModel/getSysContentManagement', kind: 'refused' })
  const manuals = await open(page, 'OperationManual')
  await manuals.getByRole('button', { name: 'Retry' }).click()
  await manuals.getByText('String inverter: user manual').click()
  await expect(shown(page, 'Article').locator('.pdf-page').first()).toBeVisible()

  await page.evaluate(() => void window.app!.navigator.push('OperationVideo'))
  await shown(page, 'OperationVideo').getByText('Mount the communication module').click()
  const video = shown(page, 'OperationVideoPlayer').locator('video')
  // A player can be visible without playing; a time above zero proves that the video really runs.
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0)
})

test('International: an alarm leads to its work order, and back from there to the alarm', async ({
  page,
}) => {
  const id = '1681654200110000001'
  const alarm = await open(page, 'Intl_AlarmDetail', { id }, 'owner', 'intl')
  await alarm.getByRole('button', { name: 'Service work order' }).click()
  const form = shown(page, 'Intl_CreateWorkOrder')
  const submit = form.getByRole('button', { name: 'Create work order' })
  // Submitted without a country code on purpose: the form must ask for it before anything is sent.
  await submit.click()
  await expect(page.getByText('Select the country code')).toBeVisible()
  await form.getByRole('button', { name: 'Country code' }).click()
  await page.getByRole('option', { name: 'Germany +49' }).click()
  await fault(page, { path: '/operation/workOrder/createWorkOrder', kind: 'unheard' })
  await submit.click()
  const order = shown(page, 'Intl_WorkOrderInformation')
  await order.getByRole('tab', { name: 'Progress' }).click()
  await expect(order).toContainText('Your work order has been submitted.')
  // One step back reaches the alarm, so the form must not stay in the history between it and the
  // order.
  await page.goBack()
  await expect(shown(page, 'Intl_AlarmDetail')).toBeVisible()

  // The cloud has nothing to say about this alarm.
  await fault(page, { path: 'selectMessageByAlarm', kind: 'answer', result: null })
  await page.evaluate(() => void window.app!.navigator.push('Intl_CreateWorkOrder', { alarmId: '1' }))
  const sn = form.getByRole('group', { name: 'SN' }).getByRole('textbox')
  await sn.fill('INV6000000000000A1')
  // Leaving the field completes the entry of the SN, which the feedback form is to take over.
  await sn.blur()
  // Without an alarm there is no order, but feedback about the same device.
  await form.getByRole('button', { name: 'Report the problem as feedback' }).click()
  const about = shown(page, 'Intl_FeedBack').getByRole('textbox', { name: 'Device SN' })
  await expect(about).toHaveValue('INV6000000000000A1')
})
