/**
 * Writes the grid codes that come with the app:
 *
 *   node tools/grid-codes/generate.mjs
 *
 * standards.tsv has a line a standard. `networks` is where its devices feed in: "low" voltage, "medium" voltage, or
 * "small" for devices of a home only. Trips are "limit/seconds", from the nearest limit to the farthest, in % of the
 * nominal voltage or in Hz; `derating` is "Hz/% per Hz". What a standard leaves open stays empty: the device then
 * keeps its own value. EN 50549-1 leaves the trips to the grid operator; those of EN 50438 stand in.
 *
 * A change of a standard's values needs a new edition in `editions`, else phones that downloaded it keep the old ones.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { hybridInverter, storageConverter302 } from '../on-site-tables/devices/storage.mjs'
import { singlePhaseInverter, stringInverter } from '../on-site-tables/devices/string-inverter.mjs'

/** By the number of the standard; 1 for all others. */
const editions = {}

const devices = {
  202: stringInverter,
  206: singlePhaseInverter,
  220: hybridInverter,
  302: storageConverter302,
}
const singlePhase = ['202 002', '206 002', '206 600']
const large = ['202 003', '202 004', '202 620', '202 640', '302 001']

/** As devices store them: ISO 3166-1, and the United Nations' numbers of larger areas. */
const countries = {
  AT: 40,
  AU: 36,
  BE: 56,
  BR: 76,
  CN: 156,
  CZ: 203,
  DE: 276,
  DK: 208,
  ES: 724,
  FR: 250,
  GB: 826,
  GR: 300,
  IN: 356,
  IT: 380,
  KR: 410,
  LU: 442,
  NL: 528,
  NZ: 554,
  PL: 616,
  PT: 620,
  RO: 642,
  SE: 752,
  TR: 792,
  US: 840,
  ZA: 710,
  EU: 150,
  WORLD: 1,
}
const areas = { EU: '150', WORLD: '001' }

function readTable(name) {
  const [head, ...lines] = readFileSync(new URL(name, import.meta.url), 'utf8')
    .trimEnd()
    .split('\n')
  const columns = head.split('\t')
  return lines.map((line) => {
    const cells = line.split('\t')
    return Object.fromEntries(columns.map((column, i) => [column, cells[i] ?? '']))
  })
}

const products = readTable('products.tsv')
const languages = Object.keys(products[0]).filter((column) => column !== 'type')
const inEveryLanguage = (nameIn) => languages.map((lang) => ({ lang, value: nameIn(lang) }))

function countryName(code, lang) {
  const name = new Intl.DisplayNames([lang.replace('_', '-')], { type: 'region' }).of(areas[code] ?? code)
  return name[0].toUpperCase() + name.slice(1)
}

/** "110/2 135/0.05" fills the device's three stages; the farthest one repeats. */
function stages(quantity, trips) {
  const known = trips.split(' ').map((trip) => trip.split('/').map(Number))
  return [1, 2, 3].flatMap((stage) => {
    const [limit, seconds] = known[stage - 1] ?? known.at(-1)
    return [
      [`${quantity}Limit:${stage}`, limit],
      [`${quantity}Time:${stage}`, seconds],
    ]
  })
}

const span = (quantity, text) => {
  const [low, high] = text ? text.split('-').map(Number) : []
  return [
    [`${quantity}Low`, low],
    [`${quantity}High`, high],
  ]
}
const number = (text) => (text ? Number(text) : undefined)

