// npm test: types, lint, unit tests, size and browser tests, on a machine with nothing but Node.
import { spawn } from 'node:child_process'
import { installPackages, needChromium } from './install.mjs'

installPackages()
const chromium = needChromium()

const run = (name, command, args) =>
  new Promise((resolve) => {
    const started = Date.now()
    let output = ''
    const child = spawn('npx', ['--no-install', command, ...args], {
      env: { ...process.env, CHROMIUM: chromium, FORCE_COLOR: '0' },
    })
    child.stdout.on('data', (data) => (output += data))
    child.stderr.on('data', (data) => (output += data))
    child.on('close', (code) => {
      const seconds = ((Date.now() - started) / 1000).toFixed(1)
      console.log(`\n== ${name}: ${code === 0 ? 'passed' : 'FAILED'} in ${seconds} s\n${output.trim()}`)
      resolve(code === 0)
    })
  })

const first = await Promise.all([
  run('types', 'vue-tsc', ['--noEmit']),
  run('lint', 'oxlint', []),
  run('format', 'prettier', ['--check', '--log-level', 'warn', '.']),
  run('unit tests', 'vitest', ['run']),
  run('build', 'vite', ['build', '--bypass-lock', '--mode', 'sim', '--logLevel', 'warn']),
])
const results = [...first]
if (first.at(-1)) {
  results.push(await run('size', 'node', ['tools/size.mjs', '--built']))
  results.push(await run('browser tests', 'playwright', ['test']))
}
const failed = results.filter((passed) => !passed).length
console.log(`\n${results.length - failed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)
