/*
 * Checks the request builders and the reply parsers against hex texts written out by hand and
 * against each other. The requests are compared byte by byte, cut into pieces, and read back
 * through subjectOf to see that builder and reader agree on the offsets. As no device is at hand,
 * the reply tests let splitPayload cut a payload and feed its frames to createReplyReader. Blanks
 * are removed first, because the readers find bytes by the position of their digits.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, test } from 'vitest'
import { BleCommand, type ParamFormat } from '@/core/enums'
import { DamagedFrame } from '@/on-site/errors'
import type { PointTableParam } from '@/on-site/tables/types'
import {
  buildBleReadRequest,
  buildFrameHead,
  chartFrame,
  readAllFrame,
  readListFrame,
  splitPayload,
  topologyFrame,
  writeFrame,
  writeItem,
  writePayload,
} from './frames'
import { asciiToHex, bufferToHex, hexToBuffer, joinHex, numberToHex, zeroPadHex } from './hex'
import { createReplyReader, parseReadParamsHex, parseTopologyHex, subjectOf } from './replies'

beforeEach(() => setActivePinia(createPinia()))

const row = (modbus_addr: string, param_format: ParamFormat, count = '1') =>
  ({ modbus_addr, param_format, count, scale: '1', param_unit: 'V', param_name: {} }) as PointTableParam
const bytes = (hex: string) => hexToBuffer(hex).length
/**
 * The blank in front lets the result be appended straight to other hex text.
 */
const zeros = (count: number) => ' 00'.repeat(count)

