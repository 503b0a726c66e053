/*
 * Walks through the International home in a browser: the demo home, the tabs and what they
 * remember, late or refused figures, permissions, the newcomer's guide and forced upgrades. The
 * helpers at the top are locators, looked up anew at each use, so they stay valid when the page is
 * redrawn or reloaded. Where a test shapes what the cloud answers to the first load, it does so
 * with `fault` or `hold` before it calls `start`, because the home asks for its data as it opens.
 */
import { expect, fault, hold, knowPhone, shown, test, type Page } from './app'

const home = (page: Page) => shown(page, 'IntlHome')
/**
 * Confined to the navigation because the page body has a 'Create plant' button as well; `exact` is
 * needed since names otherwise match as parts of longer ones.
 */
const tab = (page: Page, name: string) =>
  home(page).getByRole('navigation').getByRole('button', { name, exact: true })
const today = (page: Page) => home(page).locator('.tile', { hasText: 'Daily generation' })

/** The International home in English, past its guide page. */
async function start(page: Page, { phone = '', ...user } = {} as { phone?: string; lackInfoType?: number }) {
  // What isn't `phone` is passed on as `user`, as lackInfoType is. `phone` is a query string and
  // has to stand before the hash: '?phone=android' gives
  // '/?phone=android#/pages/international/home/index'.
  await knowPhone(page, { as: 'owner', site: 'intl', user })
  await page.goto(`/${phone}#/pages/international/home/index`)
  await expect(home(page)).toBeVisible()
}

test('first start abroad, a look around the demo home, and out again', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: /^Skip/ }).click()
  const pictures = page.locator('.guide__swiper')
  await pictures.evaluate((swiper) => swiper.scrollTo({ left: swiper.scrollWidth, behavior: 'instant' }))
  await page.locator('.guide__foot .qx-button').click()
  await page.getByRole('button', { name: 'Try the demo site' }).click()
  await expect(home(page).getByText('Plant01')).toBeVisible()

  await tab(page, 'Statistics').click()
  await expect(today(page)).toContainText(/\d kWh|\d MWh/)
  await tab(page, 'Service').click()
  await home(page).getByRole('button', { name: 'Manuals' }).click()
  await expect(page.getByText('Not available on the demo site')).toBeVisible()

  await tab(page, 'Create plant').click()
  await expect(home(page).getByRole('heading', { name: 'Welcome' })).toBeVisible()
  await page.goBack()
  await expect(home(page).getByRole('heading', { name: 'Service center' })).toBeVisible()

  await tab(page, 'Me').click()
  await home(page).getByRole('button', { name: 'Sign out' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
  await expect(shown(page, 'Intl_Login')).toBeVisible()
})

