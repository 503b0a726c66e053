// What scenes are made of: roofs, panels, sky, green. Every part is drawn at 0,0 and placed with `at`.
import { palette, stroked } from './kit.mjs'
import { line, rect } from './devices.mjs'

/**
 * A point p of `body` lands at x + p * scale, so x and y are in the units of the surrounding
 * drawing and nested calls multiply their scales. `scale` has no default and must be given, even
 * as 1. The result begins with `<g`, which callers rely on when they add an opacity by `replace`.
 */
export const at = (x, y, scale, body) =>
  `<g transform="translate(${x} ${y})${scale === 1 ? '' : ` scale(${scale})`}">${body}</g>`

/** A solar panel on any quadrilateral: corners from top left, clockwise. */
export function panel([a, b, c, d], columns, rows, fill = '#3460ad', grid = '#a8c6ff') {
  // The point at fraction `t` of the way from p to q, as "x y". The unary plus drops a trailing
  // zero after rounding, so 31.0 is written as 31.
  const mix = (p, q, t) =>
    [p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t].map((n) => +n.toFixed(1)).join(' ')
  // Fractions of the inner lines only, as the outline draws the edges: 4 gives .25, .5 and .75,
  // and 1 gives none.
  const steps = (n) => Array.from({ length: n - 1 }, (_, i) => (i + 1) / n)
  // A column line joins equal fractions of the top and bottom edges, a row line those of the left
  // and right. In `stand`, the first column at .25 runs from 31 2 to 19 38. Corners in another
  // order would make the lines cross.
  const lines = [
    ...steps(columns).map((t) => `M${mix(a, b, t)}L${mix(d, c, t)}`),
    ...steps(rows).map((t) => `M${mix(a, d, t)}L${mix(b, c, t)}`),
  ].join('')
  // The filled outline has to come first, or it would cover the grid.
  return (
    `<path d="M${a.join(' ')}L${b.join(' ')} ${c.join(' ')} ${d.join(' ')}z" fill="${fill}" stroke="${grid}" stroke-width="2" stroke-linejoin="round"/>` +
    `<path d="${lines}" stroke="${grid}" stroke-width="1.2"/>`
  )
}

/** A row of panels on the ground, 84 wide and 52 high. */
export const stand = (p) =>
  line('M24 34v16M62 34v16M16 50h16M54 50h16', p.edge, 3) +
  panel(
    [
      [14, 2],
      [82, 2],
      [70, 38],
      [2, 38],
    ],
    4,
    3,
  )

/** A house with a panelled roof, 216 wide and 150 high. */
export const house = (p, lit = false) => {
  // `lit` changes the window colour and nothing else.
  const pane = lit ? '#ffd277' : '#b9d6ff'
  // The roof is painted after the walls because it overlaps them from y 66 to 74. The walls end at
  // y 148, so a house stands on the line y + 148 * scale. A palette may bring its own `roof`;
  // without one the blue grey is used.
  return (
    rect(24, 66, 168, 82, 3, p.body, ` stroke="${p.edge}" stroke-width="2.4"`) +
    `<path d="M25.200 132h165.600v14.800H25.200z" fill="${p.shade}"/>`.replace(/00\b/g, '') +
    `<path d="M6 74 36 16h144l30 58z" fill="${p.roof ?? '#7f95c4'}" stroke="${p.edge}" stroke-width="2.400" stroke-linejoin="round"/>`.replace(
      '2.400',
      '2.4',
    ) +
    panel(
      [
        [44, 24],
        [104, 24],
        [100, 65],
        [25, 65],
      ],
      4,
      3,
    ) +
    panel(
      [
        [111, 24],
        [172, 24],
        [191, 65],
        [108, 65],
      ],
      4,
      3,
    ) +
    rect(40, 88, 34, 28, 3, pane, ` stroke="${p.edge}" stroke-width="2"`) +
    line('M57 89v26M41 102h32', p.edge, 1.6) +
    rect(94, 90, 28, 57, 3, '#6d8fd6', ` stroke="${p.edge}" stroke-width="2"`) +
    `<circle cx="115" cy="120" r="2" fill="#fff"/>` +
    rect(142, 88, 34, 28, 3, pane, ` stroke="${p.edge}" stroke-width="2"`) +
    line('M159 89v26M143 102h32', p.edge, 1.6)
  )
}

