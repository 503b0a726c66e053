import { describe, expect, it } from 'vitest'
import { DamagedFrame } from '@/on-site/errors'
import {
  createUint8Array,
  getTotalLength,
  objToLittleEndianBytes,
  setFieldValue,
  type FieldLayout,
} from '@/on-site/sci/layout'
import { buildParamFile, buildWaveFile, parseQxdFile } from './qxd-file'
import { FlashRecordHead } from './qxd-layouts'
import { decodeWave } from './wave-curves'

const device = { sn: 'SN-0123456789-0123456789', productTypeCode: '202', source: 2, model: -2, protocol: 9 }
const text = (bytes: Uint8Array) => String.fromCharCode(...bytes)

function wave(fields: Record<string, number | number[]>, samples: number[]): Uint8Array {
  const head = createUint8Array(FlashRecordHead)
  for (const [name, value] of Object.entries(fields)) setFieldValue(head, FlashRecordHead, name, value)
  return Uint8Array.of(...head, ...new Uint8Array(Int16Array.from(samples).buffer))
}

describe('record files', () => {
  it('begin alike, whatever they hold', () => {
    const item = Uint8Array.of(1, 2, 0x21, 0, 5, 0, 0, 0)
    const file = buildParamFile(device, [item, item, item])
    const view = new DataView(file.buffer)
    expect(file).toHaveLength(260)
    expect(text(file.subarray(0, 11))).toBe('ZTALLPARAM\0')
    expect([...file.subarray(11, 16)]).toEqual([110, 200, 0, 2, 0])
    expect([...file.subarray(28, 32)]).toEqual([0xca, 0, 0, 0])
    // Cut at 20 characters here, whole further down.
    expect(text(file.subarray(32, 52))).toBe('SN-0123456789-012345')
    expect(text(file.subarray(140, 165))).toBe('SN-0123456789-0123456789\0')
    expect([52, 56, 72, 76, 232].map((offset) => view.getInt32(offset, true))).toEqual([-2, 9, 24, 24, 3])
    expect(file[80]).toBe(2)
    expect([...file.subarray(236, 244)]).toEqual([...item])
  })

  it('give a wave back as it was written', () => {
    const fields = { nChannels: 2, nTrigPreSampleNum: 100, nTrigAfterSampleNum: 400 }
    const file = buildWaveFile(
      device,
      wave(
        fields,
        Array.from({ length: 1000 }, () => -1),
      ),
    )
    expect(file).toHaveLength(4256)
    expect(parseQxdFile(file)).toMatchObject({
      qxdatHeader: { ucFileType: 3, ulBeforDefalteDataSize: 4048, lConvModel: -2 },
      customHeader: { unDevID: 2, unChannelNum: 2, unChannelPoint: 500 },
      stFlashRecordHead: fields,
    })
    expect(() => parseQxdFile(file.subarray(0, 2000))).toThrow(DamagedFrame)
  })
})

describe('field layouts', () => {
  it('keep a long value inside its field', () => {
    const layout: FieldLayout = [
      ['serial', 'uint8[4]'],
      ['codes', 'uint16[2]'],
      ['signed', 'int8'],
    ]
    const bytes = createUint8Array(layout)
    setFieldValue(bytes, layout, 'codes', [0x0102, 3, 4])
    setFieldValue(bytes, layout, 'signed', -2)
    setFieldValue(bytes, layout, 'serial', 'ABCDEFG')
    expect([...bytes]).toEqual([65, 66, 67, 68, 2, 1, 3, 0, 254])
    expect(getTotalLength(FlashRecordHead)).toBe(2048)
    expect(objToLittleEndianBytes({ a: { value: [1, -2], byteLength: 2 } })).toEqual(['01', '00', 'fe', 'ff'])
    expect(() => getTotalLength([['odd', 'uint8[x]' as 'uint8']])).toThrow('Invalid type format: uint8[x]')
  })
})

describe('curves', () => {
  const head = { nChannels: 2, nTrigPreSampleNum: 1, nTrigAfterSampleNum: 2, nSampleRate: 10_000 }

  it('come from interleaved samples', async () => {
    const { axisData } = await decodeWave(wave(head, [1, -1, 2, -2, 3, -3]), 1)
    expect(axisData.xAxisData).toEqual(['0.0', '0.1', '0.2'])
    expect(axisData.yAxisData.map((channel) => channel.channelData)).toEqual([
      [1, 2, 3],
      [-1, -2, -3],
    ])
  })

  it.each([
    ['a sample short', head, [1, -1, 2, -2, 3]],
    ['without a sample rate', { ...head, nSampleRate: 0 }, [1, -1, 2, -2, 3, -3]],
    ['with more channels than a head describes', { ...head, nChannels: 101 }, []],
    ['with endless samples', { ...head, nTrigPreSampleNum: 0xffffffff }, []],
  ])('are refused for a wave %s', async (_, fields, samples) => {
    await expect(decodeWave(wave(fields, samples), 1)).rejects.toThrow(DamagedFrame)
  })
})
