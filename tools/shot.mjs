// npm run shot -- ROUTE [--site intl] [--theme dark] [--lang de_DE] [--as demo|owner|nobody] [--out FILE]
//                 [--full] [--params '{"id": "1"}'] [--wait MS] [--tap TEXT …]
// Writes a picture of any page, on a dev server of its own or on the one at URL (set APP_URL).
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { installPackages, needChromium } from './install.mjs'
import { knowPhone } from './known-phone.mjs'

// This comes before Playwright and Vite are loaded. Both arrive by `import()` further down,
// because a static import would be resolved before this call could install them.
installPackages()
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    site: { type: 'string', default: 'china' },
    theme: { type: 'string', default: 'light' },
    lang: { type: 'string' },
    as: { type: 'string', default: 'demo' },
    out: { type: 'string' },
    params: { type: 'string', default: '{}' },
    wait: { type: 'string', default: '600' },
    tap: { type: 'string', multiple: true, default: [] },
    full: { type: 'boolean', default: false },
    width: { type: 'string', default: '390' },
    height: { type: 'string', default: '844' },
  },
})
const route = positionals[0]
if (!route) {
  console.error('Say which page: npm run shot -- StationDetail --params \'{"stationId": "1"}\'')
  process.exit(2)
}

const { chromium } = await import('@playwright/test')
let server
let url = process.env.APP_URL
if (!url) {
  const { createServer } = await import('vite')
  // Port 0 takes any free port, so the address is known only after `listen()`.
  server = await createServer({ server: { port: 0 }, logLevel: 'error' })
  await server.listen()
  url = server.resolvedUrls.local[0]
}
const browser = await chromium.launch({ executablePath: needChromium(), args: ['--disable-gpu'] })
const lang = values.lang ?? (values.site === 'intl' ? 'en_US' : 'zh_CN')
const page = await browser.newPage({
  baseURL: url,
  viewport: { width: Number(values.width), height: Number(values.height) },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: lang.replace('_', '-'),
})
/**
 * Listening begins before the first `goto`, so errors of the app's start are caught too. They are
 * printed under the picture's name, each once, and don't change the exit code.
 */
const problems = []
page.on('console', (message) => message.type() === 'error' && problems.push(message.text()))
page.on('pageerror', (error) => problems.push(String(error)))
page.on('response', (reply) => reply.status() >= 400 && problems.push(`${reply.status()} ${reply.url()}`))

const { as, site, theme } = values
const stored = { alarmNotifyPop: { isFollowSystemStore: false, currentTheme: theme } }
await knowPhone(page, { as, site, lang, stored })
const address = new URL(url)
// An APP_URL that already names a phone, such as `?phone=ios`, keeps it.
if (!address.searchParams.has('phone')) address.searchParams.set('phone', 'none')
await page.goto(address.href)
// `app.open` below needs an app that is ready. The limit is long because a dev server transforms
// modules only when they are asked for.
await page.waitForFunction(() => window.app?.ready, undefined, { timeout: 60_000 })
const result = await page.evaluate(
  ([name, params]) => window.app.open(name, params),
  [route, JSON.parse(values.params)],
)
if (result === 'refused') {
  console.error(`${route} did not open: no such page, or not with these parameters.`)
  process.exit(1)
}
// A page that keeps asking the network never falls idle: after 5 seconds the picture is taken
// anyway.
await page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => undefined)
for (const text of values.tap) {
  // The text must match whole, and hidden matches are passed over. One that is not found throws,
  // and no picture is written.
  await page.getByText(text, { exact: true }).locator('visible=true').first().click()
  await page.waitForTimeout(500)
}
await page.waitForTimeout(Number(values.wait))
if (values.full) {
  // A page scrolls inside itself: the window grows until all of it shows.
  const height = await page.evaluate(() => {
    // Several pages may stand in the document at once; the last one that isn't hidden counts.
    const scroller = [...document.querySelectorAll('.page:not(.page--hidden) .page__scroller')].at(-1)
    // The content's height plus whatever surrounds the scroller: with a window of 844, a scroller
    // of 744 and content of 2000, that is 2000 + 844 - 744 = 2100. Without a scroller it is the
    // window's own height.
    return Math.ceil((scroller?.scrollHeight ?? 0) + window.innerHeight - (scroller?.clientHeight ?? 0))
  })
  // What lies beyond 12000 pixels is cut off.
  await page.setViewportSize({ width: Number(values.width), height: Math.min(Math.max(height, 844), 12000) })
  await page.waitForTimeout(500)
}
/**
 * By default StationDetail goes to `shots/StationDetail-china-light-zh_CN.png`. The folder is made
 * only for such names.
 */
const out = values.out ?? `shots/${route}-${values.site}-${values.theme}-${lang}.png`
if (!values.out) mkdirSync('shots', { recursive: true })
await page.screenshot({ path: out })
console.log(`${out} (${result})`)
for (const problem of new Set(problems)) console.log(`  ${problem}`)
await browser.close()
await server?.close()
process.exit(0)
