import { choices, quantities } from './quantities.mjs'

const registersOf = { string1: 1, string2: 1, string4: 1, double: 2 }
const wide = new Set(['float', 'int32', 'uint32', 'time', 'clock', 'ver'])

/** "mpptVoltage:1-3 @form" → three names; numbers may be a range, anything else is listed. */
export function spread(item) {
  const [name, form] = item.split(' @')
  const [key, list] = name.split(':')
  const range = /^(\d+)-(\d+)$/.exec(list ?? '')
  const marks = range
    ? Array.from({ length: range[2] - range[1] + 1 }, (_, i) => String(Number(range[1]) + i))
    : (list?.split(',') ?? [''])
  return marks.map((mark) => ({ key, mark, form }))
}

/** "uint16/10 V 0..100 =choices ~formula"; what a form leaves out has its usual value. */
function readForm(form, mark) {
  const [, format, count = '1', scale = '1', rest] = /^(\w+?)(?:\*(\d+))?(?:\/([\d.]*))?(?:\s+(.*))?$/.exec(
    form,
  )
  const row = { format, count, scale, unit: '', min: '', max: '', formula: '', choices: '' }
  for (const word of rest?.split(' ') ?? []) {
    const range = /^(-?[\d.]+?)\.\.(-?[\d.]+)$/.exec(word)
    if (range) [, row.min, row.max] = range
    else if (word.startsWith('=')) row.choices = word.slice(1).replace('{n}', mark)
    else if (word.startsWith('~')) row.formula = word.slice(1)
    else row.unit = word
  }
  if (row.choices && !choices[row.choices]) throw new Error(`Nothing lists the choices "${row.choices}".`)
  return row
}

const rowsOf = (item) =>
  spread(item).map(({ key, mark, form }) => {
    const known = form ?? quantities[key]
    if (!known) throw new Error(`quantities.mjs does not know "${key}".`)
    return { key, mark, ...readForm(known, mark) }
  })

function inARow(start, items, widthOf) {
  let next = start
  return items.flatMap(rowsOf).map((row) => {
    const address = next
    next += widthOf(row)
    return { address, ...row }
  })
}

/** Rows from a register on, each after the other; 32 bits take two registers. */
export const at = (start, ...items) =>
  inARow(start, items, ({ format, count }) => (wide.has(format) ? 2 : (registersOf[format] ?? 1) * count))

/** Rows of a packed address, where each id holds 32 bits. */
export const packed = (powerStage, device, group, id, ...items) =>
  inARow(
    powerStage * 2 ** 20 + device * 2 ** 16 + group * 2 ** 8 + id,
    items,
    ({ format, count }) => (registersOf[format] ?? 1) * count,
  )

/** "0-2,10-20/2" → 0, 1, 2, 10, 12 … 20 */
export const addresses = (list) =>
  list.split(',').flatMap((run) => {
    const [, first, last = first, step = 1] = /^(\d+)(?:-(\d+))?(?:\/(\d+))?$/.exec(run.trim())
    return Array.from({ length: (last - first) / step + 1 }, (_, i) => Number(first) + i * step)
  })

/** Rows at given registers, for maps that follow no run. */
export function listed(list, ...items) {
  const places = addresses(list)
  const rows = items.flatMap(rowsOf)
  if (rows.length !== places.length)
    throw new Error(`${places.length} registers, ${rows.length} rows: ${list}`)
  return rows.map((row, i) => ({ address: places[i], ...row }))
}
