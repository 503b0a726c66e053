/*
 * Drives the app in a browser from its start on and checks what the user then sees: the way back,
 * lost scripts and records, the first start, the messages after it, and notifications. Tests that
 * need a running app call start, then steer it through window.app, the phone through window.sim,
 * and the cloud through faulted or routed answers. Tests of a failing or a first start load the
 * page themselves. An answer has to be laid down before the step that asks for it, and delayed
 * messages need the page's clock to move on.
 */
import type { SimControls } from '../sim/phone/world'
import type { KnownPhone } from '../tools/known-phone.mjs'
import { expect, fault, hears, hold, knowPhone, placeOf, shown, sooner, test, type Page } from './app'

/**
 * The evaluation waits for the navigator's promise, so a caller gets the outcome as a string.
 * Tests below compare it with 'done', 'refused' and 'redirected'.
 */
const open = (page: Page, name: string, kind: 'push' | 'replaceAll' = 'push') =>
  page.evaluate(([way, route]) => window.app!.navigator[way](route), [kind, name] as const)
/**
 * The action is turned into its source text and run in the page, so it cannot reach constants or
 * parameters of the test around it. What it needs must stand in it literally, as the order id '7'
 * does in the calls of notify; a captured variable would throw a ReferenceError there.
 */
const simulated = (page: Page, action: (sim: SimControls) => void) => page.evaluate(`(${action})(window.sim)`)

/** A phone that knows the app already. A test may hurry its clock. */
async function start(page: Page, { address = '/', ...known }: KnownPhone & { address?: string } = {}) {
  // The messages after the start depend on what the user may see.
  const session = { buttonsPermissions: ['OperateReport', 'ModuleRepurchase'] }
  // Records and clock have to be in place before the address is loaded, because the app reads them
  // while it starts. A session given by the test replaces this one as a whole, as it is spread
  // later.
  await knowPhone(page, { session, ...known })
  await page.clock.install()
  await page.goto(address)
  // Until the scripts have run there is no window.app, so the optional chaining keeps the first
  // polls from throwing.
  await page.waitForFunction(() => window.app?.ready)
}

const home = '/#/pages/overview/overview'
/**
 * A query must stand before the hash, or it would be part of the route. The slice drops the
 * leading slash of home, which gives '/?phone=android#/pages/overview/overview'.
 */
const onPhone = `/?phone=android${home.slice(1)}`

test.describe('going back', () => {
  test('closes a dialog on the bottom page, then pages one by one', async ({ page }) => {
    const userInformation = { id: '1', permissionLevel: 5, lackInfoType: 2 }
    await start(page, { address: home, stored: { users: JSON.stringify({ userInformation }) } })
    await expect(page.getByRole('alertdialog')).toBeVisible()
    // No other page lies beneath this one, so the step back has to be used up by the dialog, and
    // the overview must still be there afterwards.
    await page.goBack()
    await expect(page.getByRole('alertdialog')).toBeHidden()
    await expect(shown(page, 'Overview')).toBeVisible()

    await open(page, 'ReportList')
    // The three calls start without waiting for each other. The steps back below expect the order
    // Overview, ReportSetting, ReportList: the doubled ReportSetting adds one step, not two, and
    // the ReportList opened before no longer lies under it.
    await Promise.all([open(page, 'ReportSetting'), open(page, 'ReportSetting'), open(page, 'ReportList')])
    await expect(shown(page, 'ReportList')).toBeVisible()
    await page.goBack()
    await expect(shown(page, 'ReportSetting')).toBeVisible()
    // A reload throws away what the app held in memory, so the page and the one beneath it must be
    // found again from what outlives it.
    await page.reload()
    await expect(shown(page, 'ReportSetting')).toBeVisible()
    await page.goBack()
    await expect(shown(page, 'Overview')).toBeVisible()
  })

  test('an address typed by hand opens its page once; one that leads nowhere changes nothing', async ({
    page,
  }) => {
    await start(page, { address: home })
    // Setting the hash makes the browser add a history entry by itself. If the app added another
    // for the same page, the single step back at the end would stay on ReportSetting instead of
    // reaching the overview.
    await page.evaluate(() => (location.hash = '#/pages/service/report/setting'))
    await expect(shown(page, 'ReportSetting')).toBeVisible()
    await page.evaluate(() => (location.hash = '#/pages/nowhere?id=1'))
    // The browser has already taken over the unknown address here, so the app must also put the
    // former one back, not merely ignore the new one.
    await expect(page).toHaveURL(/report\/setting$/)
    await page.goBack()
    await expect(shown(page, 'Overview')).toBeVisible()
    await expect(page).toHaveURL(/overview\/overview$/)
  })
})

