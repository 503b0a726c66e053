// npm run size: what a start loads until the login page or a home stands: script and style, compressed. `--built` measures
// the build that stands in BUILD. It also refuses styles that the oldest phones lack.
import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { buildArguments, ownFolder, start, vite } from './run.mjs'

const starts = [
  { to: 'China login', limit: 180, pages: ['pages/login/login'] },
  { to: 'International login', limit: 180, pages: ['pages/international/login/index'] },
  {
    to: 'China home with its curves',
    limit: 370,
    pages: ['pages/overview/overview', 'components/charts/ChartPlot'],
  },
  {
    to: 'International home with its plants',
    limit: 200,
    pages: ['pages/international/home/index', 'pages/international/home/plant-tab/PlantTab'],
  },
]

const isBuilt = process.argv.includes('--built') && process.env.BUILD
const folder = isBuilt ? process.env.BUILD : ownFolder()
if (!isBuilt) {
  const [code] = await once(start(vite, buildArguments(folder), { stdio: 'inherit' }), 'close')
  if (code) process.exit(code)
}
const manifest = JSON.parse(readFileSync(`${folder}/.vite/manifest.json`, 'utf8'))

function filesOf(names) {
  const files = new Set()
  const seen = new Set(names)
  for (const name of seen) {
    const chunk = manifest[name]
    if (!chunk) throw new Error(`The build has no ${name}.`)
    for (const file of [chunk.file, ...(chunk.css ?? [])]) files.add(file)
    chunk.imports?.forEach((needed) => seen.add(needed))
  }
  return [...files]
}

// Under a simulated phone the app begins a step later.
const main = Object.keys(manifest).filter((name) => name === 'src/main.ts')
let failed = false
for (const { to, limit, pages } of starts) {
  const names = pages.map((page) => `src/${page}.vue`)
  const files = filesOf(['index.html', ...main, ...names])
    .map((file) => ({ file, size: gzipSync(readFileSync(`${folder}/${file}`)).length / 1000 }))
    .sort((a, b) => b.size - a.size)
  const total = files.reduce((sum, { size }) => sum + size, 0)
  if (total > limit) failed = true
  console.log(
    `${to}: ${total.toFixed(1)} of ${limit} kB in ${files.length} files${total > limit ? ': TOO MUCH' : ''}`,
  )
  for (const { file, size } of files.slice(0, 5)) console.log(`  ${size.toFixed(1).padStart(6)}  ${file}`)
}

// A browser leaves out the whole line that holds what it doesn't know.
const tooNew = /color-mix\(|@container|oklch\(/
for (const file of new Set(Object.values(manifest).flatMap(({ css }) => css ?? []))) {
  const found = tooNew.exec(readFileSync(`${folder}/${file}`, 'utf8'))
  if (found) console.log(`${file}: Chrome 99 lacks ${found[0]}`)
  failed ||= found !== null
}
process.exit(failed ? 1 : 0)
