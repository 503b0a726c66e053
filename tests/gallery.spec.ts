/*
 * Loads the gallery of widgets and checks that it comes up whole in four themes, that HTML from
 * outside is shown without its active parts, and that a refused upload can be sent again. The
 * theme tests use two nets: `watchFaults` gathers errors as they happen, from before the page is
 * loaded, while `brokenParts` inspects the document at a given moment and is called again for each
 * popup.
 */
import { expect, fault, test, type Page } from './app'

const themes = { default: 'zh_CN', dark: 'zh_CN', intl: 'en_US', intlDark: 'en_US' }

/** What a user would see as broken; empty when all is well. */
function watchFaults(page: Page): string[] {
  // The same array is returned at once and filled later by the listeners, so call this before goto
  // and look at it at the end.
  const faults: string[] = []
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()))
  page.on('pageerror', (error) => faults.push(String(error)))
  page.on('response', (reply) => reply.status() >= 400 && faults.push(`${reply.status()} ${reply.url()}`))
  return faults
}

const brokenParts = (page: Page) =>
  page.evaluate(() => {
    // One that can't be drawn is shown on purpose.
    const pictures = [...document.images]
      .filter((picture) => picture.complete && !picture.naturalWidth && !picture.src.endsWith(';base64,AA'))
      .map((picture) => `no picture: ${picture.src}`)
    // An attribute that is missing gives null, which join turns into nothing. These labels are
    // needed because innerText leaves attributes out, and an untranslated key may stand there as
    // well.
    const labels = [...document.querySelectorAll('[aria-label], [placeholder], [title]')].map((element) =>
      ['aria-label', 'placeholder', 'title'].map((name) => element.getAttribute(name)).join(' '),
    )
    const texts =
      [document.body.innerText, ...labels].join('\n').match(/solvane\.(app|server)\.[\w.]+/g) ?? []
    const glyphs = [...document.querySelectorAll('.qx-icon__glyph')]
      .filter((glyph) => !glyph.childElementCount)
      .map((glyph) => `no glyph: ${glyph.parentElement?.outerHTML.slice(0, 200)}`)
    // A name may come from the visible text, aria-label, title or a picture with a non-empty alt;
    // a button is reported when it has none of them.
    const nameless = [...document.querySelectorAll<HTMLElement>('button, [role=button], [role=switch]')]
      .filter((button) => !button.innerText.trim() && !button.ariaLabel && !button.title)
      .filter((button) => !button.querySelector('img[alt]:not([alt=""])'))
      .map((button) => `no name: ${button.outerHTML.slice(0, 200)}`)
    return [...pictures, ...texts.map((key) => `no text: ${key}`), ...glyphs, ...nameless]
  })

for (const [theme, lang] of Object.entries(themes)) {
  test(`every widget is whole in ${theme}`, async ({ page }) => {
    const faults = watchFaults(page)
    await page.goto(`/gallery.html?theme=${theme}&lang=${lang}`)
    await expect(page.locator('[data-ready=true] [data-section]').first()).toBeVisible()
    // A picture still loading isn't `complete` and would slip through brokenParts, so the network
    // has to be quiet first.
    await page.waitForLoadState('networkidle')
    expect(await brokenParts(page)).toEqual([])

    const choices = page.locator('[data-section=Choices]')
    // Each popup must be gone before the next is opened, since `popup` matches any dialog and two
    // at once would make it ambiguous.
    for (const name of ['select', 'tree', 'empty', 'date', 'range', 'sheet']) {
      await choices.getByRole('button', { name, exact: true }).click()
      const popup = page.getByRole('dialog')
      await expect(popup).toBeVisible()
      expect(await brokenParts(page)).toEqual([])
      await page.keyboard.press('Escape')
      await expect(popup).toHaveCount(0)
    }
    expect(faults).toEqual([])
  })
}

test('texts from outside show and run nothing', async ({ page }) => {
  await page.goto('/gallery.html?section=Contents&lang=de_DE')
  const text = page.locator('.qx-html')
  await expect(text).toContainText('Harmlos')
  await expect(text.locator('img')).toHaveCount(2)
  const outlaws = 'script, svg, iframe, form, input, [onclick], [onload], [href^=" java"]'
  await expect(text.locator(outlaws)).toHaveCount(0)
  // Handlers that wait for a click get their chance before the window is searched for `ran`.
  await text.getByText('Harmlos').click()
  await text.getByText('Verweis').click()
  expect(await page.evaluate(() => 'ran' in window)).toBe(false)
})

test('files go to the cloud, and a failed one can be sent again', async ({ page }) => {
  const account = { userName: 'owner', password: 'Solar2026', loginWay: 1 }
  const login = await page.request.post('/intl/api/auth/sysAuth/login', { data: account })
  const { token } = (await login.json()).result
  // Nobody signs in to the gallery.
  await page.route('**/ossUpload', (route) =>
    route.continue({ headers: { ...route.request().headers(), token } }),
  )
  await fault(page, {
    path: '/manage/fileUpload/ossUpload',
    kind: 'refused',
    code: 10001,
    message: 'Full',
  })

  await page.goto('/gallery.html?theme=intl&lang=en_US&section=Uploads')
  const attachments = page.locator('.qx-upload-file')
  await expect(attachments).toContainText('2/5')
  await attachments.getByRole('button', { name: 'Add photo' }).click()
  const picker = page.waitForEvent('filechooser')
  await page.getByRole('option', { name: 'Choose from album' }).click()
  const picture = Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  )
  const files = ['roof.png', 'inverter.png'].map((name) => ({ name, mimeType: 'image/png', buffer: picture }))
  await (await picker).setFiles(files)

  // Two are there at first and two are sent: the refused one leaves the count at 3, and sending it
  // again makes 4.
  await expect(attachments).toContainText('3/5')
  await attachments.getByRole('button', { name: 'Retry' }).click()
  await expect(attachments).toContainText('4/5')
  const stored = attachments.locator('.upload-tile img[src*="/sim/storage/service/feedback/attachFileList/"]')
  await expect(stored).toHaveCount(2)
  // naturalWidth is 0 for a picture that can't be drawn, so 1 shows that the stored file came back
  // readable.
  expect(await stored.first().evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1)
})
