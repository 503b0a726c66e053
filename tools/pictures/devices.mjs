// Devices on site, each in a box of 96, and what measures, carries or shows their signal.
import { icon, palette, shapes, stroked, svg } from './kit.mjs'

/**
 * The colours a drawing takes as `p`. Each key must be there: a missing one would end up as the
 * word "undefined" in an SVG attribute.
 */
export const light = { body: '#f6f9ff', shade: '#dce6f7', edge: '#8499c4', panel: '#46639b', glow: '#8fd0ff' }
/**
 * Has the same keys as light, so each function in devices can draw with it. The router and the
 * stick read light directly and do not follow `p`.
 */
export const night = { body: '#3b4360', shade: '#2e354f', edge: '#7587b3', panel: '#1f2540', glow: '#8fb2ff' }

/**
 * These come from the kit and not from `p`, so lamps and signs keep their colours whichever
 * palette draws the body.
 */
const { accent, green, sun, red, muted } = palette
/**
 * `more` is raw attribute text put right behind the fill, so it must begin with a space.
 */
const rect = (x, y, w, h, r, fill, more = '') =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${fill}"${more}/>`
/**
 * x and y are the centre, unlike in rect, where they are the top left corner.
 */
const led = (x, y, color = green) => `<circle cx="${x}" cy="${y}" r="2" fill="${color}"/>`
/**
 * Begins with a space because it goes into rect's `more`. The stroke lies half inside the shape,
 * so it covers 1.2 of the body along each side.
 */
const outline = (p) => ` stroke="${p.edge}" stroke-width="2.4"`
/**
 * Takes one left edge for each foot, all at the same height y.
 */
const feet = (p, y, ...xs) => xs.map((x) => rect(x, y, 7, 8, 2, p.panel)).join('')
/**
 * One `d` can hold several strokes, each opened by its own M, as long as they share colour and
 * width.
 */
const line = (d, color, width = 2.4) => stroked(`<path d="${d}"/>`, color, width)

/**
 * Each function returns bare markup for a box of 96 by 96, without the svg element around it.
 * Later parts are painted over earlier ones, so the order of the terms decides what hides what.
 */
