/*
 * Plays the account pages in a browser: signing in, changing or replacing a password, proving a
 * new phone number, deleting an account and registering. Many tests are about timing. They hold a
 * request with `hold`, let the user leave or let somebody else sign in, and then call the function
 * that `hold` gave to let the answer come. What must survive is the state of whoever is there by
 * then: his session, his page and what he has typed. A hold or fault is set before the click that
 * it concerns, and waiting for a request starts before or together with what sends it.
 */
import { expect, fault, hears, hold, knowPhone, shown, test, type Page } from './app'

/**
 * Exact, since a plain name also matches as a part: `Enter the new password` would find the field
 * that ends in `again` too.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** The app in English at the login page of a site. */
async function openLogin(page: Page, site: 'china' | 'intl'): Promise<void> {
  await knowPhone(page, { as: 'nobody', site })
  await page.goto(site === 'china' ? '/#/pages/login/login' : '/#/pages/international/login/index')
}

/**
 * Ends with the click and doesn't wait for the outcome, so callers can expect a page, a refusal or
 * a held request.
 */
async function signIn(page: Page, userName: string, password: string): Promise<void> {
  await field(page, 'User name, phone or email').fill(userName)
  await field(page, 'Password').fill(password)
  // Consent is taken to be the last checkbox of the page; one added below it would be ticked
  // instead.
  const consent = page.getByRole('checkbox').last()
  if (!(await consent.isChecked())) await consent.check()
  await button(page, 'Sign in').click()
}

/**
 * `again` differs from `fresh` when a test wants the form to complain.
 */
async function fillPasswords(page: Page, old: string, fresh: string, again = fresh): Promise<void> {
  await field(page, 'Enter the current password').fill(old)
  await field(page, 'Enter the new password').fill(fresh)
  await field(page, 'Enter the new password again').fill(again)
}

/** A weak password is changed, and its user goes back before `path` is answered. Gives what lets the answer come. */
async function leaveWhileChanging(page: Page, path: string): Promise<() => Promise<void>> {
  await openLogin(page, 'china')
  await signIn(page, 'beginner', '123456')
  await fillPasswords(page, '123456', 'sunny-day7')
  // Set after the first sign-in. With `/sysAuth/login` it therefore catches the one that follows
  // the changed password, not the one above.
  const arrive = await hold(page, path, 'answer')
  // Both start together, as the request may be gone before a wait that starts after the click.
  // Going back then happens while the answer is still due.
  await Promise.all([page.waitForRequest(`**${path}`), button(page, 'Confirm').click()])
  await page.goBack()
  return arrive
}

test('China: a weak password is changed before the app opens', async ({ page }) => {
  await openLogin(page, 'china')
  await signIn(page, 'beginner', '123456')
  const top = shown(page, 'ModifyPassword')
  await expect(top).toContainText('Your password is too weak')

  // Nobody is signed in by a refusal, nor by a reload.
  await fillPasswords(page, '1234567', 'sunny-day7')
  await button(page, 'Confirm').click()
  await expect(top).toContainText('The old password is wrong')
  // A refusal leaves the new password in place, so that correcting the old one is enough.
  await expect(field(page, 'Enter the new password')).toHaveValue('sunny-day7')
  // The change is held and then cut off by the reload. The old password works again below, so it
  // never took effect.
  await hold(page, '/modifyPassword')
  await Promise.all([page.waitForRequest(/modifyPassword/), button(page, 'Confirm').click()])
  await page.reload()
  await expect(shown(page, 'Login')).toBeVisible()

  await signIn(page, 'beginner', '123456')
  // `123456` has six characters and breaks the rule of 8 to 20. The repeat is right already, so
  // the next step corrects a single field.
  await fillPasswords(page, '123456', '123456', 'sunny-day7')
  await expect(top.getByText('Use 8 to 20 characters')).toBeVisible()
  await field(page, 'Enter the new password').fill('sunny-day7')
  await button(page, 'Confirm').click()
  await expect(shown(page, 'Overview')).toBeVisible()
  // The new password must show up neither in the address nor in what the browser keeps.
  const stored = await page.evaluate(() => location.href + JSON.stringify(localStorage))
  expect(stored).not.toContain('sunny-day7')

  await page.getByText('Me', { exact: true }).click()
  await button(page, 'Sign out').click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
  // Signing in once more proves that the account has the new password, not just this session.
  await signIn(page, 'beginner', 'sunny-day7')
  await expect(shown(page, 'Overview')).toBeVisible()
})

