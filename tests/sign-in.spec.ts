/*
 * Brings a phone without any history to the login page and from there through the ways of signing
 * in: password, demo site, emailed or texted code, new account and Apple. Each test starts with
 * firstStart, directly or in a beforeEach, and this installs a controllable clock, so later waits
 * are skipped with runFor. Texts and route names come from sites, whose tests run once per entry,
 * while the later groups pick an entry by its index.
 */
import { expect, fault, shown, sooner, test, type Page } from './app'

/**
 * The order matters: further down, sites[0] stands for the International site and sites[1] for the
 * China site.
 */
const sites = [
  {
    site: 'International',
    locale: 'en-US',
    home: 'IntlHome',
    login: 'Intl_Login',
    skip: /^Skip/,
    account: 'User name, phone or email',
    password: 'Password',
    signIn: 'Sign in',
    agree: 'Agree and continue',
    demo: 'Try the demo site',
    slider: 'Drag the slider to complete the picture',
    wrong: 'The account or password is wrong',
  },
  {
    site: 'China',
    locale: 'zh-CN',
    home: 'Overview',
    login: 'Login',
    skip: /^跳过/,
    account: '用户名/手机号/邮箱',
    password: '密码',
    signIn: '登录',
    agree: '同意并继续',
    demo: '体验演示站点',
    slider: '拖动滑块完成拼图',
    wrong: '账号或密码错误',
  },
]

/** A phone that has never seen the app, up to the login page. */
async function firstStart(page: Page, words: (typeof sites)[number], address = '/'): Promise<void> {
  // Installed before the page loads, so that the timers the app sets at its start already belong
  // to this clock.
  await page.clock.install()
  await page.goto(address)
  // The button may vanish before the click gets to it. That failure is accepted only if the button
  // is really hidden.
  const skip = page.getByRole('button', { name: words.skip })
  // After three seconds the app goes on by itself.
  await skip.click({ timeout: 4000 }).catch(() => expect(skip).toBeHidden())
  const pictures = page.locator('.guide__swiper')
  // Scrolls to the last picture at once; a target beyond the end is cut to the end by the browser,
  // and "instant" leaves no animation to wait for.
  await pictures.evaluate((swiper) => swiper.scrollTo({ left: swiper.scrollWidth, behavior: 'instant' }))
  await page.locator('.guide__foot .qx-button').click()
  await page.clock.runFor(300)
  await expect(shown(page, words.login)).toBeVisible()
}

for (const words of sites) {
  test.describe(`${words.site} site`, () => {
    // Both sites start from the same address, so the language of the browser alone has to lead to
    // the right login page.
    test.use({ locale: words.locale })

    test.beforeEach(({ page }) => firstStart(page, words))

    // Leaves the agreement to the caller: either the box is ticked beforehand, or the question
    // that follows has to be answered.
    async function signIn(page: Page, password: string): Promise<void> {
      await page.getByLabel(words.account).fill('owner')
      await page.getByLabel(words.password, { exact: true }).fill(password)
      await page.getByRole('button', { name: words.signIn, exact: true }).click()
    }

    test('first start to the demo site', async ({ page }) => {
      await page.getByRole('button', { name: words.demo }).click()
      await expect(shown(page, words.home)).toBeVisible()
    })

    test('sign in, and still signed in after a reload', async ({ page }) => {
      await signIn(page, 'Solar2026')
      await page.getByRole('button', { name: words.agree }).click()
      await expect(shown(page, words.home)).toBeVisible()
      // The session outlasts the reload below, yet the password must not stand readable anywhere
      // in the storage.
      expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('Solar2026')
      await page.reload()
      await expect(shown(page, words.home)).toBeVisible()
    })

    test('three wrong passwords, the slider, and in', async ({ page }) => {
      // Ticked first, so that no question about the agreement comes between the attempts.
      await page.getByRole('checkbox').last().check()
      const slider = page.getByRole('slider', { name: words.slider })
      for (const password of ['wrong1', 'wrong2', 'wrong3']) {
        // Checked before each attempt, so the slider may appear after the third wrong password but
        // not after the first or second.
        await expect(slider).toBeHidden()
        await signIn(page, password)
        await expect(page.getByText(words.wrong)).toBeVisible()
      }
      await expect(slider).toBeVisible()
      await page.keyboard.press('Escape')
      // Closing the slider is no way round it: even the right password brings it up again.
      await signIn(page, 'Solar2026')

      await expect(slider).toBeVisible()
      await page.clock.runFor(3000)
      await expect(page.locator('.slider__piece')).toBeVisible()
      // A position of 30 is refused and the slider returns to 0, while 95 further down is accepted
      // and completes the sign-in without another click.
      await slider.fill('30')
      // Not its place: a new picture comes, and the arrow keys work as well as the finger.
      await expect(slider).toHaveValue('0')
      await slider.fill('95')
      await expect(shown(page, words.home)).toBeVisible()
    })
  })
}