/** A works hall with a flat roof full of panels, 240 wide and 150 high. */
export const hall = (p, lit = false) => {
  // Same meaning and colours as in `house`, so either function can serve as a site's `home`.
  const pane = lit ? '#ffd277' : '#b9d6ff'
  // The low wing overlaps the main block between x 70 and 102 and is painted later, so it stands
  // in front. Both `join('')` calls are needed, since an array added to a string would bring
  // commas into the markup. The foot is at y 148, as in `house`.
  return (
    rect(70, 34, 154, 114, 3, p.body, ` stroke="${p.edge}" stroke-width="2.4"`) +
    rect(12, 70, 90, 78, 3, p.shade, ` stroke="${p.edge}" stroke-width="2.4"`) +
    panel(
      [
        [92, 4],
        [136, 4],
        [126, 33],
        [80, 33],
      ],
      3,
      2,
    ) +
    panel(
      [
        [146, 4],
        [190, 4],
        [180, 33],
        [136, 33],
      ],
      3,
      2,
    ) +
    panel(
      [
        [200, 4],
        [232, 4],
        [222, 33],
        [190, 33],
      ],
      2,
      2,
    ) +
    panel(
      [
        [24, 48],
        [60, 48],
        [52, 70],
        [14, 70],
      ],
      3,
      2,
    ) +
    panel(
      [
        [68, 48],
        [98, 48],
        [92, 70],
        [60, 70],
      ],
      2,
      2,
    ) +
    [118, 146, 174, 202].map((x) => [48, 74].map((y) => rect(x - 6, y, 18, 16, 2, pane)).join('')).join('') +
    rect(22, 88, 34, 60, 3, '#6d8fd6', ` stroke="${p.edge}" stroke-width="2"`) +
    line('M23 102h32M23 116h32M23 130h32', p.edge, 1.6) +
    rect(66, 92, 26, 20, 2, pane) +
    rect(136, 106, 46, 42, 3, '#6d8fd6', ` stroke="${p.edge}" stroke-width="2"`) +
    line('M159 107v40', p.edge, 1.6)
  )
}

/**
 * The crown covers the upper part of the trunk, and the foot is at y 64. Passing undefined as
 * `leaf` gives the default green, which `residence` uses by day.
 */
export const tree = (p, leaf = '#57c79b') =>
  `<path d="M20 22v42" stroke="${p.edge}" stroke-width="3.400" stroke-linecap="round"/>`.replace(
    '3.400',
    '3.4',
  ) +
  `<path d="M20 0c10 0 17 10 17 23s-7 21-17 21S3 36 3 23 10 0 20 0" fill="${leaf}"/>` +
  line('m20 40 7-8M20 31l-6-6', '#fff', 1.8)

/**
 * Reads only `p.edge`, so a bare object with that one colour is enough. The feet are at y 120.
 */
export const tower = (p) =>
  line(
    'M14 120 30 4h10l16 116M8 28h54M2 50h66M8 28v7M62 28v7M2 50v7M68 50v7M28 28l13 22M42 28 28 50M26 50l22 34M44 50 21 84M21 84l33 36M49 84l-35 36',
    p.edge,
    2.4,
  )

/**
 * Drawn around 0,0, so `at` places its centre. The rays run from 1.35 to 1.62 times the radius: a
 * sun of 30 reaches 48.6 from its centre. Their width is a seventh of the radius but at least 2.4,
 * which keeps small suns readable.
 */
export const sun = (r, fill = '#ffc24d') =>
  `<circle r="${r}" fill="${fill}"/>` +
  stroked(
    `<path d="${[0, 45, 90, 135, 180, 225, 270, 315]
      .map((turn) => {
        const [x, y] = [Math.cos((turn * Math.PI) / 180), Math.sin((turn * Math.PI) / 180)]
        const point = (f) => `${+(x * r * f).toFixed(1)} ${+(y * r * f).toFixed(1)}`
        return `M${point(1.35)}L${point(1.62)}`
      })
      .join('')}"/>`,
    fill,
    Math.max(2.4, r / 7),
  )

/**
 * Also lies around 0,0, so it can take the place of `sun` at nearly the same position. The second
 * arc, of radius 16, cuts the crescent out of the larger disc.
 */
export const moon = (fill = '#ffd277') =>
  `<path d="M10-18a19 19 0 1 0 9 27A16 16 0 0 1 10-18" fill="${fill}"/>`

/** 62 wide, 38 high. */
export const cloud = (fill, edge = 'none') =>
  `<path d="M16 37a13 13 0 0 1-1-26 17 17 0 0 1 32-1 13.500 13.500 0 0 1 0 27z" fill="${fill}" stroke="${edge}" stroke-width="2.400"/>`
    .replace(/13\.500/g, '13.5')
    .replace('2.400', '2.4')

/**
 * Grows upwards from 0,0 to y -28, with the stem reaching down to 6, so `at` names the spot where
 * it sprouts.
 */
export const leaf = (color) =>
  `<path d="M0 0c-2-14 4-24 16-28 4 12-2 24-16 28" fill="${color}"/><path d="M0 6V0l9-16" fill="none" stroke="#fff" stroke-width="1.4" stroke-linecap="round" stroke-opacity=".8"/>`

/**
 * `color` is a key of the palette, not a colour value. `body` isn't moved to x,y and has to bring
 * its own position.
 */
export const badge = (x, y, r, color, body) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${palette[color]}"/>${body}`
