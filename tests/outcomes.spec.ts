import { expect, fault, knowPhone, shown, test } from './app'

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
  await fault(page, { path: `${NOTICES}/queryAlarmNotifyConfig`, kind: 'slow', delay: 1500 })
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
  await expect(page.getByRole('alert').getByText(/: Not allowed today/)).toBeVisible()
})
