/*
 * Reads the app's sources as plain text and checks that the picture paths and glyph names written
 * in them exist, pictures among the SVG files below the static folder and glyphs in the JSON file.
 * Two search functions each take one source text and return the names that nothing provides. The
 * same functions run over the real sources, where the result must be empty, and over short samples
 * with known gaps, which show that the patterns still find something.
 */
import { readFileSync, readdirSync } from 'node:fs'
import { describe, expect, it } from 'vitest'
import glyphs from './glyphs.json'

/**
 * Ends in a slash, so that paths can be joined to it directly.
 */
const src = new URL('../../', import.meta.url).pathname
/**
 * Paths come relative to the folder, with forward slashes on each system.
 */
const below = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => file.replaceAll('\\', '/'))

const pictures = below(`${src}static`).filter((file) => file.endsWith('.svg'))
const fonts: Record<string, Record<string, string>> = glyphs

/**
 * Leaves "$", "{" and "}" alone, because the placeholders must still be recognisable in the step
 * that follows.
 */
const literal = (text: string) => text.replace(/[.*+?^()|[\]\\]/g, '\\$&')
const provided = (path: string) => {
  // An SVG is served where the path ends in .png; a path that goes on at run time needs one file that fits.
  const stem = path.replace(/^\/?static\//, '').replace(/\.(png|svg)$/, '.svg')
  // "weather-${group}.svg" becomes "weather-.+\.svg", and one matching file is enough.
  const pattern = literal(stem).replace(/\$\{[^}]*\}/g, '.+')
  // A path without a file ending, such as a folder, only has to be the beginning of some picture's
  // path.
  const fits = new RegExp(`^${pattern}${stem.endsWith('.svg') ? '$' : ''}`)
  return pictures.some((picture) => fits.test(picture))
}

/** Picture paths that a source asks for and nothing provides. */
function missingPictures(code: string): string[] {
  // A quote or bracket inside a placeholder would cut the path short in the next search, so such
  // placeholders get a plain content first.
  const source = code.replace(/\$\{[^}]*['"`(][^}]*\}/g, '${choice}')
  const paths = [
    ...source.matchAll(/['"`(](\/?static\/(?:[\w-]*svg[\w-]*|images|intl-images)\/[^'"`)\n]*)/g),
  ].map((match) => match[1]!)
  const folders = paths.filter((path) => path.endsWith('/'))
  // Bare file names count only where the source also names a folder, and each must exist in at
  // least one of those folders.
  const names = folders.length
    ? [...source.matchAll(/['"`]([\w -]+\.(?:svg|png))['"`]/g)].map((match) => match[1]!)
    : []
  return [
    ...paths.filter((path) => !provided(path)),
    ...names.filter((name) => !folders.some((folder) => provided(folder + name))),
  ]
}

/** Glyph names that a template asks for and neither the font it names nor the app's own provides. */
function missingGlyphs(source: string): string[] {
  // Quoted values are taken whole, so the ">" in v-if="a > b" does not end the tag.
  return [...source.matchAll(/<(?:qx-?icon)\b((?:"[^"]*"|'[^']*'|[^>"'])*)>/gi)].flatMap(
    ([, attributes = '']) => {
      const name = /(?:^|\s)(:?)name="([^"]*)"/.exec(attributes)
      if (!name) return []
      // A bound name can become several texts: what follows "?", ":" or "??", or stands alone.
      const names = name[1]
        ? [...name[2]!.matchAll(/(?:^|[?:])\s*'([^']+)'/g)].map((match) => match[1]!)
        : [name[2]!]
      const prefix = /(?:^|\s)custom-?prefix="([^"]*)"/i.exec(attributes)?.[1]
      const bound = /(?:^|\s):custom-?prefix=/i.test(attributes)
      // A bound prefix is unknown here, so a glyph from any font will do.
      const allowed = bound ? Object.values(fonts) : [fonts[prefix ?? 'uicon'] ?? {}, fonts['custom-icon']!]
      // A name with a slash is a picture path, not a glyph.
      return names.filter((glyph) => !glyph.includes('/') && !allowed.some((font) => glyph in font))
    },
  )
}

describe('pictures and glyphs', () => {
  // Tests are left out, since the samples below name missing pictures on purpose.
  const sources = below(src).filter((file) => /\.(vue|ts)$/.test(file) && !/\.(test|d)\.ts$/.test(file))
  const missingIn = (find: (source: string) => string[]) =>
    sources.flatMap((file) => find(readFileSync(src + file, 'utf8')).map((name) => `${file}: ${name}`))

  it('stand behind every name in the code', () => {
    expect(missingIn(missingPictures)).toEqual([])
    expect(missingIn(missingGlyphs)).toEqual([])
  })

  it('are found missing however the code writes them', () => {
    const pictureCode = `
      '/static/svg/standard/copy.svg' "/static/svg/standard/none.svg" 'static/images/map/navigation.png'
      \`/static/images/station/station/weather-\${group}.png\` \`/static/images/none-\${group}.png\`
      const folder = '/static/svg/service/index/'; ['service-wifi-icon.svg', 'service-none.svg']`
    expect(missingPictures(pictureCode)).toEqual([
      '/static/svg/standard/none.svg',
      '/static/images/none-${group}.png',
      'service-none.svg',
    ])

    const glyphCode = `
      <QxIcon name="scan" /> <qx-icon name="copy" size="28" /> <Qxicon custom-prefix="custom-icon" name="copy" />
      <QxIcon v-if="a > b" :name="open ? 'arrow-up' : 'arrow-none'" @click="() => go('x')" />
      <QxIcon :name="kind === 'list' ? 'close' : icon" /> <QxIcon name="/static/a.svg" />`
    expect(missingGlyphs(glyphCode)).toEqual(['arrow-none'])
  })
})
