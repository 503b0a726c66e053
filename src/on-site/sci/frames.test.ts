/*
 * Checks the frames sent to devices, the checksum, the reading of replies and the cutting of a
 * byte stream into frames. Some requests are compared with fixed hexadecimal text down to the
 * checksum, the others by their middle bytes and `verifyCRC`. Replies are built by `closed` and
 * `waveFrame`, which use the same checksum function as the code under test. An error in that
 * function would therefore cancel out there, and the fixed values are what reveal it.
 */
import { describe, expect, it } from 'vitest'
import { DamagedFrame } from '@/on-site/errors'
import { convertModbusAddress, decModbusToPowerstage } from './address'
import { EventRecordCommand, EventRecordIndexParam } from './commands'
import { calculateCRC16, verifyCRC } from './crc16'
import {
  buildHandshakeFrame,
  bytesToHexString,
  createEventRecordFrame,
  createFrameCutter,
  createGetOneEventRecordFrame,
  createSciSingleSrame,
  createSciSingleSrameByModbus,
  getbackendProtocolFrame,
  getFaultWaveData,
  getFaultWaveIndexTable,
  getFaultWaveTotal,
  parseIndexTableFrameData,
  replyKey,
  SciParamReplyFrame,
} from './frames'
import { parseHeader } from './layout'

const bytes = (hex: string) => Uint8Array.from(hex.split(' '), (byte) => parseInt(byte, 16))

/** Closes a frame whose checksum covers the first `covered` bytes. */
function closed(frame: number[], covered = frame.length): Uint8Array {
  // The low byte goes first, because `verifyCRC` reads the last two bytes as little-endian.
  const crc = calculateCRC16(Uint8Array.from(frame.slice(0, covered)))
  return Uint8Array.from([...frame, crc & 0xff, crc >> 8])
}

/**
 * The 12 head bytes follow `SciIndexFrameHead`: device 1, frame number 3 in three bytes, data
 * length in bytes 9 and 10, and `last` as the index number. The checksum covers just these 12.
 */
const waveFrame = (command: number, data: number[], last = 0) =>
  closed([0xff, 0xdd, 0, 1, command, 0, 3, 0, 0, data.length & 0xff, data.length >> 8, last, ...data], 12)

describe('requests', () => {
  // Device byte FF is power stage 15 × 16 + device 15. Variant 7 has no entry in the table of
  // totals and falls back to the first, so its frame equals the one without a variant.
  it.each([
    ['handshake', buildHandshakeFrame(), 'EE AA 00 FF 01 00 00 00 00 00 00 91 8D'],
    ['protocol version', getbackendProtocolFrame(), 'EE AA 00 FF 01 00 04 00 00 00 00 0D 3D'],
    ['number of waves', getFaultWaveTotal(1), 'EE AA 00 01 01 00 13 00 00 00 00 A3 1F'],
    ['number of waves, unknown variant', getFaultWaveTotal(1, 7), 'EE AA 00 01 01 00 13 00 00 00 00 A3 1F'],
    ['entry of the wave index', getFaultWaveIndexTable(5, 1), 'EE AA 00 01 02 00 12 03 05 00 00 ED 2E'],
  ])('%s: as the devices expect it, byte for byte', (_, frame, expected) => {
    expect(bytesToHexString(frame)).toBe(expected)
  })

  // Numbers travel low byte first: 0x1234 becomes 34 12 00. Address 4271617 is 0x412E01, which
  // splits into device byte 41, group 2E and id 01.
  it.each([
    ['number of waves, later devices', getFaultWaveTotal(2, 3), '02 01 4A 09 00 00 00 00'],
    ['wave data', getFaultWaveData(0x1234, 2), '02 02 00 12 04 34 12 00'],
    ['wave data again', getFaultWaveData(9, 2, true), '02 02 00 12 07 09 00 00'],
    ['parameter', createSciSingleSrameByModbus('4271617'), '41 01 2E 01 00 00 00 00'],
    [
      'newest event',
      createEventRecordFrame(5, EventRecordIndexParam.RECORD_NEW_INDEX),
      '05 01 00 0F 00 00 00 00',
    ],
    [
      'one event',
      createGetOneEventRecordFrame(5, EventRecordCommand.DATE_CMD, 0x0102),
      '05 11 02 01 00 00 00 00',
    ],
  ])('%s', (_, frame, expected) => {
    // Bytes 3 to 10 run from the device byte to the last data byte; `verifyCRC` then vouches for
    // the checksum left out here.
    expect(bytesToHexString(frame.subarray(3, 11))).toBe(expected)
    expect(verifyCRC(frame)).toBe(true)
  })

  it('refuses what does not fit into its byte', () => {
    // Device 16 needs its own check: 0 × 16 + 16 is a valid byte, but it would address device 0 of
    // power stage 1. The group and id below are caught when the frame is built.
    expect(() => createSciSingleSrame(0, 16, 0, 4, 1, 0)).toThrow('deviceIdx')
    expect(() => createSciSingleSrame(0, 1, 256, 4, 1, 0)).toThrow('groupIdx')
    expect(() => createSciSingleSrame(0, 1, 0, NaN, 1, 0)).toThrow('paramIdx')
  })
})

