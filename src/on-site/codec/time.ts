import dayjs from 'dayjs'
import utc from 'dayjs/plugin/utc'

dayjs.extend(utc)

/**
 * Devices know no time zone: they count the seconds since 1970 of the clock on their wall. So it reads the same in every zone,
 * also in the hour that the phone's clock skips.
 */
export const formatUtcDateTime = (seconds: number): string =>
  dayjs.utc(seconds * 1000).format('YYYY-MM-DD HH:mm:ss')

/** What the device counts when its clock shows "YYYY-MM-DD HH:mm:ss". */
export const convertDeviceTime = (text: string): number => dayjs.utc(text).unix()

export const packClockValue = (hour: number, minute: number, second: number): number =>
  hour * 65536 + minute * 256 + second

export const formatClockValue = (value: number): string =>
  [value >> 16, value >> 8, value].map((part) => String(part & 0xff).padStart(2, '0')).join(':')
