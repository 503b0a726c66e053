// Empty states, weather, energy flow and the small scenes of single pages.
import { devices, led, light, line, night, rect } from './devices.mjs'
import { icon, palette, shapes, stroked, svg } from './kit.mjs'
import { at, cloud, house, leaf, moon, panel, stand, sun, tower, tree } from './scenery.mjs'

/**
 * Renamed because `sun` is the drawing function here.
 */
const { accent, green, muted, red, sun: gold } = palette

/** An icon drawn large, as an object with a body. */
const object = (name, p, size) =>
  `<g transform="scale(${size / 24})" fill="${p.body}" stroke="${p.edge}" stroke-width="${(2.4 * 24) / size}" stroke-linecap="round" stroke-linejoin="round">${shapes(name, p.edge)}</g>`

/**
 * x and y are the centre, so the 18 icon starts 9 to the left and above. `color` is a colour
 * value, unlike in `badge`.
 */
const tag = (x, y, name, color) =>
  `<circle cx="${x}" cy="${y}" r="14" fill="${color}"/>${icon(name, '#fff', { x: x - 9, y: y - 9, size: 18, width: 2.6 })}`

/**
 * A sheet of 62 by 78 with its corner at 0,0. The last line is shorter, so the lines read as text.
 */
const paper = (p) =>
  rect(0, 0, 62, 78, 7, p.body, ` stroke="${p.edge}" stroke-width="2.4"`) +
  line('M13 18h24M13 31h36M13 44h36M13 57h20', p.edge, 3)

/**
 * Head and shoulders, 36 wide and 50 high. The shoulders are a half circle of radius 18, so their
 * top is at y 32, clear of the head that ends at 23. `color` fills only the shoulders, which lets
 * two people side by side differ.
 */
const person = (p, color) =>
  `<circle cx="18" cy="12" r="11" fill="${p.shade}" stroke="${p.edge}" stroke-width="2.4"/><path d="M0 50a18 18 0 0 1 36 0z" fill="${color}" stroke="${p.edge}" stroke-width="2.4" stroke-linejoin="round"/>`

/**
 * Bare path data, 28 by 28, so that callers choose fill and scale. At 2.4 it is 67 wide, which
 * centres it in the 104 wide device of `bind-header`.
 */
const squares =
  'M0 0h10v10H0zM18 0h10v10H18zM0 18h10v10H0zM14 14h4v4h-4zM22 14h6v4h-6zM14 22h4v6h-4zM22 22h6v6h-6z'

/**
 * The keys become picture names in `scenes`, so a new entry yields new pictures without further
 * code. Each function draws only the object, in the 204 by 148 space that `empty` frames, and
 * takes its colours from `p` so that the same drawing serves both themes.
 */