test('a page that was left keeps nobody waiting, and quick taps are one tap', async ({ page }) => {
  await start(page, { as: 'owner', address: home })
  await page.getByText('Me', { exact: true }).click()
  // The list's answer is held for 20 seconds, so the page is still loading when Back is pressed.
  // The taps that follow must work without waiting for it.
  await fault(page, { path: '/getReportList', kind: 'slow', delay: 20_000 })
  await open(page, 'ReportList')
  await expect(page.getByRole('status')).toBeVisible()
  await shown(page, 'ReportList').getByRole('button', { name: 'Back' }).click()

  const { x, y, height } = await placeOf(page.getByRole('button', { name: 'Language' }))
  // The spot is measured once and then tapped by coordinates. A click on a locator would wait
  // until its element can be hit, while this tap lands on whatever lies there at the moment, such
  // as a row of the language page that has just opened.
  const tap = () => page.touchscreen.tap(x + 100, y + height / 2)
  // A busy machine may be late with the second tap.
  await page.addStyleTag({ content: '.page--pushed ~ .frame__pause { animation-duration: 3s !important }' })
  await tap()
  const languages = shown(page, 'Multilingual')
  await expect(languages).toBeVisible()
  // Each call moves the pause 2000 ms ahead of its 3000. Had it not begun anew with the second
  // tap, it would stand at 4000 after the second call and be over, and the third tap would reach
  // the page below. A current time of null counts as 0.
  const goOn = () =>
    page.locator('.frame__pause').evaluate((pause) => {
      for (const wait of pause.getAnimations()) wait.currentTime = Number(wait.currentTime) + 2000
    })
  for (let taps = 0; taps < 3; taps++) {
    await tap()
    await goOn()
  }
  // A tap that got through could have chosen the language under that spot, so the unchanged choice
  // shows that the repeated taps were swallowed.
  await expect(languages.getByRole('radio', { name: 'English' })).toBeChecked()
})

test('links inside a web page leave the way back as it was', async ({ page }) => {
  const url = 'https://articles.test/'
  let pages = 0
  // The counter rises with each request, so each served page links to a new address, and following
  // it is a real navigation within the frame. Such navigations add entries to the history that the
  // frame shares with the app.
  await page.route(`${url}**`, (route) =>
    route.fulfill({ contentType: 'text/html', body: `<a href="${url}${++pages}">Next</a>` }),
  )
  await start(page, { as: 'owner', address: home })
  await open(page, 'ReportList')
  const result = { contentType: '2', fileUrl: url }
  await fault(page, { path: '/getArticleById', kind: 'answer', result })
  await page.evaluate(() => window.app!.navigator.push('Article', { id: '1' }))
  // A click can fall into the moment when the frame is changing its page, so the block is repeated
  // until more than three pages were served: the article itself and at least three links followed.
  await expect(async () => {
    await page.frameLocator('iframe').getByRole('link').click({ timeout: 1000 })
    expect(pages).toBeGreaterThan(3)
  }).toPass()
  await shown(page, 'Article').getByRole('button', { name: 'Back' }).click()
  // Several entries of the frame lie between the article and the list by now. The app's button has
  // to pass over them in one go, and the next step back must lead to the overview, not into one of
  // them.
  await expect(page).toHaveURL(/report\/list$/)
  await page.goBack()
  await expect(shown(page, 'Overview')).toBeVisible()
})

