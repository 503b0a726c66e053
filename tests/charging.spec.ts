/*
 * Takes a charger through a refused start, a second start and a stop that comes too late. `course`
 * moves the simulated charging on in the cloud while the page's own clock is moved separately, and
 * `orders` collects what the app sends.
 */
import { chargerSNs } from '../src/demo/world'
import { expect, knowPhone, shown, test } from './app'

test('a car charges; "stop" just after it was full starts nothing', async ({ page }) => {
  const course = (data: object) => page.request.post('/sim/work', { data })
  // The clock has to be installed before the page loads, so that the page's timers obey
  // `fastForward` later.
  await page.clock.install()
  await knowPhone(page, { as: 'owner', site: 'china' })
  await page.goto(`/#/pages/station/equipment/ev-charge/ev-charge-detail/index?sn=${chargerSNs.ONE}`)
  await shown(page, 'EvChargeDetail').getByText('Charge now').click()

  const charger = shown(page, 'Charging')
  const start = charger.getByRole('button', { name: 'Start charging' })
  const orders: unknown[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/operateCharging')) orders.push(request.postDataJSON())
  })
  await course({ kind: 'charge start', at: 1, ends: 'refused' })
  await start.click()
  await expect(charger.getByText('Starting...')).toBeVisible()
  await page.clock.fastForward(30_000)
  const failure = shown(page, 'chargingResult')
  await expect(failure.getByRole('heading', { name: 'Charging did not start' }).first()).toBeVisible()

  await course({ kind: 'charge start', at: 1 })
  await failure.getByRole('button', { name: 'Try again' }).click()
  await start.click()
  const stop = charger.getByRole('button', { name: 'Stop charging' })
  await expect(charger.getByText('Real-time power')).toBeVisible()

  // The charge moves on in the cloud first, and then "stop" is tapped on a page that still offers
  // it.
  await course({ kind: 'charge', at: 1 })
  await stop.click()
  await expect(start).toBeVisible()
  // The comparison includes the length: two taps on "start" make two orders, so one from "stop"
  // would be a third and fail.
  expect(orders).toMatchObject([{ actionCode: 0 }, { actionCode: 0 }])
})
