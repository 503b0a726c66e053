/*
 * Offers firmware packages by product, kind and model, and plays the upgrade of devices. Starting
 * an upgrade stores one entry per serial number in the world's memory; no work is done at that
 * point. Each status request then moves the entry along in taskOf: first the earlier result, then
 * progress from progressOf, and at last an outcome that is kept. The serial number of a status
 * request is the last part of its path.
 */
import { FirmwareTypeGroup, UpgradeStatus } from '@/core/enums'
import type { FirmwareListQuery, FirmwareUpgradeTask } from '@/core/records/firmware'
import type { Call, Routes } from '../call'
import { firmwarePackages } from '../firmware-files'
import { memory } from '../memory'
import { progressOf } from '../work'
import { newId } from '../world'

/**
 * The types go out as subProductTypeCode, and ids are positions counted from 1, so reordering the
 * rows changes the ids.
 */
const series = [
  { productTypeCode: 'Inverter', types: ['202', '201', '206'], zh: '逆变器', en: 'Inverter' },
  { productTypeCode: 'PCS', types: ['220'], zh: '光储一体机', en: 'Hybrid inverter' },
  { productTypeCode: 'DTU', types: ['706'], zh: '数据采集器', en: 'Data logger' },
  { productTypeCode: 'Gateway', types: ['705', '707'], zh: '通讯模块', en: 'Communication module' },
  { productTypeCode: 'EMS_PCS', types: ['209', '302'], zh: '储能变流器', en: 'Energy-storage converter' },
]
/**
 * Object keys are text, so the routes turn them back into numbers before comparing or sending
 * them.
 */
const groups: Record<number, [zh: string, en: string]> = {
  [FirmwareTypeGroup.FIRMWARE]: ['固件', 'Firmware'],
  [FirmwareTypeGroup.PATCH]: ['补丁', 'Patch'],
  [FirmwareTypeGroup.POINT_TABLE]: ['点表', 'Point table'],
}

/** Product codes begin the serial numbers of the devices on site. */
const models = [
  { productCode: 'INV600', productTypeCode: '202', deviceModel: 'SV-50K-T6' },
  { productCode: 'INV001', productTypeCode: '202', deviceModel: 'SV-30K-T1' },
  { productCode: 'HYB001', productTypeCode: '220', deviceModel: 'SV-10K-H1' },
  { productCode: 'LOG001', productTypeCode: '706', deviceModel: 'SV-LOG-2' },
  { productCode: 'WIFI00', productTypeCode: '707', deviceModel: 'SV-WIFI-1' },
  { productCode: 'PCS001', productTypeCode: '209', deviceModel: 'SV-100K-ES' },
]

/**
 * The latest upgrade of one device. Once end is set, it answers all further status requests.
 */
interface Upgrade {
  id: string
  fileName: string
  /** The cloud needs a moment until it tells of it, and tells of the last one first. */
  told: boolean
  /**
   * Answers the first status request, as if the new upgrade were not known yet.
   */
  before: FirmwareUpgradeTask
  end?: FirmwareUpgradeTask
}
/**
 * Keyed by serial number, so a new upgrade replaces the last one of that device.
 */
const upgradesOf = memory(() => new Map<string, Upgrade>())

/** What devices show of their upgrade half a year ago. */
const former: FirmwareUpgradeTask = {
  upgradeStatus: UpgradeStatus.SUCCESS,
  progress: 100,
  upgradeStatusText: '',
  upgradeFileName: 'INV_201003000.binw',
}

/**
 * Asking changes the entry, so the answer depends on how often it was asked. A device without an
 * upgrade shows the former one.
 */
function taskOf({ world, lang }: Call, upgrade: Upgrade | undefined): FirmwareUpgradeTask {
  if (!upgrade) return former
  if (!upgrade.told) {
    upgrade.told = true
    return upgrade.before
  }
  if (upgrade.end) return upgrade.end
  const { id, fileName } = upgrade
  const { state, percent: progress, reason } = progressOf(world, 'upgrade', id, 4)
  // The assignment stores the outcome and returns it. It looks like the former success but names
  // the new file, and later requests no longer need progressOf.
  if (state === 'done') return (upgrade.end = { ...former, upgradeFileName: fileName })
  const running = lang.startsWith('zh') ? '设备正在接收固件' : 'The device is taking the firmware'
  // Refused and running share this shape. A refused upgrade has no status text and gives the
  // reason as its description; a running one says what is going on.
  const task: FirmwareUpgradeTask = {
    upgradeStatus: String(state === 'refused' ? UpgradeStatus.FAIL : UpgradeStatus.UPGRADING),
    progress,
    upgradeStatusText: state === 'refused' ? '' : lang.startsWith('zh') ? '传输中' : 'Transfer',
    deviceUpgradeDescribeText: state === 'refused' ? reason : running,
    fileName,
    upgradeFileName: fileName,
  }
  // A refusal is final and kept. A running task is not stored, so that the next request computes
  // fresh progress.
  if (state === 'refused') upgrade.end = task
  return task
}