describe('packed addresses', () => {
  it('go both ways', () => {
    expect(convertModbusAddress(4, '1', 46, 1)).toBe(4271617)
    // A whole device byte may stand in for the pair: 255 × 65536 equals 15 × 2 ** 20 + 15 × 65536.
    expect(convertModbusAddress(0, 255, 0, 4)).toBe(convertModbusAddress(15, 15, 0, 4))
    expect(decModbusToPowerstage('4271617')).toEqual({ powerstage: 4, device: 1, group: 46, id: 1 })
  })

  // 16777216 is one above the three-byte limit. `Number` would turn the empty text into 0 and
  // '0x10' into 16, so texts must pass the digit pattern first.
  it.each([16777216, -1, '-1', '', 'abc', '0x10', 1.5])('refuses %j', (address) => {
    expect(() => decModbusToPowerstage(address)).toThrow()
  })
})

describe('checksum', () => {
  it('feeds a zero after each byte', () => {
    expect(calculateCRC16(new TextEncoder().encode('abc'))).toBe(0x9bba)
  })

  it('covers the head of a wave frame, and all of the others', () => {
    const wave = waveFrame(29, [1, 2, 3])
    // Data begins at byte 12, so byte 13 is outside the checksum, while byte 7 lies in the head.
    wave[13]! ^= 0xff
    expect(verifyCRC(wave)).toBe(true)
    wave[7]! ^= 0xff
    expect(verifyCRC(wave)).toBe(false)

    // Here the data counts too: 11 head bytes + 6 data bytes = 17 covered, so a flipped bit in
    // byte 12 is noticed.
    const list = closed([0xff, 0xbb, 0, 1, 81, 0, 0, 0, 0, 6, 0, 1, 2, 3, 4, 5, 6])
    expect(verifyCRC(list)).toBe(true)
    list[12]! ^= 1
    expect(verifyCRC(list)).toBe(false)
    expect(verifyCRC(closed([0xff, 0xbb, 0, 1, 81, 0, 0, 0, 0, 0, 0]))).toBe(true)
    expect(verifyCRC(new Uint8Array())).toBe(false)
  })
})

describe('replies', () => {
  it('reads an entry of the wave index', () => {
    const data = new Uint8Array(56)
    const view = new DataView(data.buffer)
    // The top bit is set to show that the time stays positive, as it would not with 32-bit shifts.
    view.setUint32(0, 0x80000000, true)
    view.setUint16(4, 0x1005, true)
    view.setUint16(44, 9, true)
    view.setUint16(46, 2, true)
    view.setInt8(48, -1)
    view.setUint32(52, 100, true)
    const frame = waveFrame(26, [...data], 5)
    expect(parseIndexTableFrameData(frame)).toMatchObject({
      deviceIdx: 1,
      frameNumber: 3,
      indexNumber: 5,
      trigTime: 2147483648,
      flowId: 9,
      indexId: 2,
      recordFlag: -1,
      frameNum: 100,
    })
    expect(replyKey(frame)).toBe('56831_1_26_5')
    // One byte short of an entry: the checksum behind the data is no part of it.
    expect(() => parseIndexTableFrameData(waveFrame(26, [...data.subarray(1)]))).toThrow(DamagedFrame)
  })

  it('names the request that a reply answers', () => {
    // The request serves as its own reply, since a short reply begins with the same seven bytes.
    expect(replyKey(getFaultWaveTotal(1))).toBe('EE AA 00 01 01 00 13')
    expect(replyKey(waveFrame(29, []))).toBe('56831_1_29')
    expect(replyKey(closed([0xff, 0xbb, 0, 1, 81, 0, 0, 0, 0, 0, 0]))).toBe('48127_1_81')
    expect(replyKey(waveFrame(30, []))).toBeUndefined()
  })
})

describe('cutting the stream into frames', () => {
  const one = closed([0xee, 0xaa, 0, 1, 1, 0, 13, 7, 0, 0, 0])
  const two = closed([0xee, 0xaa, 0, 1, 1, 0, 14, 8, 0, 0, 0])
  const values = (frames: Uint8Array[]) =>
    frames.map((frame) => parseHeader(frame, SciParamReplyFrame).waveTotalNumber)

  it('keeps the beginning of a frame for the next chunk', () => {
    const cut = createFrameCutter()
    expect(values(cut(Uint8Array.of(...one, ...two, ...one.subarray(0, 5))))).toEqual([7, 8])
    // This leaves 12 bytes waiting, one short of the smallest frame.
    expect(cut(one.subarray(5, 12))).toEqual([])
    expect(values(cut(one.subarray(12)))).toEqual([7])
  })

  it('finds the frame behind stray bytes and inside a damaged one', () => {
    // The broken start looks like a 13-byte frame that reaches into `two`. After the failed check
    // the cutter moves on by one byte, not 13, and so still finds `two` at offset 7.
    const damaged = Uint8Array.of(0, ...one.subarray(0, 6), ...two)
    expect(values(createFrameCutter()(damaged))).toEqual([8])
    expect(createFrameCutter()(waveFrame(29, []))).toHaveLength(1)
  })

  it('gives up a frame whose damaged length would swallow the replies behind it', () => {
    const cut = createFrameCutter()
    // The length FF FF claims 65535 data bytes, so the frame would need 65549 in all.
    const endless = bytes('FF DD 00 01 1D 00 00 00 00 FF FF 00 00 00')
    expect(cut(endless, 1000)).toEqual([])
    expect(cut(one, 1300)).toEqual([])
    // At 1300 the wait is 300 ms and the cutter holds on. At 1600 it is 600 ms, above the limit of
    // 500, so the old bytes are searched one by one and both replies come out.
    expect(values(cut(two, 1600))).toEqual([7, 8])
  })
})
