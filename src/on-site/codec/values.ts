import { ParamFormat } from '@/core/enums'
import type { PointTableParam } from '@/on-site/tables/types'
import { multiplyExact, unscaled } from './decimal'
import { charactersPerRegister, getParamDataLength, paramFormat } from './formats'
import { convertDeviceTime, formatClockValue, formatUtcDateTime, packClockValue } from './time'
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

/**
 * The value in the registers as the device means it: signed by its format, with the parts of a text or a long
 * number put together. Nothing when the device did not answer.
 */
function registerValue(
  { modbus_addr: address, param_format: format, count }: Omit<ParamToShow, 'scale' | 'children'>,
  values: RawValueMap,
): number | string | undefined {
  const raw = values[address]
  if (raw === undefined || raw === null || raw === '' || Number.isNaN(raw)) return undefined
  const characters = charactersPerRegister(format)
  if (characters) return decodeStringParam(values, address, Number(count), characters)
  const number = Number(raw)
  switch (paramFormat(format)) {
    case ParamFormat.FLOAT:
      return readBits(number, 0).getFloat32(0, true)
    case ParamFormat.DOUBLE:
      return readBits(number, Number(values[Number(address) + 1] ?? 0)).getFloat64(0, true)
    // Devices answer some registers signed and some unsigned; the format decides.
    case ParamFormat.INT8:
      return (number << 24) >> 24
    case ParamFormat.INT16:
      return (number << 16) >> 16
    case ParamFormat.INT32:
      return number | 0
    case ParamFormat.UINT32:
      return number >>> 0
    default:
      return number
  }
}

/** Whether the registers hold the raw value that was sent; nothing when the device did not answer. */
export function holdsValue(
  param: Omit<ParamToShow, 'scale' | 'children'>,
  values: RawValueMap,
  sent: number | string,
): boolean | undefined {
  const held = registerValue(param, values)
  if (held === undefined) return undefined
  if (typeof held === 'string') return held === String(sent)
  const format = paramFormat(param.param_format)
  if (format === ParamFormat.FLOAT) return held === Math.fround(Number(sent))
  if (format === ParamFormat.DOUBLE) return held === Number(sent)
  // -1 and 65535 are the same bits.
  return (held - Number(sent)) % 256 ** getParamDataLength(format, 1) === 0
}

/** What the pages show of a register. */
export function formatParamValue(
  param: ParamToShow,
  values: RawValueMap,
  lang: string,
  mode?: DisplayMode,
): number | string {
  const held = registerValue(param, values)
  if (held === undefined || typeof held === 'string') return held ?? MISSING

  switch (paramFormat(param.param_format)) {
    case ParamFormat.BIT16:
      return (held & 0xffff).toString(2).padStart(16, '0')
    case ParamFormat.TIME:
      return formatUtcDateTime(held)
    case ParamFormat.CLOCK:
      return formatClockValue(held)
    case ParamFormat.VER:
      return numberToVersion(held)
    case ParamFormat.ENUM: {
      if (mode === 'value') return held
      const option = param.children.find(({ enum_bit16 }) => Number(enum_bit16) === held)
      const description = option?.description[lang as keyof typeof option.description]
      if (!option) return MISSING
      return mode === 'describe' ? (description ?? MISSING) : `${held}-${description ?? ''}`
    }
    case ParamFormat.FLOAT:
    case ParamFormat.DOUBLE:
      return held
    default:
      return unscaled(held, param.scale)
  }
}

/** The raw value behind what the user picked: an option, bits, "HH:mm:ss" or "YYYY-MM-DD HH:mm:ss". */
export function encodePickedValue(format: string, picked: number | string): number {
  const own = paramFormat(format)
  if (own === ParamFormat.TIME) return convertDeviceTime(String(picked))
  if (own !== ParamFormat.CLOCK) return Number(picked)
  const [hour = 0, minute = 0, second = 0] = String(picked).split(':').map(Number)
  return packClockValue(hour, minute, second)
}

/** The raw value behind what the user typed. */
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
