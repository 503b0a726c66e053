import { expect, test } from 'vitest'
import { bufferToHex } from '@/on-site/ble/hex'
import {
  buildSetWifiFrame,
  fitsWifiField,
  queryResultFrame,
  queryStateFrame,
  readProvisionReply,
} from './frames'
import { lineOfReason } from './outcome'

test('the frames of a module', () => {
  const settings = buildSetWifiFrame({ ssid: 'My Net', password: 'é' })
  expect(settings).toHaveLength(108)
  expect(bufferToHex(settings.subarray(0, 22))).toBe('9ff968000000640000000000' + '4d792532304e65740000')
  expect(bufferToHex(settings.subarray(44, 51))).toBe('25433325413900')
  expect([settings[76], settings[77]]).toEqual([1, 0])
  expect(
    buildSetWifiFrame({ ssid: 'My Net', password: '' })
      .subarray(44)
      .every((byte) => byte === 0),
  ).toBe(true)
  expect([queryStateFrame(), queryResultFrame()].map((frame) => [frame.length, frame[2], frame[6]])).toEqual([
    [44, 0x28, 0x65],
    [48, 0x2c, 0x66],
  ])
  const reply = Uint8Array.of(0x9f, 0xf9, 12, 0, 0, 0, 0x66, 0, 0, 0, 0, 0, 2, 0, 1, 2)
  expect(readProvisionReply(reply)).toEqual({ command: 0x66, state: 2, reason: '0102' })
  expect(readProvisionReply(reply.subarray(0, 12))).toBeUndefined()
})

test('a name that is short on the screen may be too long for the frame', () => {
  expect(fitsWifiField('x'.repeat(32))).toBe(true)
  expect(fitsWifiField('家里网络')).toBe(false)
  expect(() => buildSetWifiFrame({ ssid: '家里网络', password: '' })).toThrow(RangeError)
})

test.each([
  ['0002', 2],
  ['0102', 2],
  ['0300', 3],
  ['00a4', 4],
  ['0005', 6],
  ['0000', 0],
  ['0009', 0],
  [2, 2],
  [undefined, 0],
])('the reason code %s leads to line %i', (code, line) => expect(lineOfReason(code)).toBe(line))
