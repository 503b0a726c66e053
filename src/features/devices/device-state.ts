import { stateLook as look, type StateLook } from '@/components/state/state-look'
import { CommStatus, DeviceStatus, DeviceType } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'

const deviceStates: Record<number, StateLook> = {
  [DeviceStatus.RUN]: look('run', 'success'),
  [DeviceStatus.STANDBY]: look('halt', 'accent'),
  [DeviceStatus.FAULT]: look('alarmSecond', 'danger'),
  [DeviceStatus.ALARM]: look('waring', 'warning'),
  [DeviceStatus.OFFLINE]: look('offline', 'text-tertiary'),
}
/** On the China site, where cars are charged from the app, one that stands by is ready for a car. */
const chargerStates: typeof deviceStates = {
  ...deviceStates,
  [DeviceStatus.STANDBY]: look('online', 'accent'),
}
const communicationStates: Record<number, StateLook> = {
  [CommStatus.ONLINE]: look('onlineSecond', 'success'),
  [CommStatus.OFFLINE]: look('offline', 'text-tertiary'),
}

const communicating: readonly string[] = [
  DeviceType.FOURTH_GENERATION,
  DeviceType.DTU,
  DeviceType.WIFI,
  DeviceType.AMMETER,
  DeviceType.WEATHER_INSTRUMENT,
  DeviceType.GPS,
  DeviceType.PACKAGED_SUBSTATION,
]
const working: readonly string[] = [
  DeviceType.INVERTER,
  DeviceType.HYBRID_INVERTER,
  DeviceType.CHARGINGPILE,
  DeviceType.CENTRALIZED_INVERTER,
  DeviceType.SING_PHASE_SERIES_INVERTER,
  DeviceType.EMS_PCS_209,
  DeviceType.EMS_PCS_302,
]

/** Batteries have no state of their own. */
export function deviceState(productTypeCode: string, deviceStatus: number | string): StateLook | undefined {
  if (productTypeCode === DeviceType.CHARGINGPILE && !isInternationalSite())
    return chargerStates[Number(deviceStatus)]
  if (communicating.includes(productTypeCode)) return communicationStates[Number(deviceStatus)]
  return working.includes(productTypeCode) ? deviceStates[Number(deviceStatus)] : undefined
}
