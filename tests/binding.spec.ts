/*
 * Follows a scanned device from the scanner to its plant, checking both what the pages show and
 * what the app sends to `/plantBindingDev`. The serial number comes from the simulated phone or
 * from the address, the plant from the page where the adding began, and both have to meet in the
 * request. A cloud fault is set before the tap whose request it is to change. Reloads stand
 * between the steps where the app must find the plant or the picture again without its memory.
 */
import { stationIDs } from '../src/demo/world'
import { expect, fault, knowPhone, shown, test } from './app'

test('a scanned module is bound once though the answer is lost, and leads on and back to its plant', async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner', site: 'china' })
  await page.goto(`/?phone=android#/pages/station/station-detail/index?stationId=${stationIDs.STATIONID_ONE}`)
  const plant = shown(page, 'StationDetail')
  await plant.getByRole('button', { name: 'More' }).click()
  await page.getByRole('option', { name: 'Add device' }).click()
  await expect(shown(page, 'Scan')).toBeVisible()
  await page.evaluate(() => window.sim.scan('30915501D2306010001'))

  const form = shown(page, 'BindEquipment')
  const bind = form.getByRole('button', { name: 'Bind', exact: true })
  await expect(form.getByPlaceholder('Enter or scan the device SN')).toHaveValue('30915501D2306010001')
  await expect(bind).toBeDisabled()
  await form.getByRole('radio', { name: 'Kestrane' }).click()
  // The listener is there before the tap, so that the first request is counted and a repeated one
  // would make the list longer than one.
  const sent: string[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/plantBindingDev')) sent.push(request.url())
  })
  await fault(page, { path: '/plantBindingDev', kind: 'unheard' })
  await bind.click()

  const success = shown(page, 'BindEquipment_WIFI')
  await expect(success.getByRole('heading', { name: 'Device bound' })).toBeVisible()
  // The success page is already open here, so the app got there without sending the binding a
  // second time.
  expect(sent).toHaveLength(1)
  await success.getByRole('button', { name: 'WiFi configuration' }).click()
  await shown(page, 'SelectConnectionMode').getByRole('button', { name: 'Back' }).click()
  await success.getByRole('button', { name: 'Later' }).click()
  await expect(plant).toBeVisible()
})

test('a device goes to the plant that it was scanned for, whatever lay above, also after a reload', async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner', site: 'china' })
  // Lays a page over the present one instead of loading an address. So two plants can be in the
  // stack under the same route name, and `shown` finds the one that is visible.
  const open = (stationId: string) =>
    page.evaluate((id) => window.app!.navigator.push('StationDetail', { stationId: id }), stationId)
  const scan = async (sn: string) => {
    await expect(shown(page, 'Scan')).toBeVisible()
    await page.evaluate((text) => window.sim.scan(text), sn)
  }
  const add = async () => {
    await shown(page, 'StationDetail').getByRole('button', { name: 'More' }).click()
    await page.getByRole('option', { name: 'Add device' }).click()
    await expect(shown(page, 'Scan')).toBeVisible()
  }
  const form = shown(page, 'BindEquipment')
  // Waiting for the request begins before the tap and is awaited after it; begun later, it could
  // miss a quick request. The result is the parsed body, which names the device and the plant.
  const bind = async () => {
    await form.getByRole('radio', { name: 'Kestrane' }).click()
    const sent = page.waitForRequest((request) => request.url().endsWith('/plantBindingDev'))
    await form.getByRole('button', { name: 'Bind', exact: true }).click()
    return (await sent).postDataJSON()
  }

  await page.goto('/?phone=android')
  await page.waitForFunction(() => window.app?.ready)
  await open(stationIDs.STATIONID_ONE)
  await add()
  await open(stationIDs.STATIONID_TWO)
  await add()
  // The stack is now plant one, its scanner, plant two, its scanner. Two steps back uncover the
  // scanner of plant one, so a plant remembered only as the last one opened would be wrong.
  await page.evaluate(() => window.app!.navigator.back(2))
  await scan('30815501D2306010001')
  await expect(form).toBeVisible()
  await page.reload()
  expect(await bind()).toMatchObject({ deviceSn: '30815501D2306010001', plantId: stationIDs.STATIONID_ONE })
  await shown(page, 'BindEquipment_4G').getByRole('button', { name: 'Add another' }).click()
  await scan('30815501D2306010002')
  // The serial number is new, but the plant is still the first one: "Add another" has to carry it
  // on.
  expect(await bind()).toMatchObject({ deviceSn: '30815501D2306010002', plantId: stationIDs.STATIONID_ONE })
})

test("a bound device shows its product's picture, also after a reload, and a drawing where it is lost", async ({
  page,
}) => {
  await knowPhone(page, { as: 'owner', site: 'intl' })
  const pictureUrl = '/static/svg/station/equpiment/bind-equipment/wifi.svg?product'
  // The ending of this address is the mark by which the checks below tell the product's own
  // picture from the app's drawing.
  const result = { productTypeCode: '202', pictureUrl }
  await fault(page, { path: '/plantBindingDev', kind: 'answer', result })
  const query = `plantId=${stationIDs.STATIONID_ONE}&result=30214999A0001`
  await page.goto(`/#/pages/international/station/device-detail/bind?${query}`)
  const form = shown(page, 'Intl_BindEquipment')
  await form.getByRole('radio', { name: 'Kestrane' }).click()
  await form.getByRole('button', { name: 'Bind', exact: true }).click()

  const picture = shown(page, 'Intl_BindEquipmentSuccess').getByRole('status').locator('img').first()
  await expect(picture).toHaveAttribute('src', /product$/)
  await page.reload()
  await expect(picture).toHaveAttribute('src', /product$/)
  // From here on the product's picture can't be loaded. The reload makes the page ask for it
  // again, and the drawing has to take its place.
  await page.route('**/*?product', (route) => route.abort())
  await page.reload()
  await expect(picture).toHaveAttribute('src', /inverter/)
})
