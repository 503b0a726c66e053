import { decModbusToPowerstage } from './address'
import { FaultWaveSubCommand, FrameHeader, SciCommand, SciFrameLength } from './commands'
import { buildFrameBufferWithCRC, verifyCRC } from './crc16'
import { getTotalLength, joinBytes, numberToLittleEndianBytes, parseHeader, readUnsigned } from './layout'

/** The first bytes of every reply. */
export const SciFrameHead = [
  ['headers', 'uint16'],
  ['netAddress', 'uint8'],
  ['deviceIdx', 'uint8'],
  ['cmdType', 'uint8'],
] as const

/** Reply to the read of one parameter; its value stands in `waveTotalNumber`. */
export const SciParamReplyFrame = [
  ...SciFrameHead,
  ['groupIdx', 'uint8'],
  ['paramIdx', 'uint8'],
  ['waveTotalNumber', 'uint32'],
] as const

/** Reply to the request for one event record. */
export const SciIndexCodeFrame = [...SciFrameHead, ['indexCode', 'uint16'], ['data', 'uint32']] as const

/** Head of the frames that carry fault waves. */
export const SciIndexFrameHead = [
  ...SciFrameHead,
  ['frameFlag', 'uint8'],
  ['frameNumber', 'string3'],
  ['dataLength', 'uint16'],
  ['indexNumber', 'uint8'],
] as const

/** What a device tells of one stored fault wave. */
export const FaultWaveIndexRecord = [
  ['trigTime', 'uint32'],
  ['trigId', 'uint16[20]'],
  ['flowId', 'uint16'],
  ['indexId', 'uint16'],
  ['recordFlag', 'int8'],
  ['headFlag', 'int8'],
  ['reserved', 'uint16'],
  ['frameNum', 'uint32'],
] as const

/** `device` is the whole device byte: power stage × 16 + device. */
function request(device: number, command: number, byte5: number, byte6: number, data: readonly number[]) {
  const [lwLowData = 0, lwHighData = 0, hwLowData = 0, hwHighData = 0] = data
  return buildFrameBufferWithCRC({
    header1: FrameHeader.HEADER_EE,
    header2: FrameHeader.HEADER_AA,
    netAddress: 0,
    deviceIdx: device,
    cmdField: command,
    groupIdx: byte5,
    paramIdx: byte6,
    lwLowData,
    lwHighData,
    hwLowData,
    hwHighData,
  })
}

export function createSciSingleSrame(
  powerstage: number,
  device: number,
  group: number,
  id: number,
  command: number,
  data: number,
): Uint8Array {
  if (powerstage > 15 || device > 15) throw new RangeError(`"deviceIdx" is no byte: ${powerstage}, ${device}`)
  return request(powerstage * 16 + device, command, group, id, numberToLittleEndianBytes(data, 4))
}

export function createSciSingleSrameByModbus(address: number | string): Uint8Array {
  const { powerstage, device, group, id } = decModbusToPowerstage(address)
  return createSciSingleSrame(powerstage, device, group, id, SciCommand.SCI_CMD_READ_PARAM, 0)
}

export const buildHandshakeFrame = (): Uint8Array =>
  createSciSingleSrame(15, 15, 0, 0, SciCommand.SCI_CMD_READ_PARAM, 0)

/** Asks whatever device is connected for its protocol version. */
export const getbackendProtocolFrame = (): Uint8Array =>
  createSciSingleSrame(15, 15, 0, 4, SciCommand.SCI_CMD_READ_PARAM, 0)

/** Where device generations keep the number of their fault waves. */
const waveTotals = [
  { group: 0, id: 19 },
  { group: 103, id: 50 },
  { group: 71, id: 50 },
  { group: 74, id: 9 },
] as const

export function getFaultWaveTotal(device: number, variant = 0): Uint8Array {
  const { group, id } = waveTotals[variant] ?? waveTotals[0]
  return request(device, SciCommand.SCI_CMD_READ_PARAM, group, id, [])
}

const faultWaveRequest = (device: number, subCommand: number, number: number) =>
  request(device, SciCommand.SCI_CMD_WRITE_PARAM, 0, 18, [
    subCommand,
    ...numberToLittleEndianBytes(number, 3),
  ])

export const getFaultWaveIndexTable = (index: number, device: number): Uint8Array =>
  faultWaveRequest(device, FaultWaveSubCommand.FAULT_TABLE, index)

