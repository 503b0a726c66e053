/*
 * Turns the icon names in `glyphs.json` into SVG bodies and hands them to the app as one virtual
 * module. When that module is loaded, the JSON files are read afresh, each name is looked up among
 * the own drawings or in Tabler, and the result is written out as a default export.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import { getIconData, iconToSVG } from '@iconify/utils'
import type { Plugin } from 'vite'

const folder = fileURLToPath(new URL('../../src/components/icons/', import.meta.url))
const files = { names: `${folder}glyphs.json`, drawn: `${folder}drawn.json` }
const readJson = <T>(file: string) => JSON.parse(readFileSync(file, 'utf8')) as T

/** Glyph name -> SVG body, by icon font: only what `glyphs.json` maps, from Tabler or drawn here. */
function readGlyphs(): Record<string, Record<string, string>> {
  const tabler = readJson<Parameters<typeof getIconData>[0]>(
    createRequire(import.meta.url).resolve('@iconify-json/tabler/icons.json'),
  )
  const drawn = readJson<Record<string, string>>(files.drawn)
  const stroke = (body: string) =>
    `<g fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round" stroke-width="2">${body}</g>`

  const bodyOf = (icon: string) => {
    // `drawn/sun` looks up `sun` in `drawn.json`. A name missing there goes on to Tabler whole,
    // prefix included, and ends in the error below if nothing is found.
    const own = icon.startsWith('drawn/') ? drawn[icon.slice('drawn/'.length)] : undefined
    if (own) return stroke(own)
    const data = getIconData(tabler, icon)
    if (!data) throw new Error(`glyphs.json: no icon "${icon}"`)
    return iconToSVG(data).body
  }
  const fonts = Object.entries(readJson<Record<string, Record<string, string>>>(files.names))
  return Object.fromEntries(
    fonts.map(([prefix, names]) => [
      prefix,
      Object.fromEntries(Object.entries(names).map(([name, icon]) => [name, bodyOf(icon)])),
    ]),
  )
}

/** Serves `virtual:glyphs`, so that no icon package reaches the bundle. */
export function icons(): Plugin {
  // By Rollup's convention the leading `\0` keeps other plugins from treating the id as a file.
  const id = '\0virtual:glyphs'
  return {
    name: 'glyphs',
    resolveId: (source) => (source === 'virtual:glyphs' ? id : undefined),
    load(source) {
      if (source !== id) return undefined
      // No import leads to these files, so they are watched by hand.
      Object.values(files).forEach((file) => this.addWatchFile(file))
      return `export default ${JSON.stringify(readGlyphs())}`
    },
  }
}
