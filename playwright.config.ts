import { once } from 'node:events'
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

// Each worker reads this file again, and must find the same port. Whatever answers at a fixed one could be another app.
process.env.PORT ||= await freePort()
const port = Number(process.env.PORT)

export default defineConfig({
  testDir: 'tests',
  outputDir: `test-results/${port}`,
  fullyParallel: true,
  workers: process.env.CI ? 4 : 3,
  retries: 0,
  timeout: 90_000,
  expect: { timeout: 15_000 },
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
    command: `npx vite preview --bypass-lock --mode sim --outDir "${process.env.BUILD ?? 'dist'}" --port ${port} --strictPort`,
    port,
  },
})
