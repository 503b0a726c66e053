// Full-screen pictures of the first start (750 x 1500, cut at the edges on other screens), and the decoration of
// the operation reports. China greets by day above a works roof, International at dawn beside a home.
import { devices, led, light, line, rect } from './devices.mjs'
import { icon, mark, palette, svg } from './kit.mjs'
import { empty, logo } from './scenes.mjs'
import { at, cloud, hall, house, panel, stand, sun, tower, tree } from './scenery.mjs'

/**
 * `sun` is taken in this module by the drawing function from scenery.mjs, so the palette colour of
 * that name has to come in as `gold`.
 */
const { accent, green, red, sun: gold } = palette

/**
 * Each key becomes part of the picture names, as in `brand-guide-cn-1`. `lines[i]` is the title
 * and subtitle for `views[i]`, so both lists must keep the same order, and a view without its pair
 * would throw when the pair is spread. `home` is a function called with a palette and a lit flag,
 * so a replacement must take the same arguments. The texts go into the markup unescaped: a `&` or
 * `<` has to be written as an entity.
 */
const sites = {
  cn: {
    sky: ['#dbe7ff', '#f7faff'],
    hills: ['#c6d8fb', '#a9c6f5', '#bfe7d0'],
    text: '#1f4168',
    soft: '#5c7399',
    home: hall,
    lines: [
      ['每一度电，尽在掌握', '发电、用电、收益，一眼看清'],
      ['现场调试，一部手机', '蓝牙或 WiFi 直连设备'],
      ['告警及时，运维省心', '问题早发现，工单全程跟进'],
      ['向阳而行，绿色相伴', '看见每一份减排的力量'],
    ],
    hello: '让阳光更有价值',
  },
  en: {
    sky: ['#0f2148', '#5878c4'],
    hills: ['#3d5ca6', '#2d4a8c', '#20386f'],
    text: '#ffffff',
    soft: '#cddaf8',
    home: house,
    lines: [
      ['Every kWh in view', 'Generation, use and income at a glance'],
      ['Commission on site', 'Connect by Bluetooth or WiFi'],
      ['Know before it matters', 'Alarms and work orders, wherever you are'],
      ['Grow with the sun', 'See what your plant gives back to the planet'],
    ],
    hello: 'More from every ray',
  },
}

/**
 * Attributes for a text element, shared by `words` and `welcome`. With the middle anchor, x is the
 * centre of the text, so 375 centres it on the 750 wide picture. The family names with spaces use
 * single quotes because the attribute itself stands in double quotes.
 */
const font = `font-family="system-ui,-apple-system,'PingFang SC','Noto Sans CJK SC',sans-serif" text-anchor="middle"`
/**
 * `y` is the baseline of the title, and the subtitle sits 58 lower: 1060 gives 1118. SVG text
 * doesn't wrap, so a longer title needs a smaller `size` to stay within 750.
 */
const words = (site, y, title, below, size = 48) =>
  `<g ${font}><text x="375" y="${y}" font-size="${size}" font-weight="700" fill="${site.text}">${title}</text><text x="375" y="${y + 58}" font-size="27" fill="${site.soft}">${below}</text></g>`

/**
 * The hills are measured from `ground` and end in flat lower edges: with 900 they stop at 1020 and
 * 1100. The later `ground(site)` layer starts near 900 and runs to 1500, which hides those edges,
 * so the two heights have to move together. `welcome` pairs 1120 with 1130 for the same reason.
 * The gradient id `s` must be unique within a picture.
 */
const backdrop = (site, ground = 900) =>
  `<linearGradient id="s" x2="0" y2="1"><stop stop-color="${site.sky[0]}"/><stop offset="1" stop-color="${site.sky[1]}"/></linearGradient><path d="M0 0h750v1500H0z" fill="url(#s)"/>` +
  `<path d="M0 ${ground - 110}c140-90 240-70 360-20s260 30 390-50v300H0z" fill="${site.hills[0]}"/>` +
  `<path d="M0 ${ground - 30}c160-70 330-50 470 0s200 20 280-20v250H0z" fill="${site.hills[1]}"/>`

/** The words stand on calm ground below the scene. */
const ground = (site, y = 900) =>
  `<path d="M0 ${y + 30}c200-50 520-50 750 0v${1470 - y}H0z" fill="${site === sites.cn ? '#f7faff' : '#142a58'}"/>`

/**
 * The shadow is the same rectangle 6 lower, drawn first so that only its lower rim shows. `body`
 * counts from the card's own corner and isn't clipped, so callers centre it themselves: a 72 icon
 * on a 150 by 130 card goes to x (150 - 72) / 2 = 39 and y 29.
 */
const card = (x, y, w, h, body) =>
  at(x, y, 1, rect(0, 6, w, h, 20, '#1f4168', ' fill-opacity=".14"') + rect(0, 0, w, h, 20, '#fff') + body)

