import {
  createUint8Array,
  getTotalLength,
  joinBytes,
  parseHeader,
  setFieldValue,
  type FieldLayout,
} from '@/on-site/sci/layout'
import {
  FlashRecordHead,
  QxdChannelInfo,
  QxdDeviceInfo,
  QxdFileHead,
  QxdParamFileHead,
  QxdSerialNoV2,
} from './qxd-layouts'

/** The device that a record file comes from. */
export interface RecordSource {
  sn: string
  productTypeCode: string | number
  /** Device number behind the link. */
  source: number
  /** What the device gives as its model and protocol, 0 when it was not asked. */
  model: number
  protocol: number
}

type Fields = Record<string, number | string>

function block(layout: FieldLayout, fields: Fields = {}): Uint8Array {
  const bytes = createUint8Array(layout)
  for (const [name, value] of Object.entries(fields)) setFieldValue(bytes, layout, name, value)
  return bytes
}

/** The 200 bytes that begin every record file, then the block of its kind and the data. */
function buildFile(device: RecordSource, kind: Fields, kindBlock: Uint8Array, data: Uint8Array): Uint8Array {
  const head = block(QxdFileHead, {
    aucFileTag: 'ZT',
    ...kind,
    unFileHeadSize: 200,
    unFileHeadVer: 2,
    convType: Number(device.productTypeCode),
    aucDeviceSerialNo: device.sn,
    lConvModel: device.model,
    lMntrProtocal: device.protocol,
    ulBeforDefalteDataSize: data.length,
    ulAlfterDefalteDataSize: data.length,
  })
  return joinBytes([
    head,
    block(QxdDeviceInfo, { ucDevID: device.source }),
    block(QxdDeviceInfo),
    block(QxdDeviceInfo),
    block(QxdSerialNoV2, { aucDeviceSerialNoV2: device.sn }),
    kindBlock,
    data,
  ])
}

/** `wave` is a fault wave as the device sent it. */
export function buildWaveFile(device: RecordSource, wave: Uint8Array): Uint8Array {
  const { nChannels, nTrigPreSampleNum, nTrigAfterSampleNum } = parseHeader(wave, FlashRecordHead)
  const channels = block(QxdChannelInfo, {
    unDevID: device.source,
    unChannelNum: nChannels,
    unChannelPoint: nTrigPreSampleNum + nTrigAfterSampleNum,
  })
  return buildFile(device, { aucFileType: 'FLASHOSC', ucFileType: 3 }, channels, wave)
}

/** `items` are 8 bytes each: id, group, device byte, 0 and the value. */
export const buildParamFile = (device: RecordSource, items: readonly Uint8Array[]): Uint8Array =>
  buildFile(
    device,
    { aucFileType: 'ALLPARAM', ucFileType: 110 },
    block(QxdParamFileHead, { paramNum: items.length }),
    joinBytes(items),
  )

const channelInfoOffset = 200
const waveOffset = channelInfoOffset + getTotalLength(QxdChannelInfo)

export const parseQxdFile = (file: Uint8Array) => ({
  qxdatHeader: parseHeader(file, QxdFileHead),
  customHeader: parseHeader(file, QxdChannelInfo, channelInfoOffset),
  stFlashRecordHead: parseHeader(file, FlashRecordHead, waveOffset),
})

/** The fault wave in a wave file, as the device sent it. */
export const waveOfFile = (file: Uint8Array): Uint8Array => file.subarray(waveOffset)
