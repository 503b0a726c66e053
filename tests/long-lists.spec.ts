/*
 * Checks that long lists keep the reader's place while rows come and go around him. The usual
 * course is to set the simulated cloud's rows or clock, open a list, measure where a row stands,
 * let the data change while another page covers the list, and compare after the return. `goBack`
 * and `expectAt` carry the last two steps: the height means nothing until the list has read its
 * rows anew.
 */
import type { Locator } from '@playwright/test'
import { expect, hold, knowPhone, placeOf, shown, test, type Page } from './app'

/** Alarms come and are handled, as sim/cloud/moves.ts tells. */
const move = (page: Page, data: object) =>
  page.request.post('/sim/moves', { data: { list: 'alarms', ...data } })

const clock = (page: Page, time: string) =>
  page.request.post('/sim/clock', { data: { time: `2026-06-10T${time}` } })
// In the first hours of a day today's alarms would lie among those that come.
test.beforeEach(({ page }) => clock(page, '12:00:00'))

/** Back to a list, until it has read its rows anew. */
async function goBack(page: Page, tab: Locator) {
  // The comma keeps page 10 and above from matching as page 1. Waiting for the request comes first
  // because aria-busy may still read false from the earlier visit.
  const asked = page.waitForRequest((request) => Boolean(request.postData()?.includes('"pageNo":1,')))
  await page.goBack()
  await asked
  await expect(tab.locator('.paged-rows')).toHaveAttribute('aria-busy', 'false')
}

/** Older browsers scroll by whole pixels. */
const expectAt = async (element: Locator, y: number) =>
  expect(Math.abs((await element.boundingBox())!.y - y)).toBeLessThan(1)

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
      // Starts empty at each call, so rows still drawn from the call before are read again; the
      // test removes those repeats later.
      const read: number[] = []
      while (!read.includes(end)) {
        const plants = [...scroller.querySelectorAll<HTMLElement>('.alarm-card__plant')].filter(
          // New ones at the top are drawn, too.
          (plant) => plant.getBoundingClientRect().top > -5000,
        )
        const numbers = plants.map(({ textContent }) => Number(/\d+$/.exec(textContent.trim())))
        // Adds what stands below the last number read: with 590 read last and 592 to 587 drawn,
        // 589, 588 and 587 follow. On the first round nothing is found, indexOf gives -1, and the
        // slice starts at 0.
        read.push(...numbers.slice(numbers.indexOf(read.at(-1)!) + 1))
        // Doesn't scroll once the end has been read, so the next call goes on from there.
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
  // A Set keeps the order of first sight, so an alarm skipped when rows moved would show as a gap
  // between 609 and 100.
  const once = [...new Set(read)]
  expect(once.slice(0, once.indexOf(100) + 1)).toEqual(down(609, 100))

  const card = cards.filter({ has: page.locator('.alarm-card__plant', { hasText: / 100\s*$/ }) })
  const before = (await placeOf(card)).y
  // A click that scrolled the card into place first would spoil the height just measured.
  await card.click({ scroll: 'none' })
  await expect(shown(page, 'AlarmDetails')).toBeVisible()
  await move(page, { come: 12, go: [20, 21, 300] })
  await goBack(page, tab)
  await expectAt(card, before)
  const rest = await readUntil(50)
  // The last round may read past alarm 50, so the run is checked down to whatever came last.
  expect(rest.slice(rest.indexOf(100))).toEqual(down(100, rest.at(-1)!))
})

const places = [
  { name: 'Alarm', row: '.alarm-card', opened: 'Adler Garage 60', list: 'alarms' },
  { name: 'Intl_NewsList', row: '.message-row', opened: 'Alarm 50', list: 'messages' },
  { name: 'IntlHome', row: '.plant-card', opened: 'Plant 50', list: 'plants' },
  // By their power, which is another once the sun has risen.
  { name: 'Station', row: '.summary-card', opened: 'Evans Winery 54' },
]
for (const { name, row, opened, list } of places)
  test(`${name}: the user finds his place when all else has changed`, async ({ page }) => {
    // Station has no list to add to; there the clock brings the change instead, from 04:00 before
    // to 12:00 after.
    await (list ? move(page, { list, come: 60 }) : clock(page, '04:00:00'))
    const station = { sortItem: { sort: 1, order: 2 } }
    const site = name.startsWith('Intl') ? 'intl' : 'china'
    await knowPhone(page, { as: 'distributor', site, stored: list ? {} : { station } })
    await page.goto('/')
    await page.waitForFunction(() => window.app?.ready)
    const messages = { key: 'businessInformModel', title: 'News' }
    await page.evaluate(([to, about]) => void window.app!.open(to, about), [name, messages] as const)
    // As on iPhones, which don't hold what is in sight by themselves.
    await page.addStyleTag({ content: '* { overflow-anchor: none !important }' })

    const tab = shown(page, name)
    const one = tab.locator(row, { hasText: opened })
    // The row may not be drawn until the user has scrolled far enough, so scroll and look are
    // repeated as one step until it is visible, and only then is its height taken.
    await expect(async () => {
      await tab.locator('.page__scroller').evaluate((scroller) => scroller.scrollBy(0, 1000))
      await expect(one).toBeVisible({ timeout: 100 })
    }).toPass({ intervals: [50] })
    const before = (await placeOf(one)).y
    await one.click({ scroll: 'none' })
    await expect(tab).toBeHidden()
    await (list ? move(page, { list, come: 85 }) : clock(page, '12:00:00'))
    await goBack(page, tab)
    await expectAt(one, before)
  })

test('at the top a late answer brings new messages, and leaves the row alone that was drawn aside', async ({
  page,
}) => {
  await move(page, { list: 'messages', come: 30 })
  await knowPhone(page, { as: 'distributor' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(() => void window.app!.open('NewsList', { key: 'businessInformModel', title: 'News' }))
  const list = shown(page, 'NewsList')
  const message = (count: number) => list.locator('.message-row', { hasText: `Alarm ${count}` })
  await message(28).click({ scroll: 'none' })
  await expect(list).toBeHidden()
  await move(page, { list: 'messages', come: 3 })
  // Set after the first load, so it is the reading on return that is held back.
  const late = await hold(page, 'getInteriorPage')
  await page.goBack()
  await expect(list).toBeVisible()

  // The keyboard draws a row aside by reaching its button.
  await page.keyboard.press('Tab')
  const button = message(26).getByRole('button', { name: 'Delete' })
  await button.focus()
  await expect(button).toBeInViewport()
  await late()
  await expect(message(32)).toBeInViewport()
  // Focus is lost when an element is removed, so this shows that the row was kept and not drawn
  // anew.
  await expect(button).toBeFocused()
})