/**
 * The screen is inset by 11 on every side, which leaves 238 by 478 of the 260 by 500 case. `body`
 * uses the phone's coordinates and is painted last without clipping, so it must stay between x 11
 * and 249 to look as if it were on the screen.
 */
const phone = (body) =>
  rect(0, 10, 260, 500, 40, '#1f4168', ' fill-opacity=".18"') +
  rect(0, 0, 260, 500, 40, '#26406f') +
  rect(11, 11, 238, 478, 31, '#f6f9ff') +
  rect(98, 22, 64, 10, 5, '#26406f') +
  body

/**
 * A list entry for `phone`: 204 wide at x 28, which centres it in 260. It is 66 high, so callers
 * that step y by 80 leave a gap of 14. The 24 icon is centred on the circle at 34,33 and therefore
 * starts at 22,21.
 */
const row = (y, name, color) =>
  at(
    28,
    y,
    1,
    rect(0, 0, 204, 66, 16, '#fff', ` stroke="#e0e8f7" stroke-width="2"`) +
      `<circle cx="34" cy="33" r="19" fill="${color}" fill-opacity=".16"/>` +
      icon(name, color, { x: 22, y: 21, size: 24, width: 2 }) +
      line('M68 26h92M68 42h54', '#c5d2ea', 6),
  )

/**
 * The index of a view sets both its picture number and its words. Later parts cover earlier ones,
 * and `guide` paints the ground over the whole view, so tall objects are meant to reach slightly
 * below its crest near 892: the home ends at 520 + 148 * 2.6 = 905. `replace('<g', ...)` changes
 * the first match, the group that `at` opens, so the opacity covers the whole cloud. Views that
 * ignore `site` differ between the sites only in backdrop, ground and words.
 */
const views = [
  // The plant and its curve.
  (site) =>
    at(600, 290, 1, sun(58)) +
    at(90, 250, 2, cloud('#fff')).replace('<g', '<g opacity=".85"') +
    at(70, 520, 2.6, site.home(light, site === sites.en)) +
    at(30, 760, 2.2, tree(light)) +
    at(630, 780, 1.8, tree(light)) +
    card(
      96,
      330,
      330,
      160,
      line('M28 122c44 0 52-84 104-84s58 84 104 62 34-26 66-26', accent, 7) +
        `<path d="M28 126c44 0 52-84 104-84s58 84 104 62 34-26 66-26v56H28z" fill="${accent}" fill-opacity=".14"/>` +
        `<circle cx="132" cy="38" r="10" fill="#fff" stroke="${gold}" stroke-width="6"/>`,
    ),
  // A phone beside the inverter.
  () =>
    rect(52, 300, 420, 640, 28, '#fff', ' fill-opacity=".45"') +
    line('M176 660v280M216 660v280M256 660v280', light.edge, 8) +
    at(66, 372, 3.7, devices.inverter(light)) +
    at(
      408,
      330,
      1.06,
      phone(
        `<circle cx="130" cy="170" r="66" fill="${accent}" fill-opacity=".12"/><circle cx="130" cy="170" r="44" fill="${accent}"/>` +
          icon('bluetooth', '#fff', { x: 104, y: 144, size: 52, width: 2 }) +
          row(274, 'drawn/grid', '#1fa9c4') +
          row(352, 'adjustments', accent) +
          rect(28, 434, 204, 36, 18, accent),
      ),
    ) +
    line('M318 396c20-30 48-46 84-50M292 372c28-46 66-68 112-74', accent, 8),
  // Alarms arrive, help is on its way.
  () =>
    at(60, 640, 2.4, stand(light)) +
    at(520, 640, 2.4, stand(light)) +
    at(
      237,
      310,
      1.08,
      phone(
        row(70, 'alert-triangle', gold) +
          row(150, 'clipboard-text', accent) +
          row(230, 'circle-check', green) +
          row(310, 'headset', '#8c7ae6') +
          rect(88, 416, 84, 12, 6, '#d5dff2'),
      ),
    ) +
    card(500, 400, 150, 130, icon('bell-ringing', red, { x: 39, y: 29, size: 72, width: 1.8 })) +
    card(96, 470, 130, 120, icon('tool', accent, { x: 33, y: 28, size: 64, width: 1.8 })),
  // Fields of panels, trees and clean air.
  (site) =>
    at(375, 430, 1, sun(84)) +
    at(80, 330, 2, cloud('#fff')).replace('<g', '<g opacity=".85"') +
    at(560, 260, 1.6, cloud('#fff')).replace('<g', '<g opacity=".85"') +
    at(600, 470, 2.6, tower({ edge: site.soft })) +
    [0, 1, 2].map((i) => at(40 + i * 190, 620, 2, stand(light))).join('') +
    [0, 1, 2].map((i) => at(110 + i * 214, 750, 2.3, stand(light))).join('') +
    at(20, 700, 2.6, tree(light)) +
    at(92, 770, 1.7, tree(light, '#7fd6b0')) +
    at(650, 770, 2, tree(light, '#7fd6b0')),
]