describe('requests', () => {
  // "AB1" as a serial number: three letters and 29 zero bytes make the 32 that SN asks for.
  const serial = '41 42 31' + zeros(29)

  test('a list of parameters is read with its true length', () => {
    // Five registers of string4 take 20 bytes, hence 14 00 in the second entry. Address 66356 is
    // 0x10334 and needs more than two bytes. The told length 34 is 52: 32 for the serial number, 4
    // for the count and 8 for each of two entries.
    const request = buildBleReadRequest([row('4096', 'uint16'), row('66356', 'string4', '5')])
    expect(readListFrame('AB1', request)).toBe(
      `9f f9 34 00 00 00 00 31 02 00 00 00 00 ${serial} 02 00 00 00 ` +
        '00 10 00 00 02 00 00 00 34 03 01 00 14 00 00 00',
    )
  })

  test.each([
    ['everything', readAllFrame('AB1'), '40', 36],
    ['a chart', chartFrame('AB1', 2, '2026-07'), '44', 96],
  ])('for %s the device is told another length than follows', (_name, frame, told, follows) => {
    // In spaced text a byte takes three characters, so 6 to 8 is the third byte, the low one of
    // the told length.
    expect(frame.slice(6, 8)).toBe(told)
    expect(bytes(frame)).toBe(13 + follows)
  })

  test('a chart names its first day in universal time', () => {
    // Months count from 0 here, so 6 is July. Date.parse reads "2026-07" as midnight UTC on the
    // first, whatever the time zone of the phone.
    const day = Date.UTC(2026, 6, 1) / 1000
    expect(chartFrame('AB1', 2, '2026-07')).toContain(joinHex([serial, '02 00 00 00', numberToHex(day, 4)]))
  })

  test.each([
    ['int16', '1', -5, '02 00 00 00 fb ff'],
    ['int32', '1', -5, '04 00 00 00 fb ff ff ff'],
    ['float', '1', 12.5, '04 00 00 00 00 00 48 41'],
    ['string1', '3', 'AB', '06 00 00 00 41 00 42 00 00 00'],
    ['string2', '2', 'ABC', '04 00 00 00 41 42 43 00'],
  ])('a written %s', (paramFormat, count, value, item) => {
    expect(writeItem({ modbusAddr: '16', paramFormat, count }, value)).toBe(`10 00 00 00 ${item}`)
  })

  // One register holds two bytes: 70,000 is above 65,535, "ABC" is a letter too long, and the last
  // text has a character code above 0xff.
  test.each([
    ['uint16', 70_000],
    ['uint16', 1.5],
    ['string2', 'ABC'],
    ['string2', '逆'],
  ])('a %s that cannot hold %s is refused, not cut', (paramFormat, value) => {
    expect(() => writeItem({ modbusAddr: '16', paramFormat, count: '1' }, value)).toThrow(RangeError)
  })

  test.each([
    [0, []],
    [100, [100]],
    [250, [100, 100, 50]],
  ])('%i bytes go out in pieces of %o', (length, pieces) => {
    // Three characters for each byte cut the text to exactly `length` bytes. For 0 it is empty,
    // and no frame comes out.
    const frames = splitPayload(joinHex([serial, zeroPadHex(length)]).slice(0, length * 3))
    // 29 is HEAD and SUB_HEAD together. The length told in the head below counts SUB_HEAD and the
    // piece, but not HEAD itself.
    expect(frames.map(bytes)).toEqual(pieces.map((piece) => piece + 29))
    frames.forEach((frame, index) => {
      expect(frame).toContain(
        joinHex([
          buildFrameHead(pieces[index]! + 16, BleCommand.SET_PARAMS, '06'),
          numberToHex(length, 4),
          '00 00 64 00',
          numberToHex(pieces.length, 2),
          numberToHex(index, 2),
          '00 00',
          numberToHex(pieces[index]!, 2),
        ]),
      )
    })
  })

  test('tell what they are about, in one frame or in pieces', () => {
    const device = bufferToHex(hexToBuffer(serial))
    const item = writeItem({ modbusAddr: 4096, paramFormat: 'uint16', count: 1 }, 7)
    const list = readListFrame('AB1', buildBleReadRequest([row('4096', 'uint16'), row('66356', 'int16')]))
    expect(subjectOf(list)).toEqual({ command: 561, device, addresses: [4096, 66356] })
    // The byte where a list has its count is zero here, so no addresses are read.
    expect(subjectOf(readAllFrame('AB1'))).toEqual({ command: 561, device, addresses: [] })
    expect(subjectOf(writeFrame('AB1', item))).toEqual({ command: 570, device, addresses: [4096] })
    // A piece has its payload 16 bytes later than a whole frame. Serial number and first address
    // must still be found.
    const [piece] = splitPayload(writePayload('AB1', [item]))
    expect(subjectOf(piece!)).toEqual({ command: 570, device, addresses: [4096] })
    expect(subjectOf(topologyFrame())).toEqual({ command: 103, device: '', addresses: [] })
  })
})

