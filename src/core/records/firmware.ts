import type { FirmwareSendType, FirmwareTypeGroup } from '@/core/enums'
import type { ProductSeriesRecord } from './device'

export interface FirmwareSeriesRecord extends ProductSeriesRecord {
  /** The device types of the series. */
  subProductTypeCode: string[]
}

export interface FirmwareGroupTab {
  typeGroup: FirmwareTypeGroup
  typeGroupName: string
}

export interface FirmwarePackage {
  id: number | string
  /** An image's name begins with the product code of the devices it suits. */
  fileName: string
  fileUrl: string
  sendType: FirmwareSendType
  /** Addresses of the parts of a split package, in order. */
  ossUrlList?: string[] | null
  fileBytes: number | string
  fileSize: string
  fileUploadTime: string
  remark: string | null
  /** The upgrade type that the device is told. */
  type: string
  typeGroup: FirmwareTypeGroup | string
  versionNumber?: string | null
  parentProductTypeCode: string
  productTypeCode: string
  /** Protocol version of the devices it suits. */
  productModelCode: string | null
}

/** A device model with its images, the newest first. */
export interface FirmwareModelEntry {
  id: string | number
  deviceModel: string
  name: string
  /** Bytes. */
  fileSize: number | string
  firmwareList: FirmwarePackage[]
}

export interface DeviceModelRecord {
  /** Part of the serial numbers of its devices. */
  productCode: string
  productTypeCode: string
  [field: string]: unknown
}

export interface FirmwareListQuery {
  productTypeCodeList: string[]
  /** Search text. */
  deviceModel: string
  typeGroup: FirmwareTypeGroup
}

/** A device's latest upgrade. */
export interface FirmwareUpgradeTask {
  /** 0 under way, 1 done, 2 failed; as number or text. */
  upgradeStatus: number | string
  progress?: number
  upgradeStatusText?: string
  deviceUpgradeDescribeText?: string
  fileName?: string
  upgradeFileName?: string
}
