import { queryEarlyWarningNotifyConfigApi, saveEarlyWarningConfigApi } from '@/api/health'
import { useNotifyConfig } from '@/features/alarms/use-notify-config'

export const useHealthNotices = () =>
  useNotifyConfig({ query: queryEarlyWarningNotifyConfigApi, save: saveEarlyWarningConfigApi })
