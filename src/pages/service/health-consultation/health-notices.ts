/*
 * Binds the shared notification settings to the calls and the subject text of health consultation.
 */
import { queryEarlyWarningNotifyConfigApi, saveEarlyWarningConfigApi } from '@/api/health'
import { notifyConfig } from '@/features/alarms/use-notify-config'

export const useHealthNotices = notifyConfig({
  query: queryEarlyWarningNotifyConfigApi,
  save: saveEarlyWarningConfigApi,
  subject: 'solvane.app.serve.healthConsultation.healthConsultation',
})
