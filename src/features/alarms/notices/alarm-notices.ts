import { queryAlarmNotifyConfigApi, saveConfigApi } from '@/api/alarm'
import type { AlarmNotifyConfig } from '@/core/records/alarm'
import { notifyConfig } from '../use-notify-config'

/** The people who are told of the user's alarms, and how. */
export const useAlarmNotices = notifyConfig<AlarmNotifyConfig>({
  query: () => queryAlarmNotifyConfigApi(),
  save: saveConfigApi,
  subject: 'solvane.app.alarm.alarmNotification',
})
