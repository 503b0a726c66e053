/**
 * Writes the tables that drive the link to devices on site, in the short form that
 * src/on-site/tables/expand.ts reads:
 *
 *   node tools/on-site-tables/generate.mjs
 *
 * One more parameter for a version that exists: name its quantity at its register among the rows of the device in
 * devices/, `at(40646, 'ratedPower')`, or by its packed address, `packed(0, 1, 4, 190, 'exportLimit')`. Versions share
 * their rows: what the others lack comes by an option of that version, such as `more`. Pages list the parameter
 * once one of the device's groups names the quantity.
 *
 * A new version of a device: add it to its family in devices/, as a variant of the nearest one, with its
 * addresses in special.mjs and its record sources in events.mjs where it has them, and name it in
 * src/on-site/tables/catalogue.ts. A new device type: a family of its own in devices/, named in `points`
 * below. A quantity that no device had yet: its form in quantities.mjs and its name in texts/, a whole name in
 * every language, with `{n}` where its number stands.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { dataLogger, module4G, moduleWifi } from './devices/communication.mjs'
import { meter } from './devices/meter.mjs'
import { hybridInverter, storageConverter209, storageConverter302 } from './devices/storage.mjs'
import { singlePhaseInverter, stringInverter } from './devices/string-inverter.mjs'
import { charger, substation } from './devices/substation.mjs'
import { events, eventSets } from './events.mjs'
import { choices } from './quantities.mjs'
import { addresses, spread } from './rows.mjs'
import { special } from './special.mjs'

const points = {
  202: stringInverter,
  206: singlePhaseInverter,
  209: storageConverter209,
  220: hybridInverter,
  302: storageConverter302,
  705: module4G,
  706: dataLogger,
  707: moduleWifi,
  720: meter,
  721: substation,
  730: charger,
}

const here = dirname(fileURLToPath(import.meta.url))
const target = join(here, '../../src/static')

const texts = new Map()
let languages
for (const file of readdirSync(join(here, 'texts'))) {
  const [head, ...lines] = readFileSync(join(here, 'texts', file), 'utf8')
    .trimEnd()
    .split('\n')
  languages = head.split('\t').slice(1)
  for (const line of lines) {
    const [key, ...names] = line.split('\t')
    if (texts.has(key)) throw new Error(`"${key}" stands twice among the texts.`)
    if (names.length !== languages.length || names.some((name) => !name.trim())) {
      throw new Error(`"${key}" lacks a language.`)
    }
    texts.set(key, names)
  }
}

/** Collects the texts that a folder's files name, so that each is written once. */
function textCollector() {
  const used = new Map()
  return {
    use(item) {
      const [{ key }] = spread(item)
      if (!texts.has(key)) throw new Error(`No text is called "${key}".`)
      used.set(key, texts.get(key))
      return item
    },
    all: () => Object.fromEntries([...used].toSorted(([a], [b]) => (a < b ? -1 : 1))),
  }
}

/** [0, 1, 2, 10, 12, 14] → "0-2,10-14/2" */
function runsOf(numbers) {
  const runs = []
  for (const number of numbers) {
    const run = runs.at(-1)
    const step = run && number - run.last
    if (step > 0 && (!run.step || run.step === step)) Object.assign(run, { last: number, step })
    else runs.push({ first: number, last: number })
  }
  return runs
    .flatMap(({ first, last, step }) => {
      if (!step) return `${first}`
      // Two numbers far apart are no run.
      if (last - first === step && step > 1) return [`${first}`, `${last}`]
      return `${first}-${last}${step > 1 ? `/${step}` : ''}`
    })
    .join()
}

const marksOf = (marks) => {
  const counted = marks.length > 1 && marks.every((mark, i) => /^\d+$/.test(mark) && mark - marks[0] === i)
  return counted ? `${marks[0]}-${marks.at(-1)}` : marks.join()
}

