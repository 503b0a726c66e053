import { endpoint } from '@/core/http/endpoint'
import type { AppVersionRecord, VersionQuery } from '@/core/records/app-version'
import type { ActivityRecord, ReportNotice, SystemNotice } from '@/core/records/start-up-message'

export const getSystemNoticeApi = endpoint<{ sysUpdateCode: 'sysUpdate' }, SystemNotice | null>(
  '/manage/pushMessage/getSystemNotice',
)
export const getReportNoticeApi = endpoint<void, ReportNotice | null>(
  '/analysis/operationReport/getReportNotice',
)
export const getAppVersionApi = endpoint<VersionQuery, AppVersionRecord | null>(
  '/sys/sysAppUpdateModel/getAppVersion',
)
export const getForceUpgradeUrlListApi = endpoint<VersionQuery, { menuUrlList?: string[] } | null>(
  '/sys/sysAppUpdateModel/getForceUpgradeUrlList',
)
export const getActivePopApi = endpoint<{ signType: 2; pageNo: number; pageSize: 1 }, ActivityRecord | null>(
  '/sys/activity/getActivePop',
)

// That a message was read. Its queue sends these again until they have arrived.
export const markInformApi = endpoint<{ reportDate: string; type: number }, unknown>(
  '/analysis/operationReport/markInform',
  { once: true },
)
export const savePushRecordApi = endpoint<{ activityId: string | number; taskId: string | number }, unknown>(
  '/sys/activity/savePushRecord',
  { once: true },
)