test('a password that was changed without a sign-in after it leads to the login page', async ({ page }) => {
  await openLogin(page, 'china')
  await signIn(page, 'beginner', '123456')
  await fillPasswords(page, '123456', 'sunny-day7')
  // Comes after the first sign-in, so the change succeeds and the automatic sign-in behind it is
  // refused.
  await fault(page, { path: '/auth/sysAuth/login', kind: 'refused' })
  await button(page, 'Confirm').click()
  await expect(page.getByText('Password changed. Please sign in again')).toBeVisible()
  await expect(shown(page, 'Login')).toBeVisible()
  // The user name is filled in already; he has only the new password to type.
  await expect(field(page, 'User name, phone or email')).toHaveValue('beginner')
})

test('International: a changed password signs in again', async ({ page }) => {
  await openLogin(page, 'intl')
  await signIn(page, 'beginner', '123456')
  await expect(shown(page, 'IntlHome')).toBeVisible()
  await page.goto('/#/pages/international/my/modify-password/modifyPassword')
  // The two differ in their last digit, so the form must compare them in full.
  await fillPasswords(page, '123456', 'sunny-day7', 'sunny-day8')
  await button(page, 'Confirm').click()
  await expect(page.getByText('The passwords do not match')).toBeVisible()
  await field(page, 'Enter the new password again').fill('sunny-day7')
  await button(page, 'Confirm').click()

  await expect(shown(page, 'Intl_Login')).toBeVisible()
  // The old session must not come back from storage after the change.
  await page.reload()
  await expect(shown(page, 'Intl_Login')).toBeVisible()
  await signIn(page, 'beginner', 'sunny-day7')
  await expect(shown(page, 'IntlHome')).toBeVisible()
})

test('a changed password counts although its answer was lost; one that stayed can be tried again', async ({
  page,
}) => {
  await openLogin(page, 'intl')
  await signIn(page, 'owner', 'Solar2026')
  await expect(shown(page, 'IntlHome')).toBeVisible()
  await page.goto('/#/pages/international/my/modify-password/modifyPassword')
  await fillPasswords(page, 'Solar2026', 'sunny-day7')
  // Two failures that must be told apart: after `broken` the old password still counts and the
  // form can be sent again, while after `unheard` the change was made and only its answer is
  // missing.
  await fault(page, { path: '/modifyPassword', kind: 'broken' })
  await button(page, 'Confirm').click()
  await expect(page.getByText('Network error')).toBeVisible()
  await fault(page, { path: '/modifyPassword', kind: 'unheard' })
  await button(page, 'Confirm').click()
  await expect(page.getByText('Password changed. Please sign in again')).toBeVisible()
  await expect(shown(page, 'Intl_Login')).toBeVisible()
})

test('another phone number is proved by a code', async ({ page }) => {
  await openLogin(page, 'china')
  await signIn(page, 'owner', 'Solar2026')
  await expect(shown(page, 'Overview')).toBeVisible()
  await page.getByText('Me', { exact: true }).click()
  // The account entry shows the number masked: `13900000003` reads `139****0003`.
  await page.getByRole('button', { name: /139\*{4}0003/ }).click()
  await page.getByRole('button', { name: 'Phone number' }).click()

  const top = shown(page, 'ModifyPhone')
  // Eleven digits, but 129 is not accepted as a mobile prefix, so the form refuses before the
  // countdown starts.
  await field(page, 'Phone number').fill('12900000009')
  await button(page, 'Get code').click()
  await expect(top).toContainText('Enter a valid phone number')
  await field(page, 'Phone number').fill('13900000009')
  await button(page, 'Get code').click()
  await expect(top).toContainText('Resend in 60s')
  // Typed at the page, not into a field, so the code entry must have taken the focus by itself.
  // After the wrong code it must be empty and focused again, or the second one would not fit.
  await page.keyboard.type('000000')
  await expect(top).toContainText('The verification code is wrong')
  await page.keyboard.type('123456')
  await expect(shown(page, 'Account')).toContainText('13900000009')
})

