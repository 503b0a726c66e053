/** Whether the sun is down at a plant; `timezone` is its offset, such as "+08:00". */
export function isNightAt(timestamp: number, timezone: string | null | undefined): boolean {
  const [, sign, hours, minutes] = /^([+-])(\d\d?):?(\d\d)$/.exec(timezone ?? '') ?? []
  const offset = hours
    ? (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes))
    : -new Date(timestamp).getTimezoneOffset()
  const hour = new Date(timestamp + offset * 60_000).getUTCHours()
  return hour >= 18 || hour < 6
}