const empties = {
  // The tag comes last so that it lies over the object's lower right corner.
  equipment: (p) => at(55, 20, 1, devices.inverter(p)) + tag(138, 88, 'plus', accent),
  // `object` divides the stroke by the same factor by which it scales, so outlines stay 2.4 wide:
  // at size 82 the stroke is .7 and the scale 3.42.
  alarm: (p) => at(62, 22, 1, object('bell', p, 82)) + tag(138, 88, 'check', green),
  // Size 80 at x 62 puts the middle at 102, half of the picture's width. The box of the icon ends
  // at y 104, above the shadow at 114.
  delete: (p) => at(62, 24, 1, object('trash', p, 80)) + tag(138, 88, 'check', green),
  'device-qrcode': (p) =>
    rect(74, 20, 56, 92, 9, p.body, ` stroke="${p.edge}" stroke-width="2.4"`) +
    line('M96 27h12', p.edge, 2.4) +
    at(88, 46, 1, `<path d="${squares}" fill="${p.panel}"/>`) +
    line('M82 84h40', accent, 3) +
    tag(138, 90, 'scan', accent),
  // The box of 86 ends at y 106, so the letter floats slightly above the shadow.
  message: (p) => at(60, 20, 1, object('mail', p, 86)) + tag(138, 86, 'check', green),
  // The cable stops at y 86 and goes on at 104, and the red cross fills the gap from 90 to 100.
  // Moving one of them means moving the others.
  network: (p) =>
    at(62, 26, 1.3, cloud(p.body, p.edge)) +
    line('M102 76v10M102 104v8', p.edge, 3) +
    line('m96 90 12 10M108 90 96 100', red, 3.4),
  // The glass is slightly transparent, so the lines of the paper shimmer through. Its rim at 45
  // degrees is 122 + 17 * .707 = 134, which is where the handle begins.
  search: (p) =>
    at(66, 24, 1, paper(p)) +
    `<circle cx="122" cy="78" r="17" fill="${p.shade}" fill-opacity=".9" stroke="${accent}" stroke-width="4"/>` +
    line('m134.500 90.500 13 13'.replace(/\.500/g, '.5'), accent, 6),
  // The two stands differ in size but share the ground: 50 + 50 * 1.25 = 112.5 and 76 + 50 * .75 =
  // 113.5, both close to the shadow at 114.
  station: (p) => at(140, 36, 1, sun(11)) + at(38, 50, 1.25, stand(p)) + at(120, 76, 0.75, stand(p)),
  // At .78 the person is 39 high and ends at y 85, inside the card that ends at 102.
  user: (p) =>
    rect(56, 34, 92, 68, 8, p.body, ` stroke="${p.edge}" stroke-width="2.4"`) +
    at(67, 46, 0.78, person(p, p.shade)) +
    line('M108 54h28M108 67h28M108 80h16', p.edge, 3),
  // The accent line lies over the start of the grey one, like a film that has played for about a
  // third. The tag serves as the play button and is centred at 54 + 48 = 102.
  video: (p) =>
    rect(54, 30, 96, 70, 9, p.body, ` stroke="${p.edge}" stroke-width="2.4"`) +
    line('M64 88h76', p.edge, 3) +
    line('M64 88h24', accent, 3) +
    tag(102, 58, 'player-play-filled', accent),
  'after-create-station': (p) =>
    at(32, 24, 0.6, house(p)) + at(146, 66, 0.7, tree(p)) + tag(150, 50, 'plus', accent),
  // The larger person is painted second and hides part of the one behind.
  visitor: (p) =>
    at(56, 44, 1, person(p, p.shade)) + at(84, 32, 1.35, person(p, '#b9cdf8')) + tag(144, 90, 'plus', accent),
  'extend-warranty-icon': (p) =>
    at(66, 20, 1, paper(p)) +
    at(100, 48, 1, object('shield-check', { ...p, body: '#d9f3e7', edge: green }, 56)),
}

/**
 * The backdrop uses the accent at low opacity, so it needs no version for the dark theme; only the
 * object follows `p`. The object comes last, over the shadow. `name` must be a key of `empties`,
 * since any other name throws on the call.
 */
export const empty = (name, p) =>
  svg(
    204,
    148,
    `<path d="M26 78c-8-32 22-62 62-66 46-5 92 18 94 58 2 32-32 52-78 52S34 110 26 78" fill="${accent}" fill-opacity=".09"/>` +
      `<ellipse cx="102" cy="114" rx="64" ry="5" fill="${accent}" fill-opacity=".18"/>` +
      at(36, 114, 0.9, leaf('#8fd9b6')) +
      `<g fill="${accent}" fill-opacity=".45"><circle cx="40" cy="44" r="3"/><circle cx="172" cy="58" r="2.4"/></g>` +
      line('M160 26h8M164 22v8', gold, 2.4) +
      empties[name](p),
  )

/**
 * One slanted drop for each x, all in a single path. Every drop starts at y 70 and ends 12 lower
 * and 5 to the left, so x 38 ends at 33 82.
 */
const rain = (...xs) => line(xs.map((x) => `M${x} 70l-5 12`).join(''), accent, 3.4)
/**
 * The pale tone is for clouds in front, the grey one for the cloud behind and for heavy rain and
 * storm.
 */
const [fair, grey] = ['#dde8fb', '#a9bbdb']
/**
 * The position in this list is the number in the picture's name, so `weather-5` is the sun with
 * rain. An entry put in between would renumber all that follow; add new ones at the end. Sun and
 * moon are placed by their centre but a cloud by its corner, and the cloud comes later so that it
 * covers part of them.
 */