export const devices = {
  // The feet come first so that the body covers their tops. The shade starts at 14.2 and is 67.6
  // wide, which is the body's 13 to 83 less 1.2 on either side, so it stays clear of the outline.
  inverter: (p) =>
    feet(p, 74, 25, 36, 53, 64) +
    rect(13, 17, 70, 59, 9, p.body, outline(p)) +
    `<path d="M14.2 62h67.600v5a8 8 0 0 1-8 8H22.200a8 8 0 0 1-8-8z" fill="${p.shade}"/>` +
    line('M26 68.500h44', p.edge, 2) +
    rect(30, 27, 36, 23, 4, p.panel) +
    line('M36 38.500c4-9 8-9 12 0s8 9 12 0', p.glow, 2.2) +
    led(42, 56) +
    led(48, 56, accent) +
    led(54, 56, p.edge),
  // The small battery in the lower part tells it from the inverter. Its tip starts at 60.5, just
  // beyond the case, which ends at 59 plus half of its stroke of 2.
  hybrid: (p) =>
    feet(p, 82, 29, 40, 51, 60) +
    rect(20, 9, 56, 75, 9, p.body, outline(p)) +
    `<path d="M21.2 60h53.600v15a8 8 0 0 1-8 8H29.200a8 8 0 0 1-8-8z" fill="${p.shade}"/>` +
    rect(30, 19, 36, 21, 4, p.panel) +
    line('M36 29.500c4-8 8-8 12 0s8 8 12 0', p.glow, 2.2) +
    led(42, 48) +
    led(48, 48, accent) +
    led(54, 48, sun) +
    rect(35, 65, 24, 12, 3, p.body, ` stroke="${p.edge}" stroke-width="2"`) +
    rect(60.5, 68.5, 2.5, 5, 1, p.edge) +
    rect(38, 68, 5, 6, 1, green) +
    rect(44.5, 68, 5, 6, 1, green),
  // The shade lies at the top here, so its rounded corners are the upper ones. The middle line
  // runs from the shade's lower edge at 22 down to 85 and parts the front into two doors.
  converter: (p) =>
    rect(28, 85, 8, 5, 1.5, p.panel) +
    rect(60, 85, 8, 5, 1.5, p.panel) +
    rect(22, 7, 52, 79, 6, p.body, outline(p)) +
    `<path d="M23.2 13a5 5 0 0 1 5-4.800h39.600a5 5 0 0 1 5 4.800v9H23.200z" fill="${p.shade}"/>` +
    line('M48 22v63M43 50v7M53 50v7', p.edge, 2) +
    line('M29 75h12M29 69h12M55 75h12M55 69h12', p.edge, 2) +
    rect(28, 29, 14, 11, 2.5, p.panel) +
    led(30, 15) +
    led(37, 15, accent) +
    `<path d="m62 28-6 9h5l-2 7 7-10h-5z" fill="${sun}"/>`,
  // The antenna is drawn before the body, which hides its lower end. The feet come last, unlike on
  // the inverter, and lie over the lower outline.
  logger: (p) =>
    line('M72 36V12', p.edge, 4) +
    `<circle cx="72" cy="11" r="3.5" fill="${accent}"/>` +
    rect(12, 35, 72, 38, 8, p.body, outline(p)) +
    `<path d="M13.2 59h69.600v5a8 8 0 0 1-8 8H21.200a8 8 0 0 1-8-8z" fill="${p.shade}"/>` +
    [22, 35, 48].map((x) => rect(x, 47, 9, 8, 2, p.panel)).join('') +
    led(65, 51) +
    led(72, 51, accent) +
    feet(p, 72, 22, 67),
  // `label` is the name of an icon in the kit. At size 18 from 39, 34 it is centred on 48, 43, the
  // middle of the panel; another size needs another x and y.
  module: (p, label = 'antenna-bars-5') =>
    rect(38, 9, 20, 16, 3, p.shade, outline(p)) +
    line('M44 10v6M52 10v6', p.edge, 2) +
    rect(30, 24, 36, 62, 10, p.body, outline(p)) +
    rect(36, 31, 24, 24, 6, p.panel) +
    icon(label, p.glow, { x: 39, y: 34, size: 18, width: 2.2 }) +
    led(48, 64) +
    led(48, 71, accent) +
    led(48, 78, p.edge),
  // The needle starts at 48, 50, the centre of the dial, so both must move together. The four
  // terminals stand 12 apart, evenly about the middle at 48.
  meter: (p) =>
    rect(19, 9, 58, 74, 9, p.body, outline(p)) +
    `<path d="M20.2 64h55.600v10a8 8 0 0 1-8 8H28.200a8 8 0 0 1-8-8z" fill="${p.shade}"/>` +
    rect(27, 17, 42, 20, 4, p.panel) +
    line('M34 23v8M40 23h5v4h-5v4h5M51 23h5v4h-5v4h5M51 27v4M61 31v.01', p.glow, 2) +
    `<circle cx="48" cy="50" r="8" fill="${p.shade}" stroke="${p.edge}" stroke-width="2"/>` +
    line('m48 50 4-4', accent, 2.4) +
    led(30, 50) +
    led(66, 50, red) +
    [30, 42, 54, 66].map((x) => `<circle cx="${x}" cy="73" r="3" fill="${p.panel}"/>`).join(''),
  // Inside this function `light` is the colour of the round badge and hides the palette of that
  // name, so body colours have to come from `p`. The cable is drawn first and its start disappears
  // behind the body.
  charger: (p, light = green) =>
    line('M60 52h6a6 6 0 0 1 6 6v12a5 5 0 0 0 10 0V40l-7-9', p.edge, 3.2) +
    rect(70, 24, 11, 10, 3, p.panel) +
    rect(20, 83, 46, 6, 2.5, p.panel) +
    rect(25, 9, 36, 75, 9, p.body, outline(p)) +
    `<path d="M26.2 66h33.600v16.800H26.200z" fill="${p.shade}"/>` +
    rect(31, 17, 24, 17, 4, p.panel) +
    line('M36 25.500h14', p.glow, 2.4) +
    `<circle cx="43" cy="50" r="9.5" fill="${light}"/><path d="m44.5 43-6 8h4l-1 6 6-8h-4z" fill="#fff"/>`,
  // The mast stands at 48, and the box from 37 to 59 is centred on it and drawn later, so it seems
  // fixed to the front.
  weather: (p) =>
    line('M48 88V28M34 88h28', p.edge, 3.4) +
    line('M28 28h40M28 28v-7M68 28v-6', p.edge, 2.8) +
    `<path d="M18 14a5.5 5.5 0 0 1 10 5.500zM38 14a5.5 5.5 0 0 0-10 5.500z" fill="${accent}"/>` +
    `<path d="m58 20 8-7v4h16l-4 3 4 3H66v4z" fill="${sun}"/>` +
    rect(37, 40, 22, 24, 5, p.body, outline(p)) +
    line('M38 48h20M38 56h20', p.edge, 2) +
    `<path d="m62 72 18-7 3 7-18 7z" fill="${p.panel}"/>` +
    line('M49 78h14', p.edge, 2.6),
  // Two lists place the three modules: the first holds the tops of the plates, the second their
  // middles. A plate from 15 with a height of 12 has its middle at 21, where the green bars of
  // height 10 are centred. Shift a module in both lists.
  battery: (p) =>
    rect(26, 84, 44, 5, 2, p.panel) +
    rect(20, 9, 56, 76, 9, p.body, outline(p)) +
    line('M21 34h54M21 59h54', p.edge, 2) +
    [15, 41, 66].map((y) => rect(28, y, 22, 12, 3, p.shade)).join('') +
    [21, 47, 72].map((y) => rect(58, y - 5, 4, 10, 2, green) + rect(64, y - 5, 4, 10, 2, green)).join(''),
  // Lines at 36 and 60 split the body, 12 to 84, into three bays of 24. The sign sits in the
  // middle one, its white bolt drawn after the yellow triangle so that it shows.
  substation: (p) =>
    `<path d="M10 30 18 18h60l8 12z" fill="${p.panel}"/>` +
    rect(12, 30, 72, 50, 4, p.body, outline(p)) +
    `<path d="M13.2 70h69.600v8.800H13.200z" fill="${p.shade}"/>` +
    line('M36 31v48M60 31v48', p.edge, 2) +
    line('M18 40h12M18 46h12M66 40h12M66 46h12', p.edge, 2) +
    `<path d="m48 38 9 16H39z" fill="${sun}"/><path d="m48.5 43-3 5h2.500l-1 4 3.5-5.500H48z" fill="#fff"/>`,
}

