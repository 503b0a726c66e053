/*
 * Answers a request for one device's details: the fields that the device list shows too, with the
 * place of its plant, a warranty date and fixed values for the rest. The lookups run from serial
 * number to device to plant, and a miss at either step ends in noAnswer before any record is
 * built.
 */
import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { DeviceDetailRecord } from '@/core/records/device'
import { noAnswer } from './answers'
import { plantOf } from './data/plants/plants'
import { deviceOf, iconOf, loadsOf, sharedFields } from './device-records'
import { plantRecord } from './plant-records'
import { hybridInverterSNs, inverterSNs } from './world'

const warranties: Record<string, string> = {
  [inverterSNs.EIGHT]: '2027-09-07',
  [inverterSNs.TEN]: '2027-09-07',
  [hybridInverterSNs.THREE]: '2029-04-12',
}

export async function getDeviceDetails({ sn }: { sn: string }, moment: DemoMoment) {
  const device = deviceOf(sn)
  const plant = device && plantOf(device.powerPlantId)
  // An unknown sn leaves plant undefined as well, so one check covers both misses.
  if (!plant) return noAnswer(moment.now)
  const shared = await sharedFields(device, moment)
  const { longitude, latitude, address } = await plantRecord(plant, moment)
  // A meter starts both init fields at 0; for other types they are null.
  const reading = device.productTypeCode === DeviceType.AMMETER ? 0 : null
  const details: DeviceDetailRecord = {
    ...shared,
    deviceModel: shared.deviceModel ?? '--',
    warrantyTime: warranties[sn] ?? null,
    plantLongitude: longitude,
    plantLatitude: latitude,
    plantAddress: address,
    realKwp: shared.userKwp,
    orderExpirationTime: null,
    chargerCode: null,
    chargeKwhToday: null,
    totalKwhToday: null,
    dischargeKwhToday: null,
    platformVersion1: null,
    platformVersion2: null,
    forwardActiveEnergyInit: reading,
    reverseActiveEnergyInit: reading,
    activate: true,
    productIconUrl: iconOf(device),
    ...(device.productTypeCode === DeviceType.DTU && {
      onlineNumber: loadsOf(device).length,
      offlineNumber: 0,
    }),
  }
  return details
}
