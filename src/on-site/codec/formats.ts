import { ParamFormat } from '@/core/enums'

interface FormatOnWire {
  /** Length of the value, or of each register of a text. */
  bytes: 2 | 4 | 8
  /** `data_type` of the access point's requests. */
  code: number
}

const onWire: Record<ParamFormat, FormatOnWire> = {
  [ParamFormat.BIT16]: { bytes: 2, code: 1 },
  [ParamFormat.ENUM]: { bytes: 2, code: 2 },
  [ParamFormat.CLOCK]: { bytes: 4, code: 3 },
  [ParamFormat.INT8]: { bytes: 2, code: 4 },
  [ParamFormat.UINT8]: { bytes: 2, code: 5 },
  [ParamFormat.INT16]: { bytes: 2, code: 6 },
  [ParamFormat.UINT16]: { bytes: 2, code: 7 },
  [ParamFormat.INT32]: { bytes: 4, code: 8 },
  [ParamFormat.UINT32]: { bytes: 4, code: 9 },
  [ParamFormat.FLOAT]: { bytes: 4, code: 10 },
  [ParamFormat.DOUBLE]: { bytes: 8, code: 11 },
  [ParamFormat.TIME]: { bytes: 4, code: 12 },
  [ParamFormat.VER]: { bytes: 4, code: 13 },
  [ParamFormat.STRING1]: { bytes: 2, code: 14 },
  [ParamFormat.STRING2]: { bytes: 2, code: 15 },
  [ParamFormat.STRING4]: { bytes: 4, code: 16 },
}

/** Tables may write a format in capitals; one that nobody knows is a plain register. */
export const paramFormat = (format: string): ParamFormat => {
  const own = format.toLowerCase()
  return own in onWire ? (own as ParamFormat) : ParamFormat.UINT16
}

/** Characters in each register of a text; 0 for a value that is none. */
export const charactersPerRegister = (format: string): number =>
  Number(/^string([124])$/i.exec(format)?.[1] ?? 0)

/** Bytes of the value in requests. */
export function getParamDataLength(format: string, count: number | string): number {
  const { bytes } = onWire[paramFormat(format)]
  return charactersPerRegister(format) ? bytes * Number(count) : bytes
}

export const getParamDataType = (format: string): number => onWire[paramFormat(format)].code

export const isFloatingPoint = (format: string): boolean => /^(float|double)$/i.test(format)

const integers: Partial<Record<ParamFormat, [lowest: number, highest: number]>> = {
  [ParamFormat.INT8]: [-128, 127],
  [ParamFormat.UINT8]: [0, 255],
  [ParamFormat.INT16]: [-32768, 32767],
  [ParamFormat.UINT16]: [0, 65535],
  [ParamFormat.INT32]: [-2147483648, 2147483647],
  [ParamFormat.UINT32]: [0, 4294967295],
}

/** The lowest and the highest raw number of a format; nothing for choices, times, versions and texts. */
export function rawLimits(format: string): [lowest: number, highest: number] | undefined {
  return isFloatingPoint(format) ? [-Number.MAX_VALUE, Number.MAX_VALUE] : integers[paramFormat(format)]
}

/** Device texts hold one byte a character. */
export const hasSpecialCharacter = (text: string): boolean => !/^[\x20-\x7e]*$/.test(text)

/** Whether the registers can hold the raw value: cut, it would be another one. */
export function fitsRegister(
  { param_format: format, count }: { param_format: string; count: number | string },
  value: unknown,
): value is number | string {
  const characters = charactersPerRegister(format)
  if (characters) {
    const text = String(value ?? '')
    return text !== '' && text.length <= characters * Number(count) && !hasSpecialCharacter(text)
  }
  if (value === null || value === '') return false
  const number = Number(value)
  const own = paramFormat(format)
  if (own === ParamFormat.DOUBLE) return Number.isFinite(number)
  if (own === ParamFormat.FLOAT) return Number.isFinite(Math.fround(number))
  const [lowest, highest] = integers[own] ?? [0, 256 ** onWire[own].bytes - 1]
  return Number.isInteger(number) && number >= lowest && number <= highest
}
