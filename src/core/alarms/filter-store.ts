import { reactive, toRefs } from 'vue'
import { cloneDeep } from 'es-toolkit'
import { defineStore } from 'pinia'

export interface AlarmParam {
  /** None chosen: alarms of every grade. */
  alarmGrade: number[]
  /** Days as "YYYY-MM-DD"; empty for no bound. */
  timeStart: string
  timeEnd: string
  /** The last days, counted whenever alarms are asked for, in place of the two above. */
  isRecent?: boolean
}

export const everyAlarm = (): AlarmParam => ({ alarmGrade: [], timeStart: '', timeEnd: '', isRecent: false })

/** The alarm filter that the user applied last. It is gone with the app, as alarms of old days help nobody. */
export const useAlarmParamStore = defineStore('alarmParam', () => {
  const param = reactive(everyAlarm())
  const setAlarmParam = (next: AlarmParam) => void Object.assign(param, everyAlarm(), cloneDeep(next))

  return { ...toRefs(param), setAlarmParam, clearAlarmParam: () => setAlarmParam(everyAlarm()) }
})
