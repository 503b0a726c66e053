// npm run size: script and style up to the login page, compressed. `--built` measures the build that is there.
import { readFileSync } from 'node:fs'
import { execFileSync } from 'node:child_process'
import { gzipSync } from 'node:zlib'

const LIMIT = 200
if (!process.argv.includes('--built')) {
  execFileSync('npx', ['vite', 'build', '--mode', 'sim', '--logLevel', 'warn'], { stdio: 'inherit' })
}
const manifest = JSON.parse(readFileSync('dist-sim/.vite/manifest.json', 'utf8'))

const entries = ['src/main.ts', 'src/pages/login/guide/guide.vue']
const logins = ['src/pages/login/login.vue', 'src/pages/international/login/index.vue']

function filesOf(names) {
  const files = new Set()
  const seen = new Set()
  const visit = (name) => {
    const chunk = manifest[name]
    if (!chunk || seen.has(name)) return
    seen.add(name)
    files.add(chunk.file)
    chunk.css?.forEach((file) => files.add(file))
    chunk.imports?.forEach(visit)
  }
  names.forEach(visit)
  return [...files]
}

let worst = 0
for (const login of logins) {
  const files = filesOf([...entries, login])
    .map((file) => ({ file, size: gzipSync(readFileSync(`dist-sim/${file}`)).length / 1000 }))
    .sort((a, b) => b.size - a.size)
  const total = files.reduce((sum, { size }) => sum + size, 0)
  worst = Math.max(worst, total)
  console.log(`${login}: ${total.toFixed(1)} kB compressed`)
  for (const { file, size } of files.slice(0, 8)) console.log(`  ${size.toFixed(1).padStart(6)}  ${file}`)
}
console.log(`Limit ${LIMIT} kB: ${worst > LIMIT ? 'exceeded' : 'kept'}`)
process.exit(worst > LIMIT ? 1 : 0)
