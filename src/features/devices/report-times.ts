import dayjs from 'dayjs'

/** "2024-05-20 10:20:00 UTC +08:00" as its day and its zone; a device without reports counts as today's. */
export function splitReportTime(text: string | null | undefined): { day: string; zone: string } {
  const [date = '', time = '', ...zone] = (text ?? '').trim().split(/\s+/)
  const moment = dayjs(`${date} ${time}`)
  return { day: (date && moment.isValid() ? moment : dayjs()).format('YYYY-MM-DD'), zone: zone.join(' ') }
}

/**
 * Place of the report that tells what held at a moment: the newest not later, before the first one the first. Both are the
 * plant's time, whose hours the phone's clocks may skip: the texts are compared.
 */
export function reportAt(times: readonly string[], moment: string): number {
  const index = times.findIndex((time) => time <= moment)
  return index < 0 ? times.length - 1 : index
}
