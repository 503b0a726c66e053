/*
 * Compares the .vue files, at any depth, with the generated type list and fails with the names it
 * lacks.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { expect, it } from 'vitest'

const components = new URL('../../src/components/', import.meta.url).pathname

it('every widget has its type; `npm start` writes a missing one', () => {
  const types = readFileSync(`${components}components.d.ts`, 'utf8')
  const widgets = readdirSync(components, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.vue'))
    .map((file) => basename(file, '.vue'))
  // The space in front keeps `Text` from matching `QxText: `.
  expect(widgets.filter((name) => !types.includes(` ${name}: `))).toEqual([])
})
