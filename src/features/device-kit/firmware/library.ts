import { groupBy } from 'es-toolkit'
import { FirmwareSendType } from '@/core/enums'
import type { DeviceModelRecord, FirmwarePackage } from '@/core/records/firmware'
import {
  isFirmwareFileMatch,
  productModelTypeMap,
  type FirmwareTarget,
} from '@/on-site/devices/product-lookups'
import { phone, type Files } from '@/phone'

/** A part of a split package as the device is told of it. */
export interface FirmwareChunk {
  id: string
  /** Pieces are counted from 0. */
  chunkIndex: number
  /** Bytes. */
  chunkSize: number
  /** Name in the folder of saved files. */
  timeStampFileName: string
  chunkFileName: string
  chunkFileUrl: string
}

/** An entry of the index. A whole package also has a field named by its saved file, which holds its own file name. */
export interface StoredFirmwareRecord {
  id: number | string
  type: string
  remark: string | null
  fileUploadTime: string
  fileSize: string
  versionNumber: string
  typeGroup: number | string
  fileDeviceSeries: string
  fileDeviceType: string
  fileProtocolVersion: string | null
  /** Bytes of a whole package, as the cloud names them. */
  fileBytes?: number
  originFileName?: string
  chunkList?: FirmwareChunk[]
  [savedFile: string]: unknown
}

/** A package on the phone, ready to be shown and sent. */
export interface StoredPackage extends StoredFirmwareRecord {
  fileName: string
  /** Saved name of a whole package, or those of its parts in order. */
  timeStampFileName: string | string[]
}

const INDEX = 'originFilesName'
const IDS = 'firmwareFilesIds'
const FOLDER = 'saved/'

const listOf = <T>(key: string): T[] => {
  const list = phone.storage.get<T[]>(key)
  return Array.isArray(list) ? list : []
}
export const readFirmwareIndex = (): StoredFirmwareRecord[] => listOf(INDEX)

/** On-site upgrades take whole packages with this ending only. */
const isImage = (name: string) => name.endsWith('.binw')

function toPackage(record: StoredFirmwareRecord): StoredPackage | undefined {
  if (record.chunkList?.length) {
    const timeStampFileName = record.chunkList.map((chunk) => chunk.timeStampFileName)
    return { fileName: record.originFileName ?? '', timeStampFileName, ...record }
  }
  const saved = Object.keys(record).find(isImage)
  return saved ? { fileName: String(record[saved]), timeStampFileName: saved, ...record } : undefined
}

/** The packages on the phone that suit a device on site. */
export const packagesFor = (device: FirmwareTarget): StoredPackage[] =>
  readFirmwareIndex().flatMap((record) => {
    const found = toPackage(record)
    const productCode = found?.fileName.split('_')[0]
    return found && productCode && isFirmwareFileMatch(device, record, productCode) ? found : []
  })

const ownFields = new Set([
  'id',
  'type',
  'remark',
  'fileUploadTime',
  'fileSize',
  'fileBytes',
  'versionNumber',
  'typeGroup',
  'fileDeviceSeries',
  'fileDeviceType',
  'fileProtocolVersion',
  'originFileName',
  'chunkList',
])
const savedNames = (record: StoredFirmwareRecord): string[] =>
  record.chunkList?.map(({ timeStampFileName }) => timeStampFileName) ??
  Object.keys(record).filter((key) => !ownFields.has(key))

/** Ids of the packages that are there with all their files, and these whole: the phone may have lost some. */
export async function readDownloadedFirmwareIds(
  files: Pick<Files, 'list'> = phone.files,
): Promise<Set<string>> {
  const sizes = new Map((await files.list(FOLDER)).map(({ path, size }) => [path.slice(FOLDER.length), size]))
  const whole = readFirmwareIndex().filter((record) => {
    const names = savedNames(record)
    const isWhole = (name: string, index: number) => {
      const size = sizes.get(name) ?? 0
      const expected = (record.chunkList?.[index]?.chunkSize ?? record.fileBytes) || size
      return size > 0 && size === expected
    }
    return names.length > 0 && names.every(isWhole)
  })
  return new Set(whole.map(({ id }) => String(id)))
}

