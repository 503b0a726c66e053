/*
 * Covers the overview with its figures and chart, and the operation reports from the list to the
 * saved picture. start opens the overview, as a signed-in user or, without one, on the demo site;
 * the report tests go on from there through window.app. Answers are held, refused or replaced to
 * see that a page keeps what it knows when a part of it fails.
 */
import { readFileSync } from 'node:fs'
import { expect, fault, hold, knowPhone, shown, test, type Page } from './app'

/** Opens the overview of the China site, the demo site's unless somebody is signed in. */
async function start(page: Page, as?: string, user?: object): Promise<void> {
  await knowPhone(page, { as, user })
  await page.goto('/#/pages/overview/overview')
  await expect(shown(page, 'Overview')).toBeVisible()
}

const cloud = (path: string) => `/monitor/user/${path}`

test.describe('overview', () => {
  test('the demo site: figures, periods, full screen and the way to the plants', async ({ page }) => {
    // The date stands still while timers keep running, so the periods are the same on any day the
    // test runs.
    await page.clock.setFixedTime('2026-12-22T12:00:00+01:00')
    await start(page)
    const overview = shown(page, 'Overview')
    const card = overview.locator('.arc-card')
    /** What the card and the chart below it both say of a period. */
    const agree = async (period: string) => {
      const line = overview.locator('.statistics__line', { hasText: `${period} generation` })
      // Waits for a figure that does not begin with zero. innerText below reads once without
      // retrying, and would otherwise take whatever stands there while loading.
      await expect(line).toHaveText(/: [1-9][\d.]+ [kM]Wh/)
      // "Daily generation: 12.3 kWh" is cut at the colon to "12.3 kWh" and closed up to "12.3kWh",
      // the way the card writes it.
      await expect(card).toContainText((await line.innerText()).split(': ')[1]!.replace(' ', ''))
    }
    await agree('Daily')
    await expect(card).toContainText('441.67kWp')
    await overview.getByRole('radio', { name: 'Month' }).click()
    await agree('Monthly')
    await expect(overview).toContainText(/\d[KMG]? trees/)

    const tabs = page.getByRole('navigation').filter({ hasText: 'Service' })
    await overview.locator('.statistics__figures .qx-image').click()
    await expect(card).toBeHidden()
    await expect(tabs).toBeHidden()
    // Back ends the full screen and stays on the overview, with the month still chosen.
    await page.goBack()
    await agree('Monthly')
    await expect(tabs).toBeVisible()

    await overview.getByRole('button', { name: 'Offline' }).click()
    await expect(shown(page, 'Station')).toBeVisible()
  })

  test('nothing moves while slow answers come, and a failed refresh leaves what is known', async ({
    page,
  }) => {
    // Both holds come before the start, so that they catch the very first requests and the
    // placeholders can be measured.
    const figures = await hold(page, cloud('getStatisticsDataByUserId'))
    const plants = await hold(page, '/monitor/statistics/powerPlant')
    await start(page, 'owner')
    const overview = shown(page, 'Overview')
    const chart = overview.locator('.statistics')
    await expect(overview.getByRole('button', { name: 'Online' })).toHaveText(/^--/)
    const before = await chart.boundingBox()
    await Promise.all([figures(), plants()])
    await expect(overview.locator('.arc-card')).toContainText(/\d[kMG]?Wh/)
    await expect(overview.getByRole('button', { name: 'Online' })).toHaveText(/^[1-9]/)
    // Position and size have to match those taken with the placeholders; a line more or less above
    // the chart would move it.
    expect(await chart.boundingBox()).toEqual(before)

    await fault(page, { path: cloud('getStatisticsDataByUserId'), kind: 'refused' })
    // 1800 of 1500 would be 120 percent, but the card stops at 100%. The 1500 appears as 1.5MWp,
    // which also proves that this part of the refresh arrived.
    const sunny = { realPowerSum: 1800, kwpSum: 1500 }
    await fault(page, { path: cloud('getPowerCapacityByUserId'), kind: 'answer', result: sunny })
    const month = overview.getByRole('radio', { name: 'Month' })
    await month.click()
    // Listening starts before the tabs are changed, since coming back sends the request.
    const asked = page.waitForResponse(/getStatisticsDataByUserId/)
    await page.getByRole('button', { name: 'Alarms' }).click()
    await page.getByRole('button', { name: 'Overview' }).click()
    // The refusal has to be in before the figures are checked; until then they would stand there
    // anyway.
    await asked
    await expect(overview.locator('.arc-card')).toContainText('100%')
    await expect(overview.locator('.arc-card')).toContainText('1.5MWp')
    await expect(month).toBeChecked()
    await expect(overview.locator('.arc-card')).toContainText(/\d[kMG]?Wh/)
  })

  test('asks once for a missing email address', async ({ page }) => {
    await start(page, 'owner', { lackInfoType: 2 })
    await expect(page.getByRole('alertdialog')).toContainText('no email address')
    await page.getByRole('button', { name: 'Add now' }).click()
    await expect(shown(page, 'ModifyEmail')).toBeVisible()
    await page.goBack()
    await expect(shown(page, 'Overview')).toBeVisible()
    await expect(page.getByRole('alertdialog')).toBeHidden()
  })
})

