/*
 * Offers a fixed list of firmware packages and makes up their contents on demand.
 * `firmwarePackages` turns the list into the records the app reads, with links under the caller's
 * origin; `firmwareFile` answers for the path behind such a link. Both read the version from the
 * file name and take sizes from `PART`, so what is announced and what is served must change
 * together.
 */
import { FirmwareSendType, FirmwareTypeGroup } from '@/core/enums'
import type { FirmwarePackage } from '@/core/records/firmware'
import { firmware } from '@sim/devices/phone-contents'

const PART = 40_960
const FOLDER = 'service/firmware/'

interface Published {
  id: string
  /** Begins with the product code of the devices on site that it suits. */
  fileName: string
  series: string
  type: string
  /**
   * With a number the package is offered in so many chunks; without one it is sent whole.
   */
  parts?: number
  group?: FirmwareTypeGroup
  time?: string
  remark?: string
}

/** The first four are on simulated phones from the start; the second has been published anew since. */
const published: Published[] = [
  { id: '1', fileName: 'INV600_201004000.binw', series: 'Inverter', type: '202' },
  {
    id: '2',
    fileName: 'WIFI00_201005000.binw',
    series: 'Gateway',
    type: '707',
    time: '2026-06-11 08:00:00',
    remark: 'Published again',
  },
  { id: '3', fileName: 'HYB001_201004000.binw', series: 'PCS', type: '220', parts: 3 },
  {
    id: '4',
    fileName: 'PATCH_201003009.binw',
    series: 'Inverter',
    type: '202',
    group: FirmwareTypeGroup.PATCH,
  },
  {
    id: '5',
    fileName: 'INV600_201005000.binw',
    series: 'Inverter',
    type: '202',
    time: '2026-06-10 16:20:00',
    remark: 'Starts earlier on cloudy mornings',
  },
  { id: '6', fileName: 'INV001_201005000.binw', series: 'Inverter', type: '202', parts: 3 },
  { id: '7', fileName: 'LOG001_201005000.binw', series: 'DTU', type: '706' },
  {
    id: '8',
    fileName: 'POINTS_201005000.binw',
    series: 'DTU',
    type: '706',
    group: FirmwareTypeGroup.POINT_TABLE,
  },
  { id: '9', fileName: 'PCS001_201005000.binw', series: 'EMS_PCS', type: '209' },
]

/**
 * 'INV600_201004000.binw' gives '201.004.000': a dot follows every three digits but the last. A
 * name without an underscore and nine digits gives an empty string.
 */
const versionIn = (fileName: string): string =>
  /_(\d{9})/.exec(fileName)?.[1]?.replace(/(\d{3})(?=\d)/g, '$1.') ?? ''

export const firmwarePackages = (origin: string): FirmwarePackage[] =>
  published.map(({ id, fileName, series, type, parts = 0, group, time, remark }) => {
    const url = `${origin}/sim/storage/${FOLDER}${fileName}`
    // Three parts make 122,880 bytes, shown as 120.00KB; a whole package counts as two, 80.00KB.
    const fileBytes = PART * (parts || 2)
    return {
      id,
      fileName,
      fileUrl: url,
      sendType: parts ? FirmwareSendType.CHUNK : FirmwareSendType.WHOLE_PACKAGE,
      ossUrlList: Array.from({ length: parts }, (_, index) => `${url}.00${index + 1}`),
      fileBytes,
      fileSize: `${(fileBytes / 1024).toFixed(2)}KB`,
      fileUploadTime: time ?? '2026-05-04 09:30:00',
      remark: remark ?? '',
      type: '1',
      typeGroup: group ?? FirmwareTypeGroup.FIRMWARE,
      versionNumber: versionIn(fileName),
      parentProductTypeCode: series,
      productTypeCode: type,
      productModelCode: group === FirmwareTypeGroup.PATCH ? '600.000.000' : null,
    }
  })

/** A package, or one of its parts, as devices on site take it. */
export function firmwareFile(path: string): Uint8Array | undefined {
  if (!path.startsWith(FOLDER)) return undefined
  // Splits only after '.binw': 'HYB001_201004000.binw.002' gives the name and '002', while a plain
  // name leaves `part` undefined.
  const [name = '', part] = path.slice(FOLDER.length).split(/(?<=\.binw)\./)
  return published.some(({ fileName }) => fileName === name)
    ? firmware(versionIn(name), part ? PART : PART * 2)
    : undefined
}
