import { endpoint } from '@/core/http/endpoint'
import type {
  FullHourRanking,
  FullHourYear,
  MonthReport,
  MonthSeries,
  ReportListEntry,
  YearReport,
  YearSeries,
} from '@/core/records/report'
import { reshapedEndpoint } from './reshaped-endpoint'

const reportOf = <Result>(path: string, code?: string) =>
  reshapedEndpoint<{ reportDate: string }, Result>(path, ({ reportDate }) => ({ query: { reportDate } }), {
    code,
  })

export const allIndexDetailMonthReportApi = reportOf<MonthReport>(
  '/analysis/operationReport/allIndexDetailMonthReport',
  'MonthReportDetails',
)
export const powerGenDailyMonthReportApi = reportOf<MonthSeries<'kwh'>>(
  '/analysis/operationReport/powerGenDailyMonthReport',
)
export const incomeDailyMonthReportApi = reportOf<MonthSeries<'income'>>(
  '/analysis/operationReport/incomeDailyMonthReport',
)
export const fullhourRankMonthReportApi = reportOf<FullHourRanking>(
  '/analysis/operationReport/fullhourRankMonthReport',
)

export const allIndexYearReportApi = reportOf<YearReport>(
  '/analysis/operationReport/allIndexYearReport',
  'YearReportDetails',
)
export const powerGenMonthlyYearReportApi = reportOf<YearSeries<'kwh'>>(
  '/analysis/operationReport/powerGenMonthlyYearReport',
)
export const incomeMonthlyYearReportApi = reportOf<YearSeries<'income'>>(
  '/analysis/operationReport/incomeMonthlyYearReport',
)
export const fullhourYearReportApi = reportOf<FullHourYear>('/analysis/operationReport/fullhourYearReport')

/** `type` 2 asks for months, 1 for years. */
export const getReportListApi = endpoint<{ type: 1 | 2; userId: string | number }, ReportListEntry[]>(
  '/analysis/operationReport/getReportList',
  { code: 'OperateReportPage' },
)

export const getPushReportConfigApi = endpoint<void, { pushMonth: boolean; pushYear: boolean }>(
  '/analysis/operationReport/getPushReportConfig',
)
export const updatePushReportConfigApi = endpoint<{ month: boolean; year: boolean }, unknown>(
  '/analysis/operationReport/updatePushReportConfig',
  { code: 'SetReportConfig' },
)
