import { DeviceStatus } from '@/core/enums'

/** The status word behind a shown value such as "100-Run". */
export const decodeStatusValue = (value: number | string): number => Number.parseInt(String(value), 10)

/** Status words go by hundreds: 101 and 102 are ways of running, 310 is a fault. */
export function toDeviceStatusCode(word: number): DeviceStatus | undefined {
  const code = word >= DeviceStatus.OFFLINE ? DeviceStatus.OFFLINE : Math.floor(word / 100) * 100
  return Object.values(DeviceStatus).find((status) => status === code)
}