test('signed in, each tab stays as it was left, until the sign-out', async ({ page }) => {
  await start(page)
  await expect(home(page).getByText('Plant01')).toBeVisible()
  const scroller = home(page).locator('.page__scroller')
  // The tabs are read through the same scroller locator, so the offset has to change with the tab:
  // 400 on Plants, 0 on the first visit to Statistics, 400 again on the return.
  const top = () => scroller.evaluate((element) => element.scrollTop)
  await scroller.evaluate((element) => element.scrollTo({ top: 400, behavior: 'instant' }))
  await tab(page, 'Statistics').click()
  expect(await top()).toBe(0)

  const month = home(page).getByRole('radio', { name: 'Month' })
  // Listening starts before the click, or a quick request would be missed. The address is tested
  // first because other requests may carry no JSON body to read `type` from.
  const asked = page.waitForRequest(
    (request) => /getUserTrendCurve/.test(request.url()) && request.postDataJSON().type === 2,
  )
  await month.click()
  expect((await asked).postDataJSON().dateStr).toMatch(/^\d{4}-\d\d$/)
  await home(page).getByRole('button', { name: 'Grid feed-in' }).click()
  await tab(page, 'Plants').click()
  expect(await top()).toBe(400)
  await tab(page, 'Statistics').click()
  await expect(month).toBeChecked()
  await expect(home(page).getByRole('button', { name: 'Grid feed-in' })).toHaveAttribute(
    'aria-pressed',
    'true',
  )

  // Back leaves the full screen, not the home.
  await home(page).getByRole('button', { name: 'Expand' }).click()
  await expect(tab(page, 'Plants')).toBeHidden()
  await page.goBack()
  await expect(tab(page, 'Plants')).toBeVisible()

  await page.reload()
  await tab(page, 'Me').click()
  await expect(home(page).getByText('ow***er@solvane.test')).toBeVisible()
  await home(page).getByRole('button', { name: 'Sign out' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
  await expect(shown(page, 'Intl_Login')).toBeVisible()
})

test('nothing moves when slow figures come, and a failure leaves what is known', async ({ page }) => {
  const figures = await hold(page, '/monitor/user/getStatisticsDataByUserId')
  await start(page)
  await tab(page, 'Statistics').click()
  await expect(today(page)).toContainText('--')
  const chart = home(page).locator('.trend')
  const before = await chart.boundingBox()
  await figures()
  await expect(today(page)).toContainText(/\d [kM]Wh/)
  // Compares x, y, width and height, so the chart may neither shift nor grow when '--' turns into
  // numbers.
  expect(await chart.boundingBox()).toEqual(before)

  await fault(page, { path: '/monitor/user/getStatisticsDataByUserId', kind: 'refused' })
  const asked = page.waitForResponse(/getStatisticsDataByUserId/)
  await tab(page, 'Service').click()
  await tab(page, 'Statistics').click()
  // Without this wait the old figures would pass the check before the refusal had arrived.
  await asked
  await expect(today(page)).toContainText(/\d [kM]Wh/)
})

test('the chart shows the day that it is where the user is', async ({ page }) => {
  // If the chart went by the device's clock, it would ask for another day and the wait below would
  // run out.
  const result = { dateStr: '2031-05-01', yearMonthStr: '2031-05', yearStr: '2031' }
  await fault(page, { path: '/now/timezone', kind: 'answer', result })
  await start(page)
  const asked = page.waitForRequest(
    (request) => /getUserTrendCurve/.test(request.url()) && request.postDataJSON().dateStr === '2031-05-01',
  )
  await tab(page, 'Statistics').click()
  await asked
  await expect(home(page).getByRole('button', { name: '2031-05-01' })).toBeVisible()
})

test('a tab without its permission is not there, and the home opens on the next one', async ({ page }) => {
  // No entry names the plants or statistics tab, so Service is the first one left and the home
  // opens there.
  const result = ['ViewServicePageTabbarButton', 'ViewMyPageTabbarButton', 'Alarm']
  await fault(page, { path: '/getButtonByUserId', kind: 'answer', result })
  await start(page)
  await expect(home(page).getByRole('heading', { name: 'Service center' })).toBeVisible()
  await expect(home(page).getByRole('navigation').last().getByRole('button')).toHaveText(['Service', 'Me'])
  await home(page).getByRole('button', { name: 'Alarm' }).click()
  await expect(shown(page, 'Intl_Alarm')).toBeVisible()
})

test('a newcomer is asked for an address once, then led to the first plant', async ({ page }) => {
  const none = { records: [], total: 0, pages: 0, current: 1, size: 10 }
  const counts = { sumNumber: 0, onlineNumber: 0, offlineNumber: 0, alarmNumber: 0, unboundNumber: 0 }
  await fault(page, { path: '/getAppPlantMatrix', kind: 'answer', result: none, count: 9 })
  await fault(page, { path: '/getPlantStatus', kind: 'answer', result: counts, count: 9 })
  await start(page, { lackInfoType: 2 })
  await expect(page.getByRole('alertdialog')).toContainText('no email address')
  await page.getByRole('button', { name: 'Skip' }).click()
  const guide = page.getByRole('dialog', { name: 'Tap here to create your plant' })
  await expect(guide).toBeVisible()
  // The guide draws its own copy of the button over the real one. Both are measured together, and
  // with 0 digits toBeCloseTo allows less than half a pixel between them.
  const [drawn, real] = await Promise.all([
    guide.getByRole('button', { name: 'Create plant' }).boundingBox(),
    tab(page, 'Create plant').locator('.qx-tabbar__icon').boundingBox(),
  ])
  expect(drawn!.x).toBeCloseTo(real!.x, 0)
  expect(drawn!.y).toBeCloseTo(real!.y, 0)
  await guide.getByRole('button', { name: 'Create plant' }).click()
  await home(page)
    .getByRole('button', { name: /^Create plant/ })
    .first()
    .click()
  await expect(shown(page, 'Scan')).toBeVisible()
  await page.goBack()
  await expect(home(page).getByText('Tap to create a plant')).toBeVisible()
  // The guide has been seen, so coming back to the empty home must not bring it up again.
  await expect(guide).toBeHidden()
})

test('a tab under forced upgrade gives way to an open one, where the user can stay', async ({ page }) => {
  const version = { versionCode: 999, versionName: '9.0.0', releaseFlag: 0 }
  const menuUrlList = ['pages/international/home/index/2']
  await fault(page, { path: '/getAppVersion', kind: 'answer', count: 9, result: version })
  await fault(page, { path: '/getForceUpgradeUrlList', kind: 'answer', count: 9, result: { menuUrlList } })
  // A function, because each wait serves one response and has to begin before the step that causes
  // it: the first load, then the return to the app.
  const closedPages = () => page.waitForResponse(/getForceUpgradeUrlList/)
  const known = closedPages()
  await start(page, { phone: '?phone=android' })
  // The tab can be found closed only once the list is known; a click before that could simply open
  // Statistics.
  await known
  await tab(page, 'Statistics').click()
  await page.getByRole('dialog').getByRole('button').last().click()
  await expect(home(page).getByText('Plant01')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()

  const askedAgain = closedPages()
  // Sends the app to the background and back, which makes it read the closed pages again; a tab
  // that isn't among them must still open after that.
  await page.evaluate(() => {
    const { sim } = window as unknown as { sim: { hide: () => void; show: () => void } }
    sim.hide()
    sim.show()
  })
  await askedAgain
  await tab(page, 'Service').click()
  await expect(home(page).getByRole('heading', { name: 'Service center' })).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
})
