import dayjs from 'dayjs'

/**
 * Devices know no time zone: they count the seconds since 1970 of the clock on their wall. Gives the epoch
 * seconds at which the phone's clock shows the same, or the way back with `toDevice`.
 */
export function convertDeviceTime(value: number, toDevice = false): number {
  if (toDevice) return value - new Date(value * 1000).getTimezoneOffset() * 60
  const wall = new Date(value * 1000)
  return (
    new Date(
      wall.getUTCFullYear(),
      wall.getUTCMonth(),
      wall.getUTCDate(),
      wall.getUTCHours(),
      wall.getUTCMinutes(),
      wall.getUTCSeconds(),
    ).getTime() / 1000
  )
}

/** In the phone's time zone. */
export const formatSecondsDateTime = (seconds: number): string =>
  dayjs(seconds * 1000).format('YYYY-MM-DD HH:mm:ss')

export const packClockValue = (hour: number, minute: number, second: number): number =>
  hour * 65536 + minute * 256 + second

export const formatClockValue = (value: number): string =>
  [value >> 16, value >> 8, value].map((part) => String(part & 0xff).padStart(2, '0')).join(':')
