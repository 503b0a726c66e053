/*
 * Declares the cloud calls for alarm lists, counts and notification settings. Each is a path with
 * its types, handed to `endpoint`, which does the asking; some add an error code or an answer for
 * the demo site.
 */
import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type {
  AlarmCountQuery,
  AlarmHistoryQuery,
  AlarmNotifyConfig,
  AlarmPageQuery,
  AlarmRecord,
} from '@/core/records/alarm'

export const getAlarmPageApi = endpoint<AlarmPageQuery, PagedResult<AlarmRecord>>(
  '/device/devAlarm/getAlarmPage',
  {
    // Imported on demand, so the demo data is loaded only when it is asked for.
    demo: async () => (await import('@/demo/account')).getAlarmPage(),
  },
)
export const getAlarmHistoryDateApi = endpoint<AlarmHistoryQuery, PagedResult<AlarmRecord>>(
  '/device/devAlarm/getAlarmHistoryDate',
  { demo: async () => (await import('@/demo/account')).getAlarmHistoryDate() },
)
export const getAlarmDataApi = endpoint<{ id: string }, AlarmRecord | null>('/device/devAlarm/getAlarmData', {
  code: '',
})
/**
 * Both counts are optional, and the demo answer has neither, so callers must cope with their
 * absence.
 */
export const getDevAlarmCountByApi = endpoint<
  AlarmCountQuery,
  { untreatedCount?: number; treatedCount?: number }
>('/device/plantPowerPlantModel/getDevAlarmCountBy', { demo: () => ({}) })

export const queryAlarmNotifyConfigApi = endpoint<void, AlarmNotifyConfig | null>(
  '/device/sysUserAlarmNotifyConfig/queryAlarmNotifyConfig',
)
/** Callers name what they changed. */
export const saveConfigApi = endpoint<AlarmNotifyConfig, unknown>(
  '/device/sysUserAlarmNotifyConfig/saveConfig',
)
