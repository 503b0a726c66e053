import { BleCommand, BleFrameFlag, type ChartDateType } from '@/core/enums'
import { charactersPerRegister, getParamDataLength, paramFormat, numberToVersion } from '@/near-end/codec'
import type { RawValueMap } from '@/near-end/codec'
import { DamagedFrame } from '@/near-end/errors'
import { paramDetail, type ParamDetail } from '@/near-end/parameters/rows'
import type { PointTableParam } from '@/near-end/tables/types'
import {
  asciiToHex,
  asciiToHexPerRegister,
  bufferToHex,
  hexToAscii,
  hexToBuffer,
  hexToNumber,
  joinHex,
  numberToHex,
  sliceHexBytes,
  spaceHexBytes,
  zeroPadHex,
} from './hex'

const HEAD = 13
const SUB_HEAD = 16
const PIECE = 100
const SN = 32
const TOPOLOGY_RECORD = 72
/** Replies repeat the head of their request before the records or items. */
const TOPOLOGY_START = 33
const ITEMS_START = 37

/** `length` is what the device expects to be told, which for some commands is not what follows. */
export const buildFrameHead = (length: number, command: BleCommand, flag = '00'): string =>
  joinHex(['9f f9', numberToHex(length, 2), '00', flag, '00', numberToHex(command, 2), zeroPadHex(4)])

export const topologyFrame = (): string =>
  joinHex([buildFrameHead(64, BleCommand.GET_TOPOLOGY), zeroPadHex(64)])

export const readAllFrame = (sn: string): string =>
  joinHex([buildFrameHead(64, BleCommand.GET_READ_PARAMS), asciiToHex(sn, SN), zeroPadHex(4)])

export interface BleReadRequest {
  deviceRequestParams: {
    modbusAddr: number
    hexModbusAddr: string
    paramBytes: number
    hexParamBytes: string
  }[]
  /** Every parameter as the frame names it. */
  hexModbusList: string
  paramDetail: ParamDetail[]
}

export function buildBleReadRequest(rows: readonly PointTableParam[]): BleReadRequest {
  const deviceRequestParams = rows.map((row) => {
    const modbusAddr = Number(row.modbus_addr)
    const paramBytes = getParamDataLength(row.param_format, row.count)
    return {
      modbusAddr,
      hexModbusAddr: numberToHex(modbusAddr, 4),
      paramBytes,
      hexParamBytes: numberToHex(paramBytes, 2),
    }
  })
  return {
    deviceRequestParams,
    hexModbusList: joinHex(
      deviceRequestParams.map(({ hexModbusAddr, hexParamBytes }) =>
        joinHex([hexModbusAddr, hexParamBytes, zeroPadHex(2)]),
      ),
    ),
    paramDetail: rows.map(paramDetail),
  }
}

export const readListFrame = (sn: string, { deviceRequestParams, hexModbusList }: BleReadRequest): string =>
  joinHex([
    buildFrameHead(SN + 4 + 8 * deviceRequestParams.length, BleCommand.GET_READ_PARAMS),
    asciiToHex(sn, SN),
    numberToHex(deviceRequestParams.length, 1),
    zeroPadHex(3),
    hexModbusList,
  ])

export interface ParamToWrite {
  modbusAddr: number | string
  paramFormat: string
  count: number | string
}

/** Address, length and value of one parameter, as a write names it and its echo repeats it. */
export function writeItem({ modbusAddr, paramFormat, count }: ParamToWrite, value: number | string): string {
  const bytes = getParamDataLength(paramFormat, count)
  return joinHex([
    numberToHex(Number(modbusAddr), 4),
    numberToHex(bytes, 2),
    zeroPadHex(2),
    valueHex(paramFormat, value, bytes),
  ])
}

function valueHex(format: string, value: number | string, bytes: number): string {
  const characters = charactersPerRegister(format)
  if (characters === 1) return asciiToHexPerRegister(String(value), bytes)
  if (characters) return asciiToHex(String(value), bytes)
  const own = paramFormat(format)
  if (own !== 'float' && own !== 'double') return numberToHex(Number(value), bytes)
  const view = new DataView(new ArrayBuffer(bytes))
  if (own === 'float') view.setFloat32(0, Number(value), true)
  else view.setFloat64(0, Number(value), true)
  return spaceHexBytes(bufferToHex(new Uint8Array(view.buffer)))
}

/** Serial number, count and items: what a write carries after its head. */
export const writePayload = (sn: string, items: readonly string[]): string =>
  joinHex([asciiToHex(sn, SN), zeroPadHex(2), numberToHex(items.length, 2), ...items])

export function writeFrame(sn: string, item: string): string {
  const payload = writePayload(sn, [item])
  return joinHex([buildFrameHead(hexToBuffer(payload).length, BleCommand.SET_PARAMS), payload])
}

/** `date` as "YYYY-MM-DD", "YYYY-MM" or "YYYY"; empty for the whole life. */
export const chartFrame = (sn: string, period: ChartDateType, date: string): string =>
  joinHex([
    buildFrameHead(68, BleCommand.GET_CHART),
    asciiToHex(sn, SN),
    numberToHex(period, 4),
    numberToHex(date ? Math.floor(Date.parse(date) / 1000) : 0, 4),
    zeroPadHex(56),
  ])

