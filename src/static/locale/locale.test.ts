/*
 * Checks the translations against each other, against the code and against two word lists. The
 * packs, the glossary, the device names and the demo labels are read once while the module loads,
 * so a broken file stops the run before any test. Nested packs are flattened to maps from dotted
 * key to text, and `zh_CN` is the one that the others are compared with. Keys in use are found by
 * searching the sources as text, not by running them. The tests collect offenders in a list and
 * expect it to be empty, so a failure names all of them at once.
 */
import { readdirSync, readFileSync } from 'node:fs'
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
  // `{ a: { b: 'x' } }` gives `[['a.b', 'x']]`. A null is kept as a value, so the check for empty
  // text can report it.
  return Object.entries(tree).flatMap(([name, value]) =>
    value && typeof value === 'object'
      ? textsOf(value as object, `${prefix}${name}.`)
      : [[prefix + name, value] as [string, unknown]],
  )
}

const packs = new Map(
  languages.map((code) => [code, new Map(textsOf(languagePack(join(here, code)), ''))] as const),
)
/**
 * The reference pack: keys in the code are looked up here alone, which is enough because another
 * test holds all packs to the same keys.
 */
const chinese = packs.get('zh_CN')!

/**
 * The first line holds the column names. `trimEnd` drops the final line break, which would
 * otherwise add a row with one empty cell.
 */
function table(file: string): { head: string[]; rows: string[][] } {
  const [head, ...rows] = readFileSync(join(here, file), 'utf8')
    .trimEnd()
    .split('\n')
    .map((row) => row.split('\t'))
  return { head: head!, rows }
}

const glossary = table('glossary.tsv')

/** Names of device parameters and events, each in every language. */
const deviceNames = ['debug-group-config', 'debug-event-record'].flatMap((folder) => {
  const file = readFileSync(join(here, '..', folder, 'names.json'), 'utf8')
  const { languages: codes, texts } = JSON.parse(file) as {
    languages: string[]
    texts: Record<string, string[]>
  }
  // Pairs names with languages by position: codes `['en_US', 'zh_CN']` and names `['Power', '功率']`
  // give `{ en_US: 'Power', zh_CN: '功率' }`.
  return Object.values(texts).map((names) =>
    Object.fromEntries(codes.map((code, index) => [code, names[index]])),
  )
})

/**
 * The path is kept beside the labels because its ending tells their language.
 */
const demoLabels = readdirSync(join(sources, 'demo/data'), { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.json'))
  .map(
    (file) => [file, JSON.parse(readFileSync(join(sources, 'demo/data', file), 'utf8')) as object] as const,
  )

/** Keys in the code, each with a file that names it. One that is a stem, completed after a plus, keeps its plus. */
function keysInCode(): Map<string, string> {
  const keys = new Map<string, string>()
  for (const file of readdirSync(sources, { recursive: true, encoding: 'utf8' })) {
    if (!/\.(ts|vue)$/.test(file) || file.endsWith('.test.ts')) continue
    const code = readFileSync(join(sources, file), 'utf8')
    // The closing quote must match the opening one. A key with `$` in it doesn't match, which
    // leaves templates to the next search. `'solvane.app.serve.' + name` is stored as
    // `solvane.app.serve.+`.
    for (const [, , key, plus = ''] of code.matchAll(/(['"`])(solvane\.app\.[^'"`\s$]+)\1(\s*\+)?/g)) {
      keys.set(key + plus.trim(), file)
    }
    // Most stand behind a helper: const serve = (name: string) => t(`solvane.app.serve.${name}`)
    for (const [, helper, name, key = ''] of code.matchAll(
      /const (\w+) = \((\w+)[^)]*\)[^=]*=>\s*(?:t\()?`(solvane\.app\.[^`]+)`/g,
    )) {
      // Looks for calls of the helper with a literal in single quotes: `serve('title')` puts
      // `title` in place of `${name}` and gives `solvane.app.serve.title`.
      for (const [, word = ''] of code.matchAll(new RegExp(`\\b${helper}\\('([^']+)'`, 'g'))) {
        const whole = key.replace(`\${${name}}`, word)
        // A second placeholder is still unknown here, so such a key is left out.
        if (!whole.includes('$')) keys.set(whole, file)
      }
    }
  }
  return keys
}

describe('language packs', () => {
  it('hold every key that the code uses', () => {
    const known = [...chinese.keys()]
    // A stem passes if some key begins with it. A full key passes as a text or as the name of a
    // group: `solvane.app.serve` is known if `solvane.app.serve.title` exists.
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
    // `JSON.stringify` writes keys in their order in the object, so a sorted copy gives the same
    // string if the file was sorted. The comparison is by character code, which puts `Zone` before
    // `apple`.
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
    expect(glossary.head).toEqual(expect.arrayContaining(languages))
    // A row of the wrong length has a missing or a surplus tab.
    expect(
      glossary.rows.filter((row) => row.length !== glossary.head.length || row.some((term) => !term)),
    ).toEqual([])
  })
})

describe('the words of the trade', () => {
  it('name the parameters and events of devices as the glossary does', () => {
    const termOf = (row: string[], code: string) => row[glossary.head.indexOf(code)]!
    // Rows are found by their exact English term. A device name that the glossary lacks is passed
    // over below.
    const terms = new Map(glossary.rows.map((row) => [termOf(row, 'en_US'), row]))
    const strays = deviceNames.flatMap((names) => {
      const row = terms.get(names.en_US!)
      return row
        ? languages
            .filter((code) => names[code] !== termOf(row, code))
            .map((code) => `${code}: ${names[code]}`)
        : []
    })
    expect(strays).toEqual([])
  })

  it.each(languages)('%s uses none that was given up', (code) => {
    const texts = [
      ...packs.get(code)!,
      ...deviceNames.map((names): [string, unknown] => [`device: ${names.en_US}`, names[code]]),
      ...demoLabels
        .filter(([file]) => file.endsWith(`${code}.json`))
        .flatMap(([file, labels]) => textsOf(labels, `${file}: `)),
    ]
    // Locale functions want a hyphen: `zh_CN` would throw a RangeError, `zh-CN` works.
    const locale = code.replace('_', '-')
    // Columns are language, retired word and its successor. The word also counts inside a longer
    // one, whatever its case.
    const strays = table('retired.tsv')
      .rows.filter(([language]) => language === code)
      .flatMap(([, word, instead]) =>
        texts
          .filter(([, text]) =>
            String(text).toLocaleLowerCase(locale).includes(word!.toLocaleLowerCase(locale)),
          )
          .map(([key, text]) => `${key}: "${text}" has "${word}", now "${instead}"`),
      )
    expect(strays).toEqual([])
  })
})