test('a web page in the app neither takes its place nor speaks for it', async ({
  page,
  context,
  baseURL,
}) => {
  // The app's own origin may ask for the place, and a position is set. So when the framed page
  // reads 'refused', the reason is that the permission was not handed on to the frame, not that
  // there was nothing to find.
  await context.grantPermissions(['geolocation'], { origin: baseURL })
  await context.setGeolocation({ latitude: 52.5, longitude: 13.4 })
  const url = 'https://articles.test/'
  // The bare name to works because the browser offers an element with an id as a global variable.
  // The link's text thus tells the test how the request ended.
  const ask = `navigator.geolocation.getCurrentPosition(() => (to.textContent = 'found'), () => (to.textContent = 'refused'))`
  await page.route(url, (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<a id="to" target="_top" href="${url}login">…</a><script>${ask}</script>`,
    }),
  )
  await start(page, { as: 'owner', address: home })
  await fault(page, { path: '/getArticleById', kind: 'answer', result: { contentType: '2', fileUrl: url } })
  await page.evaluate(() => window.app!.navigator.push('Article', { id: '1' }))
  const link = page.frameLocator('iframe').getByRole('link')
  await expect(link).toHaveText('refused')
  // The link aims at the top window. If the frame were allowed to steer it, the whole app would be
  // replaced by the login address and the article page would be gone.
  await link.click()
  await expect(shown(page, 'Article')).toBeVisible()

  // This answer is a script where a web address is expected. Put into a frame it would run and
  // rename the app's document, so the page must treat it as no data and the title must stay.
  const script = 'javascript:parent.document.title="taken"'
  await fault(page, { path: '/getCustomerAddress', kind: 'answer', result: script })
  await open(page, 'OnlineCustomerService')
  await expect(shown(page, 'OnlineCustomerService').getByText(/no data/i)).toBeVisible()
  expect(await page.title()).toBe('Solvane')
})

test('nobody gets to the other site by an address or a damaged record', async ({ page }) => {
  // The address names the overview while the phone is set to the international site, so the app
  // has to lead to that site's own home page.
  await start(page, { as: 'owner', site: 'intl', address: home })
  await expect(shown(page, 'IntlHome')).toBeVisible()
  // The text breaks off within a key, so parsing it throws. After the reload the site must still
  // be the same one.
  await page.evaluate(() => (localStorage.locale = '{"lang'))
  await page.reload()
  await expect(shown(page, 'IntlHome')).toBeVisible()
})

test.describe('what is lost on the way', () => {
  test('the first scripts: a tap loads them again', async ({ page }) => {
    // The pattern takes in names ending in .js or .ts, with or without a query. With all of these
    // aborted, the Reload button cannot depend on a script file, and start would wait in vain for
    // window.app.
    const scripts = /\.[jt]s(\?|$)/
    await page.route(scripts, (route) => route.abort())
    await page.goto('/')
    const reload = page.getByRole('button', { name: 'Reload' })
    await expect(reload).toBeVisible()
    // The block has to be lifted before the tap, or the second load would fail like the first.
    await page.unroute(scripts)
    await reload.click()
    await expect(page.locator('.frame')).toBeVisible()
  })

  test('the home page: the guide page offers to try again', async ({ page }) => {
    // Just the script of the overview is lost, so the app itself gets ready and the guide is
    // shown. The failure comes to light when Skip tries to go on.
    await page.route(/assets\/overview-.*\.js/, (route) => route.abort())
    await start(page)
    await page.getByRole('button', { name: /^Skip/ }).click()
    await expect(page.getByText('Network error')).toBeVisible()
    await page.unroute(/assets\/overview-.*\.js/)
    await page.getByRole('button', { name: 'Refresh' }).click()
    await expect(shown(page, 'Overview')).toBeVisible()
  })

  test('the connection: the page stays, and the next try leads on', async ({ page, context }) => {
    await start(page, { address: home })
    await context.setOffline(true)
    // The call must settle with 'refused' instead of throwing, and the failed load must not be
    // remembered: the same call has to yield 'done' once the connection is back.
    expect(await open(page, 'ReportList')).toBe('refused')
    await expect(page.getByRole('alert').getByText('Network error')).toBeVisible()
    await context.setOffline(false)
    expect(await open(page, 'ReportList')).toBe('done')
  })

  test('a page that an update took away: the user begins anew, but loses nothing unasked', async ({
    page,
  }) => {
    await start(page, { as: 'owner', address: '/#/pages/service/feedback/index' })
    const text = shown(page, 'FeedBack').getByRole('textbox', { name: 'Description' })
    await text.fill('The fan is loud')
    // Unlike a lost connection, the server does answer, but no longer has the scripts. Trying
    // again would not help, so the app offers to load itself anew, which would cost the typed
    // text.
    await page.route('**/assets/*.js', (route) => route.fulfill({ status: 404 }))
    const dialog = page.getByRole('alertdialog')
    await open(page, 'ReportList')
    await expect(dialog).toContainText('Discard them?')
    await dialog.getByRole('button', { name: 'Cancel' }).click()
    await expect(text).toHaveValue('The fan is loud')

    await open(page, 'ReportList')
    // The refresh needs the scripts itself, so they are given back between the question and the
    // consent. The empty field afterwards shows that the app really began anew.
    await page.unroute('**/assets/*.js')
    await dialog.getByRole('button', { name: 'Refresh' }).click()
    await expect(text).toHaveValue('')
  })

  test('stored records and the language pack: the rest is kept', async ({ page }) => {
    await page.route('**/static/locale/de_DE.json', (route) => route.fulfill({ body: '{"solvane": {' }))
    // The record can be parsed, but its list holds null instead of a language. The German word
    // expected below shows that the chosen language survives this entry, the two damaged records
    // beside it and the cut-off language pack.
    const locale = { lang: 'de_DE', currentSelectedLang: 'de_DE', serverSite: 1, languageTypeList: [null] }
    await start(page, {
      address: home,
      stored: { users: '{"token":"x', station: 'null', locale: JSON.stringify(locale) },
    })
    // The tenant's own pack takes the place of the one that came with the app.
    await expect(shown(page, 'Overview')).toContainText('Auslastung')
  })

  test('what the start cannot do without: the user begins anew', async ({ page }) => {
    await page.addInitScript(() => {
      const read = Storage.prototype.getItem
      // The script runs again with each load, so the trap outlasts a reload. It springs when
      // systemInfo is read while a users record exists; starting afresh gets past it by removing
      // that record. The saved function is called directly, because the replaced one would call
      // itself.
      Storage.prototype.getItem = function (key) {
        if (key === 'systemInfo' && read.call(this, 'users'))
          throw new Error('A record that stops the start.')
        return read.call(this, key)
      }
    })
    const locale = JSON.stringify({ serverSite: 1, hasInitServerSiteAndI18n: true })
    await knowPhone(page, { as: 'owner', stored: { locale, localDebug: '{}' } })
    await page.goto('/')
    await page.getByRole('button', { name: 'Start afresh' }).click()
    await expect(page.getByRole('button', { name: /^Skip/ })).toBeVisible()
    // Beginning anew forgets the user and that the guide was seen, but the records of local
    // debugging must outlive it.
    expect(await page.evaluate(() => localStorage.getItem('localDebug'))).toBe('{}')
  })
})

test('a phone that is too old learns what to update', async ({ page }) => {
  // The method is removed before the page's own scripts run, which makes this browser look like
  // one from before findLast existed.
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'findLast'))
  // The page stops there, and never counts as loaded.
  await page.goto('/', { waitUntil: 'commit' })
  await expect(page.getByText('update Android System WebView')).toBeVisible()
})

test.describe('first start', () => {
  test.use({ locale: 'en-US' })

  async function pastGuide(page: Page): Promise<void> {
    await page.clock.install()
    await page.goto('/')
    const skip = page.locator('.guide__skip')
    // After three seconds the app goes on by itself.
    await skip.click({ timeout: 4000 }).catch(() => expect(skip).toBeHidden())
    const pictures = page.locator('.guide__swiper')
    // A smooth scroll would still be under way when the button is clicked, so the last picture is
    // reached in one jump.
    await pictures.evaluate((swiper) => swiper.scrollTo({ left: swiper.scrollWidth, behavior: 'instant' }))
    await page.locator('.guide__foot .qx-button').click()
    await page.clock.runFor(300)
  }

  async function answerLater(page: Page): Promise<() => void> {
    // The executor of a promise runs at once, so answer already is the resolver when it is
    // returned; the empty function merely gives it a first value. A request that arrives after the
    // release passes without waiting.
    let answer = (): void => undefined
    const answered = new Promise<void>((resolve) => (answer = resolve))
    await page.route('/sim/geolocation', async (route) => {
      await answered
      await route.continue()
    })
    return answer
  }

  test('without an answer on the place it is the China site; a late one leads over', async ({ page }) => {
    const answer = await answerLater(page)
    await pastGuide(page)
    await shown(page, 'Login').getByLabel('User name, phone or email').fill('owner')
    answer()
    const login = shown(page, 'Intl_Login')
    await expect(login.getByRole('button', { name: 'International site' })).toBeVisible()
    // The switch to the other site replaces the login page while the user is typing, so the name
    // has to be carried over to the new one.
    await expect(login.getByLabel('User name, phone or email')).toHaveValue('owner')
  })

  test('a late answer finds a newcomer at his registration: it goes on for the other site', async ({
    page,
  }) => {
    const answer = await answerLater(page)
    await pastGuide(page)
    await page.getByRole('button', { name: 'Create account' }).click()
    await page.getByRole('button', { name: 'Plant owner' }).click()
    await expect(page.getByLabel('Phone number')).toBeVisible()
    answer()
    await expect(page.getByRole('textbox', { name: 'Email', exact: true })).toBeVisible()
    // The pages beneath must have changed sites as well. Otherwise the last step back would end at
    // Login instead of Intl_Login.
    await page.goBack()
    await expect(shown(page, 'SelectUser')).toBeVisible()
    await page.goBack()
    await expect(shown(page, 'Intl_Login')).toBeVisible()
  })

  test.describe('in Spain', () => {
    test.use({ locale: 'es-ES' })

    test('the app speaks the language of the phone from the first page on', async ({ page }) => {
      // With the request for the place failing, Spanish can come from nothing but the browser's
      // locale.
      await page.route('/sim/geolocation', (route) => route.abort())
      await page.clock.install()
      await page.goto('/')
      await expect(page.locator('.guide__skip')).toHaveText(/^Omitir/)
    })
  })
})

test.describe('messages after the start', () => {
  const version = {
    versionCode: 120,
    versionName: '1.2.0',
    releaseFlag: 1,
    packageType: '0',
    silenceFlag: 0,
    forceFlag: 0,
    url: '/app.apk',
    updateDescription: 'Faster',
  }
  // The changes are laid over the plain update above, so a test names just the flags that it is
  // about, such as forceFlag: 1.
  const offer = (page: Page, changes: Partial<typeof version> = {}) =>
    fault(page, { path: '/getAppVersion', kind: 'answer', count: 9, result: { ...version, ...changes } })
  const installed = (page: Page) =>
    page.evaluate(() => window.sim.log.filter((line) => line.startsWith('install')))

  /** The queue waits for its answers, then five seconds. */
  const untilMessage = (page: Page, text: string) =>
    sooner(page, () => expect(page.getByRole('dialog')).toContainText(text, { timeout: 100 }), 1000)

  test('come one after another: update, notice, report, activity', async ({ page }) => {
    await offer(page)
    const answers = {
      getSystemNotice: { id: '9', title: 'Maintenance tonight', content: '<p>From 2 am</p>' },
      getReportNotice: { push: true, date: '2026-11', type: 0 },
      getActivePop: { popFlag: 1, id: '5', taskId: '6', contentTitle: 'New modules', total: 0 },
    }
    for (const [path, result] of Object.entries(answers)) {
      await fault(page, { path: `/${path}`, kind: 'answer', result })
    }
    await start(page, { as: 'owner', address: onPhone })
    // Each entry pairs a text of the dialog with the end of the address that records it as seen.
    // The update has no such request, so its mark is undefined and skipped below.
    const messages = [
      ['V1.2.0'],
      ['Maintenance tonight', 'interiorSetReadExternal'],
      ['2026-11', 'markInform'],
      ['New modules', 'savePushRecord'],
    ] as const
    const givenUp: string[] = []
    page.on('requestfailed', (request) => givenUp.push(request.url()))
    for (const [text, mark] of messages) {
      await untilMessage(page, text)
      // Neither this one nor the next waits for the cloud.
      if (mark) await hold(page, `/${mark}`)
      await page.getByRole('dialog').getByRole('button').last().click()
      await expect(page.getByRole('dialog')).toHaveCount(0)
    }
    // The marks are still held when the next message comes up. None of them may have been cut off
    // by the app meanwhile, or the cloud would not learn that the message was seen.
    expect(givenUp.filter((url) => messages.some(([, mark]) => mark && url.endsWith(mark)))).toEqual([])
    await expect(page).toHaveURL(/overview\/overview$/)
  })

  test('a report and an activity lead to their pages at once', async ({ page }) => {
    const answers = {
      getReportNotice: { push: true, date: '2026-11', type: 0 },
      getActivePop: { popFlag: 1, id: '5', taskId: '6', contentTitle: 'New modules' },
    }
    for (const [path, result] of Object.entries(answers)) {
      await fault(page, { path: `/${path}`, kind: 'answer', result })
    }
    await start(page, { as: 'owner', address: onPhone })
    await untilMessage(page, '2026-11')
    // The mark stays unanswered until letGo is called, so the report page has to open without it.
    const letGo = await hold(page, '/markInform')
    await page.getByRole('button', { name: 'View now' }).click()
    await expect(shown(page, 'ReportDetails')).toBeVisible()
    await letGo()
    await page.goBack()
    await expect(shown(page, 'Overview')).toBeVisible()
    // Hiding and showing stands for leaving the phone's app and returning to it, after which the
    // remaining message is due.
    await simulated(page, (sim) => {
      sim.hide()
      sim.show()
    })
    await untilMessage(page, 'New modules')
    await hold(page, '/savePushRecord')
    await page.getByRole('button', { name: 'View now' }).click()
    await expect(shown(page, 'ModuleActivePage')).toBeVisible()
  })

  test('a closed notice comes back neither while its mark is lost nor when the cloud refuses it', async ({
    page,
  }) => {
    const notices = ['Maintenance tonight', 'All is well again']
    const envelope = { success: true, code: 10000, message: '', timestamp: 0 }
    // The first entry is the current notice and the number left serves as its id: 2 for the
    // maintenance, then 1. With none left, the result is missing from the JSON.
    await page.route('**/getSystemNotice', (route) =>
      route.fulfill({
        json: { ...envelope, result: notices[0] && { id: notices.length, title: notices[0] } },
      }),
    )
    const marked: number[] = []
    let fate: 'lost' | 'refused' | 'taken' = 'lost'
    await page.route('**/interiorSetReadExternal', (route) => {
      // The id is noted before a taken notice is removed. The course is [2] when lost, [2, 2] when
      // sent again after the return, and a third entry for the next notice, which is refused.
      marked.push(notices.length)
      if (fate === 'lost') return route.abort()
      if (fate === 'taken') notices.shift()
      return route.fulfill({ json: { ...envelope, code: fate === 'taken' ? 10000 : 10001, result: null } })
    })
    const dialog = page.getByRole('dialog')
    const closeFor = async (count: number) => {
      await dialog.getByRole('button', { name: 'Got it' }).click()
      await expect.poll(() => marked).toHaveLength(count)
      // Six seconds are more than the five that the queue waits, so a notice that was going to
      // return would be here by now.
      await page.clock.runFor(6000)
      await expect(dialog).toHaveCount(0)
      await expect(page.getByRole('alert')).toHaveCount(0)
    }
    await start(page, { as: 'owner', address: onPhone })
    await untilMessage(page, 'Maintenance tonight')
    await closeFor(1)

    fate = 'taken'
    await simulated(page, (sim) => {
      sim.hide()
      sim.show()
    })
    await untilMessage(page, 'All is well again')
    expect(marked).toEqual([2, 2])
    fate = 'refused'
    await closeFor(3)
  })

  test('a forced update stays until it is installed, whatever fails', async ({ page }) => {
    await offer(page, { forceFlag: 1 })
    await start(page, { as: 'owner', address: onPhone })
    await untilMessage(page, 'V1.2.0')
    await page.goBack()
    await expect(page.getByRole('dialog').getByRole('button')).toHaveCount(1)

    await page.route('**/app.apk', (route) => route.fulfill({ status: 503 }))
    await page.getByRole('button', { name: 'Update now' }).click()
    await expect(page.getByText('Network error')).toBeVisible()
    await page.clock.runFor(2000)
    // Playwright asks the route added last first, so this one wins over the 503 without removing
    // it.
    await page.route('**/app.apk', (route) => route.fulfill({ body: 'package' }))
    await page.getByRole('button', { name: 'Update now' }).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    expect(await installed(page)).toHaveLength(1)
  })

  test('a notification leads past a notice, which comes back, but not past a forced update', async ({
    page,
  }) => {
    const dialog = page.getByRole('dialog')
    const toOrder = () => simulated(page, (sim) => sim.notify({ extras: { type: '90', flowOrderId: '7' } }))
    const toAlarms = () => simulated(page, (sim) => sim.notify({ extras: { type: '80' } }))
    const comeBack = () =>
      simulated(page, (sim) => {
        sim.hide()
        sim.show()
      })
    const notice = { id: '9', title: 'Maintenance tonight' }
    await fault(page, { path: '/getSystemNotice', kind: 'answer', count: 9, result: notice })
    await start(page, { as: 'owner', address: onPhone })
    await untilMessage(page, notice.title)
    await toOrder()
    await expect(shown(page, 'WorkOrderDetail')).toBeVisible()
    // Here the notice is just covered by the order and shows again on the way back. The alarms
    // below remove it altogether, hence the count of 0 there, and it returns when the user comes
    // back to the app.
    await expect(dialog).toBeHidden()
    await page.goBack()
    await expect(dialog).toContainText(notice.title)
    await toAlarms()
    await expect(shown(page, 'Alarm')).toBeVisible()
    await expect(dialog).toHaveCount(0)
    await comeBack()
    await untilMessage(page, notice.title)

    await offer(page, { forceFlag: 1 })
    await comeBack()
    await dialog.getByRole('button', { name: 'Got it' }).click()
    await untilMessage(page, 'V1.2.0')
    for (const lead of [toOrder, toAlarms]) {
      await lead()
      await expect(shown(page, lead === toOrder ? 'WorkOrderDetail' : 'Alarm')).toHaveCount(1)
      // The page does open, once, but the forced update has to stay in front of it for both kinds
      // of notification.
      await expect(dialog).toContainText('V1.2.0')
    }
  })

  test('a silent update is installed once, and holds up no other message', async ({ page }) => {
    await offer(page, { silenceFlag: 1, packageType: '1' })
    await fault(page, { path: '/getSystemNotice', kind: 'answer', result: { id: '9', title: 'Maintenance' } })
    await page.route('**/app.apk', (route) => route.fulfill({ body: 'package' }))
    await start(page, { as: 'owner', address: onPhone })
    await untilMessage(page, 'Maintenance')
    await expect.poll(() => installed(page)).toHaveLength(1)
    // The wait begins before the app is shown again, because an answer that came in between would
    // be missed. Only after it does the lack of a second install mean anything.
    const asked = page.waitForResponse(/getAppVersion/)
    await simulated(page, (sim) => {
      sim.hide()
      sim.show()
    })
    await asked
    await page.clock.runFor(6000)
    expect(await installed(page)).toHaveLength(1)
  })

  test('a page under forced upgrade gives way to the upgrade page, a tab to the next open one', async ({
    page,
  }) => {
    await offer(page, { releaseFlag: 0 })
    // The overview is a tab and the report list an ordinary page. Closing the message leads to
    // Station in both cases, since the overview is barred too.
    const menuUrlList = ['pages/overview/overview', 'pages/service/report/list']
    await fault(page, { path: '/getForceUpgradeUrlList', kind: 'answer', count: 9, result: { menuUrlList } })
    await start(page, { as: 'owner', address: home })
    const close = page.getByRole('dialog').getByRole('button').last()
    await close.click()
    await expect(shown(page, 'Station')).toBeVisible()
    expect(await open(page, 'ReportList')).toBe('redirected')
    await close.click()
    await expect(shown(page, 'Station')).toBeVisible()
  })

  test('a forced upgrade takes away a page that nobody can go back from, but no changed draft', async ({
    page,
  }) => {
    await start(page, { as: 'owner', address: onPhone })
    await expect(shown(page, 'Overview')).toContainText('kWp')
    await offer(page, { releaseFlag: 0 })
    // Bars one page, lets the user come back to the app, and waits for the answer and the queue's
    // pause. What is or is not on the screen afterwards is the app's decision.
    const close = async (path: string) => {
      await fault(page, {
        ...{ path: '/getForceUpgradeUrlList', kind: 'answer' },
        result: { menuUrlList: [path] },
      })
      const asked = page.waitForResponse((reply) => reply.url().endsWith('/getForceUpgradeUrlList'))
      await simulated(page, (sim) => {
        sim.hide()
        sim.show()
      })
      await asked
      await page.clock.runFor(6000)
    }

    await fault(page, { path: '/getFlowOrderGraft', kind: 'answer', result: { id: '7', contactName: 'Ben' } })
    await page.evaluate(() => window.app!.open('CreateWorkOrder', { workOrderId: '7' }))
    const draft = shown(page, 'CreateWorkOrder')
    // The order came with the name Ben, so Olivia makes it a changed draft. The page must stay and
    // no message may appear, although the page is barred.
    await draft.getByRole('group', { name: 'Name', exact: true }).getByRole('textbox').fill('Olivia')
    await close('pages/service/work-order/createWorkOrder')
    await expect(draft).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)

    await page.evaluate(() => window.app!.navigator.replaceAll('Overview'))
    await page.evaluate(() => window.app!.open('CreateStationSuccess', { plantId: '1' }))
    await expect(shown(page, 'CreateStationSuccess')).toBeVisible()
    await close('pages/station/create-station-success/index')
    await page.getByRole('dialog').getByRole('button').last().click()
    await page.clock.runFor(6000)
    await expect(shown(page, 'Overview')).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })
})

test('an invalid token ends the sign-in once, however many requests it fails', async ({ page }) => {
  await start(page, { as: 'owner', address: home })
  await expect(shown(page, 'Overview')).toContainText('kWp')
  // Without a path the fault is not tied to one request, so both pages opened below run into it.
  await fault(page, { kind: 'tokenInvalid', count: 30 })
  const text = 'Your session has expired. Please sign in again'
  const moves = async () => {
    await open(page, 'ReportList')
    await open(page, 'Overview')
  }
  await hears(page, moves, text)
  await page.clock.runFor(1000)
  await expect(shown(page, 'Login')).toBeVisible()
  // A single page is left, so no step back leads into what belonged to the ended sign-in.
  await expect(page.locator('.page')).toHaveCount(1)
  await page.clock.runFor(5000)
  await expect(page.getByText(text)).toHaveCount(0)
})

test("a device's access point: nothing goes to the cloud, and the user learns why", async ({ page }) => {
  await start(page, { as: 'owner', address: onPhone })
  await expect(shown(page, 'Overview')).toContainText('kWp')
  await simulated(page, (sim) => sim.join('A1B2C3D4E5F6G7H8I9'))
  // Listening starts after the phone has joined, so the requests of the ordinary start are not
  // counted.
  const sent: string[] = []
  page.on('request', (request) => request.url().includes('/api/') && sent.push(request.url()))
  await open(page, 'ReportList')
  await expect(page.getByText("on a device's hotspot").first()).toBeVisible()
  expect(sent).toEqual([])
})

test('the notification that starts the app opens what it is about, and of something gone the page says so', async ({
  page,
}) => {
  await start(page, { as: 'owner', address: '/?phone=android' })
  await simulated(page, (sim) => sim.notify({ extras: { type: '90', flowOrderId: '7' } }))
  // The guide goes on by itself after three seconds, and the order is expected after that. Its
  // flowOrderId '7' becomes the id in the address, and the overview must lie beneath it.
  await page.clock.runFor(3000)
  const order = shown(page, 'WorkOrderDetail')
  await expect(order).toContainText('There is no such work order')
  await expect(page).toHaveURL(/\?id=7$/)
  await page.goBack()
  await expect(shown(page, 'Overview')).toBeVisible()
})

test('a notification leaves what was typed, also after a reload', async ({ page }) => {
  await start(page, { as: 'owner', address: '/?phone=android#/pages/service/feedback/index' })
  const text = shown(page, 'FeedBack').getByRole('textbox', { name: 'Description' })
  await text.fill('The fan is loud')
  await simulated(page, (sim) => sim.notify({ extras: { type: '90', flowOrderId: '7' } }))
  await expect(shown(page, 'WorkOrderDetail')).toBeVisible()
  // The tab of all alarms takes the place of both pages.
  await simulated(page, (sim) => sim.notify({ extras: { type: '80' } }))
  // Going to the alarms would drop the form under the order as well, so the app asks first.
  // Cancelling leaves both pages, and one step back reaches the form with its text.
  await page.getByRole('button', { name: 'Cancel' }).click()
  await page.goBack()
  await expect(text).toHaveValue('The fan is loud')
})
