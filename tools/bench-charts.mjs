// node tools/bench-charts.mjs [times slower]: draws ten curves of 288 points in Chromium, slowed four times like a cheap phone,
// reads them with a finger and pinches. Prints the longest time without a new frame: what the eye sees as a pause.
import { installPackages, needChromium } from './install.mjs'

installPackages()
/**
 * A missing argument, 0 or text that is no number falls back to 4.
 */
const SLOWER = Number(process.argv[2]) || 4
/**
 * Loaded here and not by import lines at the top: those are resolved before any code runs, when a
 * fresh machine still lacks the packages.
 */
const { chromium } = await import('@playwright/test')
const { createServer } = await import('vite')
const server = await createServer({ server: { port: 0 }, logLevel: 'error' })
await server.listen()
const browser = await chromium.launch({ executablePath: needChromium() })
const page = await browser.newPage({
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
})
await page.goto(`${server.resolvedUrls.local[0]}gallery.html?section=Charts`)
const chart = page.locator('[data-chart=parameters]')
await chart.scrollIntoViewIfNeeded()
await chart.locator('canvas').waitFor()
await page.waitForTimeout(1500)

const devtools = await page.context().newCDPSession(page)
// Slowed only once the chart is drawn, so loading stays quick. The box is measured after
// scrolling, as touches use coordinates of the viewport.
await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
const { x, y, width, height } = await chart.locator('canvas').boundingBox()

/** Gaps between frames in ms while `work` runs. */
async function framesDuring(work) {
  await page.evaluate(() => {
    window.frames_ = []
    let last = performance.now()
    const next = () => {
      const now = performance.now()
      window.frames_?.push(now - last)
      last = now
      // The loop goes on until frames_ is cleared. A callback still waiting at that moment finds
      // undefined, records nothing and ends.
      if (window.frames_) requestAnimationFrame(next)
    }
    requestAnimationFrame(next)
  })
  await work()
  return page.evaluate(() => {
    // The first gap runs from the start of the measurement to a frame, not between two frames, so
    // it is dropped. Of 100 sorted gaps, the median is at index 50, p95 at 95 and the longest at
    // 99.
    const gaps = window.frames_.slice(1).sort((a, b) => a - b)
    window.frames_ = undefined
    return { median: gaps[gaps.length >> 1], p95: gaps[Math.floor(gaps.length * 0.95)], longest: gaps.at(-1) }
  })
}

/**
 * A finger's id is its place in the list, so the order of points must stay the same during a
 * gesture. No points at all lifts every finger.
 */
const touch = (type, ...points) =>
  devtools.send('Input.dispatchTouchEvent', {
    type,
    touchPoints: points.map(([px, py], id) => ({ x: px, y: py, id })),
  })
const middle = y + height / 2

/**
 * The entries are awaited one after the other; they share window.frames_ and could not run side by
 * side.
 */
const results = {
  idle: await framesDuring(() => page.waitForTimeout(500)),
  draw: await framesDuring(async () => {
    // Sent straight to the button, since a real click may scroll the page and shift the canvas
    // away from its measured place.
    await chart.getByRole('button', { name: 'Draw again' }).dispatchEvent('click')
    await page.waitForTimeout(1200)
  }),
  drag: await framesDuring(async () => {
    await touch('touchStart', [x + 60, middle])
    // On a canvas 360 wide, each step moves 4 pixels, from 60 to 296.
    for (let step = 0; step < 60; step++)
      await touch('touchMove', [x + 60 + (step * (width - 120)) / 60, middle])
    await touch('touchEnd')
  }),
  pinch: await framesDuring(async () => {
    const centre = x + width / 2
    await touch('touchStart', [centre - 30, middle], [centre + 30, middle])
    // Each finger moves 2 pixels a step, so their distance grows from 60 to 216.
    for (let step = 0; step < 40; step++)
      await touch('touchMove', [centre - 30 - step * 2, middle], [centre + 30 + step * 2, middle])
    await touch('touchEnd')
  }),
}
console.log(`Ten curves of 288 points, processor ${SLOWER} times slower; ms between frames:`)
for (const [name, { median, p95, longest }] of Object.entries(results)) {
  const numbers = [median, p95, longest].map((value) => value.toFixed(0).padStart(5))
  console.log(`  ${name.padEnd(6)} median ${numbers[0]}   95 % ${numbers[1]}   longest ${numbers[2]}`)
}
if (process.env.SHOT) await page.screenshot({ path: process.env.SHOT })
await browser.close()
await server.close()
process.exit(0)
