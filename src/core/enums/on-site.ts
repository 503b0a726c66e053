/**
 * Codes for working with a device on site: connection modes, Bluetooth commands, plugin results,
 * parameter formats and the state of a fetch. Commands and states are numbers, whereas plugin
 * results and the frame flag are text. A strict comparison therefore needs the value in its own
 * type.
 */
export const LocalDebugMode = {
  CHINA_STATION_WIFI: 0,
  INTERNATIONAL_STATION_WIFI: 1,
  CHINA_OR_INTERNATIONAL_BLUETOOTH: 2,
} as const
export type LocalDebugMode = (typeof LocalDebugMode)[keyof typeof LocalDebugMode]

export const BleCommand = {
  GET_TOPOLOGY: 103,
  GET_CHART: 104,
  GET_READ_PARAMS: 561,
  SET_PARAMS: 570,
  SET_UPGRADE_FILE_INFO: 572,
  SET_UPGRADE_FILE_STREAM: 573,
  GET_UPGRADE_STATUS: 574,
} as const
export type BleCommand = (typeof BleCommand)[keyof typeof BleCommand]

/**
 * Compare as text: converted to a number it is 6, and the leading zero is lost.
 */
export const BleFrameFlag = {
  SUBCONTRACTING_FLAG: '06',
} as const
export type BleFrameFlag = (typeof BleFrameFlag)[keyof typeof BleFrameFlag]

export const PluginStatus = {
  SUCCESS: '2500',
  FAIL: '2501',
} as const
export type PluginStatus = (typeof PluginStatus)[keyof typeof PluginStatus]

export const PermissionLevel = {
  DEFAULT: 5,
} as const
export type PermissionLevel = (typeof PermissionLevel)[keyof typeof PermissionLevel]

/**
 * Matched by exact, lower-case text: 'UINT16' is not a ParamFormat.
 */
export const ParamFormat = {
  BIT16: 'bit16',
  ENUM: 'enum',
  TIME: 'time',
  CLOCK: 'clock',
  STRING1: 'string1',
  STRING2: 'string2',
  STRING4: 'string4',
  FLOAT: 'float',
  VER: 'ver',
  INT8: 'int8',
  INT16: 'int16',
  INT32: 'int32',
  UINT8: 'uint8',
  UINT16: 'uint16',
  UINT32: 'uint32',
  DOUBLE: 'double',
} as const
export type ParamFormat = (typeof ParamFormat)[keyof typeof ParamFormat]

export const ParamGroupType = {
  READONLY: 1,
  WRITEABLE: 2,
} as const
export type ParamGroupType = (typeof ParamGroupType)[keyof typeof ParamGroupType]

/**
 * The numbers don't follow progress: GETTING_IN is 3, above both SUCCESS and FAIL. Use equality,
 * not < or >.
 */
export const FetchStatus = {
  NOT_GETTING: 0,
  SUCCESS: 1,
  FAIL: 2,
  GETTING_IN: 3,
  NO_DATA: 4,
} as const
export type FetchStatus = (typeof FetchStatus)[keyof typeof FetchStatus]
