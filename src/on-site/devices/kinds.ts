import { DeviceType } from '@/core/enums'
import {
  CHARGER_MAP,
  DTU_MAP,
  EMS_PCS_MAP,
  GATEWAY_MAP,
  INVERTER_MAP,
  METEOROGRAPH_MAP,
  METER_MAP,
  PCS_MAP,
} from './product-types'

/** Devices of one kind look and act alike. What a new one may have, too, stands wherever `DeviceKind` is used. */
export type DeviceKind =
  | 'inverter'
  | 'hybrid'
  | 'converter'
  | 'logger'
  | 'module'
  | 'meter'
  | 'weather'
  | 'substation'
  | 'charger'
  | 'battery'

interface KindOfDevice {
  types: readonly string[]
  /** Where the cloud has no picture of the very model. */
  picture: string
}

const icon = (name: string) => `/static/svg/station/equpiment/device-icon/${name}.svg`
const intlIcon = (name: string) => `/static/intl-svg/device-details/${name}.svg`

const kinds: Record<DeviceKind, KindOfDevice> = {
  inverter: { types: INVERTER_MAP, picture: icon('inverter') },
  hybrid: { types: PCS_MAP, picture: icon('hybrid-inverter') },
  converter: { types: EMS_PCS_MAP, picture: icon('ems-pcs') },
  logger: { types: DTU_MAP, picture: icon('dtu') },
  // The on-site pages don't serve GPS modules.
  module: { types: [...GATEWAY_MAP, DeviceType.GPS], picture: icon('communication') },
  meter: { types: METER_MAP, picture: intlIcon('meter-device') },
  weather: { types: METEOROGRAPH_MAP, picture: intlIcon('meteorological-device') },
  substation: { types: [DeviceType.PACKAGED_SUBSTATION], picture: icon('substation') },
  charger: { types: CHARGER_MAP, picture: intlIcon('charging-piles-device') },
  battery: { types: [DeviceType.BATTERY], picture: '/static/intl-images/device-details/battery.svg' },
}

type TypeCode = string | number | null | undefined

export const kindOf = (type: TypeCode): DeviceKind | undefined =>
  (Object.keys(kinds) as DeviceKind[]).find((kind) => kinds[kind].types.includes(String(type)))

const moduleIcons: Record<string, string> = {
  [DeviceType.WIFI]: intlIcon('wifi-device'),
  [DeviceType.FOURTH_GENERATION]: intlIcon('gprs-device'),
}

/** "" for an unknown type. */
export function devicePicture(type: TypeCode): string {
  const kind = kindOf(type)
  return moduleIcons[String(type)] ?? (kind ? kinds[kind].picture : '')
}