/**
 * Hands on what a drawing takes beyond the palette: an icon name for the module, a badge colour
 * for the charger. A name that devices lacks throws here.
 */
const picture = (name, ...more) => svg(96, 96, devices[name](light, ...more))

/**
 * Both states share the case and the antennas. On lights the lamps and adds three arcs about x 48;
 * off greys the lamps and puts a cross in their place.
 */
const router = (on) =>
  svg(
    96,
    96,
    line('M24 60V34M72 60V34', light.edge, 4) +
      rect(12, 58, 72, 22, 8, light.body, outline(light)) +
      led(26, 69, on ? green : muted) +
      led(34, 69, on ? accent : muted) +
      line('M52 69h20', light.edge, 2.4) +
      (on
        ? line('M43 46a7 7 0 0 1 10 0M37 39a15.5 15.5 0 0 1 22 0M31 32a24 24 0 0 1 34 0', accent, 3)
        : line('m42 32 12 12M54 32 42 44', muted, 3)),
  )

/**
 * `level` counts the lit parts with the dot as the first: 0 lights nothing, 1 the dot alone, 3 the
 * dot and two arcs, 4 everything.
 */
const wifi = (level, color = accent) => {
  // Must run from the inside out, since the parts light up in this order. Each arc is centred on x
  // 12, above the dot.
  const arcs = [
    'M9.5 15.500a3.6 3.6 0 0 1 5 0',
    'M6.4 12.400a8 8 0 0 1 11.2 0',
    'M3.3 9.300a12.4 12.4 0 0 1 17.4 0',
  ]
  // Index 0 is the dot, so arc i asks for i + 1. Unlit parts stay visible, grey and faint.
  const tone = (i) => (i < level ? `stroke="${color}"` : `stroke="${muted}" stroke-opacity=".4"`)
  return svg(
    24,
    24,
    `<g fill="none" stroke-width="2.2" stroke-linecap="round"><path ${tone(0)} d="M12 19v.01"/>${arcs
      .map((d, i) => `<path ${tone(i + 1)} d="${d}"/>`)
      .join('')}</g>`,
  )
}

