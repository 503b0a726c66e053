/*
 * Walks through three user-management journeys in a browser: going on as a sub-user and finding
 * the way back, editing a user with unsaved text, and creating an owner. Each test calls knowPhone
 * before its first goto, because the stored sign-in has to be there when the app starts. goOnAs
 * waits until both storage and screen show the new account, so calls can follow each other
 * directly. signOut stops after confirming the dialog and leaves the outcome to its caller, since
 * it may lead back to an earlier account or to the login.
 */
import { expect, fault, knowPhone, shown, test, type Page } from './app'

const open = (page: Page, name: string) => page.evaluate((route) => window.app!.open(route), name)
/**
 * Reads the account from the stored sign-in, not from the screen. A record without a userName
 * gives undefined; without a users entry JSON.parse throws.
 */
const whoIsIn = (page: Page) =>
  page.evaluate(
    () =>
      (JSON.parse(localStorage.users) as { userInformation: { userName?: string } }).userInformation.userName,
  )

/**
 * The name serves twice: as part of the button's label, where it must match just one button in the
 * tab, and as the exact user name expected in storage.
 */
async function goOnAs(page: Page, tab: string, name: string): Promise<void> {
  await open(page, 'UserManage')
  await shown(page, 'UserManage').getByRole('tab', { name: tab }).click()
  await shown(page, 'UserManage').getByRole('button', { name }).click()
  await page.getByRole('button', { name: 'Sign in as this user' }).click()
  await expect.poll(() => whoIsIn(page)).toBe(name)
  await expect(shown(page, 'Overview')).toBeVisible()
}

async function signOut(page: Page, question: string): Promise<void> {
  // Exact, since a plain text match ignores case and would also find "me" inside words such as
  // "Name".
  await page.getByText('Me', { exact: true }).click()
  await page.getByRole('button', { name: 'Sign out' }).click()
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText(question)
  await dialog.getByRole('button', { name: 'OK' }).click()
}

test('whoever goes on as a sub-user finds the way back, one account at a time', async ({ page }) => {
  await knowPhone(page, { as: 'manager' })
  await page.goto('/#/pages/overview/overview')
  await expect(shown(page, 'Overview')).toBeVisible()
  await goOnAs(page, 'Administrators', 'distributor')
  await goOnAs(page, 'Plant owners', 'owner')
  // The path was manager, distributor, owner. Signing out goes back one step, to distributor and
  // not to manager.
  await signOut(page, 'back to this account: distributor')
  await expect.poll(() => whoIsIn(page)).toBe('distributor')
  await expect(shown(page, 'Overview')).toBeVisible()

  // The sign-in ends, and the next one is not led back to anybody else's account.
  await fault(page, { path: 'UserPage', kind: 'tokenInvalid' })
  // Opening the screen asks for the user list, which now meets the invalid token and ends the
  // session.
  await open(page, 'UserManage')
  const notice = page.getByText('Your session has expired')
  await expect(notice).toBeVisible()
  const login = shown(page, 'Login')
  await login.getByRole('textbox', { name: 'User name, phone or email' }).fill('owner')
  await login.getByRole('textbox', { name: 'Password' }).fill('Solar2026')
  // What was typed meanwhile stays.
  await expect(notice).toBeHidden()
  const consent = login.getByRole('checkbox').last()
  if (!(await consent.isChecked())) await consent.check()
  await login.getByRole('button', { name: 'Sign in', exact: true }).click()
  await expect(shown(page, 'Overview')).toBeVisible()
  // The plain question shows that the fresh sign-in as owner has no account to go back to,
  // although distributor was one before the session ended.
  await signOut(page, 'Sign out?')
  await expect(login).toBeVisible()
})

test('whoever goes back with something typed is asked, and not once it is saved', async ({ page }) => {
  await knowPhone(page, { as: 'distributor' })
  await page.goto('/#/pages/my/user-manage/userManage')
  const users = shown(page, 'UserManage')
  await users.getByRole('tab', { name: 'Plant owners' }).click()
  await users.getByRole('button', { name: /^owner/ }).click()
  await shown(page, 'UserDetails').getByRole('button', { name: 'Edit' }).click()
  const form = shown(page, 'EditUser')
  const name = form.getByRole('textbox', { name: 'Name', exact: true })
  // The China site takes digits, too.
  await name.fill('360')
  // Going back with unsaved text opens the question; Cancel has to keep both the form and what was
  // typed.
  await page.goBack()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  await expect(name).toHaveValue('360')
  await form.getByRole('button', { name: 'Confirm' }).click()
  await expect(shown(page, 'UserDetails').getByText('360', { exact: true })).toBeVisible()
})

test('who has created an owner finds him, and the tab moves for nothing else', async ({ page }) => {
  await knowPhone(page, { as: 'distributor' })
  await page.goto('/#/pages/my/user-manage/userManage')
  const users = shown(page, 'UserManage')
  const administrators = users.getByRole('tab', { name: 'Administrators' })
  await expect(users.getByText('No data')).toBeVisible()
  const add = users.getByRole('button', { name: 'Add user' })
  await add.click()
  const form = shown(page, 'CreateUser')
  await expect(form).toBeVisible()
  // Set up before going back, because a response that arrives before the wait begins would be
  // missed.
  const owners = page.waitForResponse(/OwnerUserPage/)
  await page.goBack()
  await (await owners).finished()
  // The tab is already selected, so the check below would pass at once. Waiting for the whole
  // response and one more frame gives a wrong move of the tab time to show.
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await expect(administrators).toHaveAttribute('aria-selected', 'true')

  await add.click()
  await form.getByRole('textbox', { name: 'User type' }).click()
  await page.getByRole('option', { name: 'Owner' }).click()
  const entries = {
    'User name': 'winter1',
    Name: 'Olivia Winter',
    Password: 'Solar2026',
    'Phone number': '13812345678',
  }
  // Exact, as "Name" would otherwise match "User name" too.
  for (const [name, text] of Object.entries(entries))
    await form.getByRole('textbox', { name, exact: true }).fill(text)
  await form.getByRole('button', { name: 'Confirm' }).click()
  // No tab is clicked here: the new owner is found only if the list has moved to his tab by
  // itself.
  await expect(users.getByRole('button', { name: /^winter1/ })).toBeVisible()
  await expect(administrators).toHaveAttribute('aria-selected', 'false')
})
