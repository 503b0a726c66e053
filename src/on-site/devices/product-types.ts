/*
 * Sorts device type codes into series and finds the on-site page and shown name for a code. A code
 * is first looked up among the supported series, and the series then picks its entry in `pages`.
 * Chargers, meters and weather instruments have codes here but are not supported series, so they
 * end as "" or "--". On the international site the page no longer depends on the code.
 */
import { DeviceName, DeviceType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { RouteName } from '@/core/routes'

/** Device type codes by product series. */
export const ProductTypeCode = {
  [DeviceName.INVERTER]: [
    DeviceType.INVERTER,
    DeviceType.CENTRALIZED_INVERTER,
    DeviceType.SING_PHASE_SERIES_INVERTER,
  ],
  [DeviceName.PCS]: [DeviceType.HYBRID_INVERTER],
  [DeviceName.DTU]: [DeviceType.DTU],
  [DeviceName.GATEWAY]: [DeviceType.WIFI, DeviceType.FOURTH_GENERATION],
  [DeviceName.CHARGER]: [DeviceType.CHARGINGPILE],
  [DeviceName.METER]: [DeviceType.AMMETER],
  [DeviceName.METEOROGRAPH]: [DeviceType.WEATHER_INSTRUMENT],
  [DeviceName.EMS_PCS]: [DeviceType.EMS_PCS_209, DeviceType.EMS_PCS_302],
} as const satisfies Partial<Record<DeviceName, readonly DeviceType[]>>

/**
 * Typed as plain strings because `includes` on the literal tuples would accept only their own
 * members, not just any code that a caller holds.
 */
export const INVERTER_MAP: readonly string[] = ProductTypeCode.Inverter
export const PCS_MAP: readonly string[] = ProductTypeCode.PCS
export const INVERTERS_MAP: readonly string[] = [...INVERTER_MAP, ...PCS_MAP]
export const GATEWAY_MAP: readonly string[] = ProductTypeCode.Gateway
export const DTU_MAP: readonly string[] = ProductTypeCode.DTU
export const CHARGER_MAP: readonly string[] = ProductTypeCode.Charger
export const METER_MAP: readonly string[] = ProductTypeCode.Meter
export const METEOROGRAPH_MAP: readonly string[] = ProductTypeCode.Meteorograph
export const EMS_PCS_MAP: readonly string[] = ProductTypeCode.EMS_PCS

/** The series that the on-site pages serve, in the order of their tabs. */
export const supportedDevices = [
  DeviceName.INVERTER,
  DeviceName.PCS,
  DeviceName.DTU,
  DeviceName.GATEWAY,
  DeviceName.EMS_PCS,
] as const
/**
 * Derived from the list, so a series added there fails to compile until `pages` has an entry for
 * it.
 */
export type SupportedSeries = (typeof supportedDevices)[number]

/**
 * Builds a new array on each call, so a caller may change its copy. The order is that of the tabs,
 * then that within each series: 202, 201, 206 for inverters, then 220.
 */
export const getSupportedDevicesCodeMap = (): DeviceType[] =>
  supportedDevices.flatMap((series) => [...ProductTypeCode[series]])

/** The series of a supported device; "" for any other. */
export const getDeviceModelByDeviceCode = (code: number | string): SupportedSeries | '' =>
  supportedDevices.find((series) => (ProductTypeCode[series] as readonly string[]).includes(String(code))) ??
  ''

interface SeriesPages {
  detail: RouteName
  /** Translated, except for a name that is the same everywhere. */
  name: string
}

/**
 * The names are keys that get translated only when asked for, so they follow the current language.
 * "PCS" goes through `t` as well and comes out unchanged.
 */
const pages: Record<SupportedSeries, SeriesPages> = {
  [DeviceName.INVERTER]: { detail: 'InverterDetailLocalDebug', name: 'solvane.app.common.device.inverter' },
  [DeviceName.PCS]: { detail: 'InverterDetailLocalDebug', name: 'solvane.app.common.device.energyStorage' },
  [DeviceName.DTU]: {
    detail: 'DataloggerDetailLocalDebug',
    name: 'solvane.app.common.device.numberSampler',
  },
  [DeviceName.GATEWAY]: {
    detail: 'CommunicationModuleDetailLocalDebug',
    name: 'solvane.app.common.device.Gateway',
  },
  [DeviceName.EMS_PCS]: { detail: 'EmsPcsDetailLocalDebug', name: 'PCS' },
}

/** "" for a type without an on-site page. */
export function getLocalDetailPageName(code: number | string): RouteName | '' {
  // Stands before the series lookup, so that a code without a series, such as 730, has a page
  // there too.
  if (isInternationalSite()) return 'Intl_LocalDebug_DeviceDetails'
  const series = getDeviceModelByDeviceCode(code)
  // For an unknown code the series is "", which `&&` hands back as the result without touching
  // `pages`.
  return series && pages[series].detail
}

/**
 * Takes 302 to its series and on to "PCS"; a code outside the supported series, such as 888, shows
 * as "--".
 */
export function getProductTypeName(code: number | string): string {
  const series = getDeviceModelByDeviceCode(code)
  return series ? t(pages[series].name) : '--'
}
