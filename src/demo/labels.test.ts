import { expect, it } from 'vitest'
import { labelsOf, type Labels } from './labels'

const tables = import.meta.glob<Labels>('./data/*/labels/*.json', { import: 'default', eager: true })

it('every language of an area has the same labels, none empty', () => {
  for (const [path, labels] of Object.entries(tables)) {
    const english = tables[path.replace(/\w+\.json$/, 'en_US.json')]
    expect(Object.keys(labels).sort(), path).toEqual(Object.keys(english ?? {}).sort())
    expect(Object.values(labels), path).not.toContain('')
  }
})

it('a language without labels reads English', async () => {
  expect(await labelsOf('versions', 'ru_RU')).toEqual(await labelsOf('versions', 'en_US'))
})