/**
 * Lights the first `level` bars from the left. Each bar starts 4 higher and is 4 taller than the
 * one before, so all end at 20: the last has y 3 and height 17.
 */
const bars = (level) =>
  svg(
    24,
    24,
    [0, 1, 2, 3]
      .map((i) =>
        rect(
          3 + i * 5,
          15 - i * 4,
          3.4,
          5 + i * 4,
          1.4,
          i < level ? accent : muted,
          i < level ? '' : ' fill-opacity=".4"',
        ),
      )
      .join(''),
  )

/** A battery of five cells, standing beside a figure. */
const cell = (level, color, sign = '') =>
  svg(
    48,
    48,
    rect(18, 4, 12, 5, 2, muted) +
      rect(11, 8, 26, 37, 6, 'none', ` stroke="${color === muted ? muted : color}" stroke-width="2.6"`) +
      [...Array(level).keys()].map((i) => rect(15, 37 - i * 6, 18, 4.4, 1.4, color)).join('') +
      sign,
  )
/**
 * Goes in as the `sign` of a cell and is therefore painted last; white with a green rim, it stands
 * out against the green cells.
 */
const bolt = `<path d="M26 15 17.5 28h5L21 38l9.5-14H25z" fill="#fff" stroke="${green}" stroke-width="1.6" stroke-linejoin="round"/>`

/**
 * Maps the share in a file name to the number of lit parts, so 75 lights three. It serves both
 * wifi and bars, as each has four parts.
 */
const levels = { 0: 0, 25: 1, 50: 2, 75: 3, 100: 4 }
/**
 * One cell stands for 20 per cent, so 60 draws three of five. Makes 20, 40 and 60 only; fuller and
 * empty batteries are listed by hand below. Without a sign, cell falls back to its empty default.
 */
const cells = (prefix, color, sign) =>
  Object.fromEntries([20, 40, 60].map((share) => [`${prefix}-${share}`, cell(share / 20, color, sign)]))

/**
 * Folder, then file name, then the finished SVG. draw.mjs joins the keys into the output path as
 * they are spelled, so changing a key moves the file. It takes a value that does not start with
 * `<` for the words of a mark. A folder with no entries yields no file.
 */
