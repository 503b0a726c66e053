/**
 * Codes, names and state colours for devices and their firmware. Device types are digits kept as
 * text, while states are numbers, so '202' never strictly equals 202. Three palettes are keyed by
 * state name, and the dot colours map the numeric states onto the last of them.
 */
export const DeviceType = {
  INVERTER: '202',
  CENTRALIZED_INVERTER: '201',
  SING_PHASE_SERIES_INVERTER: '206',
  HYBRID_INVERTER: '220',
  FOURTH_GENERATION: '705',
  DTU: '706',
  WIFI: '707',
  GPS: '708',
  AMMETER: '720',
  CHARGINGPILE: '730',
  WEATHER_INSTRUMENT: '722',
  BATTERY: '888',
  PACKAGED_SUBSTATION: '721',
  EMS_PCS_209: '209',
  EMS_PCS_302: '302',
} as const
export type DeviceType = (typeof DeviceType)[keyof typeof DeviceType]

/**
 * Three members share the text 'Inverter', so a name can't be turned back into a single device
 * type: thirteen members give eleven texts.
 */
export const DeviceName = {
  POWERPLANT: 'PowerPlant',
  INVERTER: 'Inverter',
  CENTRALIZED_INVERTER: 'Inverter',
  SING_PHASE_SERIES_INVERTER: 'Inverter',
  PCS: 'PCS',
  DTU: 'DTU',
  GATEWAY: 'Gateway',
  CHARGER: 'Charger',
  CONVERTER: 'Converter',
  METER: 'Meter',
  METEOROGRAPH: 'Meteorograph',
  EMS_PCS: 'EMS_PCS',
  PACKAGED_SUBSTATION: 'PackagedSubstation',
} as const
export type DeviceName = (typeof DeviceName)[keyof typeof DeviceName]

export const DeviceStatus = {
  RUN: 100,
  STANDBY: 200,
  FAULT: 300,
  ALARM: 400,
  OFFLINE: 1000,
} as const
export type DeviceStatus = (typeof DeviceStatus)[keyof typeof DeviceStatus]

/**
 * OFFLINE is 1000 here and in DeviceStatus, and ONLINE equals no device state. That lets one map
 * of dot colours serve both kinds of status.
 */
export const CommStatus = {
  ONLINE: 1,
  OFFLINE: 1000,
} as const
export type CommStatus = (typeof CommStatus)[keyof typeof CommStatus]

export const RenderType = {
  CHECKBOX: 1,
  RADIO: 2,
  DATE_TIME: 3,
  TIME: 4,
  TEXT: 5,
  INT: 6,
  FLOAT: 7,
  DOUBLE: 8,
  VER: 9,
} as const
export type RenderType = (typeof RenderType)[keyof typeof RenderType]

export const FirmwareTypeGroup = {
  FIRMWARE: 1,
  PATCH: 2,
  POINT_TABLE: 3,
  TOPOLOGY: 4,
} as const
export type FirmwareTypeGroup = (typeof FirmwareTypeGroup)[keyof typeof FirmwareTypeGroup]

/**
 * WHOLE_PACKAGE is 0, so a missing value has to be told apart with an explicit comparison.
 */
export const FirmwareSendType = {
  WHOLE_PACKAGE: 0,
  CHUNK: 1,
} as const
export type FirmwareSendType = (typeof FirmwareSendType)[keyof typeof FirmwareSendType]

/**
 * An upgrade under way is 0, which is falsy like a status that is not there yet. FILEDOWN has the
 * highest number but is not thereby the last step, so compare by equality.
 */
export const UpgradeStatus = {
  UPGRADING: 0,
  SUCCESS: 1,
  FAIL: 2,
  FILEDOWN: 3,
} as const
export type UpgradeStatus = (typeof UpgradeStatus)[keyof typeof UpgradeStatus]

/**
 * Three answers instead of a boolean: NO_HAS_DTU is 2 and thus truthy.
 */
export const DtuCheck = {
  NO_JUDGMENT_IS_NEEDED: 0,
  HAS_DTU: 1,
  NO_HAS_DTU: 2,
} as const
export type DtuCheck = (typeof DtuCheck)[keyof typeof DtuCheck]

// Pages show states in the theme's colours, which `features/devices/device-state.ts` chooses.
export const LocalDeviceStatusColor = {
  RUN: '#2DCC70',
  STANDBY: '#5A66C4',
  FAULT: '#FF3F3F',
  ALARM: '#FFDB06',
  OFFLINE: '#D7D7D9',
} as const
export type LocalDeviceStatusColor = (typeof LocalDeviceStatusColor)[keyof typeof LocalDeviceStatusColor]

/**
 * Shares only the FAULT colour with LocalDeviceStatusColor.
 */
export const IntlDeviceStatusColor = {
  RUN: '#2BC48A',
  STANDBY: '#648EEF',
  FAULT: '#FF3F3F',
  ALARM: '#FFB74B',
  OFFLINE: '#999999',
} as const
export type IntlDeviceStatusColor = (typeof IntlDeviceStatusColor)[keyof typeof IntlDeviceStatusColor]

/**
 * Equals LocalDeviceStatusColor for RUN, ALARM and OFFLINE, and differs for STANDBY and FAULT.
 */
export const DeviceStatusColor = {
  RUN: '#2DCC70',
  STANDBY: '#a6c0fe',
  FAULT: '#FF424F',
  ALARM: '#FFDB06',
  OFFLINE: '#D7D7D9',
} as const
export type DeviceStatusColor = (typeof DeviceStatusColor)[keyof typeof DeviceStatusColor]

/** Dots beside a device's state, by `DeviceStatus` or `CommStatus`. */
export const DeviceStatusDotColor: Readonly<Record<string, string>> = {
  [CommStatus.ONLINE]: DeviceStatusColor.RUN,
  [DeviceStatus.RUN]: DeviceStatusColor.RUN,
  [DeviceStatus.STANDBY]: DeviceStatusColor.STANDBY,
  [DeviceStatus.FAULT]: DeviceStatusColor.FAULT,
  [DeviceStatus.ALARM]: DeviceStatusColor.ALARM,
  [DeviceStatus.OFFLINE]: DeviceStatusColor.OFFLINE,
}
