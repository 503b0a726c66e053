/*
 * Reads the health warnings of devices, closes them, fetches the curves behind them and keeps the
 * user's notification settings. The page gives the records, whose `id` then serves for the detail
 * and for closing. The curves go by serial number and day instead.
 */
import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { ChartValues } from '@/core/records/chart'
import type { EarlyWarningNotifyConfig, HealthDiagnosisRecord, HealthListQuery } from '@/core/records/health'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

export const healthDiagnosisPageApi = endpoint<HealthListQuery, PagedResult<HealthDiagnosisRecord>>(
  '/diagnosis/healthDiagnosisRecord/page',
)
export const healthDiagnosisDetailApi = endpoint<{ id: string }, HealthDiagnosisRecord>(
  '/diagnosis/healthDiagnosisRecord/detail',
)
export const healthDiagnosisCloseApi = endpoint<{ id: string }, unknown>(
  '/diagnosis/healthDiagnosisRecord/close',
  {
    code: 'ShutdownWarning',
    once: true,
  },
)

/** Measured and predicted. */
export const queryTemperatureCurveApi = endpoint<
  { sn: string; dateStr: string },
  { timeList: string[]; intlTempList: ChartValues; predictionTempList: ChartValues }
>('/diagnosis/healthDiagnosisRecord/queryTemperatureCurve')
/**
 * One call covers one phase, so showing all three takes three calls, with 'A', 'B' and 'C'.
 * Measured and predicted values share one `timeList`.
 */
export const queryThreePhaseCurveApi = endpoint<
  { sn: string; dateStr: string; type: 'A' | 'B' | 'C' },
  { timeList: string[]; realityList: ChartValues; predictionList: ChartValues }
>('/diagnosis/healthDiagnosisRecord/queryThreePhaseCurve')

/**
 * The answer can be null, but `saveEarlyWarningConfigApi` takes only a full configuration: put
 * defaults in place of null before editing and saving.
 */
export const queryEarlyWarningNotifyConfigApi = reshapedEndpoint<void, EarlyWarningNotifyConfig | null>(
  '/device/sysUserAlarmNotifyConfig/queryEarlyWarningNotifyConfig',
  emptyBody,
)
export const saveEarlyWarningConfigApi = endpoint<EarlyWarningNotifyConfig, unknown>(
  '/device/sysUserAlarmNotifyConfig/saveEarlyWarningConfig',
  { code: 'SaveEarlyWarningConfig' },
)
