import { computed, ref, shallowRef } from 'vue'
import { getDeviceTimeListApi, getLatestReportTimeApi } from '@/api/device'
import { getParamGroupListApi, getUserCustomParamDataApi, queryUserParamSettingApi } from '@/api/parameter'
import { Refused, type ApiEnvelope } from '@/core/http/envelope'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { ParamEntry } from '@/core/records/parameter'
import { recordOf } from '@/core/requests/reading'
import { letClientTell } from '@/core/requests/who-tells'
import { reportAt, splitReportTime } from './report-times'

/** The user's own choice of parameters, or all of them. */
export type ParameterScope = 'own' | 'all'

export interface ReportedGroup {
  /** Empty for the user's own choice. */
  name: string
  rows: ParamEntry[]
}

/** Asks the cloud, and gives what its answer changes. */
type Step = () => Promise<() => void>

const answerOf = async <T>(request: Promise<ApiEnvelope<T>>): Promise<T | undefined> =>
  recordOf(await request)

/** The parameters that a device reported on a day, from report to report. Opened from an alarm, those of its time. */
export function useReportParameters(sn: string, alarmTime = '') {
  const day = ref(alarmTime ? splitReportTime(alarmTime).day : '')
  const zone = ref('')
  /** Newest first. */
  const times = shallowRef<readonly string[]>([])
  /** Counted from the oldest; 0 on a day without reports. */
  const position = ref(0)
  /** Not known before the first answer. */
  const hasOwn = ref<boolean>()
  const scope = ref<ParameterScope>('all')
  const groups = shallowRef<ReportedGroup[]>([])
  /** What `groups` belongs to. */
  const groupsOf = ref('')
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const problem = shallowRef<Refused>()

  const count = computed(() => times.value.length)
  const listedTime = computed(() => times.value[count.value - position.value] ?? '')
  const reportTime = computed(() => listedTime.value && `${listedTime.value} ${zone.value}`.trim())
  /** The China site's cloud wants the time as it lists it. */
  const askedTime = () => (isInternationalSite() ? reportTime : listedTime).value || day.value
  const question = () => ({ sn, time: askedTime() })
  const wanted = computed(() => `${scope.value} ${reportTime.value || day.value}`)

  /** Without an answer the day and its zone stay what they were. */
  const askLatest: Step = async () => {
    const latest = await answerOf(getLatestReportTimeApi({ sn })).catch(letClientTell)
    if (latest === undefined && day.value) return () => undefined
    const told = splitReportTime(latest)
    return () => {
      zone.value = told.zone
      day.value = told.day
    }
  }
  /** An alarm's time and a day that was picked come without their zone. */
  const askZone: Step = async () => {
    const latest = await answerOf(getLatestReportTimeApi({ sn })).catch(() => '')
    return () => (zone.value = splitReportTime(latest).zone)
  }
  const askTimes =
    (moment?: string): Step =>
    async () => {
      const list = (await answerOf(getDeviceTimeListApi({ sn, time: day.value }))) ?? []
      return () => {
        times.value = list
        position.value = list.length - (moment && list.length ? reportAt(list, moment) : 0)
      }
    }
  const askOwn: Step = async () => {
    const own = Boolean(await answerOf(queryUserParamSettingApi(question())))
    return () => {
      if (own !== Boolean(hasOwn.value)) scope.value = own ? 'own' : 'all'
      hasOwn.value = own
    }
  }
  const askValues: Step = async () => {
    const asked = wanted.value
    const answer: ReportedGroup[] =
      scope.value === 'own'
        ? [{ name: '', rows: (await answerOf(getUserCustomParamDataApi(question()))) ?? [] }]
        : ((await answerOf(getParamGroupListApi(question()))) ?? []).map(({ i18nKey, paramList }) => ({
            name: i18nKey,
            rows: paramList ?? [],
          }))
    return () => {
      groups.value = answer
      groupsOf.value = asked
    }
  }

  let newest = 0
  let again: Step[] = []
  /** Steps build on each other; what was overtaken changes nothing any more. */
  async function load(...steps: Step[]): Promise<void> {
    const own = ++newest
    again = steps
    state.value = 'loading'
    try {
      for (const step of steps) {
        const apply = await step()
        if (own !== newest) return
        apply()
      }
      state.value = 'loaded'
    } catch (error) {
      letClientTell(error)
      if (own !== newest) return
      problem.value = error instanceof Refused ? error : undefined
      state.value = 'failed'
    }
  }

  const refresh = () => load(askLatest, askTimes(), askOwn, askValues)
  void (alarmTime ? load(askZone, askTimes(alarmTime), askOwn, askValues) : refresh())
  /** A load that was overtaken may have left the first step open. */
  const valueSteps = () => (hasOwn.value === undefined ? [askOwn, askValues] : [askValues])

  function chooseDay(date: string): void {
    if (date === day.value) return
    day.value = date
    times.value = []
    position.value = 0
    void load(...(zone.value ? [] : [askZone]), askTimes(), ...valueSteps())
  }
  function choosePosition(place: number): void {
    const next = Math.min(count.value, Math.max(1, place))
    if (!count.value || next === position.value) return
    position.value = next
    void load(...valueSteps())
  }
  function chooseScope(next: ParameterScope): void {
    scope.value = next
    void load(askValues)
  }

  return {
    day,
    count,
    position,
    reportTime,
    hasOwn,
    scope,
    state,
    problem,
    /** The values of the last moment stand until the next have come, and never under another time after a failure. */
    groups: computed(() => (state.value === 'failed' && groupsOf.value !== wanted.value ? [] : groups.value)),
    refresh,
    retry: () => load(...again),
    /** The user has changed his choice: it is shown. */
    showOwn: () => {
      hasOwn.value = undefined
      return load(askOwn, askValues)
    },
    chooseDay,
    choosePosition,
    chooseScope,
  }
}
