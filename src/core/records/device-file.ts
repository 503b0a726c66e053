/** A record file of a device that was uploaded to the object storage. */
export interface WaveFileUploadItem {
  /** 1 fault wave, 2 events, 3 parameters. */
  type: number
  sn: string
  parentProductTypeCode: string
  productCode: string
  productModelCode: string
  source: number
  waveTime: Date | string
  faultCodeList: number[]
  /** Path in the storage, without a leading "/". */
  fileName: string
}

/** One event of a saved record: it needs no file. */
export interface EventUploadItem {
  type: '2'
  sn: string
  parentProductTypeCode: string
  productcode: string | number
  productModelcode: string
  source: number
  waveTime: Date
  eventOccurTime: string
  faultCodeList: number[]
}

export interface DeviceFileSettings {
  id: string | number
  /** A `SwitchStatus`, as `autoDeleteFlag`. */
  autoUploadFlag: number
  autoDeleteFlag: number
}