/** The product's name, drawn so that it needs no font. */
const wordmark = (color) =>
  line(
    'M27 27c-4-6-23-7-23 5 0 13 24 6 24 19 0 12-21 12-26 4M59 23a18 18 0 1 1 0 36 18 18 0 0 1 0-36M93 4v55M109 24l15 35 15-35M170 23a18 18 0 1 1 0 36 18 18 0 0 1 0-36M188 24v35M205 59V39c0-21 29-21 29 0v20M248 41h35a17.5 17.5 0 1 0-6 13',
    color,
    7,
  )

/**
 * Order makes the depth: the glow lies behind the home, the ground covers the home's foot at 770 +
 * 148 * 2.5 = 1140, and the trees and the panel stand in front. The panel's lower corners lie
 * outside the picture, at x -70 and 820 and y 1510, so the frame cuts them and no lower edge
 * shows. At scale 1.06 the wordmark is about 300 wide, and x 223 centres it.
 */
const welcome = (site) =>
  svg(
    750,
    1500,
    backdrop(site, 1120) +
      `<g fill="#ffc24d"><circle cx="375" cy="700" r="250" fill-opacity=".14"/><circle cx="375" cy="700" r="180" fill-opacity=".24"/><circle cx="375" cy="700" r="112"/></g>` +
      at(70, 680, 2.2, cloud('#fff')).replace('<g', '<g opacity=".8"') +
      at(540, 610, 1.8, cloud('#fff')).replace('<g', '<g opacity=".8"') +
      at(94, 770, 2.5, site.home(light, site === sites.en)) +
      ground(site, 1130) +
      at(30, 1000, 2.4, tree(light)) +
      at(640, 1030, 2, tree(light, '#7fd6b0')) +
      panel(
        [
          [70, 1210],
          [680, 1210],
          [820, 1510],
          [-70, 1510],
        ],
        6,
        3,
      ) +
      at(223, 300, 1.06, wordmark(site.text)) +
      `<text ${font} x="375" y="432" font-size="32" fill="${site.soft}" letter-spacing="2">${site.hello}</text>`,
  )

/**
 * Each site yields one welcome picture and one per view, ten in all. `flatMap` removes one level
 * of nesting so that `Object.fromEntries` receives plain name and picture pairs. Everything is
 * drawn while the module loads, so a missing icon throws on import. The words come last because
 * the ground would cover them.
 */
export const guide = {
  'images/guide': Object.fromEntries(
    Object.entries(sites).flatMap(([key, site]) => [
      [`company-welcome-${key}`, welcome(site)],
      ...views.map((view, i) => [
        `brand-guide-${key}-${i + 1}`,
        svg(
          750,
          1500,
          backdrop(site) +
            view(site) +
            ground(site) +
            words(site, 1060, ...site.lines[i], key === 'en' ? 45 : 52),
        ),
      ]),
    ]),
  ),
}

/** A mark at the size in which the reports draw it on their canvas. */
const sized = (size, drawing) =>
  mark(drawing).replace(/width="\d+" height="\d+"/, `width="${size}" height="${size}"`)
/**
 * `n` goes into an icon name, so it must be a number for which the icon set has a `-small` glyph;
 * otherwise `shapes` throws. The ribbon comes first and the medal hides its upper end. The icon is
 * centred on the medal at 24,19, not on the picture: 19 - 14 gives y 5.
 */
const place = (n, color) =>
  svg(
    48,
    48,
    `<path d="m15 28-5 17 9-3 5 5 5-5 9 3-5-17z" fill="${color}" fill-opacity=".6"/><circle cx="24" cy="19" r="16" fill="${color}"/><circle cx="24" cy="19" r="12" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="1.6"/>${icon(`number-${n}-small`, '#fff', { x: 10, y: 5, size: 28, width: 2.4 })}`,
  )
/**
 * `body` lies between the background and the pale wave, so whatever reaches below about y 384 is
 * tinted by the wave.
 */
const head = (body) =>
  svg(
    750,
    420,
    `<linearGradient id="r" x2="1" y2="1"><stop stop-color="#7fa4f7"/><stop offset="1" stop-color="#2b5391"/></linearGradient><path d="M0 0h750v420H0z" fill="url(#r)"/><circle cx="640" cy="70" r="190" fill="#fff" fill-opacity=".08"/>${body}<path d="M0 384c180-50 500-50 750 0v36H0z" fill="#fff" fill-opacity=".16"/>`,
  )