function valuesOf(standard, country, isLarge) {
  const [start, slope] = standard.derating ? standard.derating.split('/').map(Number) : []
  return Object.fromEntries(
    [
      ['gridCodeVersion', versionOf(standard)],
      ['countryCode', countries[country]],
      ['gridStandard', Number(standard.no)],
      // Large devices feed in at voltages of their own.
      ['nominalVoltage', isLarge ? undefined : number(standard.volts)],
      ['nominalFrequency', number(standard.hertz)],
      ...stages('overvoltage', standard.overvoltage),
      ...stages('undervoltage', standard.undervoltage),
      ...stages('overfrequency', standard.overfrequency),
      ...stages('underfrequency', standard.underfrequency),
      ['averageOvervoltage', number(standard.average)],
      ...span('reconnectVoltage', standard.reconnectVolts),
      ...span('reconnectFrequency', standard.reconnectHertz),
      ['reconnectDelay', number(standard.delay)],
      ['softStart', number(standard.ramp)],
      ['overfrequencyDerating', start ? 1 : 0],
      ['deratingStart', start],
      ['deratingSlope', slope],
      ['lowVoltageRideThrough', standard.rideThrough.includes('low') ? 1 : 0],
      ['highVoltageRideThrough', standard.rideThrough.includes('high') ? 1 : 0],
      // In larger networks the station's own protection looks after it.
      ['antiIslanding', standard.networks === 'medium' ? undefined : 1],
    ].filter(([, value]) => value !== undefined),
  )
}

/** A device tells its standard by version and country only, so the first group is the standard's number. */
const versionOf = ({ no }) => `${no.padStart(3, '0')}.${String(editions[no] ?? 1).padStart(3, '0')}.000`

/** The device's own registers for the values; a value that it wouldn't take is a mistake in the table. */
function paramsOf(rows, values, what) {
  const params = {}
  for (const { key, mark, address, min, max } of rows) {
    const value = values[mark ? `${key}:${mark}` : key]
    if (value === undefined) continue
    if ((min && value < Number(min)) || (max && value > Number(max))) {
      throw new Error(`${what}: ${key} takes ${min} to ${max}, not ${value}.`)
    }
    params[address] = value
  }
  return params
}

function fits({ networks }, device) {
  if (networks === 'medium') return !singlePhase.includes(device)
  return networks === 'low' || !large.includes(device)
}

function recordsOf(country, standard) {
  return products.flatMap((product) =>
    Object.entries(devices[product.type]).flatMap(([protocol, { rows }]) => {
      const device = `${product.type} ${protocol.slice(0, 3)}`
      if (!rows.some(({ key }) => key === 'gridCodeVersion') || !fits(standard, device)) return []
      const values = valuesOf(standard, country, large.includes(device))
      return {
        id: `${country}${standard.no}-${device.replace(' ', '-')}`,
        country: `${countries[country]}`,
        standard: standard.standard,
        productTypeCode: product.type,
        productModelCode: protocol,
        version: versionOf(standard),
        params: JSON.stringify(paramsOf(rows, values, `${standard.standard} for ${device}`)),
        productLanguageCache: inEveryLanguage((lang) => product[lang]),
      }
    }),
  )
}

const standards = readTable('standards.tsv')
const file = Object.keys(countries)
  .toSorted(
    (a, b) => (a in areas) - (b in areas) || countryName(a, 'en_US').localeCompare(countryName(b, 'en_US')),
  )
  .map((country) => ({
    countryLanguageCache: inEveryLanguage((lang) => countryName(country, lang)),
    grisStdCodeStandardBOList: standards
      .filter(({ where }) => where.split(' ').includes(country))
      .flatMap((standard) => recordsOf(country, standard)),
  }))

/** One record a line, so that a change shows what it changes. */
const lines = (list, write) => `[\n${list.map(write).join(',\n')}\n]`
const target = new URL('../../src/static/grid-code-cache/', import.meta.url)
mkdirSync(target, { recursive: true })
writeFileSync(
  new URL('gridCodeCache.json', target),
  `${lines(
    file,
    ({ countryLanguageCache, grisStdCodeStandardBOList }) =>
      `{"countryLanguageCache":${JSON.stringify(countryLanguageCache)},"grisStdCodeStandardBOList":${lines(grisStdCodeStandardBOList, (record) => JSON.stringify(record))}}`,
  )}\n`,
)