const weather = [
  at(48, 48, 1, sun(20)),
  at(46, 50, 1.35, moon()),
  at(36, 36, 1, sun(15)) + at(24, 38, 1, cloud(fair, light.edge)),
  at(38, 36, 1, moon()) + at(24, 38, 1, cloud(fair, light.edge)),
  at(34, 20, 0.85, cloud(grey, light.edge)) + at(12, 32, 1.05, cloud(fair, light.edge)),
  at(34, 30, 0.85, sun(13)) + at(20, 24, 1, cloud(fair, light.edge)) + rain(38, 54, 70),
  at(16, 12, 1.05, cloud(grey, light.edge)) +
    line('M32 60l-4 10M46 60l-4 10M60 60l-4 10M74 60l-4 10M34 78l-4 10M48 78l-4 10M62 78l-4 10', accent, 3.4),
  at(16, 18, 1.05, cloud(grey, light.edge)) + `<path d="M50 54 36 73h10l-4 16 17-22H48z" fill="${gold}"/>`,
  at(17, 20, 1, cloud(fair, light.edge)) +
    line('M34 68v12M29 71l10 6M39 71l-10 6M60 68v12M55 71l10 6M65 71l-10 6', '#7fb2f5', 2.6),
  at(17, 14, 1, cloud(fair, light.edge)) + line('M20 62h44M72 62h6M28 73h50M20 84h10M38 84h34', muted, 3.6),
]

/** A node of the energy flow: coloured while power runs through it, grey while idle. */
const node = (name, color) =>
  svg(
    108,
    108,
    `<circle cx="54" cy="54" r="50" fill="${color}" fill-opacity=".12" stroke="${color}" stroke-width="3"/>${icon(name, color, { x: 27, y: 27, size: 54, width: 1.7 })}`,
  )
/**
 * Each entry is an icon and its running colour. `scenes` draws it twice, once in that colour and
 * once muted under the name with `-idle`.
 */
const flow = {
  pv: ['solar-panel', gold],
  grid: ['drawn/grid', '#8c7ae6'],
  load: ['home-bolt', green],
  backup: ['plug', accent],
  'ev-charger': ['charging-pile', '#1fa9c4'],
}

/**
 * `p` gives the colours of the objects and `dark` the sky and the lit windows, so `house-dark`
 * shows a day sky in the night palette. `p === night` compares identity: a copy such as the one
 * for `house-night` wouldn't match, and gets its ground from `dark` instead. The brackets around
 * the sky are needed, or everything after it would belong to the day branch only. Tower and house
 * end at y 412 and 409, on the ellipse around 424.
 */
const residence = (p, dark) =>
  svg(
    686,
    480,
    (dark
      ? at(560, 70, 1.7, moon()) +
        `<g fill="#fff" fill-opacity=".7"><circle cx="90" cy="60" r="2.4"/><circle cx="210" cy="34" r="2"/><circle cx="430" cy="52" r="2.4"/><circle cx="636" cy="130" r="2"/></g>`
      : at(570, 74, 1, sun(30)) + at(80, 50, 1.2, cloud('#e3ecfc')) + at(410, 36, 0.9, cloud('#e3ecfc'))) +
      `<ellipse cx="343" cy="424" rx="330" ry="34" fill="${dark ? '#2c5f56' : p === night ? '#2f4d52' : '#cdeedd'}"/>` +
      at(30, 196, 1.8, tower(p)) +
      at(196, 150, 1.75, house(p, dark)) +
      at(150, 330, 1.1, tree(p, dark ? '#3f9a79' : undefined)) +
      at(584, 318, 1.1, devices.charger(p)) +
      line('M152 298c60 60 60 84 100 84', dark ? p.edge : muted, 2.6) +
      at(526, 346, 0.72, devices.battery(p)),
  )

/**
 * One top left corner, turned clockwise about the centre of the square: 90 gives the top right,
 * 180 the bottom right and 270 the bottom left.
 */
const corner = (turn) =>
  svg(
    24,
    24,
    `<g transform="rotate(${turn} 12 12)">${stroked('<path d="M2 22V8a6 6 0 0 1 6-6h14"/>', accent, 3.4)}</g>`,
  )

/**
 * The frame is inset by 1.5 so that its stroke of 2, half of which lies outside the rectangle,
 * isn't cut at the picture's edge. The 52 icon is centred: (160 - 52) / 2 = 54.
 */
const add = (name, dark) =>
  svg(
    160,
    160,
    `<rect x="1.5" y="1.5" width="157" height="157" rx="14" fill="${dark ? '#2f3448' : '#f5f7fb'}" stroke="${dark ? '#566080' : '#cdd6e6'}" stroke-width="2" stroke-dasharray="7 6"/>${icon(name, dark ? '#aab6d3' : palette.ink, { x: 54, y: 54, size: 52, width: 1.6 })}`,
  )

/**
 * Here `color` fills the tile and the icon is white, the reverse of the `tile` frame in kit.mjs.
 */
const pay = (name, color) =>
  svg(48, 48, rect(2, 2, 44, 44, 11, color) + icon(name, '#fff', { x: 10, y: 10, size: 28, width: 2 }))