/**
 * Without a list of product types nothing matches. The kind may come as number or text, so both
 * sides are converted.
 */
const listed = ({ origin, body }: Call<Partial<FirmwareListQuery>>) =>
  firmwarePackages(origin).filter(
    ({ productTypeCode, typeGroup }) =>
      body.productTypeCodeList?.includes(productTypeCode) && Number(typeGroup) === Number(body.typeGroup),
  )

export const routes: Routes = {
  '/sys/devProductModel/getFirmwareManagementProduct': ({ lang }: Call) =>
    series.map(({ productTypeCode, types, zh, en }, index) => ({
      id: String(index + 1),
      productTypeCode,
      productName: lang.startsWith('zh') ? zh : en,
      subProductTypeCode: types,
    })),
  getGroupTabByDeviceSeriesApi: ({ body, lang, origin }: Call<{ parentProductTypeCode: string }>) => {
    // Tabs are shown for those kinds alone of which this series has a package.
    const own = firmwarePackages(origin).filter(
      ({ parentProductTypeCode }) => parentProductTypeCode === body.parentProductTypeCode,
    )
    return Object.entries(groups)
      .filter(([group]) => own.some(({ typeGroup }) => Number(typeGroup) === Number(group)))
      .map(([group, [zh, en]]) => ({
        typeGroup: Number(group),
        typeGroupName: lang.startsWith('zh') ? zh : en,
      }))
  },
  getDeviceTypeFirmwareListApi: (call: Call<FirmwareListQuery>) => {
    const packages = listed(call)
    return models
      .map((model, index) => {
        // A package belongs to the model whose product code begins its file name. The filter makes
        // a new array, so reversing it leaves the shared list in order.
        const own = packages.filter(({ fileName }) => fileName.startsWith(model.productCode)).reverse()
        // Ids are given before empty models are filtered out, so a model keeps its id whatever is
        // searched. Sizes are converted before adding: '1000' and '2500' make 3500 instead of a
        // longer text.
        return {
          id: String(index + 1),
          deviceModel: model.deviceModel,
          name: model.deviceModel,
          fileSize: own.reduce((sum, { fileBytes }) => sum + Number(fileBytes), 0),
          firmwareList: own,
        }
      })
      .filter(
        ({ firmwareList, deviceModel }) =>
          firmwareList.length && deviceModel.toLowerCase().includes(call.body.deviceModel.toLowerCase()),
      )
  },
  getAllDeviceTypeListApi: ({ body }: Call<FirmwareListQuery>) =>
    models.filter(({ productTypeCode }) => body.productTypeCodeList.includes(productTypeCode)),
  '/device/devFirmwareModel/getPatchListByTypeGroup': listed,
  // Returns packages the app holds in an earlier upload. Times are compared as they come, as text,
  // so their format must sort by time. An equal time is not an update.
  checkLocalFirmwareUpdateApi: ({
    body,
    origin,
  }: Call<{ id: string | number; fileUploadTime: string }[]>) => ({
    firmwareList: firmwarePackages(origin).filter(({ id, fileUploadTime }) =>
      body.some((own) => String(own.id) === id && own.fileUploadTime < fileUploadTime),
    ),
  }),

  getFirmwareListByCodeApi: ({
    body,
    origin,
  }: Call<{ productTypeCode: string; typeGroup: number | string }>) =>
    firmwarePackages(origin).filter(
      ({ productTypeCode, typeGroup }) =>
        productTypeCode === body.productTypeCode && Number(typeGroup) === Number(body.typeGroup),
    ),
  upgradeFirmwareApi: ({ world, body, origin }: Call<{ firmwareId: string; snList: string[] }>) => {
    const chosen = firmwarePackages(origin).find(({ id }) => id === String(body.firmwareId))
    // An unknown package gives undefined, unlike the null of a started upgrade, and no device is
    // touched.
    if (!chosen) return undefined
    for (const sn of body.snList) {
      const upgrades = upgradesOf(world)
      // Read before the entry is replaced. If file A was finished and B starts, the first request
      // still shows A and the next ones follow B. An upgrade without an outcome falls back to the
      // former one.
      const before = upgrades.get(sn)?.end ?? former
      upgrades.set(sn, { id: newId(world), fileName: chosen.fileName, told: false, before })
    }
    return null
  },
  '/device/devFirmwareUpgradeRecordModel/getFirmwareUpgradeStatus/': (call: Call) =>
    taskOf(call, upgradesOf(call.world).get(call.path.split('/').pop()!)),
}
