/*
 * Converts between a value and the bytes of a device's registers, by the parameter's format in the
 * point table. Encoding takes the width from the format, while decoding a whole number goes by how
 * many bytes it is given.
 */
import type { PointTableParam } from '@/on-site/tables/types'

type Register = Pick<PointTableParam, 'param_format' | 'count'>

/** How a device's memory holds a value: lowest byte first, the first character of a text lowest. */
export function encodeRegister(
  { param_format: format, count }: Register,
  value: number | string,
): Uint8Array {
  if (format.startsWith('string')) {
    const width = format === 'string4' ? 4 : 2
    const memory = new Uint8Array(Number(count) * width)
    // "AB" as `string1` becomes 65, 0, 66, 0, while other texts are packed. Characters beyond the
    // width are dropped.
    const step = format === 'string1' ? 2 : 1
    for (let i = 0; i < String(value).length; i++) memory[i * step] = String(value).charCodeAt(i)
    return memory
  }
  const size = sizeOf(format)
  const memory = new DataView(new ArrayBuffer(size))
  if (format === 'float') memory.setFloat32(0, Number(value), true)
  else if (format === 'double') memory.setFloat64(0, Number(value), true)
  else if (size === 4) memory.setUint32(0, Number(value), true)
  else memory.setUint16(0, Number(value), true)
  return new Uint8Array(memory.buffer)
}

export function decodeRegister({ param_format: format }: Register, bytes: Uint8Array): number | string {
  // Drops zero bytes wherever they stand, both padding and the gaps of `string1`.
  if (format.startsWith('string')) return String.fromCharCode(...bytes.filter(Boolean))
  // The copy has a buffer of its own; `bytes` may be a view into the middle of a larger one.
  const memory = new DataView(bytes.slice().buffer)
  if (format === 'float') return memory.getFloat32(0, true)
  if (format === 'double') return memory.getFloat64(0, true)
  if (bytes.length >= 4) return format === 'int32' ? memory.getInt32(0, true) : memory.getUint32(0, true)
  // The bytes 254, 255 give -2 as `int16` and 65534 as `uint16`.
  return /^int(8|16)$/.test(format) ? memory.getInt16(0, true) : memory.getUint16(0, true)
}

function sizeOf(format: string): number {
  if (format === 'double') return 8
  return ['int32', 'uint32', 'float', 'ver', 'time', 'clock'].includes(format) ? 4 : 2
}
