/*
 * Answers what a 4G or Wi-Fi module tells of its connection. The two value functions take a device
 * and are also used directly by the parameter builders, while the exported handlers wrap them with
 * a lookup by serial number and a check of the product type.
 */
import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { GprsInfoRecord, WifiDataRecord } from '@/core/records/device-values'
import { noAnswer } from './answers'
import type { DemoDevice } from './data/devices/devices'
import { plantOf } from './data/plants/plants'
import { deviceOf } from './device-records'

interface OfModule {
  sn: string
}

const link = { commState: '1', commBaudRate: '9600' }

/** A module stands at its plant. */
export function gprsInfo({ cmSimNo, powerPlantId, signalStrength }: DemoDevice): GprsInfoRecord {
  // The dashes stand in when the plant isn't found or its district lacks a coordinate.
  const { longitude = '--', latitude = '--' } = plantOf(powerPlantId)?.district ?? {}
  return {
    ...link,
    imsi: '460042310201037',
    iccid: cmSimNo ?? '89860423102080010367',
    imei: '864677051203318',
    longitude,
    latitude,
    signalStrength: String(signalStrength),
    masterStaCommAddr: '247',
  }
}

export const wifiData = ({ signalStrength }: DemoDevice): WifiDataRecord => ({
  ...link,
  signalStrength: String(signalStrength),
  ethernetIpAddr: '192.168.1.107',
  macAddr: '34:85:18:a2:6f:d4',
  ssid: 'solar-home',
  nwFreqBand: '2.4GHz',
  masterStaCommAddr: '1',
})

/**
 * Makes a handler for one product type. An unknown serial number leaves module undefined, which
 * matches no type, so it ends in noAnswer just like a device of another kind.
 */
const answer =
  <Values>(productTypeCode: string, valuesOf: (module: DemoDevice) => Values) =>
  ({ sn }: OfModule, { now }: DemoMoment) => {
    const module = deviceOf(sn)
    return module?.productTypeCode === productTypeCode ? valuesOf(module) : noAnswer(now)
  }

export const getGprsInfo = answer(DeviceType.FOURTH_GENERATION, gprsInfo)
export const getWifiData = answer(DeviceType.WIFI, wifiData)
