// What the tools of the tests share: programs from node_modules, a build of its own for each run.
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** Starts a program of the project's packages. */
export const start = (command, args, options = {}) =>
  spawn('npx', ['--no-install', command, ...args], {
    shell: process.platform === 'win32',
    ...options,
    env: { ...process.env, ...options.env },
  })

/** An empty folder that goes with this process: two runs at once would test each other's build. */
export function ownFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'solvane-app-'))
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }))
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(1))
  return folder
}

/** The app with its simulated world, as the browser tests and the size tool take it. */
export const buildArguments = (folder) => [
  ...['build', '--bypass-lock', '--mode', 'sim', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn'],
]
