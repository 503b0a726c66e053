/*
 * Runs one scenario against several kinds of settings page: a choice is made for X, the same route
 * is pushed for Y with a different choice, and after going back the request has to carry what was
 * chosen for X. The table holds what differs from page to page, and the loop at the end turns its
 * entries into tests of their own. Both choices are made before anything is sent, so state that
 * the two pages shared by mistake would show up in the body of the request.
 */
import { expect, knowPhone, shown, test, type Page } from './app'

const X = '30214501A2305170010216'
const Y = '30214502B2306C10027'

/** Where the user chooses something for a device, and sends it. */
interface Place {
  /**
   * Names the page to open and push, and also the one that has to be visible again after going
   * back.
   */
  route: string
  /** What the page of X and that of Y are opened with; their serial numbers unless given. */
  about?: [ofX: Record<string, unknown>, ofY: Record<string, unknown>]
  /** One thing for X and another for Y. */
  choices: [forX: string, forY: string]
  /**
   * Runs first for X and then for Y, whose page lies on top of that of X.
   */
  choose: (page: Page, choice: string) => Promise<unknown>
  /** Before what was typed is left. */
  asks?: boolean
  send: string
  /**
   * Becomes a regular expression that may match anywhere in the URL of a request, so a dot or a
   * question mark in it would count as pattern.
   */
  path: string
  /** What the cloud gets for X. */
  gets: Record<string, unknown> | unknown[]
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

const places: Record<string, Place> = {
  firmware: {
    route: 'CloudFirmwareUpgrade',
    choices: ['INV600_201005000.binw', 'INV001_201005000.binw'],
    async choose(page, name) {
      await page.getByRole('button', { name: 'Package' }).click()
      await shown(page, 'SelectFirmwarePackage').getByText(name).click()
    },
    send: 'Upgrade now',
    path: 'upgradeFirmware',
    gets: { snList: [X], firmwareId: '5' },
  },
  'grid code': {
    route: 'GridCodeSetting',
    about: [
      { sn: X, deviceType: '202' },
      { sn: Y, deviceType: '202' },
    ],
    choices: ['Azores', 'KEPCO'],
    async choose(page, standard) {
      await shown(page, 'GridCodeSetting').getByRole('button', { name: 'Grid code' }).click()
      // A standard is reached through its country. Whatever isn't Azores is looked for under South
      // Korea, so a further choice needs its own country here.
      const country = standard === 'Azores' ? 'Portugal' : 'South Korea'
      await shown(page, 'DeviceGridCode').getByText(country, { exact: true }).click()
      await page.getByRole('radio', { name: standard }).click()
    },
    send: 'OK',
    path: 'distributeGridCode',
    gets: { sn: X, codeId: expect.stringMatching(/-A$/) },
  },
  'PV modules': {
    route: 'ComponentEdit',
    about: [
      { sn: X, index: '0' },
      { sn: Y, index: '0' },
    ],
    choices: ['17', '9'],
    choose: (page, count) => shown(page, 'ComponentEdit').getByLabel('Number of modules').fill(count),
    asks: true,
    send: 'Submit',
    path: 'saveOrUpdate',
    gets: [{ sn: X, moduleSize: '17' }, ...Array(7).fill({ sn: X })],
  },
  'a scanned device': {
    route: 'InverterDetail',
    choices: ['NEW-FOR-X', 'NEW-FOR-Y'],
    async choose(page, code) {
      await shown(page, 'InverterDetail').getByLabel('More', { exact: true }).click()
      await page.getByRole('option', { name: 'Replace device' }).click()
      await page.getByRole('alertdialog').getByRole('button', { name: /scan/i }).click()
      await expect(shown(page, 'Scan')).toBeVisible()
      await page.evaluate((text) => window.sim.scan(text), code)
      // The caller goes on as soon as this returns, so the scanned code has to have come back into
      // the dialog first.
      await expect(page.getByRole('alertdialog').getByRole('textbox')).toHaveValue(code)
    },
    send: 'Replace now',
    path: 'exchangeDeviceManually',
    gets: { oldSn: X, newSn: 'NEW-FOR-X' },
  },
}

for (const [name, place] of Object.entries(places)) {
  test(`what was chosen for one device never goes to another: ${name}`, async ({ page }) => {
    await knowPhone(page, { as: 'owner' })
    await page.goto('/?phone=android')
    await page.waitForFunction(() => window.app?.ready)
    const { route, about = [{ sn: X }, { sn: Y }], choices, choose, asks, send, path, gets } = place
    await page.evaluate(([to, given]) => window.app!.open(to, given), [route, about[0]] as const)
    await choose(page, choices[0])
    // A notification leads to another device, where the user changes his mind.
    await page.evaluate(([to, given]) => window.app!.navigator.push(to, given), [route, about[1]] as const)
    await choose(page, choices[1])
    // The page of choices has to go first.
    await expect(shown(page, route)).toBeVisible()
    // With void, evaluate doesn't wait for what back() returns. A page that asks gets its answer
    // from the next line, which couldn't run while this one was waiting.
    await page.evaluate(() => void window.app!.navigator.back())
    if (asks) await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click()
    const sent = page.waitForRequest(new RegExp(path))
    await button(page, send).click()
    // Objects may hold more than is listed here, but arrays must agree in length: for the PV
    // modules the body has to have eight entries, all with the serial number of X and the first
    // with moduleSize '17'.
    expect((await sent).postDataJSON()).toMatchObject(gets)
  })
}
