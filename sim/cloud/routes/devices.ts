/*
 * Lists, counts, describes and edits the devices of the simulated cloud. Lists merge bound,
 * recorded and standing devices, lay the world's edits over them, and then add charger states and
 * plant names before filtering. Counting reuses the same list, so totals follow renames and
 * removals as the list does. Single devices are looked up through details, which other routes
 * import as well. Edits go into world.devices rather than into the records, and replacing a device
 * removes the old one and adds a new one that takes over its place.
 */
import { pick, uniq } from 'es-toolkit'
import { CommStatus, DeviceName, DeviceStatus, DeviceType, StationStatusEnum } from '@/core/enums'
import type { PagedResult } from '@/core/http/envelope'
import type {
  DeviceCountEntry,
  DeviceDetailRecord,
  DeviceListQuery,
  DeviceRecord,
  DeviceStatusCount,
} from '@/core/records/device'
import { paged } from '@/demo/answers'
import { getDeviceModelByDeviceCode } from '@/on-site/devices/product-types'
import { addDevice, boundDevices } from '../bound-devices'
import { Refusal, type Call, type Routes } from '../call'
import { chargerStatus } from '../charges'
import { standingDetails, standingDevices } from '../standing-devices'
import { allPlants, recordedId, refuseDevice } from './plants'

const DEVICES = '/device/devDeviceModel'
const DETAILS = `${DEVICES}/getDeviceDetails`

/**
 * Maps product type codes to the series that queries call parentCode. Three codes share Gateway,
 * so the values contain duplicates.
 */
const series: Record<string, string> = {
  '202': 'Inverter',
  '209': 'EMS_PCS',
  '220': 'PCS',
  '705': 'Gateway',
  '706': 'DTU',
  '707': 'Gateway',
  '708': 'Gateway',
  '720': 'Meter',
  '721': 'PackagedSubstation',
  '722': 'Meteorograph',
  '730': 'Charger',
}

type DeviceQuery = Partial<DeviceListQuery> & { plantId?: string }

/**
 * Two station states stand for device states under other numbers. Normal covers running and
 * standby: three running and two on standby make five normal devices.
 */
const states: Record<number, readonly number[]> = {
  [StationStatusEnum.DEVICE_NORMAL]: [DeviceStatus.RUN, DeviceStatus.STANDBY],
  [StationStatusEnum.COMMUNCATION_NORMAL]: [CommStatus.ONLINE],
}
/**
 * Builds a filter for one state. An empty or zero state lets every device through, and a state
 * without an entry above is compared directly. Number() evens out codes that arrive as text.
 */
const isIn = (state: number | string = '') => {
  const wanted = states[Number(state)] ?? [Number(state)]
  return ({ deviceStatus }: DeviceRecord) => !Number(state) || wanted.includes(Number(deviceStatus))
}

/** A renamed plant is renamed on its devices, too. */
const withPlantName =
  ({ world }: Call) =>
  <Device extends { powerPlantId: string; powerPlantName: string }>(device: Device): Device => {
    // A stub with id and name is enough to look up the present name. If no plant comes back, the
    // device keeps the name it has.
    const [plant] = world.plants.apply([{ id: device.powerPlantId, name: device.powerPlantName }])
    return plant ? { ...device, powerPlantName: plant.name } : device
  }

/**
 * A charger's status follows its charge, not the record, except that an offline charger stays
 * offline.
 */
const withCharge =
  ({ world }: Call) =>
  <Device extends { sn: string; deviceStatus?: number | null; productTypeCode?: string | null }>(
    device: Device,
  ): Device =>
    device.productTypeCode === DeviceType.CHARGINGPILE && device.deviceStatus !== DeviceStatus.OFFLINE
      ? { ...device, deviceStatus: chargerStatus(world, device.sn) }
      : device