/** An inverter on its wall, with the spot that the check is about. */
const checkUp = (spot) =>
  svg(
    600,
    360,
    rect(0, 0, 600, 360, 20, '#e8effc') +
      `<path d="M0 290h600v50a20 20 0 0 1-20 20H20a20 20 0 0 1-20-20z" fill="#d3dff4"/>` +
      at(156, 22, 3, devices.inverter(light)) +
      spot,
  )
/**
 * The two circles overlap, so the middle looks stronger than the rim: .14 and .2 together cover
 * about .31. `checkUp` draws it over the inverter, which still shows through.
 */
const heat = (x, y) =>
  `<g fill="${red}"><circle cx="${x}" cy="${y}" r="44" fill-opacity=".14"/><circle cx="${x}" cy="${y}" r="28" fill-opacity=".2"/></g>`

/**
 * Drawn in a space of 128 and scaled as a whole, so all proportions hold at any `size`. The panel
 * comes last because it has to hide the lower part of the sun, which reaches y 80 while the panel
 * begins at 62.
 */
export const logo = (size) =>
  svg(
    size,
    size,
    at(
      0,
      0,
      size / 128,
      rect(0, 0, 128, 128, 30, '#1f4168') +
        `<circle cx="64" cy="56" r="24" fill="#ffc24d"/>` +
        line('M64 22v-5M40 32l-4-4M88 32l4-4M30 56h-5M98 56h5', '#ffc24d', 5) +
        panel(
          [
            [38, 62],
            [90, 62],
            [106, 100],
            [22, 100],
          ],
          3,
          2,
          '#fff',
          '#1f4168',
        ),
    ),
  )

/**
 * Outer keys are folders and inner keys picture names, the same shape as `guide` and `report`. All
 * pictures are strings built on import, so an unknown icon throws there. The battery cells are a
 * separate picture: with n from 0 to 3 they start at y 62, 46, 30 and 14, which leaves 2 between
 * cells of 14. Where `replace('<path', ...)` adds dashes it changes only the first path, so the
 * arrow head, joined on afterwards, stays solid.
 */
