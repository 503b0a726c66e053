/*
 * Works out what series and icon a device's type has, what reports through it and what state it is
 * in, and gathers this for the list and the details. Devices are linked by serial number: the pn
 * of a logger or an inverter is the sn of the module it reports through. For the energy figures, a
 * plant's source is cut down to one inverter.
 */
import { DeviceName, DeviceStatus, DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import { settings } from '@/core/settings/settings'
import { devices, isInverter, type DemoDevice } from './data/devices/devices'
import { presentOf } from './clock'
import { plantOf } from './data/plants/plants'
import type { Source } from './energy'
import { labelsOf } from './labels'
import { plantSource } from './plant-records'
import { daylightOf } from './sun'

/**
 * Both kinds of module, 4G and WiFi, share the series GATEWAY, which is how loadsOf recognises a
 * module.
 */
const series: Record<string, DeviceName> = {
  [DeviceType.INVERTER]: DeviceName.INVERTER,
  [DeviceType.HYBRID_INVERTER]: DeviceName.PCS,
  [DeviceType.DTU]: DeviceName.DTU,
  [DeviceType.FOURTH_GENERATION]: DeviceName.GATEWAY,
  [DeviceType.WIFI]: DeviceName.GATEWAY,
  [DeviceType.CHARGINGPILE]: DeviceName.CHARGER,
  [DeviceType.AMMETER]: DeviceName.METER,
  [DeviceType.WEATHER_INSTRUMENT]: DeviceName.METEOROGRAPH,
}

const icons: Record<string, string> = {
  [DeviceType.INVERTER]: '12343',
  [DeviceType.HYBRID_INVERTER]: '12234',
  [DeviceType.DTU]: '13338',
  [DeviceType.FOURTH_GENERATION]: '通讯模块-4G',
  [DeviceType.WIFI]: '通讯模块-WiFi',
  [DeviceType.AMMETER]: '电表',
  [DeviceType.WEATHER_INSTRUMENT]: '气象仪',
}

export { isInverter }

export const seriesOf = ({ productTypeCode }: DemoDevice) => series[productTypeCode]

export const deviceOf = (sn: string): DemoDevice | undefined => devices.find((device) => device.sn === sn)

/** The loggers and inverters that report through a module. */
export const loadedOn = (pn: string): DemoDevice[] => {
  const loaded = devices.filter((device) => device.pn === pn)
  return [
    ...loaded.filter(({ productTypeCode }) => productTypeCode === DeviceType.DTU),
    ...loaded.filter(isInverter),
  ]
}

/** The devices that a module or a data logger speaks for. */
export const loadsOf = (device: DemoDevice): DemoDevice[] => {
  // A logger's inverters are found through the pn they share, not through the logger's own sn, so
  // this takes one logger to a module. A module is looked up by its sn and counts its loggers too.
  if (device.productTypeCode === DeviceType.DTU) return loadedOn(device.pn).filter(isInverter)
  return seriesOf(device) === DeviceName.GATEWAY ? loadedOn(device.sn) : []
}

/** An inverter's part of its plant. */
export function deviceSource({ powerPlantId, sn }: DemoDevice): Source {
  // The id must be the inverter's own: finished months are remembered by source id and month, and
  // under the plant's id an inverter could get the whole plant's energy. The plant has to exist,
  // as the assertion doesn't check.
  const plant = plantSource(plantOf(powerPlantId)!)
  return { ...plant, id: sn, branches: plant.branches.filter((branch) => branch.sn === sn) }
}

/** Empty for the EV charger, which has none. */
export function iconOf({ productTypeCode }: DemoDevice): string {
  const icon = icons[productTypeCode]
  return icon ? `${settings.objectStorageUrl}/web/icon/${icon}.svg` : ''
}

/** Without a battery an inverter stands by in the dark. */
export function statusOf({ deviceStatus, productTypeCode }: DemoDevice, now: Date): number {
  // Only the inverter without a battery can change state here; other devices keep their stored
  // deviceStatus.
  const { date, slot } = presentOf(now)
  const sleeps = productTypeCode === DeviceType.INVERTER && !daylightOf(date).power[slot]
  return sleeps ? DeviceStatus.STANDBY : deviceStatus
}

/**
 * The word for standby stands among the inverter labels, the others among the device labels. Any
 * status but STANDBY and RUN reads as online.
 */
async function statusNameOf(status: number, lang: string): Promise<string> {
  if (status === DeviceStatus.STANDBY) return (await labelsOf('inverters', lang)).halt ?? ''
  const { online = '', run = '' } = await labelsOf('devices', lang)
  return status === DeviceStatus.RUN ? run : online
}

/** What the list and the details of a device share. */
export async function sharedFields(device: DemoDevice, { lang, now }: DemoMoment) {
  const labels = await labelsOf('devices', lang)
  // Worked out once, so that the code and its name agree.
  const deviceStatus = statusOf(device, now)
  const {
    batteryCapacity = null,
    cmSysVersion = null,
    createdTime,
    deviceModel = null,
    expirationTime = null,
    id,
    name,
    paramVersionDcac = null,
    paramVersionDcdc = null,
    platformVersion = null,
    pn,
    powerPlantId,
    productModelCode,
    productTypeCode,
    ratedPower = 0,
    sn,
    softwareVersionApp = null,
    softwareVersionBootloader = null,
    sysVersionDcac = null,
    sysVersionDcdc = null,
    userKwp = null,
  } = device
  // Absent optional values have become null by now, and an absent ratedPower 0. The type's name is
  // looked up under a key such as type706.
  return {
    batteryCapacity,
    capacity: null,
    cmLoadedNumber: loadsOf(device).length,
    cmSysVersion,
    createdTime,
    dataSourceCode: '100',
    deviceModel,
    deviceStatus,
    deviceStatusName: await statusNameOf(deviceStatus, lang),
    expirationTime,
    id,
    name,
    paramVersionDcac,
    paramVersionDcdc,
    platformVersion,
    pn,
    powerPlantId,
    powerPlantName: plantOf(powerPlantId)?.name ?? '',
    productCodeName: labels[`type${productTypeCode}`] ?? '',
    productModelCode,
    productTypeCode,
    ratedPower,
    sn,
    softwareVersionApp,
    softwareVersionBootloader,
    sysVersionDcac,
    sysVersionDcdc,
    userKwp,
  }
}
