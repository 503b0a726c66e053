import { defineConfig } from '@playwright/test'
import { findChromium } from './tools/install.mjs'

const port = Number(process.env.PORT) || 4173

export default defineConfig({
  testDir: 'tests',
  outputDir: 'test-results',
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
    command: `npx vite preview --bypass-lock --mode sim --outDir dist-sim --port ${port} --strictPort`,
    port,
    reuseExistingServer: !process.env.CI,
  },
})