describe('replies', () => {
  // 250 different bytes become pieces of 100, 100 and 50, so a wrong order or a wrong cut shows in
  // the result.
  const payload = Uint8Array.from({ length: 250 }, (_, i) => i)
  const frames = splitPayload(bufferToHex(payload)).map((frame) => frame.replaceAll(' ', ''))
  const whole = bufferToHex(payload)
  const hear = (order: number[]) => {
    const read = createReplyReader()
    return order.map((index) => read(frames[index]!))
  }

  test.each([
    ['in order', [0, 1, 2], [undefined, undefined, whole]],
    ['with one repeated', [0, 1, 1, 2], [undefined, undefined, undefined, whole]],
    ['in another order', [0, 2, 1], [undefined, undefined, whole]],
    ['with one missing', [0, 2, 2], [undefined, undefined, undefined]],
  ])('pieces %s', (_name, order, heard) => expect(hear(order)).toEqual(heard))

  // The reader tells replies apart by total and count, here 220/3 against 250/3. The first piece
  // with another pair drops those kept before.
  test('pieces of another reply never complete one', () => {
    const read = createReplyReader()
    const other = splitPayload(bufferToHex(payload.subarray(0, 220))).map((frame) =>
      frame.replaceAll(' ', ''),
    )
    expect([other[0]!, other[1]!, frames[0]!, frames[2]!].map(read)).toEqual(Array(4).fill(undefined))
    expect(read(frames[1]!)).toBe(whole)
    // Neither do those of one that is just as long.
    const twin = splitPayload(bufferToHex(payload.toReversed())).map((frame) => frame.replaceAll(' ', ''))
    // Total and count are equal here, so the first piece has to make the difference: it is not the
    // one kept, and the two pieces of the twin are dropped. Otherwise it would complete a mixed
    // payload of the right length.
    expect([twin[1]!, twin[2]!, ...frames].map(read)).toEqual([...Array(4).fill(undefined), whole])
  })

  test('a whole frame is the reply itself, a cut piece is none', () => {
    const read = createReplyReader()
    expect(read(`${buildFrameHead(3, BleCommand.GET_CHART)} 01 02 03`.replaceAll(' ', ''))).toBe('010203')
    // Two digits less leave 99 bytes where the piece says 100.
    expect(() => read(frames[0]!.slice(0, -2))).toThrow(DamagedFrame)
  })

  test('values are told from texts by their format, however long the reply', () => {
    const text = 'SN1234567890'
    // Address, length and two zero bytes stand before the value, 8 bytes in all, as
    // parseReadParamsHex steps over them.
    const item = (address: number, value: string) =>
      joinHex([numberToHex(address, 4), numberToHex(bytes(value), 2), '00 00', value])
    const many = Array.from({ length: 100 }, (_, i) => item(1000 + i, numberToHex(i, 2)))
    const hex = joinHex([
      item(1, asciiToHex(text, 20)),
      item(2, '41 00 42 00'),
      item(3, 'ff ff ff ff'),
      item(4, '00 00 00 00 00 00 04 40'),
      ...many,
    ]).replaceAll(' ', '')
    const values = parseReadParamsHex(hex, [
      { modbus: '1', format: 'string4' },
      { modbus: '2', format: 'string1' },
      { modbus: '4', format: 'double' },
    ])
    // Address 3 has no format and is read as an unsigned number. The double is split: its low four
    // bytes go to address 4, its high four to address 5.
    expect(values).toMatchObject({ 1: text, 2: 'AB', 3: 4294967295, 4: 0, 5: 0x40040000, 1099: 99 })
    // The last item is 10 bytes long. Two digits less halve its value; ten less leave the address
    // and the low byte of the length, which still tells of a value that isn't there.
    for (const cut of [2, 10]) expect(() => parseReadParamsHex(hex.slice(0, -cut), [])).toThrow(DamagedFrame)
    // A parameter of length 0 gets no entry at all, and the one behind it is still read.
    const untold = joinHex([item(6, ''), item(7, '01 00')]).replaceAll(' ', '')
    expect(parseReadParamsHex(untold, [])).toEqual({ 7: 1 })
    // A question for all that doesn't name the texts still gets the values beside them.
    const beside = joinHex([item(6, '07 00'), item(5, asciiToHex(text, 20))]).replaceAll(' ', '')
    expect(parseReadParamsHex(beside, [])).toMatchObject({ 6: 7 })
  })

  test('a topology of two devices, and one that is cut off', () => {
    const record = (sn: string, type: number, version: number) =>
      joinHex([zeroPadHex(32), asciiToHex(sn, 32), numberToHex(type, 4), numberToHex(version, 4)])
    const hex = joinHex([record('AB1', 707, 1), record('CD2', 202, 600_000_000)]).replaceAll(' ', '')
    expect(parseTopologyHex(hex)).toMatchObject([
      { sn: 'AB1', type: 707, ver: '000.000.001' },
      { sn: 'CD2', type: 202, ver: '600.000.000', reserved: '' },
    ])
    // One byte less makes 143, no multiple of the 72 bytes of a record.
    expect(() => parseTopologyHex(hex.slice(2))).toThrow(DamagedFrame)
  })
})