test('an account is deleted after its code and a clear yes', async ({ page }) => {
  await openLogin(page, 'china')
  await signIn(page, 'owner', 'Solar2026')
  await page.getByText('Me', { exact: true }).click()
  await page.getByRole('button', { name: /139\*{4}0003/ }).click()
  await page.getByRole('button', { name: 'Delete account' }).click()
  // The number is the user's own and is there without typing.
  await expect(field(page, 'Phone number')).toHaveValue('13900000003')
  await button(page, 'Get code').click()
  await expect(page.getByText('Resend in 60s')).toBeVisible()
  await page.keyboard.type('123456')

  // Looked up inside the page because the entry that led here has the same name.
  const last = shown(page, 'Logoff').getByRole('button', { name: 'Delete account' })
  await expect(last).toBeDisabled()
  await page.getByText('I understand this').click()
  await last.click()
  await expect(shown(page, 'Login')).toBeVisible()
  // Unlike after a changed password, the name is not offered again, since the account is gone.
  await expect(field(page, 'User name, phone or email')).toHaveValue('')
  await signIn(page, 'owner', 'Solar2026')
  await expect(page.getByText('The account or password is wrong')).toBeVisible()
})

test('the firm that counts is the one found for the last text', async ({ page }) => {
  await openLogin(page, 'intl')
  await signIn(page, 'owner', 'Solar2026')
  await expect(shown(page, 'IntlHome')).toBeVisible()
  await page.goto('/#/pages/international/my/account/modifySuperior')
  const top = shown(page, 'Intl_ModifySuperior')
  const wanted = field(page, 'Parent distributor')
  await wanted.fill('distributor@solvane.test')
  await expect(top).toContainText('Helios Installations / distributor@solvane.test')
  await wanted.fill('nobody@solvane.test')
  await expect(top).toContainText('No such distributor')
  // The firm found before must disappear, or the user might confirm one that no longer matches his
  // text.
  await expect(top).not.toContainText('Helios')

  // An answer that comes late belongs to a text that is gone.
  const late = await hold(page, 'findDistributor')
  // Recognised by its body, because searches for different texts go to the same path.
  const asked = page.waitForRequest((request) => /distributor@/.test(request.postData() ?? ''))
  await wanted.fill('distributor@solvane.test')
  // The first search has to be on its way before the text changes, otherwise there would be no
  // late answer to ignore.
  await asked
  await wanted.fill('somebody@solvane.test')
  await late()
  await expect(top).toContainText('No such distributor')
  await button(page, 'Clear').click()
  const change = page.waitForRequest(/updateSuperior/)
  await button(page, 'Confirm').click()
  // A cleared field is sent as an empty `pid`, not left out.
  expect((await change).postDataJSON()).toEqual({ pid: '' })
})

test('what one user has changed is not done to the next', async ({ page }) => {
  const open = (name: string) => page.evaluate((route) => window.app!.open(route, {}), name)
  await openLogin(page, 'china')
  await signIn(page, 'owner', 'Solar2026')
  await expect(shown(page, 'Overview')).toBeVisible()

  // Both answers are held from the start, so that the owner's two changes are still open when the
  // manager signs in.
  const answers = [await hold(page, 'phoneBind', 'answer'), await hold(page, 'modifyPassword', 'answer')]
  await open('ModifyPhone')
  // Spaces in the number are accepted; the countdown shows that the code was asked for.
  await field(page, 'Phone number').fill('139 0000 0009')
  await button(page, 'Get code').click()
  await expect(shown(page, 'ModifyPhone')).toContainText('Resend in 60s')
  // The sixth digit sends the code; there is no button to press.
  await Promise.all([page.waitForRequest(/phoneBind/), page.keyboard.type('123456')])
  await open('ModifyPassword')
  await fillPasswords(page, 'Solar2026', 'sunny-day7')
  await Promise.all([page.waitForRequest(/modifyPassword/), button(page, 'Confirm').click()])
  await page.goBack()
  await button(page, 'Me').click()
  await button(page, 'Sign out').click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
  await signIn(page, 'manager', 'Solar2026')
  await expect(shown(page, 'Overview')).toBeVisible()

  // The owner's answers arrive in the manager's session.
  for (const arrive of answers) await arrive()
  await button(page, 'Me').click()
  // `139****0001` is the manager's number. Had the owner's change been applied to him, it would
  // end in 0009.
  await expect(shown(page, 'My')).toContainText('139****0001')
  await page.reload()
  await expect(shown(page, 'My')).toContainText('manager')
  // The stored record is read as well, because the page shows the number masked.
  const { phone } = await page.evaluate(() => JSON.parse(localStorage.users).userInformation)
  expect(phone).toBe('13900000001')
})

