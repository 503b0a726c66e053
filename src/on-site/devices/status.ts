import { DeviceStatus } from '@/core/enums'

/** The status word behind a shown value such as "100-Running". */
export const decodeStatusValue = (value: number | string): number => Number.parseInt(String(value), 10)

/** Undefined for a word that no device should say. */
export const toDeviceStatusCode = (word: number): DeviceStatus | undefined =>
  Object.values(DeviceStatus).find((status) => status === word)
