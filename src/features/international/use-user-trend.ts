import { isEqual } from 'es-toolkit'
import { computed, ref, shallowRef } from 'vue'
import { timezoneApi } from '@/api/settings'
import { getUserTrendCurveApi } from '@/api/statistics'
import { ChartDateType } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import type { ChartQuery, ParamCurveRecord } from '@/core/records/chart'
import { newestOnly } from '@/core/requests/newest-only'
import { useUsersStore } from '@/core/session/users-store'
import { phoneDates } from '@/features/statistics/phone-dates'
import { trendKeys } from './trend-curves'

/** Power or energy of all the user's plants by day, month, year and in total. */
export function useUserTrend() {
  /** Today, this month and this year where the user is: the phone's until the cloud tells. */
  const timezoneDate = ref(phoneDates())
  const chartParams = ref<ChartQuery>({ type: ChartDateType.DAY, dateStr: timezoneDate.value.dateStr })
  /** An answer with its question, so that no curve ever stands under another date. */
  const reading = shallowRef<{ asked: ChartQuery; record?: ParamCurveRecord }>()
  const isLoading = ref(false)

  const read = newestOnly(async (asked: ChartQuery) => ({
    asked,
    reply: await getUserTrendCurveApi({ ...asked, dataModelParamKeyList: trendKeys }).catch(() => undefined),
  }))

  async function queryChartData(): Promise<void> {
    isLoading.value = true
    const newest = await read({ ...chartParams.value })
    if (!newest) return
    const { asked, reply } = newest
    if (isSuccess(reply)) reading.value = { asked, record: reply?.result }
    else if (!isEqual(asked, reading.value?.asked)) reading.value = undefined
    isLoading.value = false
  }

  /** With a new day the chart goes to the present; until then the chosen date stays. */
  async function followToday(): Promise<void> {
    const reply = await timezoneApi({
      target: String(useUsersStore().userInformation.id ?? ''),
      type: 'userId',
    }).catch(() => undefined)
    if (!isSuccess(reply)) return
    const { dateStr, yearMonthStr, yearStr } = reply?.result ?? {}
    const now = dateStr && yearMonthStr && yearStr ? { dateStr, yearMonthStr, yearStr } : phoneDates()
    if (isEqual(now, timezoneDate.value)) return
    timezoneDate.value = now
    const { type } = chartParams.value
    if (type === ChartDateType.TOTAL) return
    await handleChangeDate({ 1: now.dateStr, 2: now.yearMonthStr, 3: now.yearStr }[type])
  }

  function handleSwitchTab(type: ChartDateType): void {
    chartParams.value = { type, dateStr: '' }
    // For the other periods the date stepper answers with their date.
    if (type === ChartDateType.TOTAL) void queryChartData()
  }

  function handleChangeDate(dateStr: string): Promise<void> {
    chartParams.value.dateStr = dateStr
    return queryChartData()
  }

  /** What is drawn stays until there is something newer. */
  const refresh = () => Promise.all([queryChartData(), followToday()])
  void refresh()

  return {
    timezoneDate,
    chartParams,
    reading,
    isLoading,
    /** The chosen date has no chart yet. */
    isAwaited: computed(() => isLoading.value && !isEqual(reading.value?.asked, chartParams.value)),
    handleSwitchTab,
    handleChangeDate,
    refresh,
  }
}
