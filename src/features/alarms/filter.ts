import dayjs from 'dayjs'
import { useAlarmParamStore, type AlarmParam } from '@/core/alarms/filter-store'
import { AlarmGrade } from '@/core/enums'

const RECENT_DAYS = 7
const DAY = 'YYYY-MM-DD'

export const everyAlarm = (): AlarmParam => ({ alarmGrade: [], timeStart: '', timeEnd: '' })

/** What the China site starts a search with, and goes back to when its filter is reset. */
export const recentAlarms = (): AlarmParam => ({
  alarmGrade: [AlarmGrade.GENERAL, AlarmGrade.SERIOUS],
  timeStart: '',
  timeEnd: '',
  isRecent: true,
})

/** A copy of what was applied last. */
export function appliedFilter(): AlarmParam {
  const { alarmGrade, timeStart, timeEnd, isRecent } = useAlarmParamStore()
  return { alarmGrade: [...alarmGrade], timeStart, timeEnd, isRecent }
}

/** The days that a filter means today. */
export const daysOf = ({ timeStart, timeEnd, isRecent }: AlarmParam) =>
  isRecent
    ? { timeStart: dayjs().subtract(RECENT_DAYS, 'day').format(DAY), timeEnd: dayjs().format(DAY) }
    : { timeStart, timeEnd }

export const isFiltered = ({ alarmGrade, timeStart, timeEnd, isRecent }: AlarmParam): boolean =>
  Boolean(alarmGrade.length || timeStart || timeEnd || isRecent)
