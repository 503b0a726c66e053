/** Status filters of the plant list and, from `All` on, of the device list. */
export const StationStatusEnum = {
  STATION_ALL: '',
  STATION_NORMAL: 100,
  STATION_OFFLINE: 600,
  STATION_ALARM: 400,
  UNBOUND: 0,
  All: 0,
  DEVICE_NORMAL: 101,
  COMMUNCATION_NORMAL: 1,
  DEVICE_BREAKDOWN: 300,
  DEVICE_ALARM: 400,
  OFFLINE: 1000,
} as const
export type StationStatusEnum = (typeof StationStatusEnum)[keyof typeof StationStatusEnum]

/** Plants that the user manages, and those that others share with him. */
export const SHARE_TYPE_MANAGED = 1
export const SHARE_TYPE_ACCESSIBLE = 2
