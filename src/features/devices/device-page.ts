import { isInternationalSite } from '@/core/locale/locale-store'
import type { RouteName } from '@/core/routes'
import { kindOf, type DeviceKind } from '@/on-site/devices/kinds'

const pages: Record<DeviceKind, RouteName | undefined> = {
  inverter: 'InverterDetail',
  hybrid: 'HybridInverterDetail',
  converter: 'PCSInverterDetail',
  logger: 'DataloggerDetail',
  module: 'CommunicationModuleDetail',
  meter: 'ElectricalMeterDetail',
  weather: 'WeatherInstrumentDetail',
  substation: 'PackagedSubstationDetail',
  charger: 'EvChargeDetail',
  battery: undefined,
}

/** The page of a device, opened with its `sn`; none for a type that the China site has no page for. */
export function devicePage(
  type: string | number | null | undefined,
  international = isInternationalSite(),
): RouteName | undefined {
  if (international) return 'Intl_DeviceDetail'
  const kind = kindOf(type)
  return kind && pages[kind]
}