test.describe('with a code', () => {
  // Without exact, "Email" would also match "User name, phone or email", and "Password" would
  // match "New password".
  const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
  const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
  test.beforeEach(({ page }) => firstStart(page, sites[0]!))

  test('a lost password is replaced', async ({ page }) => {
    await button(page, 'Forgot password?').click()
    // The address lacks its ending, so the form must object and stay where it is instead of asking
    // for a code.
    await field(page, 'Email').fill('owner@solvane')
    await button(page, 'Get code').click()
    await expect(page.getByText('Enter a valid email address')).toBeVisible()
    await field(page, 'Email').fill('owner@solvane.test')
    await button(page, 'Get code').click()
    await expect(shown(page, 'Intl_VerificationCode')).toBeVisible()
    // Typed without clicking anywhere: the page has to put the focus on the code itself, and after
    // a wrong code has to be empty and ready for the next six digits.
    await page.keyboard.type('000000')
    await expect(page.getByText('The verification code is wrong')).toBeVisible()
    await page.keyboard.type('123456')
    await field(page, 'New password').fill('Autumn2026')
    await button(page, 'Save').click()

    // The address used for the new password is carried over to the login page.
    await expect(field(page, 'User name, phone or email')).toHaveValue('owner@solvane.test')
    await field(page, 'Password').fill('Autumn2026')
    await button(page, 'Sign in').click()
    await button(page, 'Agree and continue').click()
    await expect(shown(page, 'IntlHome')).toBeVisible()
  })

  test('a newcomer creates an account; nothing gets lost on the way', async ({ page }) => {
    await button(page, 'Create account').click()
    await page.getByRole('button', { name: 'Plant owner' }).click()
    await field(page, 'Email').fill('sunny@solvane.test')
    // Going back to choose another kind of account must keep the email already typed.
    await button(page, 'Back').click()
    await page.getByRole('button', { name: 'Distributor or installer' }).click()
    await expect(field(page, 'Email')).toHaveValue('sunny@solvane.test')
    await button(page, 'Get code').click()
    await expect(page.getByText(/^Resend in/)).toBeVisible()
    await page.clock.runFor(1500)
    await field(page, 'Verification code').fill('123456')
    await field(page, 'Company name').fill('Sunny Roofs')
    await field(page, 'User name').fill('sunny')
    await field(page, 'Password').fill('Solar2026')
    // The account is created though the answer is lost, so the app must get to the home page
    // without registering a second time in vain.
    await fault(page, { path: '/sysAuth/register', kind: 'unheard' })
    const sent = page.waitForRequest(/sysAuth\/register$/)
    await button(page, 'Sign up').click()
    await button(page, 'Agree and continue').click()
    // The kind chosen last must be sent, not the plant owner picked first.
    expect((await sent).postDataJSON()).toMatchObject({ registerType: 2 })
    await expect(shown(page, 'IntlHome')).toBeVisible()
    // Nobody asked for the password to be remembered, so signing up must not add an entry to that
    // list.
    expect(await page.evaluate(() => JSON.parse(localStorage.users).allRememberPasswordUsers)).toEqual([])
  })

  test('a newcomer whose first sign-in is lost goes on where one signs in', async ({ page }) => {
    await button(page, 'Create account').click()
    await page.getByRole('button', { name: 'Plant owner' }).click()
    await field(page, 'Email').fill('sunny@solvane.test')
    await field(page, 'Verification code').fill('123456')
    await field(page, 'User name').fill('sunny')
    await field(page, 'Password').fill('Solar2026')
    await fault(page, { path: '/sysAuth/register', kind: 'answer', result: null })
    // One broken sign-in could be made good by another try; eleven in a row outlast the app's own
    // attempts.
    await fault(page, { path: '/sysAuth/login', kind: 'broken', count: 11 })
    await button(page, 'Sign up').click()
    await button(page, 'Agree and continue').click()
    const account = field(page, 'User name, phone or email')
    // The account exists by now, so the newcomer lands on the login page with the new user name
    // filled in, not back in the registration.
    await sooner(page, () => expect(account).toHaveValue('sunny', { timeout: 100 }), 5000)
  })
})

