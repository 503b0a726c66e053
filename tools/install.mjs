// Installs what a fresh machine lacks: packages, and for browser tests a Chromium.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** Tells whether it went well. */
const run = (command, args, options = {}) =>
  spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32', ...options }).status === 0

/**
 * Ends the process with code 1, so nothing after a call to it runs.
 */
function stop(what) {
  console.error(what)
  process.exit(1)
}

export function installPackages() {
  const installed = 'node_modules/.package-lock.json'
  // npm writes this file when it installs. If it is at least as new as package-lock.json, the
  // packages are taken as current; a later change of the lock file brings a new "npm ci".
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs) return
  if (run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])) return
  stop(
    'The packages could not be installed. "npm ci" needs a network, and the right to write in this folder.',
  )
}

/**
 * CHROMIUM wins and is returned without a look at whether the file exists. Otherwise the result is
 * undefined if nothing is found.
 */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const folders = (process.env.PATH ?? '').split(delimiter)
  const outside = [
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    'C:/Program Files/Google/Chrome/Application/chrome.exe',
  ]
  // The folder counts before the name: google-chrome in the first folder of PATH is taken before
  // chromium in the second. The fixed places come last.
  return [...folders.flatMap((folder) => names.map((name) => join(folder, name))), ...outside].find(
    existsSync,
  )
}

/** Debian as root installs it by itself; elsewhere one line says what is missing. */
export function needChromium() {
  if (findChromium()) return findChromium()
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    run('apt-get', ['update', '-qq'], { stdio: 'ignore' })
    run('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-cjk'], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
    // The results of apt-get are ignored; what counts is whether a browser can be found now.
    if (findChromium()) return findChromium()
  }
  stop('Install Chromium or Chrome, or set CHROMIUM to its path, to run the browser tests.')
}
