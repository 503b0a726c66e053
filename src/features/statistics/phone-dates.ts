import dayjs from 'dayjs'

/** Today, this month and this year where the phone is, as the cloud writes those of a plant. */
export function phoneDates() {
  const now = dayjs()
  return {
    dateStr: now.format('YYYY-MM-DD'),
    yearMonthStr: now.format('YYYY-MM'),
    yearStr: now.format('YYYY'),
    endsAt: now.endOf('day').valueOf(),
  }
}
