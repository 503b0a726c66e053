import { ParamFormat } from '@/core/enums'
import type { PointTableParam } from '@/near-end/tables/types'
import { divideRounded, multiplyExact } from './decimal'
import { charactersPerRegister, paramFormat } from './formats'
import { convertDeviceTime, formatClockValue, formatSecondsDateTime } from './time'
import { numberToVersion, versionToNumber } from './version'

/** Raw values by register address. */
export type RawValueMap = Record<string, number | string>
export type DisplayMode = 'value' | 'describe'
export type ParamToShow = Pick<
  PointTableParam,
  'modbus_addr' | 'param_format' | 'count' | 'scale' | 'children'
>

/** Shown where the device answered nothing. */
const MISSING = '--'

/** What the pages show of a register. */
export function formatParamValue(
  param: ParamToShow,
  values: RawValueMap,
  lang: string,
  mode?: DisplayMode,
): number | string {
  const address = param.modbus_addr
  const raw = values[address]
  if (raw === undefined || raw === null || raw === '' || Number.isNaN(raw)) return MISSING
  const number = Number(raw)
  const shown = (value: number) => divideRounded(value, param.scale)

  switch (paramFormat(param.param_format)) {
    case ParamFormat.BIT16:
      return (number & 0xffff).toString(2).padStart(16, '0')
    case ParamFormat.TIME:
      return formatSecondsDateTime(convertDeviceTime(number))
    case ParamFormat.CLOCK:
      return formatClockValue(number)
    case ParamFormat.VER:
      return numberToVersion(number)
    case ParamFormat.STRING1:
    case ParamFormat.STRING2:
    case ParamFormat.STRING4:
      return decodeStringParam(
        values,
        address,
        Number(param.count),
        charactersPerRegister(param.param_format),
      )
    case ParamFormat.ENUM: {
      if (mode === 'value') return raw
      const option = param.children.find(({ enum_bit16 }) => Number(enum_bit16) === number)
      const description = option?.description[lang as keyof typeof option.description]
      if (!option) return MISSING
      return mode === 'describe' ? (description ?? MISSING) : `${raw}-${description ?? ''}`
    }
    case ParamFormat.FLOAT:
      return readBits(number, 0).getFloat32(0, true)
    case ParamFormat.DOUBLE:
      return readBits(number, Number(values[Number(address) + 1] ?? 0)).getFloat64(0, true)
    // Devices answer some registers signed and some unsigned; the format decides.
    case ParamFormat.INT8:
      return shown((number << 24) >> 24)
    case ParamFormat.INT16:
      return shown((number << 16) >> 16)
    case ParamFormat.INT32:
      return shown(number | 0)
    case ParamFormat.UINT32:
      return shown(number >>> 0)
    default:
      return shown(number)
  }
}

/** The raw value behind what the user typed; choices and times have functions of their own. */
export function encodeParamValue(format: string, scale: string, input: string): number | string {
  if (charactersPerRegister(format)) return input
  const version = paramFormat(format) === ParamFormat.VER
  return multiplyExact(version ? versionToNumber(input) : input, scale)
}

export const formatParamValues = (
  params: readonly ParamToShow[],
  values: RawValueMap,
  lang: string,
): Record<string, number | string> =>
  Object.fromEntries(params.map((param) => [param.modbus_addr, formatParamValue(param, values, lang)]))

function readBits(low: number, high: number): DataView {
  const view = new DataView(new ArrayBuffer(8))
  view.setUint32(0, low, true)
  view.setUint32(4, high, true)
  return view
}

/** The text that stands in `count` registers from `address` on. */
export function decodeStringParam(
  values: RawValueMap,
  address: number | string,
  count: number,
  perRegister: number,
): string {
  const first = values[address]
  if (typeof first === 'string') return first
  if (!first) return MISSING
  let text = ''
  for (let i = 0; i < count; i++) {
    const codes = splitRegisterBytes(Number(values[Number(address) + i] ?? 0), perRegister)
    text += String.fromCharCode(...codes.filter(Boolean))
  }
  return text === 'NULL' ? MISSING : text
}

/** Character codes of a register; the first character stands in the lowest byte. */
export const splitRegisterBytes = (value: number, count: number): number[] =>
  Array.from({ length: count }, (_, i) => (value >>> (8 * i)) & 0xff)

/** Takes the number, or the 16 digits that the pages show. */
export function getSetBitIndexes(value: number | string): number[] {
  const bits = typeof value === 'string' ? Number.parseInt(value, 2) : value
  return Array.from({ length: 16 }, (_, bit) => bit).filter((bit) => (bits >> bit) & 1)
}

/** Device texts hold one byte a character. */
export const hasSpecialCharacter = (text: string): boolean => !/^[\x20-\x7e]*$/.test(text)
