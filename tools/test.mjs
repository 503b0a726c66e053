// npm test: types, lint, unit tests, size and browser tests, on a machine with nothing but Node.
import { installPackages, needChromium } from './install.mjs'
import { buildArguments, ownFolder, playwright, start, vite } from './run.mjs'

installPackages()
/**
 * The children get these through their environment: the build is written to BUILD, and `size.mjs
 * --built` measures it there.
 */
const env = { CHROMIUM: needChromium(), BUILD: ownFolder(), FORCE_COLOR: '0' }

/**
 * Resolves to whether the script ended with code 0, so one failed check doesn't cut the others
 * short. The output is held back until the end, as checks that run side by side would mix their
 * lines.
 */
const run = (name, script, args) =>
  new Promise((resolve) => {
    const started = Date.now()
    let output = ''
    const child = start(script, args, { env })
    child.stdout.on('data', (data) => (output += data))
    child.stderr.on('data', (data) => (output += data))
    child.on('close', (code) => {
      const seconds = ((Date.now() - started) / 1000).toFixed(1)
      console.log(`\n== ${name}: ${code === 0 ? 'passed' : 'FAILED'} in ${seconds} s\n${output.trim()}`)
      resolve(code === 0)
    })
  })

const first = await Promise.all([
  run('types', 'node_modules/vue-tsc/bin/vue-tsc.js', ['--noEmit']),
  run('lint', 'node_modules/oxlint/bin/oxlint', []),
  run('format', 'node_modules/prettier/bin/prettier.cjs', ['--check', '--log-level', 'warn', '.']),
  run('unit tests', 'node_modules/vitest/vitest.mjs', ['run']),
  run('build', vite, buildArguments(env.BUILD)),
])
const results = [...first]
// The build stands last in the list above. If it fails, these two are left out of the count as
// well: with the other four passing, it says "4 passed, 1 failed".
if (first.at(-1)) {
  results.push(await run('size', 'tools/size.mjs', ['--built']))
  results.push(await run('browser tests', playwright, ['test']))
}
const failed = results.filter((passed) => !passed).length
console.log(`\n${results.length - failed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)
