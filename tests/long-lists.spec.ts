import { expect, knowPhone, shown, test, type Page } from './app'

const ALARMS = '/device/devAlarm/getAlarmPage'

/** Alarms come and are handled, as sim/cloud/moves.ts tells. */
const move = (page: Page, data: object) =>
  page.request.post('/sim/moves', { data: { list: 'alarms', ...data } })

test('alarms come and are handled while the user reads on: each is there once, and he finds his place', async ({
  page,
}) => {
  await move(page, { come: 600 })
  await knowPhone(page, { as: 'distributor' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(() => void window.app!.open('Alarm'))
  const tab = shown(page, 'Alarm')
  const cards = tab.locator('.alarm-card')
  await expect(cards.first()).toBeVisible()

  /** Scrolls down until the alarm is in sight. Each has a plant of its own, and they are numbered. */
  const readUntil = (last: number) =>
    tab.locator('.page__scroller').evaluate(async (scroller, end) => {
      const read: number[] = []
      while (!read.includes(end)) {
        const plants = [...scroller.querySelectorAll<HTMLElement>('.alarm-card__plant')]
        const numbers = plants.map(({ textContent }) => Number(/\d+$/.exec(textContent.trim())))
        read.push(...numbers.slice(numbers.indexOf(read.at(-1)!) + 1))
        if (!read.includes(end)) scroller.scrollBy(0, 1000)
        await new Promise((resolve) => setTimeout(resolve, 20))
      }
      return read
    }, last)
  const down = (from: number, to: number) => Array.from({ length: from - to + 1 }, (_, index) => from - index)

  const first = await readUntil(400)
  await move(page, { go: [5, 6, 7] })
  const second = await readUntil(300)
  await move(page, { come: 3 })
  const third = await readUntil(200)
  await move(page, { come: 1, go: [8] })
  const read = [...first, ...second, ...third, ...(await readUntil(100))]
  const once = [...new Set(read)]
  expect(once.slice(0, once.indexOf(100) + 1)).toEqual(down(609, 100))

  const card = cards.filter({ has: page.locator('.alarm-card__plant', { hasText: / 100\s*$/ }) })
  await card.scrollIntoViewIfNeeded()
  const before = (await card.boundingBox())!.y
  await card.click()
  await expect(shown(page, 'AlarmDetails')).toBeVisible()
  await move(page, { come: 12, go: [20, 21, 300] })
  let requests = 0
  page.on('request', (request) => (requests += request.url().endsWith(ALARMS) ? 1 : 0))
  await page.goBack()
  await expect.poll(() => requests).toBeGreaterThan(0)
  await page.waitForLoadState('networkidle')
  expect(requests).toBeLessThanOrEqual(3)
  expect((await card.boundingBox())!.y).toBe(before)
  const rest = await readUntil(50)
  expect(rest.slice(rest.indexOf(100))).toEqual(down(100, rest.at(-1)!))
})
