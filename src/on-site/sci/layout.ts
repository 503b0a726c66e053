/*
 * Reads and writes packed little-endian records described by lists of field names and types.
 * `formOf` turns a type text into a size, a sign and an element count, and total lengths, offsets,
 * `parseHeader` and `setFieldValue` all rest on it. Its results are kept in a map shared by all
 * layouts. Numbers pass through `readUnsigned` on the way in and `numberToLittleEndianBytes` on
 * the way out.
 */
import { DamagedFrame } from '@/on-site/errors'

/**
 * Bytes of one element. The `string` types are runs of raw bytes: as a scalar field such a run is
 * read as one unsigned number, as `string3` is for a frame number.
 */
const sizes = {
  uint8: 1,
  uint16: 2,
  uint32: 4,
  uint64: 8,
  int8: 1,
  int16: 2,
  int32: 4,
  char: 1,
  string3: 3,
  string8: 8,
  string12: 12,
} as const

type ScalarType = keyof typeof sizes
type FieldType = ScalarType | `${ScalarType}[${number}]`

/** Named little-endian fields that follow each other without padding. */
export type FieldLayout = readonly (readonly [name: string, type: FieldType])[]

/** A number for each scalar field; for an array field the raw bytes of each element. */
export type FieldValues<Layout extends FieldLayout> = {
  /**
   * Depends on literal types: a layout declared without `as const` loses its field names here.
   */
  [Field in Layout[number] as Field[0]]: Field[1] extends ScalarType ? number : number[][]
}

interface TypeForm {
  size: number
  signed: boolean
  /** Elements of an array type. */
  count?: number
}

const forms = new Map<string, TypeForm>()

/**
 * 'uint8[20]' gives size 1 and count 20; 'uint8' gives no count. A text that doesn't match leaves
 * the name empty and ends in the error.
 */
function formOf(type: string): TypeForm {
  let form = forms.get(type)
  if (!form) {
    const [, name = '', count] = /^(\w+)(?:\[(\d+)\])?$/.exec(type) ?? []
    if (!(name in sizes)) throw new Error(`Invalid type format: ${type}`)
    // 'uint16' doesn't start with 'int', so just the `int` types are signed.
    form = { size: sizes[name as ScalarType], signed: name.startsWith('int') }
    if (count) form.count = Number(count)
    forms.set(type, form)
  }
  return form
}

const widthOf = (type: string) => formOf(type).size * (formOf(type).count ?? 1)

export const getTotalLength = (layout: FieldLayout): number =>
  layout.reduce((total, [, type]) => total + widthOf(type), 0)

/**
 * Given the fields that precede one, their total length is that field's offset.
 */
export const calculateOffset = getTotalLength

export const createUint8Array = (layout: FieldLayout): Uint8Array => new Uint8Array(getTotalLength(layout))

/**
 * Multiplies instead of shifting, so 0x80000000 stays 2147483648 rather than turning negative.
 * Bytes 34 12 give 0x12 × 256 + 0x34 = 4660. Bytes past the end count as 0, so callers must check
 * the length where that matters.
 */
export function readUnsigned(bytes: Uint8Array | readonly number[], offset: number, size: number): number {
  let value = 0
  for (let i = size - 1; i >= 0; i--) value = value * 256 + (bytes[offset + i] ?? 0)
  return value
}

export function parseHeader<const Layout extends FieldLayout>(
  bytes: Uint8Array,
  layout: Layout,
  offset = 0,
): FieldValues<Layout> {
  const values: Record<string, number | number[][]> = {}
  for (const [name, type] of layout) {
    const { size, signed, count } = formOf(type)
    const end = offset + size * (count ?? 1)
    // Without this check a short input would pass unnoticed, its missing bytes read as zeros.
    if (end > bytes.length) throw new DamagedFrame(`"${name}" ends at byte ${end} of ${bytes.length}`)
    // An array of one element still gives a list, because the test is for a missing count, not for
    // 1.
    if (count === undefined) {
      const value = readUnsigned(bytes, offset, size)
      // The upper half of the range becomes negative: the `int8` byte 255 is at least 128 and
      // gives 255 - 256 = -1.
      values[name] = signed && value >= 2 ** (8 * size - 1) ? value - 2 ** (8 * size) : value
    } else {
      values[name] = Array.from({ length: count }, (_, i) =>
        Array.from(bytes.subarray(offset + i * size, offset + (i + 1) * size)),
      )
    }
    offset = end
  }
  return values as FieldValues<Layout>
}

/** Writes one field of a byte array that has this layout; too long a list or text is cut to the field. */
export function setFieldValue(
  bytes: Uint8Array,
  layout: FieldLayout,
  field: string,
  value: number | string | readonly number[],
): void {
  const position = layout.findIndex(([name]) => name === field)
  const entry = layout[position]
  // An unknown name has position -1, where the layout holds nothing.
  if (!entry) throw new Error(`No field "${field}"`)
  const { size, count = 1 } = formOf(entry[1])
  const offset = getTotalLength(layout.slice(0, position))
  const elements =
    typeof value === 'number' ? [value] : typeof value === 'string' ? stringToUint8Array(value) : value
  // A list shorter than the field leaves the remaining bytes as they were, and a single number
  // fills just the first element of an array field.
  elements.slice(0, count).forEach((element, i) => {
    bytes.set(numberToLittleEndianBytes(element, size), offset + i * size)
  })
}

/**
 * Turns the raw elements that `parseHeader` gives for an array field into numbers, unsigned
 * whatever the field's type: [[52, 18], [1, 0]] becomes [4660, 1].
 */
export const merge2DArrayTo1DWithLittleEndian = (lists: readonly (readonly number[])[]): number[] =>
  lists.map((bytes) => readUnsigned(bytes, 0, bytes.length))

/** Negative numbers come out in two's complement. */
export function numberToLittleEndianBytes(value: number, count: number): number[] {
  const bytes: number[] = []
  for (let rest = value; bytes.length < count; rest = Math.floor(rest / 256)) {
    // `%` keeps the sign in JavaScript, hence the added 256. With two bytes, -2 gives 254, then
    // `Math.floor` leaves -1, which gives 255.
    bytes.push(((rest % 256) + 256) % 256)
  }
  return bytes
}

/**
 * One byte for each character; of a code above 255 just the low byte is kept.
 */
export const stringToUint8Array = (text: string): Uint8Array =>
  Uint8Array.from(text, (character) => character.charCodeAt(0))

export function joinBytes(parts: readonly Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(parts.reduce((total, part) => total + part.length, 0))
  let offset = 0
  for (const part of parts) {
    bytes.set(part, offset)
    offset += part.length
  }
  return bytes
}

/** Two-digit hexadecimal texts of all values, in the fields' order. */
export const objToLittleEndianBytes = (
  fields: Record<string, { value: number | readonly number[]; byteLength: number }>,
): string[] =>
  Object.values(fields).flatMap(({ value, byteLength }) =>
    [value]
      .flat()
      .flatMap((element) => numberToLittleEndianBytes(element, byteLength))
      .map((byte) => byte.toString(16).padStart(2, '0')),
  )
