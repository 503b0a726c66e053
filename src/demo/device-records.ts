import dayjs from 'dayjs'
import { DeviceName, DeviceStatus, DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { DeviceRecord } from '@/core/records/device'
import { settings } from '@/core/settings/settings'
import { formatCurrentTime } from './clock'
import { devices, isInverter, type DemoDevice } from './data/devices/devices'
import { owner, plantOf, written } from './data/plants/plants'
import { labelsOf } from './labels'
import { regionOf } from './plant-records'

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

/** Empty for the EV charger, which has none. */
export function iconOf({ productTypeCode }: DemoDevice): string {
  const icon = icons[productTypeCode]
  return icon ? `${settings.objectStorageUrl}/web/icon/${icon}.svg` : ''
}

/** What the list and the details of a device share. */
export async function sharedFields(device: DemoDevice, lang: string) {
  const labels = await labelsOf('devices', lang)
  const {
    batteryCapacity = null,
    cmSysVersion = null,
    createdTime,
    deviceModel = null,
    deviceStatus,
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
  return {
    batteryCapacity,
    capacity: null,
    cmLoadedNumber: seriesOf(device) === DeviceName.GATEWAY ? loadedOn(sn).length : 0,
    cmSysVersion,
    createdTime,
    dataSourceCode: '100',
    deviceModel,
    deviceStatus,
    deviceStatusName: (deviceStatus === DeviceStatus.RUN ? labels.run : labels.online) ?? '',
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

/** What a device doesn't measure. */
const unmeasured = {
  dailyCharge: null,
  cumulativeCharge: null,
  realTimePower: 0,
  ratedVoltage: 0,
  electricToday: 0,
  electricMonth: 0,
  electricYear: 0,
  electricTotal: 0,
  runtimeTotal: 0,
  cmSimNo: null,
  plantLongitude: null,
  plantDimension: null,
  plantAddress: null,
  communicationProtocolVersion: null,
  realTimeVoltage: null,
  realTimeCurrent: null,
  fullHour: 0,
  signalStrength: '--',
  onlineNumber: 0,
  offlineNumber: 0,
  gridConnected: 0,
  currPosTotalActiveErg: null,
  currReverseTotalActiveErg: null,
  todayPosTotalActiveErg: null,
  currPosTotalActiveErgInPlant: null,
  todayCurrReverseTotalActiveErg: null,
  currReverseTotalActiveErgInPlant: null,
  totalActivePower: null,
  arrPlaneIrradiance: null,
  horizontalIrradiance: '--',
  obliqueIrradiance: '--',
  envAirTemp: null,
  relativeHumidity: null,
  modelPlaneTemp: null,
  windSpeed: null,
  windDirection: null,
  operateTime: null,
  chargingStartTime: null,
  chargingEndTime: null,
  chargedAmount: null,
  chargedTime: null,
  chargingActualVoltage: null,
  chargingActualCurrent: null,
  chargingActualPower: null,
}

const REPORTED_AGO = 10_000

export async function deviceListItem(device: DemoDevice, { lang, now }: DemoMoment): Promise<DeviceRecord> {
  const plant = plantOf(device.powerPlantId)
  if (!plant) throw new Error(`${device.sn} belongs to no plant of the demo world.`)
  const { names, codes } = regionOf(plant, lang)
  const reported = dayjs(now).subtract(REPORTED_AGO, 'ms').toDate()
  const shared = await sharedFields(device, lang)
  return {
    ...unmeasured,
    ...device,
    ...shared,
    ...codes,
    region: names.map((name) => `${name} `).join(''),
    organizationName: written(plant.organization.name, lang),
    ownerName: owner.name,
    deviceIconUrl: iconOf(device),
    activateTime: shared.createdTime.slice(0, 10),
    updatedTime: formatCurrentTime(reported),
    updatedTimestamp: reported.getTime(),
  }
}