export const scenes = {
  'svg/components/qx-empty': Object.fromEntries(
    Object.keys(empties).flatMap((name) => [
      [`empty-${name}`, empty(name, light)],
      // Guests and warranty have one picture for both themes.
      ...(/visitor|warranty/.test(name) ? [] : [[`empty-${name}-dark`, empty(name, night)]]),
    ]),
  ),
  'images/station/station': Object.fromEntries(weather.map((sky, i) => [`weather-${i}`, svg(96, 96, sky)])),
  'svg/station/energy-flow': {
    ...Object.fromEntries(
      Object.entries(flow).flatMap(([name, [drawing, color]]) => [
        [name, node(drawing, color)],
        [`${name}-idle`, node(drawing, muted)],
      ]),
    ),
    'house-day': residence(light, false),
    'house-dark': residence(night, false),
    'house-night': residence({ ...night, roof: '#4b5880' }, true),
    // Four cells fit the frame at x 8, y 62 - 16 n.
    battery: svg(
      64,
      88,
      rect(22, 1, 20, 8, 3, green) + rect(3, 8, 58, 77, 10, 'none', ` stroke="${green}" stroke-width="4"`),
    ),
    'battery-empty': svg(
      64,
      88,
      rect(22, 1, 20, 8, 3, muted) + rect(3, 8, 58, 77, 10, 'none', ` stroke="${muted}" stroke-width="4"`),
    ),
    'battery-cell': svg(48, 14, rect(0, 0, 48, 14, 4, green)),
  },
  'images/scan': {
    left_top: corner(0),
    right_top: corner(90),
    right_bottom: corner(180),
    left_bottom: corner(270),
  },
  'images/map': {
    location: svg(
      68,
      100,
      `<ellipse cx="34" cy="94" rx="14" ry="4" fill="#1f4168" fill-opacity=".25"/><path d="M34 92C14 64 4 50 4 34a30 30 0 0 1 60 0c0 16-10 30-30 58" fill="${accent}" stroke="#fff" stroke-width="3"/><circle cx="34" cy="34" r="17" fill="#fff"/>${icon('solar-panel', accent, { x: 22, y: 22, size: 24, width: 2 })}`,
    ),
  },
  'images/service/health-consultation': {
    'device-1': checkUp(heat(300, 90) + line('M270 64v-26M300 60V34M330 64v-26', red, 5)),
    'device-2': checkUp(heat(412, 160) + line('M452 130h30M456 160h30M452 190h30', red, 5)),
    'device-3': checkUp(heat(300, 228) + line('M270 262v26M300 266v26M330 262v26', red, 5)),
    point: svg(
      32,
      32,
      `<circle cx="16" cy="16" r="15" fill="${red}" fill-opacity=".22"/><circle cx="16" cy="16" r="8" fill="${red}" stroke="#fff" stroke-width="2.4"/>`,
    ),
  },
  'svg/service/work-order': {
    delete: svg(
      32,
      32,
      `<circle cx="16" cy="16" r="14" fill="${red}"/>${line('m11 11 10 10M21 11 11 21', '#fff', 2.6)}`,
    ),
    'upload-photo': add('camera', false),
    'upload-video': add('video', false),
    'dark-upload-photo': add('camera', true),
    'dark-upload-video': add('video', true),
  },
  'svg/service/traffic-recharge': {
    'aliPay-icon': pay('brand-alipay', '#1677ff'),
    'weixinPay-icon': pay('brand-wechat', '#07c160'),
  },
  'intl-svg/station': {
    'owner-create-guide-arrow': svg(
      48,
      96,
      line('M26 4c-18 16-16 32 0 44s12 28-2 42', '#fff', 3.4).replace(
        '<path',
        '<path stroke-dasharray="7 8"',
      ) + line('m12 80 11 12 12-10', '#fff', 3.4),
    ),
  },
  'intl-images/station': {
    'owner-create-station-guide-top': svg(
      560,
      260,
      at(430, 70, 1, sun(26)) +
        at(60, 40, 1.1, cloud('#fff')) +
        `<ellipse cx="280" cy="244" rx="240" ry="14" fill="#fff" fill-opacity=".22"/>` +
        at(150, 50, 1.28, house(light)) +
        at(86, 164, 1.2, tree(light)) +
        at(440, 178, 1, tree(light)),
    ),
    'owner-mode-guide-bottom': svg(
      560,
      80,
      `<path d="M40 20h480" stroke="#fff" stroke-opacity=".35" stroke-width="2" stroke-dasharray="6 8"/><path d="M264 20h32l-16 16z" fill="#fff"/>`,
    ),
  },
  'svg/station/equpiment/bind-equipment': {
    'bind-header': svg(
      686,
      300,
      `<path d="M40 160C20 70 130 20 300 20s360 20 350 130-180 120-340 120S60 250 40 160" fill="${accent}" fill-opacity=".09"/><ellipse cx="343" cy="254" rx="230" ry="9" fill="${accent}" fill-opacity=".18"/>` +
        at(120, 66, 1.95, devices.inverter(light)) +
        rect(420, 62, 104, 184, 16, light.body, ` stroke="${light.edge}" stroke-width="4"`) +
        line('M462 76h20', light.edge, 4) +
        at(438, 112, 2.4, `<path d="${squares}" fill="${light.panel}"/>`) +
        line('M432 200h80', accent, 5) +
        line('M322 132c26-14 50-14 76 0', accent, 4).replace('<path', '<path stroke-dasharray="2 12"') +
        led(398, 132, accent),
    ),
  },
  'images/service/index': {
    'module-repurchase-banner': svg(
      686,
      220,
      rect(0, 0, 686, 220, 20, '#2b5391') +
        `<circle cx="560" cy="30" r="170" fill="#fff" fill-opacity=".07"/><circle cx="590" cy="110" r="104" fill="#fff" fill-opacity=".08"/>` +
        at(520, 16, 1.95, devices.module(light, 'signal-4g')) +
        at(440, 66, 1.3, devices.module(light, 'wifi')) +
        `<g fill="#fff" font-family="system-ui,'PingFang SC','Noto Sans CJK SC',sans-serif"><text x="40" y="98" font-size="44" font-weight="700">通讯模块复购</text><text x="40" y="146" font-size="25" fill-opacity=".82">新一代 4G 模块，电站时刻在线</text></g>`,
    ),
  },
  'intl-svg/my': { logo: logo(128) },
  svg: {
    'kestrane-logo': svg(
      200,
      200,
      rect(0, 0, 200, 200, 46, '#1f4168') +
        `<path d="M36 128c34-2 58-18 74-50 8-16 24-30 54-36-8 14-14 22-22 28 8 0 14-1 20-4-10 18-22 28-38 32 7 3 13 3 19 2-22 28-62 42-107 28" fill="#fff"/><path d="M52 152c36 6 66-2 90-22-14 30-50 44-90 22" fill="#648eef"/><circle cx="64" cy="66" r="17" fill="#ffc24d"/>`,
    ),
  },
}
