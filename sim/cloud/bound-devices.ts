/*
 * Keeps the devices that users bind to their plants, and builds the full records the app shows for
 * them. A new device goes into the world's list of additions; the readers pass that list through
 * `apply`, so later edits and removals count. The rest follows from the device's age by the call's
 * clock: silent at first, then standing by or online.
 */
import dayjs from 'dayjs'
import { pick } from 'es-toolkit'
import { CommStatus, DeviceStatus, DeviceType } from '@/core/enums'
import type { DeviceRecord } from '@/core/records/device'
import { formatCurrentTime } from '@/demo/clock'
import { deviceOf } from '@/demo/device-records'
import { labelsOf } from '@/demo/labels'
import type { Call } from './call'
import { stateName, twinOf } from './standing-devices'
import { newId, type World } from './world'

/** A new device is silent for so long. Tests move the clock. */
const FIRST_REPORT = 60

/** Modules speak for the others. */
const modules: string[] = [DeviceType.FOURTH_GENERATION, DeviceType.WIFI, DeviceType.GPS]
/**
 * Strings are compared, not numbers: '707' passes and '202' does not, which works while the codes
 * have three digits.
 */
const communicates = (type: string) => type >= '700' && type !== DeviceType.CHARGINGPILE

type New = Pick<DeviceRecord, 'sn' | 'productTypeCode' | 'powerPlantId'> & Partial<DeviceRecord>

export function addDevice({ world, now }: Call<never>, device: New): void {
  // The defaults before the spread give way to the caller's fields; id and creation time come
  // after it and do not, since the first report is counted from that time.
  world.devices.add({
    name: device.sn,
    dataSourceCode: '100',
    productModelCode: '001.000.000',
    ...device,
    id: newId(world),
    createdTime: formatCurrentTime(now),
  } as DeviceRecord)
}

export const isBound = ({ devices }: World, sn: string): boolean =>
  devices.apply(devices.added).some((device) => device.sn === sn)

/**
 * dayjs cuts to whole seconds: 59.9 seconds are still too few.
 */
export const hasReported = ({ createdTime }: DeviceRecord, now: Date): boolean =>
  dayjs(now).diff(createdTime, 'second') >= FIRST_REPORT

/** The devices that users bound. They have seen no sun yet: after their first report they stand by. */
export async function boundDevices(call: Call<never>): Promise<DeviceRecord[]> {
  const { world, now, lang } = call
  const labels = await labelsOf('devices', lang)
  const bound = world.devices.apply(world.devices.added)
  return bound.map((device) => {
    const { sn, productTypeCode: type, powerPlantId } = device
    const isModule = modules.includes(type)
    const near = bound.filter((other) => other.powerPlantId === powerPlantId)
    // Additions stand newest first, so a device that is no module itself takes the module bound
    // last at its plant.
    const module = isModule ? device : near.find((other) => modules.includes(other.productTypeCode))
    const known = {
      ...device,
      pn: module?.sn ?? device.pn ?? '',
      productCodeName: labels[`type${type}`] ?? '',
      ...(type === DeviceType.FOURTH_GENERATION && {
        // The first data plan.
        expirationTime: dayjs(device.createdTime).add(1, 'year').format('YYYY-MM-DD'),
      }),
      ...(isModule && {
        cmLoadedNumber: near.filter((other) => !modules.includes(other.productTypeCode)).length,
      }),
    }
    const state = (deviceStatus: number) => ({
      deviceStatus,
      deviceStatusName: stateName(deviceStatus, lang),
    })
    if (!hasReported(device, now))
      return { ...known, ...state(DeviceStatus.OFFLINE), updatedTime: null, updatedTimestamp: null }
    // Without a twin, the bound record's own model and rated power stay.
    return {
      ...known,
      ...pick(deviceOf(twinOf(call, sn)) ?? device, ['deviceModel', 'ratedPower']),
      ...state(communicates(type) ? CommStatus.ONLINE : DeviceStatus.STANDBY),
      ...(!communicates(type) && { realTimePower: 0, electricToday: 0, fullHour: 0 }),
      updatedTime: formatCurrentTime(now),
      updatedTimestamp: now.getTime(),
    }
  })
}