test('whoever goes back while a changed password signs him in leaves the app to the next user', async ({
  page,
}) => {
  // The password is changed by now; what waits is the answer to the automatic sign-in.
  const arrive = await leaveWhileChanging(page, '/sysAuth/login')
  await signIn(page, 'manager', 'Solar2026')
  await button(page, 'Me').click()
  await expect(shown(page, 'My')).toContainText('manager')
  await arrive()
  // After the reload the user comes from storage, so this also shows that the late answer wrote
  // nothing there.
  await page.reload()
  await expect(shown(page, 'My')).toContainText('manager')
})

test('the next user signs in although a weak password is changed before his answer comes', async ({
  page,
}) => {
  const changed = await leaveWhileChanging(page, '/modifyPassword')
  // A second hold, for the manager's own sign-in. The change is answered first, while his is under
  // way, and must neither cancel it nor start another in its place.
  const signedIn = await hold(page, '/sysAuth/login', 'answer')
  await Promise.all([page.waitForRequest(/sysAuth\/login/), signIn(page, 'manager', 'Solar2026')])
  await changed()
  await signedIn()
  await expect(shown(page, 'Overview')).toBeVisible()
})

test.describe('whoever works on without a sign-in keeps his entries when the end of the last one is answered late', () => {
  // `evaluate` passes a single argument to the page, so name and parameters travel in one object.
  const open = (page: Page, name: string, params = {}) =>
    page.evaluate((to) => window.app!.open(to.name, to.params), { name, params })

  /** Somebody on the login page goes on to set up a home WiFi. */
  async function typeAndWait(page: Page, arrive: () => Promise<void>, told: string): Promise<void> {
    await open(page, 'Intl_SelectHomeWiFi')
    const password = field(page, 'Enter the WiFi password')
    await password.fill('sunny-home')
    // The message may be shown, but once it has gone the page and the half-done entry must be as
    // before.
    await hears(page, arrive, told)
    await expect(page.getByText(told)).toBeHidden()
    await expect(password).toHaveValue('sunny-home')
  }

  test('a weak password', async ({ page }) => {
    const arrive = await leaveWhileChanging(page, '/sysAuth/login')
    await typeAndWait(page, arrive, 'Password changed')
  })

  async function signOut(page: Page): Promise<void> {
    // Leaves the open form first, since the `Me` tab is on the page beneath it.
    await page.goBack()
    await button(page, 'Me').click()
    await button(page, 'Sign out').click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
    await expect(shown(page, 'Intl_Login')).toBeVisible()
  }

  // Success and a lost connection are told in different words; both must leave the next user in
  // peace.
  for (const [answer, told] of [
    [{ kind: 'answer' }, 'Account deleted'],
    [{ kind: 'refused', code: 502 }, 'The connection was lost'],
  ] as const) {
    test(`a deleted account: ${told}`, async ({ page }) => {
      await openLogin(page, 'intl')
      await signIn(page, 'owner', 'Solar2026')
      await expect(shown(page, 'IntlHome')).toBeVisible()
      // `proven` opens the last step directly, without asking for a code.
      await open(page, 'Intl_Logoff', { proven: true })
      await page.getByText('I understand this').click()
      // The fault decides what the answer will be, the hold when it comes.
      await fault(page, { path: '/logoffAccount', ...answer })
      const arrive = await hold(page, 'logoffAccount')
      await Promise.all([
        page.waitForRequest(/logoffAccount/),
        shown(page, 'Intl_Logoff').getByRole('button', { name: 'Delete account' }).click(),
      ])
      await signOut(page)
      await typeAndWait(page, arrive, told)
    })
  }

  test('a changed password, while a lost one is replaced', async ({ page }) => {
    await openLogin(page, 'intl')
    await signIn(page, 'owner', 'Solar2026')
    await expect(shown(page, 'IntlHome')).toBeVisible()
    await open(page, 'Intl_ModifyPassword')
    await fillPasswords(page, 'Solar2026', 'sunny-day7')
    const arrive = await hold(page, 'modifyPassword', 'answer')
    await Promise.all([page.waitForRequest(/modifyPassword/), button(page, 'Confirm').click()])
    await signOut(page)
    await button(page, 'Forgot password?').click()
    await field(page, 'Email').fill('manager@solvane.test')
    await button(page, 'Get code').click()
    await expect(shown(page, 'Intl_VerificationCode')).toBeVisible()
    // Arrives while the code for another account is awaited. The digits typed next reach their
    // field only if the message left the focus there.
    await hears(page, arrive, 'Password changed')
    await page.keyboard.type('123456')
    await expect(field(page, 'New password')).toBeVisible()
  })
})

