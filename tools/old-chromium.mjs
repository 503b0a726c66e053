// CHROMIUM=$(node tools/old-chromium.mjs) npm run browser: the browser tests in Chromium 106, as many phones have it. Its package
// is for Linux, and no dependency of the project.
import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'

const folder = resolve('.cache/chromium-106')
const browser = `${folder}/chromium`
if (!existsSync(browser)) {
  const options = ['--prefix', folder, '--no-audit', '--no-fund', '--loglevel=error']
  execFileSync('npm', ['install', ...options, '@sparticuz/chromium@106.0.2'], {
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  const packed = readFileSync(`${folder}/node_modules/@sparticuz/chromium/bin/chromium.br`)
  writeFileSync(browser, brotliDecompressSync(packed), { mode: 0o755 })
}
console.log(browser)