/** All devices that answer the query: the bound ones, the recorded ones and those of kinds that nobody recorded. */
export async function devicesOf(call: Call, asked: DeviceQuery): Promise<DeviceRecord[]> {
  const { world } = call
  // The demo knows plants by their recorded id, so the id is translated first. The spread adds
  // nothing when no plant was asked for.
  const query = { ...asked, ...(asked.plantId && { plantId: recordedId(asked.plantId) }) }
  const { minRatedPower, maxRatedPower } = query
  const path = `${DEVICES}/${query.plantId ? 'devicePageByPlantId' : 'devicePage'}`
  // Status and paging are taken out of the demo request because charger states change and other
  // devices join afterwards. Filtering or cutting pages earlier would give wrong matches and
  // totals.
  const all = { ...query, deviceStatus: '', pageNo: 1, pageSize: 1000 }
  const recorded = await call.demo<PagedResult<DeviceRecord>>(path, all)
  // The demo site lists a plant's chargers only when asked for them.
  const chargers =
    query.plantId && !query.parentCode
      ? await call.demo<PagedResult<DeviceRecord>>(path, { ...all, parentCode: DeviceName.CHARGER })
      : undefined
  // Applied to the bound and standing devices, which did not go through the demo's own query. It
  // compares with the translated plant id.
  const isAsked = (device: DeviceRecord) =>
    (!query.plantId || device.powerPlantId === query.plantId) &&
    (!query.parentCode || series[device.productTypeCode] === query.parentCode)
  const plants = (await allPlants(call as Call<never>)).map(({ id }) => id)
  // Hides devices of plants that the user does not see, but just for newcomers and for plants
  // added in this world. For other users a recorded device stays even if its plant is not in the
  // list.
  const isForeign = (id: string) =>
    !plants.includes(id) && (call.user.isNewcomer || world.plants.added.some((plant) => plant.id === id))
  const text = query.snOrDeviceName?.toLowerCase() ?? ''
  // The order matters: edits, charger states and plant names come first, so that a renamed device
  // is found by its new name and a charger by its present state. The text may match serial number
  // or name in any case. Both power limits are inclusive, and an empty one does not limit.
  return world.devices
    .apply([
      ...(await boundDevices(call as Call<never>)).filter(isAsked),
      ...(recorded?.records ?? []),
      ...(chargers?.records ?? []),
      ...(await standingDevices(call)).filter(isAsked),
    ])
    .map(withCharge(call))
    .map(withPlantName(call))
    .filter(({ powerPlantId }) => !isForeign(powerPlantId))
    .filter(({ sn, name }) => `${sn} ${name}`.toLowerCase().includes(text))
    .filter(({ ratedPower }) => !minRatedPower || ratedPower >= Number(minRatedPower))
    .filter(({ ratedPower }) => !maxRatedPower || ratedPower <= Number(maxRatedPower))
    .filter(isIn(query.deviceStatus))
}

/**
 * Pages are cut here, after all filters, so that the total counts matching devices.
 */
const devices = async (call: Call<DeviceListQuery & { plantId?: string }>) =>
  paged(await devicesOf(call, call.body), call.body)

/** How many devices of a series are in each state. */
async function counts(
  call: Call<Pick<DeviceListQuery, 'minRatedPower' | 'maxRatedPower'> & { productTypeCode: string }>,
): Promise<DeviceStatusCount> {
  // The productTypeCode of this request holds a series, hence the new name. No state is passed on,
  // so one list serves all the counts below.
  const { productTypeCode: parentCode, ...ratedPower } = call.body
  const found = await devicesOf(call, { parentCode, ...ratedPower })
  const count = (state: number) => found.filter(isIn(state)).length
  return {
    sumNumber: found.length,
    normal: count(StationStatusEnum.DEVICE_NORMAL),
    online: count(StationStatusEnum.COMMUNCATION_NORMAL),
    alarm: count(StationStatusEnum.DEVICE_ALARM),
    shutdown: count(StationStatusEnum.DEVICE_BREAKDOWN),
    offline: count(StationStatusEnum.OFFLINE),
  }
}

export async function details(call: Call<{ sn: string }>): Promise<DeviceDetailRecord | undefined> {
  const { world, body } = call
  const bound = (await boundDevices(call as Call<never>)).find(({ sn }) => sn === body.sn)
  // A function, so that the demo is asked only if the device is neither bound nor standing.
  const recorded = () => call.demo<DeviceDetailRecord>(DETAILS, { sn: body.sn })
  const device =
    (bound as DeviceDetailRecord | undefined) ?? (await standingDetails(call, body.sn)) ?? (await recorded())
  // Edits are laid over the single device just as in lists. Nothing found means undefined, which
  // callers must handle.
  const [found] = world.devices
    .apply(device ? [device] : [])
    .map(withCharge(call))
    .map(withPlantName(call))
  const parentProductTypeCode = getDeviceModelByDeviceCode(found?.productTypeCode ?? '')
  // Spread last, the device's own parentProductTypeCode wins over the derived one if it has the
  // field.
  return found && { parentProductTypeCode, ...found }
}

