import { getAlarmHistoryDateApi, getAlarmPageApi } from '@/api/alarm'
import type { AlarmParam } from '@/core/alarms/filter-store'
import type { ApiEnvelope, PagedResult } from '@/core/http/envelope'
import type { AlarmRecord } from '@/core/records/alarm'
import { usePagedList, type PageRequest } from '@/core/requests/paged-list'
import { daysOf } from './filter'

/** Untreated, processed or all. */
export type AlarmStatus = '0' | '1' | ''

/** Which alarms: all that the user may see, unless a plant, a device or a word narrows them down. */
interface AlarmScope {
  plantId?: string
  sn?: string
  /** A name or a code. */
  keyword?: string
}
interface AlarmQuestion extends AlarmScope {
  status?: AlarmStatus
  filter?: AlarmParam
}

function alarmList(
  question: () => AlarmQuestion,
  ask: (
    question: AlarmQuestion & { days?: ReturnType<typeof daysOf> },
    page: PageRequest,
  ) => Promise<ApiEnvelope<PagedResult<AlarmRecord>>>,
  followPage: boolean,
) {
  return usePagedList({
    // Midnight must not move the days between two pages.
    query: () => {
      const { filter, ...asked } = question()
      return { ...asked, filter, days: filter && daysOf(filter) }
    },
    fetch: ({ pageNo, pageSize, ...asked }) => ask(asked, { pageNo, pageSize }),
    followPage,
  })
}

export const useAlarmList = (
  question: () => AlarmQuestion,
  operation: 'AlarmPage' | 'AlarmSearch' = 'AlarmPage',
) =>
  alarmList(
    question,
    ({ plantId, sn, keyword, status, filter, days }, page) =>
      getAlarmPageApi(
        {
          ...page,
          ...(status !== undefined && { ignoreStatus: status }),
          alarmGrade: filter?.alarmGrade ?? [],
          timeStart: days?.timeStart ?? '',
          timeEnd: days?.timeEnd ?? '',
          ...(keyword !== undefined && { nameOrCode: keyword }),
          ...(plantId !== undefined && { powerStationId: plantId }),
          ...(sn !== undefined && { sn }),
        },
        operation,
      ),
    operation === 'AlarmPage',
  )

/** What a plant or a device has gone through: the same alarms by another way, which knows no words. */
export const useAlarmHistory = (question: () => Omit<AlarmQuestion, 'keyword'>, followPage = true) =>
  alarmList(
    question,
    ({ plantId, sn, status, filter, days }, page) =>
      getAlarmHistoryDateApi({
        ...page,
        ...(sn ? { sn } : { powerStationId: plantId, ignoreStatus: status }),
        ...(filter && {
          alarmGradeList: filter.alarmGrade,
          reportedTimeStart: days?.timeStart,
          reportedTimeEnd: days?.timeEnd,
        }),
      }),
    followPage,
  )
