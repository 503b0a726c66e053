import { sortBy } from 'es-toolkit'
import { DeviceName, DeviceType, FirmwareTypeGroup } from '@/core/enums'
import { phone } from '@/phone'

/** A device model as the cloud lists it; the lists are kept on the phone. */
export interface DeviceModelRecord {
  /** Occurs in the serial numbers of the model. */
  productCode: string
  deviceModel?: string
}

/** Storage keys of the model lists of a series. */
export const productModelTypeMap: Record<string, readonly string[]> = {
  [DeviceName.INVERTER]: ['Inverter'],
  [DeviceName.PCS]: ['HybridInverter'],
  [DeviceName.DTU]: ['Datalogger'],
  [DeviceName.GATEWAY]: ['WiFi', 'Digitizer'],
  [DeviceName.EMS_PCS]: ['EMS_PCS_209', 'EMS_PCS_302'],
}

/** Serial numbers of older data loggers hold a colon and no product code. */
const isOlderDataLogger = (sn: string) => sn.includes(':')

export function findProductConfig(sn: string, series: string): DeviceModelRecord | undefined {
  if (isOlderDataLogger(sn)) return undefined
  const lists = (productModelTypeMap[series] ?? []).flatMap((key) => {
    const list = phone.storage.get<DeviceModelRecord[]>(key)
    return Array.isArray(list) ? list : []
  })
  const models = lists.filter(({ productCode }) => productCode)
  // A longer code is the more exact one.
  return sortBy(models, [({ productCode }) => -productCode.length]).find(({ productCode }) =>
    sn.includes(productCode),
  )
}

export const getProductCodeBySn = async (sn: string, series: string): Promise<string> =>
  findProductConfig(sn, series)?.productCode ?? ''

export const getDeviceModelBySn = (sn: string, series: string): string =>
  findProductConfig(sn, series)?.deviceModel ?? ''

export interface FirmwareTarget {
  sn: string
  productCode: string
  productTypeCode: number | string
  productProtocol: string
}

/** What a firmware package kept on the phone says of the devices that it is for. */
export interface FirmwareSuitability {
  typeGroup: number | string
  fileDeviceType: number | string
  fileProtocolVersion: string | null
}

/** Product codes of the older data loggers' firmware, from the app's settings. */
const olderDataLoggerCodes = (import.meta.env.VITE_OLDER_DATA_LOGGER_CODES ?? '').split(',').filter(Boolean)

/** `fileProductCode` is the start of the package's file name. */
export function isFirmwareFileMatch(
  device: FirmwareTarget,
  record: FirmwareSuitability,
  fileProductCode: string,
): boolean {
  const type = String(device.productTypeCode)
  const sameType = Number(record.fileDeviceType) === Number(type)
  switch (Number(record.typeGroup)) {
    case FirmwareTypeGroup.FIRMWARE:
      if (type === DeviceType.DTU && isOlderDataLogger(device.sn) && sameType) {
        if (olderDataLoggerCodes.includes(fileProductCode)) return true
      }
      return Boolean(fileProductCode) && fileProductCode.toLowerCase() === device.productCode.toLowerCase()
    case FirmwareTypeGroup.PATCH:
      return sameType && record.fileProtocolVersion === device.productProtocol
    case FirmwareTypeGroup.POINT_TABLE:
    case FirmwareTypeGroup.TOPOLOGY:
      return type === DeviceType.WIFI || type === DeviceType.DTU
    default:
      return false
  }
}