/**
 * The matrix maps x to 48 - x, so the tip of the diamond moves from 47 to 1. Unflipped it points
 * right and flipped it points left, so both point at a title standing between them.
 */
const ornament = (flip) =>
  svg(
    48,
    24,
    `<g${flip ? ' transform="matrix(-1 0 0 1 48 0)"' : ''}>${line('M4 12h22', accent, 3)}${led(33, 12, accent)}<path d="m42 6 5 6-5 6-5-6z" fill="${gold}"/></g>`,
  )
/**
 * A finished picture rather than a function, since nothing in it varies. The hands are painted
 * over the ends of the sleeves, and the clipboard comes last so that it covers the lower hand. The
 * eyes are strokes .01 long and 5 wide, which show as dots only with round line ends.
 */
const engineer = svg(
  200,
  260,
  `<ellipse cx="100" cy="252" rx="70" ry="7" fill="#1f4168" fill-opacity=".25"/>` +
    `<path d="M70 170h60l6 80h-28l-8-52-8 52H64z" fill="#26406f"/>` +
    `<path d="M58 112c0-16 14-24 42-24s42 8 42 24l6 62H52z" fill="${accent}"/>` +
    `<path d="m86 88 14 20 14-20" fill="#fff"/><path d="M60 130h80M58 150h84" stroke="#ffd98a" stroke-width="7"/>` +
    `<path d="M56 116c-18 12-26 30-22 48l32 12M144 116c20 4 34-10 42-36" fill="none" stroke="${accent}" stroke-width="20" stroke-linecap="round" stroke-linejoin="round"/>` +
    `<circle cx="187" cy="76" r="10" fill="#f6cdb0"/><circle cx="70" cy="178" r="10" fill="#f6cdb0"/>` +
    `<path d="M90 74h20v18a10 10 0 0 1-20 0z" fill="#eebd9c"/><circle cx="100" cy="56" r="27" fill="#f6cdb0"/>` +
    `<path d="M68 50a32 32 0 0 1 64 0z" fill="#ffc24d"/><path d="M62 50h76" stroke="#f9a93a" stroke-width="6" stroke-linecap="round"/>` +
    line('M91 60v.01M109 60v.01', '#26406f', 5) +
    line('M93 70c4 4 10 4 14 0', '#26406f', 2.4) +
    at(
      44,
      160,
      1,
      rect(0, 0, 42, 54, 5, '#fff', ' stroke="#8499c4" stroke-width="2.4"') +
        line('M8 40l8-14 8 8 10-18', green, 3.4),
    ),
)

/**
 * `sized` changes the width and height but leaves the viewBox, so a 48 tile is scaled up to 104
 * without being redrawn. In `yearHeaderImg` the smaller back row is drawn before the front row,
 * whose last stand ends at 602 + 84 * 1.75 = 749, just inside 750. The ranking colours go by
 * position: the first gives `rankingIcon1`, and places four and five share the accent.
 */
export const report = {
  'images/report': {
    monthHeaderImg: head(
      at(400, 176, 1.3, hall(light)) + at(350, 76, 1, sun(26)) + at(366, 312, 0.9, tree(light)),
    ),
    monthHeaderPersonImg: engineer,
    yearHeaderImg: head(
      at(640, 76, 1, sun(36)) +
        [0, 1, 2].map((i) => at(330 + i * 130, 190, 1.4, stand(light))).join('') +
        [0, 1, 2].map((i) => at(290 + i * 156, 280, 1.75, stand(light))).join(''),
    ),
    analysisTitleImgM: sized(64, 'tile calendar-month accent'),
    analysisTitleImgY: sized(64, 'tile calendar-stats accent'),
    analysisImg1: sized(104, 'tile solar-panel accent'),
    analysisImg2: sized(104, 'tile coin-yuan sun'),
    analysisImg3: sized(104, 'tile receipt green'),
    incomeImg1: sized(104, 'tile drawn/co2 teal'),
    incomeImg2: sized(104, 'tile drawn/coal accent'),
    incomeImg3: sized(104, 'tile tree green'),
    chartIcon1: sized(48, 'disc bolt accent'),
    chartIcon2: sized(48, 'disc coin-yuan sun'),
    chartIcon3: sized(48, 'disc clock teal'),
    chartIcon4: sized(48, 'disc trophy violet'),
    chartTitleIconL: ornament(false),
    chartTitleIconR: ornament(true),
    ...Object.fromEntries(
      ['#f9a93a', '#8fa3c8', '#d58f5c', accent, accent].map((color, i) => [
        `rankingIcon${i + 1}`,
        place(i + 1, color),
      ]),
    ),
    emptyImg: empty('search', light),
    shareLogo: logo(128),
    fullScreenIcon: sized(48, 'line maximize ink'),
  },
}