function shortTable({ rows, groups }, use) {
  const addressOf = (key) => rows.find((row) => row.key === key)?.address
  const formula = (text) =>
    text.replace(/p\[(\w+)\]/g, (_, key) => {
      const address = addressOf(key)
      if (address === undefined) throw new Error(`A range needs "${key}", which the table lacks.`)
      return `p[${address}]`
    })

  const runs = []
  for (const { address, key, mark, format, count, scale, unit, min, max, ...rest } of rows) {
    const more = Object.fromEntries(
      Object.entries({
        count: count === '1' ? '' : count,
        min,
        max,
        formula: formula(rest.formula),
        choices: rest.choices,
      }).filter(([, value]) => value),
    )
    const form = [format, scale, unit, ...(Object.keys(more).length ? [more] : [])]
    const run = runs.at(-1)
    if (mark && run?.key === key && JSON.stringify(run.form) === JSON.stringify(form)) {
      run.places.push(address)
      run.marks.push(mark)
    } else runs.push({ key, form, places: [address], marks: mark ? [mark] : [] })
  }

  return {
    rows: runs.map(({ key, form, places, marks }) => [
      runsOf(places),
      use(marks.length ? `${key}:${marksOf(marks)}` : key),
      ...form,
    ]),
    groups: groups.flatMap(([number, type, title, members]) => {
      const places =
        typeof members === 'string'
          ? addresses(members)
          : rows.filter(({ key }) => members.includes(key)).map(({ address }) => address)
      return places.length ? [[number, type, use(title), runsOf(places)]] : []
    }),
  }
}

/** One entry a line: short enough to read, and a change shows what it changes. */
function write(path, value) {
  const entries = (list) =>
    Array.isArray(list)
      ? `[\n${list.map((entry) => JSON.stringify(entry)).join(',\n')}\n]`
      : `{\n${Object.entries(list)
          .map(([key, entry]) => `${JSON.stringify(key)}:${JSON.stringify(entry)}`)
          .join(',\n')}\n}`
  const body = Array.isArray(value)
    ? entries(value)
    : `{\n${Object.entries(value)
        .map(([key, part]) => `${JSON.stringify(key)}:${entries(part)}`)
        .join(',\n')}\n}`
  mkdirSync(dirname(join(target, path)), { recursive: true })
  writeFileSync(join(target, path), `${body}\n`)
}

function writeFamily(folder, tables, shorten) {
  rmSync(join(target, folder), { recursive: true, force: true })
  for (const [type, versions] of Object.entries(tables)) {
    for (const [version, table] of Object.entries(versions)) {
      write(`${folder}/${type}/${version}.json`, shorten(table))
    }
  }
}

const pointTexts = textCollector()
writeFamily('debug-group-config', points, (table) => shortTable(table, pointTexts.use))
const listedChoices = Object.fromEntries(
  Object.entries(choices).map(([key, values]) => [
    key,
    Array.isArray(values)
      ? values
          .flatMap(spread)
          .map(({ key: text, mark }, bit) => [`${bit}`, pointTexts.use(mark ? `${text}:${mark}` : text)])
      : Object.entries(values).map(([value, text]) => [value, pointTexts.use(text)]),
  ]),
)
write('debug-group-config/names.json', {
  languages,
  texts: pointTexts.all(),
  choices: listedChoices,
})

writeFamily('debug-special-param-config', special, (map) => [map])

const eventTexts = textCollector()
writeFamily('debug-event-record', events, (sources) => ({
  sources: sources.map(([value, name, ...sets]) => [value, eventTexts.use(name), ...sets]),
}))
const sets = Object.fromEntries(
  Object.entries(eventSets).map(([name, classes]) => [
    name,
    Object.entries(classes).flatMap(([type, codes]) =>
      Object.entries(codes).map(([code, text]) => [type, code, eventTexts.use(text)]),
    ),
  ]),
)
write('debug-event-record/names.json', { languages, texts: eventTexts.all(), sets })

const used = new Set([...Object.keys(pointTexts.all()), ...Object.keys(eventTexts.all())])
const idle = [...texts.keys()].filter((key) => !used.has(key))
if (idle.length) throw new Error(`No table uses ${idle.join(', ')}.`)
