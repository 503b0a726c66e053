/*
 * Builds the requests to a device as blank-separated hex, each a head of 13 bytes and a payload.
 * For reading, rows of the point table go through buildBleReadRequest into readListFrame. For
 * writing, writeItem encodes a value and writePayload joins the items; the result leaves whole
 * through writeFrame or in pieces through splitPayload. The reply readers use the same HEAD,
 * SUB_HEAD and SN to find their offsets, so a change of layout here must be made there too.
 */
import { BleCommand, BleFrameFlag, type ChartDateType } from '@/core/enums'
import { charactersPerRegister, getParamDataLength, paramFormat } from '@/on-site/codec'
import { paramDetail, type ParamDetail } from '@/on-site/parameters/rows'
import type { PointTableParam } from '@/on-site/tables/types'
import {
  asciiToHex,
  asciiToHexPerRegister,
  bufferToHex,
  hexToBuffer,
  joinHex,
  numberToHex,
  sliceHexBytes,
  spaceHexBytes,
  zeroPadHex,
} from './hex'

/** Bytes before the payload, and before a piece of a payload. */
export const HEAD = 13
/**
 * Total 4, filling 2, piece size 2, count 2, index 2, filling 2 and length 2, as splitPayload
 * writes them.
 */
export const SUB_HEAD = 16
/** Bytes of a serial number. */
export const SN = 32
/**
 * Bytes of payload in one piece; a full frame has 29 more.
 */
const PIECE = 100

/** `length` is what the device expects to be told, which for some commands is not what follows. */
export const buildFrameHead = (length: number, command: BleCommand, flag = '00'): string =>
  joinHex(['9f f9', numberToHex(length, 2), '00', flag, '00', numberToHex(command, 2), zeroPadHex(4)])

/**
 * Names no serial number: its place is zero, which subjectOf takes for the module itself.
 */
export const topologyFrame = (): string =>
  joinHex([buildFrameHead(64, BleCommand.GET_TOPOLOGY), zeroPadHex(64)])

/**
 * The four zero bytes stand where readListFrame puts its count. The told length is 64, though 36
 * bytes follow.
 */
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
  /**
   * In the order of the rows, as deviceRequestParams is.
   */
  paramDetail: ParamDetail[]
}

export function buildBleReadRequest(rows: readonly PointTableParam[]): BleReadRequest {
  const deviceRequestParams = rows.map((row) => {
    const modbusAddr = Number(row.modbus_addr)
    // Depends on format and count together: string4 with a count of 5 gives 20 bytes.
    const paramBytes = getParamDataLength(row.param_format, row.count)
    return {
      modbusAddr,
      hexModbusAddr: numberToHex(modbusAddr, 4),
      paramBytes,
      hexParamBytes: numberToHex(paramBytes, 2),
    }
  })
  // An entry is 4 bytes of address, 2 of length and 2 of filling. readListFrame and subjectOf both
  // count on these 8.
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

/**
 * The count has a single byte, so numberToHex throws a RangeError for more than 255 parameters.
 */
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
  // Serves both as the told length and as the width of the value, so the two can't differ.
  const bytes = getParamDataLength(paramFormat, count)
  return joinHex([
    numberToHex(Number(modbusAddr), 4),
    numberToHex(bytes, 2),
    zeroPadHex(2),
    valueHex(paramFormat, value, bytes),
  ])
}

function valueHex(format: string, value: number | string, bytes: number): string {
  // Has to come first: a text must not reach Number(). One character per register leaves every
  // second byte zero, other texts are packed, and 0 or nothing means a number.
  const characters = charactersPerRegister(format)
  if (characters === 1) return asciiToHexPerRegister(String(value), bytes)
  if (characters) return asciiToHex(String(value), bytes)
  const own = paramFormat(format)
  // Whole numbers end here; a fraction or one too large for `bytes` is refused by numberToHex.
  if (own !== 'float' && own !== 'double') return numberToHex(Number(value), bytes)
  const view = new DataView(new ArrayBuffer(bytes))
  // `true` puts the lowest byte first, as in the rest of the frame: 12.5 becomes 00 00 48 41.
  if (own === 'float') view.setFloat32(0, Number(value), true)
  else view.setFloat64(0, Number(value), true)
  // bufferToHex sets no blanks, but written texts keep them.
  return spaceHexBytes(bufferToHex(new Uint8Array(view.buffer)))
}

/** Serial number, count and items: what a write carries after its head. */
export const writePayload = (sn: string, items: readonly string[]): string =>
  joinHex([asciiToHex(sn, SN), zeroPadHex(2), numberToHex(items.length, 2), ...items])

export function writeFrame(sn: string, item: string): string {
  // Built before the head, which tells its true length: with a uint16 item 32 + 4 + 10 = 46 bytes.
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
  // Drops the blanks, so that two digits are one byte for the length and the cuts below.
  const payload = bufferToHex(hexToBuffer(payloadHex))
  const total = payload.length / 2
  // 250 bytes give 3 pieces; an empty payload gives none, and so no frames.
  const count = Math.ceil(total / PIECE)
  return Array.from({ length: count }, (_, index) => {
    const piece = spaceHexBytes(sliceHexBytes(payload, index * PIECE, (index + 1) * PIECE))
    // The last piece may be shorter: 250 - 200 leaves 50. The reader refuses a piece whose bytes
    // don't match this length.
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
