// The common vocabulary of every picture: palette, stroke, and the frames that marks stand in.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { getIconData, iconToSVG } from '@iconify/utils'

const tabler = createRequire(import.meta.url)('@iconify-json/tabler/icons.json')
const drawn = JSON.parse(
  readFileSync(new URL('../../src/components/icons/drawn.json', import.meta.url), 'utf8'),
)

/** Middle tones: each stands on white and on the dark cards. */
export const palette = {
  ink: '#72809a',
  muted: '#9aa3b2',
  accent: '#648eef',
  navy: '#3f66a8',
  sun: '#f9a93a',
  green: '#22b97e',
  red: '#f4545b',
  teal: '#1fa9c4',
  violet: '#8c7ae6',
  white: '#fff',
  dark: '#333',
}

const round = (text) => text.replace(/(\d+\.\d{2})\d+/g, '$1')

export const svg = (width, height, body) =>
  round(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`,
  )

export const stroked = (body, color, width = 2) =>
  `<g fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round">${body}</g>`

/** Shapes of a Tabler icon or of one of our own glyphs, without the attributes that `stroked` gives. */
export function shapes(icon, color) {
  const own = icon.startsWith('drawn/') && drawn[icon.slice(6)]
  const data = own ? undefined : getIconData(tabler, icon)
  if (!own && !data) throw new Error(`No icon "${icon}"`)
  return (own || iconToSVG(data).body)
    .replace(/<\/?g[^>]*>/g, '')
    .replace(/ (fill="none"|stroke="currentColor"|stroke-(linecap|linejoin)="round"|stroke-width="2")/g, '')
    .replace(/ fill="currentColor"( stroke="none")?/g, ` fill="${color}" stroke="none"`)
}

export const icon = (name, color, { x = 0, y = 0, size = 24, width = 1.8 } = {}) => {
  const scale = size / 24
  const body = stroked(shapes(name, color), color, width)
  return x || y || scale !== 1
    ? `<g transform="translate(${x} ${y})${scale === 1 ? '' : ` scale(${scale})`}">${body}</g>`
    : body
}

const centred = (name, color, box, size, width) =>
  icon(name, color, { x: (box - size) / 2, y: (box - size) / 2, size, width })

const frames = {
  line: (name, color) => svg(24, 24, icon(name, color)),
  tile: (name, color) =>
    svg(
      48,
      48,
      `<rect width="48" height="48" rx="14" fill="${color}" fill-opacity=".14"/>${centred(name, color, 48, 28, 1.7)}`,
    ),
  disc: (name, color) =>
    svg(48, 48, `<circle cx="24" cy="24" r="22" fill="${color}"/>${centred(name, '#fff', 48, 28, 2.2)}`),
  // A result that a whole page waits for.
  halo: (name, color) =>
    svg(
      160,
      160,
      `<g fill="${color}"><circle cx="80" cy="80" r="78" fill-opacity=".1"/><circle cx="80" cy="80" r="62" fill-opacity=".16"/><circle cx="80" cy="80" r="46"/></g>${centred(name, '#fff', 160, 60, 2)}`,
    ),
  // A stamp: stands large and faint at the end of a status header.
  seal: (name, color) =>
    svg(
      96,
      96,
      `<g transform="rotate(-12 48 48)" opacity=".55"><circle cx="48" cy="48" r="42" fill="${color}" fill-opacity=".12" stroke="${color}" stroke-width="2.5"/><circle cx="48" cy="48" r="35" fill="none" stroke="${color}" stroke-width="1.5" stroke-dasharray="3 4"/>${centred(name, color, 96, 44, 1.8)}</g>`,
    ),
}

/** "tile bolt accent": a frame, an icon and a colour of the palette. */
export function mark(words) {
  const [frame, name, color] = words.split(' ')
  if (!frames[frame] || !palette[color]) throw new Error(`Unknown mark "${words}"`)
  return frames[frame](name, palette[color])
}
