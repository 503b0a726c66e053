import dayjs from 'dayjs'
import { cloneDeep } from 'es-toolkit'
import { ref } from 'vue'
import { timezoneApi } from '@/api/settings'
import { useAlarmParamStore, type AlarmParam } from '@/core/alarms/filter-store'
import { AlarmGrade } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { letClientTell } from '@/core/requests/who-tells'
import { thisUser, useUsersStore } from '@/core/session/users-store'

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

/** How far the clocks of the user's plants are ahead of the phone's, in ms: alarms carry the plants' days. */
const ahead = ref(0)
export async function followPlantTime(): Promise<void> {
  const isSameUser = thisUser()
  const target = String(useUsersStore().userInformation.id ?? '')
  const reply = await timezoneApi({ target, type: 'userId' }).catch(letClientTell)
  const time = isSuccess(reply) && reply?.result?.dateTimeStr
  if (time && isSameUser()) ahead.value = dayjs(time).diff(dayjs())
}

const plantTime = () => dayjs().add(ahead.value, 'ms')
/** It may be later than the phone's. */
export const plantDay = (): string => plantTime().format(DAY)

/** The days that a filter means today. */
export function daysOf({ timeStart, timeEnd, isRecent }: AlarmParam) {
  if (!isRecent) return { timeStart, timeEnd }
  return { timeStart: plantTime().subtract(RECENT_DAYS, 'day').format(DAY), timeEnd: plantDay() }
}

export const isFiltered = ({ alarmGrade, timeStart, timeEnd, isRecent }: AlarmParam): boolean =>
  Boolean(alarmGrade.length || timeStart || timeEnd || isRecent)
