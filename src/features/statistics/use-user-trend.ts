import { getUserTrendCurveApi } from '@/api/statistics'
import { isSuccess } from '@/core/http/envelope'
import { useUsersStore } from '@/core/session/users-store'
import { todayOf, usePeriod } from './use-period'
import { trendKeys } from './trend-curves'

/** Power or energy of all the user's plants by day, month, year and in total. */
export function useUserTrend() {
  const period = usePeriod(() =>
    todayOf({ type: 'userId', target: String(useUsersStore().userInformation.id ?? '') }),
  )
  const trend = period.answers(async (asked) => {
    const reply = await getUserTrendCurveApi({ ...asked, dataModelParamKeyList: trendKeys })
    return isSuccess(reply) ? { record: reply.result } : undefined
  })
  return { period, trend }
}
