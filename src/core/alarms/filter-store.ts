import { ref } from 'vue'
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

/** The alarm filter that the user applied last. It is gone with the app, as alarms of old days help nobody. */
export const useAlarmParamStore = defineStore('alarmParam', () => {
  const alarmGrade = ref<number[]>([])
  const timeStart = ref('')
  const timeEnd = ref('')
  const isRecent = ref(false)

  function setAlarmParam(param: AlarmParam): void {
    alarmGrade.value = [...param.alarmGrade]
    timeStart.value = param.timeStart
    timeEnd.value = param.timeEnd
    isRecent.value = param.isRecent ?? false
  }

  return {
    alarmGrade,
    timeStart,
    timeEnd,
    isRecent,
    setAlarmParam,
    clearAlarmParam: () => setAlarmParam({ alarmGrade: [], timeStart: '', timeEnd: '' }),
  }
})
