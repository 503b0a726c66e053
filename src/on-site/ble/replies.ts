import { range, xor } from 'es-toolkit'
import { BleCommand, BleFrameFlag, ParamFormat } from '@/core/enums'
import { charactersPerRegister, numberToVersion, paramFormat, type RawValueMap } from '@/on-site/codec'
import { DamagedFrame } from '@/on-site/errors'
import type { ParamDetail } from '@/on-site/parameters/rows'
import { HEAD, SN, SUB_HEAD } from './frames'
import { bufferToHex, hexToAscii, hexToBuffer, hexToNumber, sliceHexBytes } from './hex'

const TOPOLOGY_RECORD = 72
/** Replies repeat the head of their request before the records or items. */
const TOPOLOGY_START = 33
const ITEMS_START = 37

const numberAt = (frame: string, start: number, end: number): number =>
  hexToNumber(sliceHexBytes(frame, start, end))

/** The command of a frame without blanks. */
export function commandOf(frame: string): number {
  if (frame.length < HEAD * 2) throw new DamagedFrame('A frame without a whole head')
  return numberAt(frame, 7, 9)
}

/**
 * Hears the frames of one reply, without blanks, and gives its payload once it is whole. Pieces may come more
 * than once, but the first comes first: what came before it is left of another reply.
 */
export function createReplyReader(): (frame: string) => string | undefined {
  const pieces = new Map<number, string>()
  let expected = ''
  return (frame) => {
    if (sliceHexBytes(frame, 5, 6) !== BleFrameFlag.SUBCONTRACTING_FLAG) return sliceHexBytes(frame, HEAD)
    const [total, count] = [numberAt(frame, 13, 17), numberAt(frame, 21, 23)]
    const [index, length] = [numberAt(frame, 23, 25), numberAt(frame, 27, 29)]
    const piece = sliceHexBytes(frame, HEAD + SUB_HEAD)
    if (!length || piece.length !== length * 2 || index >= count) {
      throw new DamagedFrame('A piece that is not as long as it says')
    }
    const reply = `${total}/${count}`
    if (reply !== expected || (index === 0 && pieces.get(0) !== piece)) pieces.clear()
    expected = reply
    pieces.set(index, piece)
    if (pieces.size < count) return undefined
    const payload = Array.from({ length: count }, (_, i) => pieces.get(i)).join('')
    pieces.clear()
    if (payload.length !== total * 2) throw new DamagedFrame('The pieces do not make up the whole')
    return payload
  }
}

/** What a request is about, and so its reply. */
export interface Subject {
  command: number
  /** Serial number as in frames; empty for the module itself. */
  device: string
  /** Parameters asked for, of a write the first; none for any. */
  addresses: number[]
}

/** What a request is about, by its first frame. */
export function subjectOf(request: string): Subject {
  const frame = bufferToHex(hexToBuffer(request))
  const command = commandOf(frame)
  const start = sliceHexBytes(frame, 5, 6) === BleFrameFlag.SUBCONTRACTING_FLAG ? HEAD + SUB_HEAD : HEAD
  const count = start + SN
  const sn = sliceHexBytes(frame, start, count)
  let known = 0
  if (command === BleCommand.GET_READ_PARAMS) known = numberAt(frame, count, count + 1)
  // The echo begins as the write does; the lengths of its items differ.
  else if (command === BleCommand.SET_PARAMS) known = 1
  return {
    command,
    device: /[^0]/.test(sn) ? sn : '',
    addresses: range(known).map((i) => numberAt(frame, count + 4 + 8 * i, count + 8 + 8 * i)),
  }
}

/** What was asked before. */
export interface Earlier {
  devices: ReadonlySet<string>
  /** The last question, when it got no answer. */
  unanswered?: Subject
}

/** False for the late reply to an earlier request. */
export function isReplyTo(
  { device, addresses }: Subject,
  payload: string,
  { devices, unanswered }: Earlier,
): boolean {
  const head = sliceHexBytes(payload, 0, ITEMS_START)
  if (!head.includes(device) && [...devices].some((other) => other && head.includes(other))) return false
  const told = addressesIn(sliceHexBytes(payload, ITEMS_START))
  if (told.length && addresses.length && !addresses.includes(told[0]!)) return false
  // What tells exactly the list that was asked for before, and not this one, is the answer to that.
  const isWhole = (asked: readonly number[] = []) => asked.length > 0 && !xor(asked, told).length
  return isWhole(addresses) || !isWhole(unanswered?.addresses)
}

function addressesIn(items: string): number[] {
  const found: number[] = []
  for (let at = 0; at < items.length / 2; at += 8 + numberAt(items, at + 4, at + 6)) {
    found.push(numberAt(items, at, at + 4))
  }
  return found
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
    const isWhole = at * 2 <= hex.length
    if (!isWhole) throw new DamagedFrame('A parameter is cut off')
    // The device names it and tells nothing: the others count all the same.
    if (!length) continue
    const format = formats.get(address) ?? ''
    if (charactersPerRegister(format)) values[address] = hexToAscii(value)
    else if (format === ParamFormat.DOUBLE) {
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
