/** Kinds of record that data acquisition saves on the phone. */
export const RecordBusinessType = {
  WAVE: '1',
  EVENT: '2',
  PARAMETER: '3',
} as const
export type RecordBusinessType = (typeof RecordBusinessType)[keyof typeof RecordBusinessType]

/** Classes of event; a list shows one or all. */
export const EventClass = {
  ALL: -1,
  FAULT: 0,
  ALARM: 1,
  EVENT: 2,
} as const
export type EventClass = (typeof EventClass)[keyof typeof EventClass]

interface SavedRecord {
  id: string
  sn: string
  /** Device type code. */
  deviceType: string | number
  /** Protocol version text. */
  deviceProtocol: string
  /** Series name of the device type. */
  deviceSeries: string
  /** "YYYY-MM-DD HH:mm:ss"; empty while a wave has no file yet. */
  fileSaveTime: string
  uploaded: boolean
}

export interface WaveChannel {
  /** Packed address as decimal text. */
  channelAddress: string
  channelName: { powerstage: number; deviceId: number; group: number; paramId: number }
  channelData: number[]
}

/** A value that the device kept with a wave. */
export interface WaveStateParam {
  powerstage: number
  deviceId: number
  group: number
  paramId: number
  value: number
}

/** What the viewer draws of a wave: held in memory only, read again from the file when needed. */
export interface WaveCurves {
  axisData: { xAxisData: string[]; yAxisData: WaveChannel[] }
  stateParams: WaveStateParam[]
}

export interface WaveRecord extends SavedRecord, Partial<WaveCurves> {
  businessType: typeof RecordBusinessType.WAVE
  sourceValue: string
  indexId: number
  flowId: number
  frameNum: number
  eventOccurTime: string
  /** Bits 12 to 15 the power stage, bits 0 to 11 the fault code. */
  faultCode: number[]
  savedFilePath: string
}

/** An event in the form in which the server registers it. */
export interface EventRecordItem {
  type: typeof RecordBusinessType.EVENT
  sn: string
  parentProductTypeCode: string
  productcode: string | number
  productModelcode: string
  source: number
  waveTime: Date
  eventOccurTime: string
  indexCode: number
  /** An `EventClass`. */
  eventType: number
  eventCode: number
  faultCodeList: number[]
}

export interface EventRecord extends SavedRecord {
  businessType: typeof RecordBusinessType.EVENT
  sourceValue: number
  sourceText: string
  total: number
  /** Newest first. */
  list: EventRecordItem[]
  eventOccurTime: string
}

export interface ParameterRecord extends SavedRecord {
  businessType: typeof RecordBusinessType.PARAMETER
  sourceValue: string
  savedFilePath: string
  fileName: string
}

export type LocalFaultRecord = WaveRecord | EventRecord | ParameterRecord
