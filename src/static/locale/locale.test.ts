import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { describe, expect, it } from 'vitest'
import { languagePack } from '../../../tools/vite/static-files'

const here = import.meta.dirname
const sources = join(here, '../..')
const languages = readdirSync(here, { withFileTypes: true })
  .filter((entry) => entry.isDirectory())
  .map((entry) => entry.name)

/** Every text by its dotted key, in the order of the file. */
function textsOf(tree: object, prefix = ''): [key: string, text: unknown][] {
  return Object.entries(tree).flatMap(([name, value]) =>
    value && typeof value === 'object'
      ? textsOf(value as object, `${prefix}${name}.`)
      : [[prefix + name, value] as [string, unknown]],
  )
}

const packs = new Map(
  languages.map((code) => [code, new Map(textsOf(languagePack(join(here, code)), ''))] as const),
)
const chinese = packs.get('zh_CN')!

/** Keys in the code, each with a file that names it. One that is a stem, completed after a plus, keeps its plus. */
function keysInCode(): Map<string, string> {
  const keys = new Map<string, string>()
  for (const file of readdirSync(sources, { recursive: true, encoding: 'utf8' })) {
    if (!/\.(ts|vue)$/.test(file) || file.endsWith('.test.ts')) continue
    const code = readFileSync(join(sources, file), 'utf8')
    for (const [, , key, plus = ''] of code.matchAll(/(['"`])(solvane\.app\.[^'"`\s$]+)\1(\s*\+)?/g)) {
      keys.set(key + plus.trim(), file)
    }
  }
  return keys
}

describe('language packs', () => {
  it('hold every key that the code uses', () => {
    const known = [...chinese.keys()]
    const isKnown = (key: string): boolean =>
      /[.+]$/.test(key)
        ? known.some((other) => other.startsWith(key.replace('+', '')))
        : chinese.has(key) || known.some((other) => other.startsWith(`${key}.`))
    const missing = [...keysInCode()]
      .filter(([key]) => !isKnown(key))
      .map(([key, file]) => `${key} (${file})`)
    expect(missing).toEqual([])
  })

  it.each(languages)('%s has the keys of all others and no empty text', (code) => {
    const pack = packs.get(code)!
    expect([...chinese.keys()].filter((key) => !pack.has(key))).toEqual([])
    expect([...pack.keys()].filter((key) => !chinese.has(key))).toEqual([])
    expect([...pack].filter(([, text]) => typeof text !== 'string' || !text.trim())).toEqual([])
  })

  it.each(languages)('%s keeps its keys sorted', (code) => {
    const unsorted = readdirSync(join(here, code)).filter((file) => {
      const text = readFileSync(join(here, code, file), 'utf8')
      const sorted = (tree: object): object =>
        Object.fromEntries(
          Object.entries(tree)
            .sort(([a], [b]) => (a < b ? -1 : 1))
            .map(([key, value]) => [key, typeof value === 'object' ? sorted(value as object) : value]),
        )
      const tree = JSON.parse(text) as object
      return JSON.stringify(tree) !== JSON.stringify(sorted(tree))
    })
    expect(unsorted).toEqual([])
  })

  it('have a glossary with a column for every language', () => {
    expect(existsSync(join(here, 'glossary.tsv'))).toBe(true)
    const [head, ...rows] = readFileSync(join(here, 'glossary.tsv'), 'utf8').trimEnd().split('\n').map((row) => row.split('\t'))
    expect(head).toEqual(expect.arrayContaining(languages))
    expect(rows.filter((row) => row.length !== head!.length || row.some((term) => !term))).toEqual([])
  })
})
