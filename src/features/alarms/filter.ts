import dayjs from 'dayjs'
import { cloneDeep } from 'es-toolkit'
import { useAlarmParamStore, type AlarmParam } from '@/core/alarms/filter-store'
import { AlarmGrade } from '@/core/enums'

const RECENT_DAYS = 7
const DAY = 'YYYY-MM-DD'

/** What the China site starts a search with, and goes back to when its filter is reset. */
export const recentAlarms = (): AlarmParam => ({
  alarmGrade: [AlarmGrade.GENERAL, AlarmGrade.SERIOUS],
  timeStart: '',
  timeEnd: '',
  isRecent: true,
})

/** A copy of what was applied last. */
export const appliedFilter = (): AlarmParam => cloneDeep(useAlarmParamStore().$state)

/** The days that a filter means today. */
export const daysOf = ({ timeStart, timeEnd, isRecent }: AlarmParam) =>
  isRecent
    ? { timeStart: dayjs().subtract(RECENT_DAYS, 'day').format(DAY), timeEnd: dayjs().format(DAY) }
    : { timeStart, timeEnd }

export const isFiltered = ({ alarmGrade, timeStart, timeEnd, isRecent }: AlarmParam): boolean =>
  Boolean(alarmGrade.length || timeStart || timeEnd || isRecent)