export const getFaultWaveData = (flowId: number, device: number, resend = false): Uint8Array =>
  faultWaveRequest(
    device,
    resend ? FaultWaveSubCommand.RE_FAULT_DATA : FaultWaveSubCommand.FAULT_DATA,
    flowId,
  )

export const createEventRecordFrame = (device: number, id: number): Uint8Array =>
  request(device, SciCommand.SCI_CMD_READ_PARAM, 0, id, [])

export const createGetOneEventRecordFrame = (device: number, command: number, slot: number): Uint8Array =>
  request(device, command, slot & 0xff, slot >> 8, [])

/** The data bytes of a fault-wave frame, without its head and checksum. */
export function waveFrameData(frame: Uint8Array): Uint8Array {
  const start = getTotalLength(SciIndexFrameHead)
  return frame.subarray(start, start + parseHeader(frame, SciIndexFrameHead).dataLength)
}

export const parseIndexTableFrameData = (frame: Uint8Array) => ({
  ...parseHeader(frame, SciIndexFrameHead),
  ...parseHeader(waveFrameData(frame), FaultWaveIndexRecord),
})

/** Upper-case two-digit hexadecimal numbers joined by blanks. */
export const bytesToHexString = (bytes: Iterable<number>): string =>
  Array.from(bytes, (byte) => byte.toString(16).toUpperCase().padStart(2, '0')).join(' ')

/** A short reply repeats the first seven bytes of its request. */
export const echoKey = (frame: Uint8Array): string => bytesToHexString(frame.subarray(0, 7))

export const waveIndexKey = (device: number, index: number): string =>
  [FrameHeader.HEADER_DDFF, device, SciCommand.SCI_CMD_FAULT_TABLE, index].join('_')

export const waveDataKey = (device: number): string =>
  [FrameHeader.HEADER_DDFF, device, SciCommand.SCI_CMD_FAULT_DATA].join('_')

/** Tells which request a reply answers; nothing for a frame that answers none. */
export function replyKey(frame: Uint8Array): string | undefined {
  const { headers, deviceIdx, cmdType } = parseHeader(frame, SciFrameHead)
  if (headers === FrameHeader.HEADER_AAEE) return echoKey(frame)
  if (headers === FrameHeader.HEADER_READ_DEVICE_PARAM) return [headers, deviceIdx, cmdType].join('_')
  if (cmdType === SciCommand.SCI_CMD_FAULT_TABLE) {
    return waveIndexKey(deviceIdx, parseHeader(frame, SciIndexFrameHead).indexNumber)
  }
  return cmdType === SciCommand.SCI_CMD_FAULT_DATA ? waveDataKey(deviceIdx) : undefined
}

/** Length of the frame that begins at `offset`, by its head; 0 when none begins there. */
function frameLength(bytes: Uint8Array, offset: number): number {
  const dataLength = readUnsigned(bytes, offset + 9, 2)
  switch (readUnsigned(bytes, offset, 2)) {
    case FrameHeader.HEADER_AAEE:
      return SciFrameLength.PARAM_READ
    case FrameHeader.HEADER_DDFF:
      return SciFrameLength.FAULT_WAVE + dataLength
    case FrameHeader.HEADER_READ_DEVICE_PARAM:
      return SciFrameLength.PARAM_READ + dataLength
    default:
      return 0
  }
}

/** How long the rest of a frame may take; a damaged length must not hold back the frames behind it. */
const longestFrameTime = 500

/** Cuts a stream of bytes into the frames that pass their check; takes each chunk and its time of arrival. */
export function createFrameCutter(): (chunk: Uint8Array, now?: number) => Uint8Array[] {
  let rest = new Uint8Array(0)
  let waitingSince = 0

  return (chunk, now = Date.now()) => {
    // Bytes that have waited too long for the rest of their frame.
    const old = now - waitingSince > longestFrameTime ? rest.length : 0
    const bytes = joinBytes([rest, chunk])
    const frames: Uint8Array[] = []
    let at = 0
    while (bytes.length - at >= SciFrameLength.PARAM_READ) {
      const length = frameLength(bytes, at)
      const whole = at + length <= bytes.length
      if (!whole && at >= old) break
      if (length && whole && verifyCRC(bytes.subarray(at, at + length))) {
        frames.push(bytes.slice(at, at + length))
        at += length
      } else {
        at++
      }
    }
    if (at || !rest.length) waitingSince = now
    rest = bytes.slice(at)
    return frames
  }
}
