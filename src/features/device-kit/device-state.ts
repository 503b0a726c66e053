/*
 * Finds the look of a device's state from its product type code and status. The code gives a kind,
 * the kind gives a table and the status an entry in it; a miss at any of these steps ends in
 * undefined, so callers must be ready for no look.
 */
import { stateLook as look, type StateLook } from '@/components/state/state-look'
import { CommStatus, DeviceStatus } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { kindOf, type DeviceKind } from '@/on-site/devices/kinds'

const deviceStates: Record<DeviceStatus, StateLook> = {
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
const communicationStates: Record<CommStatus, StateLook> = {
  [CommStatus.ONLINE]: look('onlineSecond', 'success'),
  [CommStatus.OFFLINE]: look('offline', 'text-tertiary'),
}

type States = Partial<Record<number, StateLook>> | undefined

/** Batteries have no state of their own. */
const statesOf: Record<DeviceKind, States> = {
  inverter: deviceStates,
  hybrid: deviceStates,
  converter: deviceStates,
  charger: deviceStates,
  logger: communicationStates,
  module: communicationStates,
  meter: communicationStates,
  weather: communicationStates,
  substation: communicationStates,
  battery: undefined,
}

export function deviceState(productTypeCode: string, deviceStatus: number | string): StateLook | undefined {
  const kind = kindOf(productTypeCode)
  // A charger on standby gets the 'online' look on the China site and 'halt' on the International
  // one. The site is asked at each call, so a change of site counts from the next call on.
  const states: States = kind === 'charger' && !isInternationalSite() ? chargerStates : kind && statesOf[kind]
  return states?.[Number(deviceStatus)]
}