test.describe('with another app', () => {
  test.use({ locale: 'zh-CN' })

  test('an Apple identity finds its account once, and then signs in by itself', async ({ page }) => {
    await firstStart(page, sites[1]!, '/?phone=ios')
    // With no other app on the phone, WeChat must report that it is missing, while Apple's sign-in
    // still has to work.
    await page.evaluate(() => void (window.sim.apps = []))
    const apple = page.getByRole('button', { name: '通过Apple登录' })
    await page.getByRole('checkbox').last().check()
    await page.getByRole('button', { name: '微信登录' }).click()
    await expect(page.getByText('未安装微信')).toBeVisible()
    await page.clock.runFor(1500)
    // Refused once: the cloud's own message must be shown, and the next click on the same button
    // must go through.
    await fault(page, { path: '/thirdPartyLogin', kind: 'refused', code: 45001, message: '账号已冻结' })
    await apple.click()
    await expect(page.getByText('账号已冻结')).toBeVisible()
    await page.clock.runFor(1500)
    await apple.click()
    const top = shown(page, 'Intl_BindingRegister')
    await top.getByLabel('手机号').fill('13900000009')
    await top.getByRole('button', { name: '获取验证码' }).click()
    // A slip in the number is mended without waiting for the next code.
    await top.getByLabel('手机号').fill('13900000003')
    await top.getByRole('button', { name: '获取验证码' }).click()
    // The code is typed blindly below, so the focus must already be in its field.
    await expect(top.getByLabel('验证码', { exact: true })).toBeFocused()
    // The phone number gets bound although the answer is lost; the app still has to reach the home
    // page.
    await fault(page, { path: '/weChatLoginCheckCode', kind: 'unheard' })
    await page.keyboard.type('123456')
    await page.keyboard.press('Enter')
    await expect(shown(page, 'Overview')).toBeVisible()

    // Signs out on the phone only, and what the cloud knows of the Apple identity stays. The guide
    // is not shown a second time, so firstStart would not fit here.
    await page.evaluate(() => localStorage.removeItem('users'))
    await page.reload()
    await page.getByRole('button', { name: sites[1]!.skip }).click()
    await page.clock.runFor(300)
    await page.getByRole('checkbox').last().check()
    await apple.click()
    // The home page follows directly, without the page that asked for the phone number before.
    await expect(shown(page, 'Overview')).toBeVisible()
  })
})

test('who changes to the China site before signing in gets its notifications', async ({ page }) => {
  await firstStart(page, sites[0]!, '/?phone=android')
  await page.getByRole('button', { name: 'International site' }).click()
  await page.getByRole('option', { name: 'China site' }).click()
  // The site changes but the language does not: the route is the China one while its labels are
  // still English, so the texts of sites[1] would not be found.
  const login = shown(page, 'Login')
  await login.getByLabel('User name, phone or email').fill('owner')
  await login.getByLabel('Password', { exact: true }).fill('Solar2026')
  await login.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.getByRole('button', { name: 'Agree and continue' }).click()
  await expect(shown(page, 'Overview')).toBeVisible()
  // Sent only after the home page is there. The notification must open its work order although the
  // app was started on the other site.
  await page.evaluate(() => window.sim.notify({ extras: { type: '90', flowOrderId: '7' } }))
  await expect(shown(page, 'WorkOrderDetail')).toBeVisible()
})
