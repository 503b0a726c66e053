/*
 * Guards the label files of the demo: a language that the app ships must have the file of each
 * area, with the same keys as English and no empty text, and other languages must read English.
 */
import { expect, it } from 'vitest'
import { shippedLanguages } from '@/core/locale/languages'
import { labelsOf, type Labels } from './labels'

const tables = import.meta.glob<Labels>('./data/*/labels/*.json', { import: 'default', eager: true })

it('every language of the app has the same labels of an area, none empty', () => {
  const languages = Object.keys(import.meta.glob('../static/locale/*/app.json')).map((path) =>
    path.split('/').at(-2)!,
  )
  // English files define the areas: './data/meters/labels/en_US.json' asks for the same path with
  // each other language in its place.
  const missing = Object.keys(tables)
    .filter((path) => path.endsWith('/en_US.json'))
    .flatMap((path) => languages.map((lang) => path.replace('en_US', lang)))
    .filter((path) => !(path in tables))
  expect(languages.sort()).toEqual([...shippedLanguages].sort())
  expect(missing).toEqual([])
  for (const [path, labels] of Object.entries(tables)) {
    const english = tables[path.replace(/\w+\.json$/, 'en_US.json')]
    expect(Object.keys(labels).sort(), path).toEqual(Object.keys(english ?? {}).sort())
    expect(Object.values(labels), path).not.toContain('')
  }
})

it('a language without labels reads English', async () => {
  // Holds as long as pl_PL has no file in this area.
  expect(await labelsOf('versions', 'pl_PL')).toEqual(await labelsOf('versions', 'en_US'))
})