export const devicePictures = {
  'svg/station/equpiment/device-icon': {
    communication: picture('module'),
    dtu: picture('logger'),
    'ems-pcs': picture('converter'),
    'hybrid-inverter': picture('hybrid'),
    inverter: picture('inverter'),
    substation: picture('substation'),
  },
  'svg/station/equpiment/device-detail': {},
  'svg/station/grid-code': { inverter: picture('inverter') },
  'intl-svg/service/firmware': {
    dtu: picture('logger'),
    gateway: picture('module'),
    inverter: picture('inverter'),
    pcs: picture('hybrid'),
  },
  'intl-svg/device-details': {
    'charging-piles-device': picture('charger'),
    'gprs-device': picture('module', 'signal-4g'),
    'meteorological-device': picture('weather'),
    'meter-device': picture('meter'),
    'wifi-device': picture('module', 'wifi'),
    ...Object.fromEntries(Object.entries(levels).map(([share, level]) => [`wifi-${share}`, wifi(level)])),
    ...Object.fromEntries(Object.entries(levels).map(([share, level]) => [`gprs-${share}`, bars(level)])),
    ...cells('battery-charging', green, bolt),
    ...cells('battery-discharg', accent),
    ...cells('battery-halt', sun),
    'battery-halt-80': cell(4, sun),
    'battery-halt-full': cell(5, sun),
    'battery-80': cell(4, green),
    'battery-full': cell(5, green),
    'battery-empty': cell(0, muted),
    'battery-fault': cell(0, red, line('M24 17v11M24 35v.01', red, 3.4)),
    slider: svg(
      48,
      48,
      `<circle cx="24" cy="25.5" r="19" fill="#1f4168" fill-opacity=".16"/><circle cx="24" cy="24" r="18" fill="#fff"/><circle cx="24" cy="24" r="9" fill="${accent}"/>`,
    ),
  },
  'intl-images/device-details': { battery: picture('battery') },
  'images/service/wifi-config': {
    'icon-wifi-high': wifi(4),
    'icon-wifi-middle': wifi(3),
    'icon-wifi-low': wifi(2),
    'icon-wifi-none': wifi(1),
  },
  'svg/wifi-config': { router: router(true) },
  'intl-svg/service': { router_on: router(true), router_off: router(false) },
  'svg/service/module-repurchase': {
    stick: svg(
      28,
      68,
      rect(8, 2, 12, 12, 2, light.shade, ` stroke="${light.edge}" stroke-width="1.8"`) +
        rect(2, 13, 24, 53, 7, light.body, ` stroke="${light.edge}" stroke-width="1.8"`) +
        rect(6, 18, 16, 16, 4, light.panel) +
        icon('signal-4g', light.glow, { x: 8, y: 20, size: 12, width: 2.4 }) +
        led(14, 43) +
        led(14, 50, accent),
    ),
  },
  'svg/station/equpiment/device-detail/charging': {
    'charging-pile': picture('charger', green),
    'gun-pile': picture('charger', accent),
    'standby-pile': picture('charger', red),
    'battery-deep-color': svg(24, 48, `<path d="M8 4h12l-4 40H4z" fill="${green}"/>`),
    'battery-light-color': svg(24, 48, `<path d="M8 4h12l-4 40H4z" fill="${green}" fill-opacity=".25"/>`),
    'car-icon': svg(
      200,
      100,
      `<ellipse cx="102" cy="86" rx="88" ry="5" fill="${muted}" fill-opacity=".25"/>` +
        `<path d="M8 62c0-9 6-14 16-16l22-4 22-19c5-4 10-6 17-6h34c9 0 15 3 21 9l17 17 22 4c10 2 15 8 15 17v6c0 4-3 7-7 7H15c-4 0-7-3-7-7z" fill="${light.body}" stroke="${light.edge}" stroke-width="3"/>` +
        `<path d="M10 62h182v8c0 3-2 5-5 5H15c-3 0-5-2-5-5z" fill="${light.shade}"/>` +
        `<path d="m59 42 15-13c4-3 7-4 12-4h11v17zM103 25h16c6 0 10 2 14 6l11 11h-41z" fill="${light.panel}"/>` +
        `<path d="m22 50-9 7h12zM184 51l7 7h-13z" fill="${sun}"/>` +
        line('M104 50h10', light.edge, 3) +
        [50, 152]
          .map(
            (x) =>
              `<circle cx="${x}" cy="75" r="14" fill="${light.panel}"/><circle cx="${x}" cy="75" r="6" fill="${light.shade}"/>`,
          )
          .join('') +
        `<path d="m86 49-8 11h6l-2 8 9-12h-6z" fill="${green}"/>`,
    ),
  },
  'images/common': {
    // A current transformer: the cable runs through the ring, the arrow shows the way to the grid.
    transducer: svg(
      332,
      332,
      `<circle cx="166" cy="166" r="150" fill="${accent}" fill-opacity=".08"/>` +
        `<path d="M20 176h292" stroke="${sun}" stroke-width="22" stroke-linecap="round"/>` +
        `<path d="M206 62h-80a26 26 0 0 0-26 26v156a26 26 0 0 0 26 26h80a26 26 0 0 0 26-26V88a26 26 0 0 0-26-26m-40 62a52 52 0 1 1 0 104 52 52 0 0 1 0-104" fill="${light.body}" stroke="${light.edge}" stroke-width="6" fill-rule="evenodd"/>` +
        `<path d="M118 176h96" stroke="${sun}" stroke-width="22"/>` +
        `<path d="M100 112h28M204 112h28" stroke="${light.edge}" stroke-width="5"/>` +
        line('M142 92h48m-12-11 12 11-12 11', accent, 7) +
        line('M142 268c0 26-16 18-16 42M190 268c0 26 16 18 16 42', light.panel, 6),
    ),
  },
}
/**
 * `shapes` is passed on from the kit unchanged; the others are the helpers defined above.
 */
export { line, led, rect, outline, shapes }
