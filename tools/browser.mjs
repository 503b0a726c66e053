// npm run browser -- -g "sign in": builds the app and runs browser tests on it. What follows goes to Playwright.
import { installPackages, needChromium } from './install.mjs'
import { buildArguments, ownFolder, playwright, start, vite } from './run.mjs'

installPackages()
const env = { CHROMIUM: needChromium(), BUILD: ownFolder() }

const run = (script, args) =>
  new Promise((resolve) =>
    start(script, args, { stdio: 'inherit', env }).on('close', (code) => resolve(code ?? 1)),
  )

process.exit(
  (await run(vite, buildArguments(env.BUILD))) || (await run(playwright, ['test', ...process.argv.slice(2)])),
)