export interface SavedFile {
  /** The path that `phone.files.save` gave. */
  path: string
  size: number
}

export const partsOf = ({ sendType, ossUrlList, fileUrl }: FirmwarePackage): string[] =>
  Number(sendType) === FirmwareSendType.CHUNK ? (ossUrlList ?? []) : [fileUrl]

function recordOf(firmware: FirmwarePackage, saved: readonly SavedFile[]): StoredFirmwareRecord {
  const names = saved.map(({ path }) => path.split('/').pop()!)
  const record: StoredFirmwareRecord = {
    id: firmware.id,
    type: firmware.type,
    remark: firmware.remark,
    fileUploadTime: firmware.fileUploadTime,
    fileSize: firmware.fileSize,
    versionNumber: firmware.versionNumber ?? '',
    typeGroup: firmware.typeGroup ?? '',
    fileDeviceSeries: firmware.parentProductTypeCode,
    fileDeviceType: firmware.productTypeCode,
    fileProtocolVersion: firmware.productModelCode,
  }
  if (Number(firmware.sendType) !== FirmwareSendType.CHUNK) {
    return { ...record, fileBytes: Number(firmware.fileBytes), [names[0]!]: firmware.fileName }
  }
  const chunkList = partsOf(firmware).map((url, chunkIndex) => ({
    id: `${firmware.id}-${chunkIndex}`,
    chunkIndex,
    chunkSize: saved[chunkIndex]!.size,
    timeStampFileName: names[chunkIndex]!,
    chunkFileName: url.split('/').pop()!,
    chunkFileUrl: url,
  }))
  // Devices are found by this name; the address may end otherwise.
  return { ...record, originFileName: firmware.fileName, chunkList }
}

/** Puts a package whose files are saved into the library, in place of an older one. False: the phone had no room. */
export async function saveFirmwareRecord(
  firmware: FirmwarePackage,
  saved: readonly SavedFile[],
  files: Pick<Files, 'remove'> = phone.files,
): Promise<boolean> {
  const isSame = ({ id }: StoredFirmwareRecord) => String(id) === String(firmware.id)
  const index = readFirmwareIndex()
  const rest = index.filter((record) => !isSame(record))
  if (!phone.storage.set(INDEX, [...rest, recordOf(firmware, saved)])) return false

  const ids = listOf<number | string>(IDS).filter((id) => String(id) !== String(firmware.id))
  phone.storage.set(IDS, [...ids, firmware.id])
  const old = index.filter(isSame).flatMap(savedNames)
  await Promise.all(old.map((name) => files.remove(FOLDER + name).catch(() => undefined)))
  return true
}

/** Device types whose models have a list of their own within the series. */
const ownLists: Record<string, string> = {
  705: 'Digitizer',
  707: 'WiFi',
  209: 'EMS_PCS_209',
  302: 'EMS_PCS_302',
}

/** Adds models to those that the phone knows by their product codes. What it knows already is never lost. */
export function writeDeviceModelCaches(series: string, catalogue: readonly DeviceModelRecord[]): void {
  const keys = productModelTypeMap[series] ?? []
  const lists = groupBy(
    catalogue,
    ({ productTypeCode }) => (keys.length > 1 ? ownLists[productTypeCode] : keys[0]) ?? '',
  )
  for (const [key, models] of Object.entries(lists)) {
    if (!key) continue
    const known = new Map(listOf<{ productCode: string }>(key).map((model) => [model.productCode, model]))
    for (const { productTypeCode: _type, ...model } of models) {
      if (model.productCode)
        known.set(String(model.productCode), { ...model, productCode: String(model.productCode) })
    }
    phone.storage.set(key, [...known.values()])
  }
}
