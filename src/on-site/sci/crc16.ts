import { readUnsigned } from './layout'

const table = Uint16Array.from({ length: 256 }, (_, index) => {
  let value = index
  for (let bit = 0; bit < 8; bit++) value = value & 1 ? (value >> 1) ^ 0x8408 : value >> 1
  return value
})

/** CRC-16/X-25 over the bytes widened to 16 bits: the devices feed a zero byte after each. */
export function calculateCRC16(bytes: Uint8Array): number {
  let crc = 0xffff
  for (const byte of bytes) {
    crc = (crc >> 8) ^ table[(crc ^ byte) & 0xff]!
    crc = (crc >> 8) ^ table[crc & 0xff]!
  }
  return ~crc & 0xffff
}

/** In a fault-wave frame the checksum covers the head only, not the data. */
function coveredLength(frame: Uint8Array): number {
  if (frame[0] === 0xff && frame[1] === 0xdd) return 12
  if (frame[0] === 0xff && frame[1] === 0xbb) return 11 + readUnsigned(frame, 9, 2)
  return frame.length - 2
}

export function verifyCRC(frame: Uint8Array): boolean {
  const covered = coveredLength(frame)
  const end = frame.length - 2
  if (covered <= 0 || covered > end) return false
  return calculateCRC16(frame.subarray(0, covered)) === readUnsigned(frame, end, 2)
}

/** One byte for each field, in the fields' order. */
export function buildFrameBuffer(fields: Record<string, number>): Uint8Array {
  for (const [name, value] of Object.entries(fields)) {
    if (!Number.isInteger(value) || value < 0 || value > 255) {
      throw new RangeError(`"${name}" is no byte: ${value}`)
    }
  }
  return Uint8Array.from(Object.values(fields))
}

export function buildFrameBufferWithCRC(fields: Record<string, number>): Uint8Array {
  const frame = buildFrameBuffer(fields)
  const crc = calculateCRC16(frame)
  return Uint8Array.of(...frame, crc & 0xff, crc >> 8)
}
