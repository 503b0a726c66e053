import { numberToLittleEndianBytes } from '@/on-site/sci/layout'

/**
 * Frames are written as hex text, bytes as pairs of digits. Written texts keep a blank between bytes; blanks
 * carry no meaning and may stand anywhere. Numbers have their lowest byte first.
 */
const pairsOf = (hex: string): string[] => hex.replace(/\s+/g, '').match(/../g) ?? []

export const joinHex = (pieces: readonly string[]): string => pieces.filter(Boolean).join(' ')

export const spaceHexBytes = (hex: string): string => pairsOf(hex).join(' ')

export const hexToBuffer = (hex: string): Uint8Array =>
  Uint8Array.from(pairsOf(hex), (pair) => Number.parseInt(pair, 16))

const digits = Array.from({ length: 256 }, (_, byte) => byte.toString(16).padStart(2, '0'))

export function bufferToHex(buffer: ArrayLike<number>): string {
  let hex = ''
  for (let i = 0; i < buffer.length; i++) hex += digits[buffer[i]!]
  return hex
}

const bytesToHex = (bytes: ArrayLike<number>): string => Array.from(bytes, (byte) => digits[byte]).join(' ')

export const zeroPadHex = (bytes: number): string => bytesToHex(new Uint8Array(bytes))

/** Refuses a number that the bytes can't hold: cut, it would be another value. */
export function numberToHex(value: number, bytes: number): string {
  const end = 256 ** bytes
  if (!Number.isInteger(value) || value < -end / 2 || value >= end) {
    throw new RangeError(`${value} does not fit into ${bytes} bytes`)
  }
  return bytesToHex(numberToLittleEndianBytes(value, bytes))
}

/** Refuses a text that is too long or has letters of more than one byte: it would shift all that follows. */
export const asciiToHex = (text: string, bytes: number): string => textToHex(text, bytes, 1)

/** One character in each register of two bytes. */
export const asciiToHexPerRegister = (text: string, bytes: number): string => textToHex(text, bytes, 2)

function textToHex(text: string, bytes: number, step: number): string {
  const codes = Array.from(text, (letter) => letter.charCodeAt(0))
  if (codes.length * step > bytes || codes.some((code) => code > 0xff)) {
    throw new RangeError(`The text does not fit into ${bytes} bytes`)
  }
  const buffer = new Uint8Array(bytes)
  codes.forEach((code, i) => (buffer[i * step] = code))
  return bytesToHex(buffer)
}

/** Bytes of a hex text without blanks, counted from 0; the end is not included. */
export const sliceHexBytes = (hex: string, start: number, end?: number): string =>
  hex.slice(start * 2, end === undefined ? undefined : end * 2)

/** Not a number for no bytes. */
export const hexToNumber = (hex: string): number => Number.parseInt(pairsOf(hex).reverse().join(''), 16)

/** Zero bytes are filling. */
export const hexToAscii = (hex: string): string =>
  String.fromCharCode(...hexToBuffer(hex).filter((code) => code !== 0))