test.describe('operation reports', () => {
  const open = (page: Page, name: string, params?: Record<string, unknown>) =>
    page.evaluate(([route, given]) => window.app!.open(route, given), [name, params] as const)

  test('a report is found, read and saved as one sharp picture', async ({ page }) => {
    await start(page, 'owner')
    await fault(page, { path: '/getReportList', kind: 'refused' })
    await open(page, 'ReportList')
    await expect(shown(page, 'ReportList').getByText('Server error')).toBeVisible()
    await page.getByRole('tab', { name: 'Annual' }).click()
    await shown(page, 'ReportList').getByRole('button', { name: 'Annual operation report' }).first().click()
    const report = page.locator('#report')
    // All three charts have to be drawn before the picture is taken.
    await expect(report.locator('canvas')).toHaveCount(3)

    const downloading = page.waitForEvent('download')
    await page.getByRole('button', { name: 'Save picture' }).click()
    const download = await downloading
    expect(download.suggestedFilename()).toMatch(/^solvane-\d{4}\.png$/)
    await expect(page.getByText('Saved', { exact: true })).toBeVisible()

    const file = readFileSync(await download.path())
    const { width, height } = (await report.boundingBox())!
    expect(height).toBeGreaterThan(1500)
    // A PNG holds its width at byte 16 and its height at byte 20, high byte first. The picture has
    // two pixels for each one on the page: a report of 390 by 1800 gives 780 by 3600.
    expect([file.readUInt32BE(16), file.readUInt32BE(20)]).toEqual([width * 2, Math.round(height) * 2])
    // The last tenth holds the invitation to the app: a picture cut off there has one colour.
    const colours = await page.evaluate(
      async (address) => {
        const picture = await createImageBitmap(await (await fetch(address)).blob())
        const canvas = new OffscreenCanvas(picture.width, Math.floor(picture.height / 10))
        const context = canvas.getContext('2d')!
        // The negative offset leaves just the foot in view: of 4000 rows the canvas holds 400, and
        // drawing at 400 - 4000 = -3600 brings the last 400 onto it.
        context.drawImage(picture, 0, canvas.height - picture.height)
        const { data } = context.getImageData(0, 0, canvas.width, canvas.height)
        // The four bytes of a pixel are read as one number, so the set's size is the number of
        // different colours.
        return new Set(new Uint32Array(data.buffer)).size
      },
      `data:image/png;base64,${file.toString('base64')}`,
    )
    expect(colours).toBeGreaterThan(50)
  })

  test('a section that fails leaves the others, and back leaves the full screen first', async ({ page }) => {
    await start(page, 'owner')
    // Four refusals use up the first load. The retry then meets a single refusal, which leaves one
    // chart drawn and one section without data.
    await fault(page, { path: 'MonthReport', kind: 'refused', count: 4 })
    await open(page, 'ReportDetails', { type: 'month', date: '2024-02' })
    const report = page.locator('#report')
    await fault(page, { path: '/incomeDailyMonthReport', kind: 'refused' })
    await report.getByRole('button', { name: 'Retry' }).click()
    await expect(report.locator('canvas')).toHaveCount(1)
    await expect(report.getByText('No data')).toHaveCount(1)
    await expect(report.getByText('2024-02').first()).toBeVisible()

    await report.getByRole('button', { name: 'Expand' }).click()
    await expect(report.getByRole('button', { name: 'Collapse' })).toBeVisible()
    // The first step back folds the chart and leaves the report open.
    await page.goBack()
    await expect(report.getByRole('button', { name: 'Expand' })).toBeVisible()
  })

  test('a switch shows only what the cloud has taken', async ({ page }) => {
    await start(page, 'owner')
    await open(page, 'ReportSetting')
    const [month, year] = [page.getByRole('switch').first(), page.getByRole('switch').last()]
    await expect(month).toBeChecked()
    const sent = page.waitForRequest(/updatePushReportConfig/)
    await year.click()
    // The request carries both settings, not just the one that was tapped.
    expect((await sent).postDataJSON()).toEqual({ month: true, year: true })
    await expect(year).toBeChecked()
    await fault(page, { path: '/updatePushReportConfig', kind: 'refused' })
    await month.click()
    // After the refusal the switch still stands where the cloud last confirmed it.
    await expect(month).toBeChecked()
  })
})