/** A long payload as frames that each carry a piece of it. */
export function splitPayload(payloadHex: string): string[] {
  const payload = bufferToHex(hexToBuffer(payloadHex))
  const total = payload.length / 2
  const count = Math.ceil(total / PIECE)
  return Array.from({ length: count }, (_, index) => {
    const piece = spaceHexBytes(sliceHexBytes(payload, index * PIECE, (index + 1) * PIECE))
    const length = Math.min(PIECE, total - index * PIECE)
    return joinHex([
      buildFrameHead(SUB_HEAD + length, BleCommand.SET_PARAMS, BleFrameFlag.SUBCONTRACTING_FLAG),
      numberToHex(total, 4),
      zeroPadHex(2),
      numberToHex(PIECE, 2),
      numberToHex(count, 2),
      numberToHex(index, 2),
      zeroPadHex(2),
      numberToHex(length, 2),
      piece,
    ])
  })
}

/** The command of a frame without blanks. */
export function commandOf(frame: string): number {
  if (frame.length < HEAD * 2) throw new DamagedFrame('A frame without a whole head')
  return hexToNumber(sliceHexBytes(frame, 7, 9))
}

/**
 * Hears the frames of one reply, without blanks, and gives its payload once it is whole. Pieces may come in any
 * order and more than once.
 */
export function createReplyReader(): (frame: string) => string | undefined {
  const pieces = new Map<number, string>()
  let expected = ''
  return (frame) => {
    if (sliceHexBytes(frame, 5, 6) !== BleFrameFlag.SUBCONTRACTING_FLAG) return sliceHexBytes(frame, HEAD)
    const number = (from: number, to: number) => hexToNumber(sliceHexBytes(frame, from, to))
    const [total, count, index, length] = [number(13, 17), number(21, 23), number(23, 25), number(27, 29)]
    const piece = sliceHexBytes(frame, HEAD + SUB_HEAD)
    if (!length || piece.length !== length * 2 || index >= count) {
      throw new DamagedFrame('A piece that is not as long as it says')
    }
    // Pieces of another reply never complete this one.
    const reply = `${total}/${count}`
    if (reply !== expected) pieces.clear()
    expected = reply
    pieces.set(index, piece)
    if (pieces.size < count) return undefined
    const payload = Array.from({ length: count }, (_, i) => pieces.get(i)).join('')
    if (payload.length !== total * 2) throw new DamagedFrame('The pieces do not make up the whole')
    return payload
  }
}

/** One device behind a module. */
export interface BleTopologyRecord {
  reserved: string
  hexSn: string
  sn: string
  type: number
  ver: string
}

export function parseTopologyHex(hex: string): BleTopologyRecord[] {
  if (hex.length % (TOPOLOGY_RECORD * 2)) throw new DamagedFrame('A topology record is cut off')
  return Array.from({ length: hex.length / 2 / TOPOLOGY_RECORD }, (_, i) => {
    const record = sliceHexBytes(hex, i * TOPOLOGY_RECORD, (i + 1) * TOPOLOGY_RECORD)
    const hexSn = sliceHexBytes(record, 32, 64)
    return {
      reserved: hexToAscii(sliceHexBytes(record, 0, 32)),
      hexSn,
      sn: hexToAscii(hexSn),
      type: hexToNumber(sliceHexBytes(record, 64, 68)),
      ver: numberToVersion(hexToNumber(sliceHexBytes(record, 68))),
    }
  })
}

/** Texts are told from numbers by their format, so `details` must name every text that was asked for. */
export function parseReadParamsHex(
  hex: string,
  details: readonly Pick<ParamDetail, 'modbus' | 'format'>[],
): RawValueMap {
  const formats = new Map(details.map(({ modbus, format }) => [Number(modbus), paramFormat(format)]))
  const values: RawValueMap = {}
  for (let at = 0; at < hex.length / 2;) {
    const address = hexToNumber(sliceHexBytes(hex, at, at + 4))
    const length = hexToNumber(sliceHexBytes(hex, at + 4, at + 6))
    const value = sliceHexBytes(hex, at + 8, (at += 8 + length))
    if (!length || value.length !== length * 2) throw new DamagedFrame('A parameter is cut off')
    const format = formats.get(address) ?? ''
    if (charactersPerRegister(format)) values[address] = hexToAscii(value)
    else if (length > 4) {
      // A double stands in two registers.
      values[address] = hexToNumber(sliceHexBytes(value, 0, 4))
      values[address + 1] = hexToNumber(sliceHexBytes(value, 4, 8))
    } else values[address] = hexToNumber(value)
  }
  return values
}

export const topologyOf = (payload: string): BleTopologyRecord[] =>
  parseTopologyHex(contentFrom(payload, TOPOLOGY_START))

export const itemsOf = (payload: string): string => contentFrom(payload, ITEMS_START)

function contentFrom(payload: string, start: number): string {
  if (payload.length < start * 2) throw new DamagedFrame('A reply without a whole head')
  return sliceHexBytes(payload, start)
}

/** Holds the serial number of the device that answers. */
export const replyHead = (payload: string): string => sliceHexBytes(payload, 0, ITEMS_START)

/** The device that a request is for; empty for the module itself. */
export const askedDevice = (frame: string): string => {
  const plain = bufferToHex(hexToBuffer(frame))
  const split = sliceHexBytes(plain, 5, 6) === BleFrameFlag.SUBCONTRACTING_FLAG
  const sn = sliceHexBytes(plain, split ? HEAD + SUB_HEAD : HEAD).slice(0, SN * 2)
  return /[^0]/.test(sn) ? sn : ''
}
