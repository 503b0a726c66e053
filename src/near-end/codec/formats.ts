import { ParamFormat } from '@/core/enums'

interface FormatOnWire {
  /** Of the value, or of each register of a text. */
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