export const routes: Routes = {
  [`${DEVICES}/devicePage`]: devices,
  [`${DEVICES}/devicePageByPlantId`]: devices,

  deviceStatusListApi: counts,
  commStatusListApi: counts,

  [`${DEVICES}/deviceCountByPlantId`]: async (call: Call<{ plantId: string }>) => {
    const { plantId } = call.body
    const recorded = await call.demo<DeviceCountEntry[]>(undefined, { plantId: recordedId(plantId) })
    // Starts with the total, then the recorded series, then the known ones. After uniq each series
    // has one entry, even with no devices, and Promise.all keeps this order.
    const codes = ['total', ...(recorded ?? []).map(({ parentCode }) => parentCode), ...Object.values(series)]
    return Promise.all(
      uniq(codes).map(async (parentCode): Promise<DeviceCountEntry> => {
        const own = await devicesOf(call, parentCode === 'total' ? { plantId } : { plantId, parentCode })
        const count = (state: number) => own.filter(isIn(state)).length
        return {
          parentCode,
          deviceCount: own.length,
          deviceStatusCountBO: {
            sumNumber: own.length,
            alarmNumber: count(DeviceStatus.ALARM),
            faultNumber: count(DeviceStatus.FAULT),
            offlineNumber: count(DeviceStatus.OFFLINE),
            runningNumber: count(DeviceStatus.RUN),
            standbyNumber: count(DeviceStatus.STANDBY),
            onlineNumber: count(CommStatus.ONLINE),
          },
        }
      }),
    )
  },

  [DETAILS]: details,
  getLatestReportTimeApi: async (call: Call<{ sn: string }>) => {
    const bound = (await boundDevices(call as Call<never>)).find(({ sn }) => sn === call.body.sn)
    // Bound devices answer from their own record; for others the demo is asked.
    return bound ? bound.updatedTime : call.demo()
  },
  loadedDevicePageApi: async (call: Call<{ pn: string; pageNo: number; pageSize: number }>) => {
    const { body, demo } = call
    // A device whose pn equals its own sn is left out, so it is not listed as loaded on itself.
    // With no bound device left, the demo answers.
    const bound = (await boundDevices(call as Call<never>)).filter(
      ({ pn, sn }) => pn === body.pn && pn !== sn,
    )
    return bound.length ? paged(bound, body) : demo()
  },
  getDeviceInfoApi: async (call: Call<{ sn: string }>) => {
    const device = await details(call)
    // The numbers of devices online and offline are taken from the list entry, found by series and
    // serial number. Without an entry both are 0.
    const [listed] = await devicesOf(call, {
      parentCode: series[device?.productTypeCode ?? ''],
      snOrDeviceName: device?.sn,
    })
    const { onlineNumber = 0, offlineNumber = 0 } = listed ?? {}
    return device && { ...device, deviceTypeName: device.productCodeName, onlineNumber, offlineNumber }
  },

  [`${DEVICES}/updateDevice`]: ({ world, body }: Call<{ id: string; deviceName: string }>) => {
    if (!body.deviceName) throw new Refusal('请输入名称', 'The device needs a name')
    world.devices.edit(body.id, { name: body.deviceName })
    return null
  },
  [`${DEVICES}/updateDeviceKwp`]: ({
    world,
    body,
  }: Call<{ id: string; userKwp?: number | string; batteryCapacity?: number | string }>) => {
    const { id, userKwp, batteryCapacity } = body
    // A field that was not sent is left out instead of being set to undefined, so the edit does
    // not touch it. A sent '0' is kept as 0.
    world.devices.edit(id, {
      ...(userKwp !== undefined && { userKwp: Number(userKwp) }),
      ...(batteryCapacity !== undefined && { batteryCapacity: Number(batteryCapacity) }),
    })
    return null
  },
  [`${DEVICES}/unbindDevice`]: ({ world, body }: Call<{ id: string }>) => {
    world.devices.remove(body.id)
    return null
  },
  [`${DEVICES}/batchDeleteDevice`]: ({ world, body }: Call<{ deviceIdList: string[] }>) => {
    for (const id of body.deviceIdList) world.devices.remove(id)
    return null
  },
  [`${DEVICES}/exchangeDeviceManually`]: async (call: Call<{ newSn: string; oldSn: string }>) => {
    const { oldSn, newSn: sn } = call.body
    // Looks up the old device with the same call but another body, since details reads sn from
    // there.
    const old = (await details({ ...call, body: { sn: oldSn } })) as DeviceRecord | undefined
    if (!old) throw new Refusal('设备不存在', 'There is no such device')
    // Must come before the removal: if the new number is refused, the old device is still there.
    await refuseDevice(call as Call<never>, sn)
    call.world.devices.remove(old.id)
    // The new device inherits plant, owner and model. A name that was just the old number changes
    // with it: 'A1' becomes 'B2', while 'Roof' stays. A pn equal to the old number is emptied, so
    // the new device does not refer to the removed one.
    addDevice(call as Call<never>, {
      ...pick(old, ['powerPlantId', 'powerPlantName', 'ownerName', 'organizationName']),
      ...pick(old, ['productTypeCode', 'productModelCode', 'deviceModel', 'ratedPower', 'userKwp']),
      ...{ sn, name: old.name === oldSn ? sn : old.name, pn: old.pn === oldSn ? '' : old.pn },
    })
    return null
  },
}
