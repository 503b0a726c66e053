/*
 * Works with records that the simulated phone already holds: sending and deleting them by hand,
 * having the app do so by itself, and drawing one of them. `openRecords` brings a test to the list
 * of devices, and from there it goes on by taps or by `window.app.open`. What was done is read
 * from the list of files and, for the automatic work, from the order of the requests.
 */
import { expect, fault, knowPhone, shown, test, type Page } from './app'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** The page of devices that have records on this phone. */
async function openRecords(page: Page): Promise<void> {
  await knowPhone(page, { as: 'owner', lang: 'en_US' })
  await page.goto('/?phone=android&holds=records#/pages/service/device-data/deviceData')
  await expect(shown(page, 'DeviceData')).toContainText('HYB0010000000000B2')
}

test('records are sent, tried again where it failed, and deleted', async ({ page }) => {
  await openRecords(page)
  await page.getByRole('button', { name: 'INV6000000000000A1' }).click()
  const files = shown(page, 'DeviceFileList')
  const unsent = files.locator('footer').getByRole('button', { name: 'Upload' })
  await expect(unsent).toHaveCount(5)

  // One upload is refused and the rest go on: of the five unsent files one keeps its button, and
  // tapping that sends it.
  await fault(page, { path: '/ossUpload', kind: 'refused', message: 'Storage full' })
  await button(page, 'Select all').click()
  await files.getByText('Select all', { exact: true }).click()
  await files.getByText('Upload', { exact: true }).click()
  await expect(page.getByText('Storage full')).toBeVisible()
  await expect(unsent).toHaveCount(1)
  await unsent.click()
  await expect(unsent).toHaveCount(0)

  // This button begins the choosing but chooses nothing yet. The two files tapped next are the
  // ones deleted, which leaves 5 - 2 = 3.
  await button(page, 'Select all').click()
  await files.getByText('Fault waveform').click()
  await files.getByText('parameters-2.qxd').click()
  await files.getByText('Delete', { exact: true }).click()
  await button(page, 'Confirm').click()
  await expect(page.getByText('Deleted')).toBeVisible()
  await expect(files.getByRole('time')).toHaveCount(3)
  // Nothing is chosen any more, so this leads back.
  await page.goBack()
  await expect(shown(page, 'DeviceData')).toBeVisible()
})

test('an old record is sent before it is deleted, and not over a hotspot of a device', async ({ page }) => {
  await openRecords(page)
  await button(page, 'Device data settings').click()
  const settings = shown(page, 'DeviceDataSetting')
  for (const name of [/^Upload automatically/, /^Delete automatically/]) {
    await settings.getByRole('switch', { name }).click()
    await expect(settings.getByRole('switch', { name })).toBeChecked()
  }

  const sent: string[] = []
  // Keeps the letters at the end of an address, so one that ends in `/ossUpload` gives
  // `ossUpload`. An address that ends in a digit or a sign adds nothing.
  page.on('request', (request) => sent.push(...(/[a-zA-Z]+$/.exec(request.url()) ?? [])))
  // The network is joined before the pages open, as it decides whether the old record may be sent.
  // Going through `DeviceData` first gives both rounds the same way to the files.
  const look = async (network: string) => {
    await page.evaluate((name) => window.sim.join(name), network)
    await page.evaluate(() => window.app!.open('DeviceData'))
    await page.evaluate(() =>
      window.app!.open('DeviceFileList', {
        sn: 'INV6000000000000A1',
        deviceSeries: 'Inverter',
        deviceType: '202',
      }),
    )
  }
  const files = shown(page, 'DeviceFileList')
  // On the hotspot the old record must stay in the list, since it hasn't been sent. The same steps
  // on the home network then make it go.
  await look('WIFI00000000000001')
  await expect(files).toContainText('parameters-2.qxd')
  expect(sent).not.toContain('ossUpload')

  await look('Home')
  await expect(files).not.toContainText('parameters-2.qxd')
  await expect(files).toContainText('parameters.qxd')
  // Positions in `sent` show the order: `batchUploadWaveFile` comes after the first `ossUpload`,
  // and `recordLog` after the last `batchUploadWaveFile`. A missing later request has position -1
  // and fails the comparison.
  expect(sent.lastIndexOf('batchUploadWaveFile')).toBeGreaterThan(sent.indexOf('ossUpload'))
  expect(sent.lastIndexOf('recordLog')).toBeGreaterThan(sent.lastIndexOf('batchUploadWaveFile'))
})

test('all ten channels of a fault wave can be drawn', async ({ page }) => {
  await openRecords(page)
  const id = 'INV6000000000000A1_600.000.000_1_2'
  await page.evaluate((wave) => window.app!.open('LocalDebugSelectChannelData', { id: wave }), id)
  const viewer = shown(page, 'LocalDebugSelectChannelData')
  await expect(viewer.locator('canvas')).toBeVisible()
  await button(page, 'Parameters').click()
  const rows = page.getByRole('dialog').locator('.qx-checkbox')
  // This waits until the rows are there. `rows.all()` below doesn't wait, and would take whatever
  // is drawn at that moment.
  await expect(rows).toHaveCount(10)
  // The whole row takes the tap, not only its words.
  for (const row of (await rows.all()).slice(2)) await row.click({ position: { x: 330, y: 20 } })
  await button(page, 'OK').click()
  // Two channels were chosen from the start and the loop tapped the other eight: 2 + 8 = 10.
  await expect(viewer.getByRole('button', { pressed: true })).toHaveCount(10)
})