test.describe('a lost password that is replaced late leaves the next one where he is', () => {
  const account = (page: Page) => field(page, 'User name, phone or email')
  // Names the account, because somebody else may be reading it.
  const told = 'owner@solvane.test: Password changed'

  async function getCode(page: Page): Promise<void> {
    await button(page, 'Get code').click()
    await expect(shown(page, 'Intl_VerificationCode')).toBeVisible()
    await page.keyboard.type('123456')
  }

  /** The first one saves his, and has gone back to another page before the answer. */
  async function leaveWhileSaving(page: Page, to = 'Intl_Login'): Promise<() => Promise<void>> {
    await openLogin(page, 'intl')
    await account(page).fill('owner@solvane.test')
    await button(page, 'Forgot password?').click()
    await getCode(page)
    await field(page, 'New password').fill('Autumn2026')
    // The new password is saved at this point; its answer is what stays behind.
    const arrive = await hold(page, 'forgetPwd', 'answer')
    await Promise.all([page.waitForRequest(/forgetPwd/), button(page, 'Save').click()])
    // Goes back until the wanted page is on top, however many steps that takes. The short timeout
    // keeps a miss from using up the time of the whole test.
    await expect(async () => {
      await page.goBack()
      await expect(shown(page, to)).toBeVisible({ timeout: 500 })
    }).toPass()
    return arrive
  }

  test('who signs in', async ({ page }) => {
    await fault(page, { path: '/forgetPwd', kind: 'refused', message: 'Used before' })
    const arrive = await leaveWhileSaving(page)
    // Half a name before the message and half after it: `mana` and `ger` make `manager` only if
    // focus and text are both left alone.
    await account(page).fill('mana')
    await hears(page, arrive, 'owner@solvane.test: Used before')
    await page.keyboard.type('ger')
    await expect(account(page)).toHaveValue('manager')
  })

  test('who has lost his, too', async ({ page }) => {
    const arrive = await leaveWhileSaving(page)
    await button(page, 'Forgot password?').click()
    await expect(field(page, 'Email')).toBeVisible()
    await hears(page, arrive, told)
    // Waiting until the message has gone gives a late change of page the time to show itself.
    await expect(page.getByText(told)).toBeHidden()
    await field(page, 'Email').fill('manager@')
    await expect(field(page, 'Email')).toHaveValue('manager@')
  })

  test('who types another account where the first has gone back', async ({ page }) => {
    // Stops one page earlier, on the form where the first user gave his address, so the late
    // answer finds the same page in other hands.
    const arrive = await leaveWhileSaving(page, 'Intl_Forget')
    await field(page, 'Email').fill('manager@')
    await hears(page, arrive, told)
    await expect(page.getByText(told)).toBeHidden()
    await expect(field(page, 'Email')).toHaveValue('manager@')
  })

  test('who has proved his account', async ({ page }) => {
    const arrive = await leaveWhileSaving(page)
    await button(page, 'Forgot password?').click()
    await field(page, 'Email').fill('manager@solvane.test')
    await getCode(page)
    await field(page, 'New password').fill('Winter2026')
    await hears(page, arrive, told)
    // Must save for the manager with his own proof. The login page then offers his address, not
    // the owner's.
    await button(page, 'Save').click()
    await expect(account(page)).toHaveValue('manager@solvane.test')
  })
})

test('an account that is ready late signs in nobody who has gone on', async ({ page }) => {
  await openLogin(page, 'china')
  await button(page, 'Create account').click()
  await page.getByRole('button', { name: 'Plant owner' }).click()
  await field(page, 'Phone number').fill('13900000077')
  await button(page, 'Get code').click()
  await field(page, 'Verification code').fill('123456')
  await field(page, 'User name').fill('sunny')
  await field(page, 'Password').fill('Solar2026')
  const arrive = await hold(page, 'register', 'answer')
  await button(page, 'Sign up').click()
  // `Sign up` only opens the terms; the request leaves after they are accepted.
  await Promise.all([page.waitForRequest(/register/), button(page, 'Agree and continue').click()])
  await page.goBack()
  // The next code to the same number still waits.
  await page.getByRole('button', { name: 'Plant owner' }).click()
  await expect(shown(page, 'Intl_Register')).toContainText(/Resend in \d/)
  // Twice, past the choice of role to the login page.
  await page.goBack()
  await page.goBack()

  const account = field(page, 'User name, phone or email')
  await account.fill('man')
  await hears(page, arrive, 'Your account is ready')
  // Had the late answer signed him in, this field would be gone.
  await expect(account).toHaveValue('man')
})
