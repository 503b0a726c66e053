// What the tools of the tests share: programs from node_modules, a build of its own for each run.
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** Runs a script, not a program by its name: for that Windows needs a shell, which cuts `-g "sign in"` in two. */
export function start(script, args, options = {}) {
  const child = spawn(process.execPath, [script, ...args], {
    ...options,
    env: { ...process.env, ...options.env },
  })
  // Playwright ends its server only when it is interrupted.
  process.on('exit', () => child.kill('SIGINT'))
  return child
}

/** An empty folder that goes with this process: two runs at once would test each other's build. */
export function ownFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'solvane-app-'))
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }))
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(1))
  return folder
}

export const vite = 'node_modules/vite/bin/vite.js'
export const playwright = 'node_modules/@playwright/test/cli.js'

/** The app with its simulated world, as the browser tests and the size tool take it. */
export const buildArguments = (folder) => [
  ...['build', '--bypass-lock', '--mode', 'sim', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn'],
]
