/*
 * Opens an article whose content is a PDF and checks that the page paints it on a canvas. The
 * article and the file are both answered by routes in the test. The first load of the file fails
 * on purpose, and the drawing is there only after Retry.
 */
import { expect, knowPhone, shown, test } from './app'

/** As short as a PDF can be: one page with a filled square. */
const square = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]/Contents 4 0 R>>endobj
4 0 obj<</Length 18>>stream
50 50 100 100 re f
endstream endobj
trailer<</Root 1 0 R>>`

test('a manual is drawn by the app itself, from its signed address', async ({ page }) => {
  const fileUrl = 'https://files.example/manual.pdf?Expires=1&Signature=a%2Bb'
  await page.route('**/getArticleById', (route) =>
    route.fulfill({
      json: { code: 10000, result: { id: '1', headline: 'Manual', contentType: '3', fileUrl } },
    }),
  )
  // The count before the increase decides: at 0 the request is aborted, from 1 on the PDF is
  // served.
  let answers = 0
  await page.route(fileUrl, (route) =>
    answers++
      ? route.fulfill({ body: square, headers: { 'access-control-allow-origin': '*' } })
      : route.abort(),
  )
  await knowPhone(page, { as: 'owner', site: 'intl', lang: 'en_US' })
  await page.goto('/')
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(() => window.app!.open('Intl_Article', { id: '1' }))
  const article = shown(page, 'Intl_Article')
  await article.getByRole('button', { name: 'Retry' }).click()
  // The square covers 50 to 150 of a page 200 wide and high, so the middle pixel is opaque black.
  // An untouched canvas would give 0,0,0,0.
  const middle = () =>
    article.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
      const { width, height } = canvas
      return [...canvas.getContext('2d')!.getImageData(width / 2, height / 2, 1, 1).data].join()
    })
  await expect.poll(middle).toBe('0,0,0,255')
})
