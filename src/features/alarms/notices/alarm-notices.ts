import { queryAlarmNotifyConfigApi, saveConfigApi } from '@/api/alarm'
import type { AlarmNotifyConfig } from '@/core/records/alarm'
import { useNotifyConfig } from '../use-notify-config'

/** Who is told of the user's alarms, and how. */
export const useAlarmNotices = () =>
  useNotifyConfig<AlarmNotifyConfig>({ query: () => queryAlarmNotifyConfigApi(), save: saveConfigApi })
