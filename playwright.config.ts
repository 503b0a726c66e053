import { once } from 'node:events'
import { mkdirSync, readdirSync, rmSync, statSync } from 'node:fs'
import { createServer, type AddressInfo } from 'node:net'
import { defineConfig } from '@playwright/test'
import { findChromium } from './tools/install.mjs'

async function freePort(): Promise<string> {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return String(port)
}

/** Each run has a folder for what its failures left, which can be looked at for a day. */
function forgetOldResults(): void {
  const yesterday = Date.now() - 24 * 3600_000
  mkdirSync('test-results', { recursive: true })
  for (const name of readdirSync('test-results')) {
    const folder = `test-results/${name}`
    const used = statSync(folder, { throwIfNoEntry: false })?.mtimeMs ?? 0
    if (used < yesterday) rmSync(folder, { recursive: true, force: true })
  }
}

// Each worker reads this file again, and must find the same port. Whatever answers at a fixed one could be another app.
if (!process.env.PORT) {
  process.env.PORT = await freePort()
  forgetOldResults()
}
const port = Number(process.env.PORT)

export default defineConfig({
  testDir: 'tests',
  outputDir: `test-results/${port}`,
  fullyParallel: true,
  workers: process.env.CI ? 4 : 3,
  retries: 0,
  timeout: 180_000,
  expect: { timeout: 30_000 },
  reporter: [['list']],
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'en-US',
    timezoneId: 'Europe/Berlin',
    launchOptions: { executablePath: findChromium(), args: ['--disable-gpu'] },
    trace: 'retain-on-failure',
  },
  webServer: {
    command: `node node_modules/vite/bin/vite.js preview --bypass-lock --mode sim --outDir "${process.env.BUILD ?? 'dist'}" --port ${port} --strictPort`,
    port,
  },
})
