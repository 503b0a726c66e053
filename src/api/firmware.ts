/*
 * Finds firmware by series, model and type group, starts upgrades and follows their progress.
 * `FirmwareTypeGroup` is imported as a value because its members are the keys of a lookup table at
 * run time. Most requests are fixed when the module loads, but the patch list picks its `code` on
 * each call and the upgrade status builds its path on each call.
 */
import { FirmwareTypeGroup } from '@/core/enums'
import { endpoint } from '@/core/http/endpoint'
import type {
  DeviceModelRecord,
  FirmwareGroupTab,
  FirmwareListQuery,
  FirmwareModelEntry,
  FirmwarePackage,
  FirmwareSeriesRecord,
  FirmwareUpgradeTask,
} from '@/core/records/firmware'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

export const getFirmwareManagementProductApi = reshapedEndpoint<void, FirmwareSeriesRecord[]>(
  '/sys/devProductModel/getFirmwareManagementProduct',
  emptyBody,
)
export const getGroupTabByDeviceSeriesApi = endpoint<{ parentProductTypeCode: string }, FirmwareGroupTab[]>(
  '/device/devFirmwareModel/getGroupTabByDeviceSeries',
)
export const getDeviceTypeFirmwareListApi = endpoint<FirmwareListQuery, FirmwareModelEntry[]>(
  '/device/devFirmwareModel/getDeviceTypeFirmwareList',
  { code: 'Firmware' },
)
export const getAllDeviceTypeListApi = endpoint<FirmwareListQuery, DeviceModelRecord[]>(
  '/device/devFirmwareModel/getAllDeviceTypeList',
)

/**
 * Not exported: callers go through `getPatchListByTypeGroupApi`, which adds the `code` that
 * belongs to the type group.
 */
const patchList = endpoint<FirmwareListQuery, FirmwarePackage[]>(
  '/device/devFirmwareModel/getPatchListByTypeGroup',
)
/**
 * Partial, since not every group needs an entry. `PATCH` gives 'Patch'; a group that is not listed
 * gives undefined, and the request is then made without a code of its own.
 */
const patchCodes: Partial<Record<FirmwareTypeGroup, string>> = {
  [FirmwareTypeGroup.PATCH]: 'Patch',
  [FirmwareTypeGroup.POINT_TABLE]: 'PointTable',
  [FirmwareTypeGroup.TOPOLOGY]: 'Topology',
}
export const getPatchListByTypeGroupApi = (query: FirmwareListQuery) =>
  patchList(query, patchCodes[query.typeGroup])

/** Which of the packages on the phone were published anew. */
export const checkLocalFirmwareUpdateApi = endpoint<
  { id: number | string; fileUploadTime: string }[],
  { firmwareList?: FirmwarePackage[] } | null
>('/device/devFirmwareModel/checkLocalFirmwareUpdate')

/**
 * `typeGroup` also accepts any string, so the compiler does not check it against the enum.
 */
export const getFirmwareListByCodeApi = endpoint<
  {
    parentProductTypeCode: string
    productTypeCode: string
    snList: string[]
    typeGroup: FirmwareTypeGroup | string
  },
  FirmwarePackage[]
>('/device/devFirmwareModel/getFirmwareListByCode')
/**
 * One package goes to every serial number in the list, so the list must hold only devices that
 * this package fits.
 */
export const upgradeFirmwareApi = endpoint<{ firmwareId: number | string; snList: string[] }, unknown>(
  '/device/devFirmwareModel/upgradeFirmware',
  { code: 'FirmwareUpgradeButton', once: true },
)

/**
 * The closing slash is needed, because the serial number is appended directly.
 */
const statusPath = '/device/devFirmwareUpgradeRecordModel/getFirmwareUpgradeStatus/'
/**
 * The serial number is part of the path, so a new endpoint is built for each call and sent an
 * empty object. Encoding keeps the number within one path segment: 'A/1' becomes 'A%2F1'. The
 * reply can be null.
 */
export const getFirmwareUpgradeStatusApi = ({ snCode }: { snCode: string }) =>
  endpoint<object, FirmwareUpgradeTask | null>(statusPath + encodeURIComponent(snCode))({})
