import dayjs from 'dayjs'
import { isEqual } from 'es-toolkit'
import {
  computed,
  hasInjectionContext,
  inject,
  onScopeDispose,
  ref,
  shallowRef,
  type ComputedRef,
  type Ref,
  type ShallowRef,
} from 'vue'
import { timezoneApi } from '@/api/settings'
import { ChartDateType } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import type { ChartQuery } from '@/core/records/chart'
import { newestOnly } from '@/core/requests/newest-only'
import { letClientTell, tellOnce } from '@/core/requests/who-tells'
import { callHooks, pageKey } from '@/runtime'
import { phoneDates } from './phone-dates'

// What every chart with a day, month, year and total does:
//
//   const period = usePeriod(() => todayOf({ type: 'sn', target: sn }))
//   const energy = period.answers(async (asked) => { … })     // the record for this date; nothing when it can't be had
//
//   <PeriodChart :period="period" :chart="energy"> … drawn from energy.reading.value … </PeriodChart>
//
// Several answers can share one question.

/** `endsAt` is a time of this phone. */
type Today = ReturnType<typeof phoneDates>

/** An answer with its question, so that no figure ever stands under another date. */
interface Reading<A> {
  asked: ChartQuery
  answer: A
}

export interface PeriodAnswer<A = unknown> {
  /** Missing until it arrives, and after a failure for another date than the one that was drawn. */
  reading: Readonly<ShallowRef<Reading<A> | undefined>>
  /** What was asked for isn't there yet. */
  awaited: ComputedRef<boolean>
  /** For a question that changed in more than its date. Quietly, what is drawn doesn't fade meanwhile. */
  load: (quietly?: boolean) => Promise<void>
}

export interface PeriodQuestion {
  question: Readonly<Ref<ChartQuery>>
  choosePeriod: (type: ChartDateType) => void
  chooseDate: (dateStr: string) => void
  /** Brings the figures of the chosen date up to now, which stay on view meanwhile. */
  refresh: () => Promise<void>
}

/** Today where a user, a plant or a device is; nothing when the cloud doesn't tell. */
export async function todayOf(place: Parameters<typeof timezoneApi>[0]): Promise<Today | undefined> {
  const reply = await timezoneApi(place)
  const { dateStr, yearMonthStr, yearStr, dateTimeStr } = (isSuccess(reply) && reply.result) || {}
  if (!dateStr || !yearMonthStr || !yearStr) return undefined
  const there = dayjs(dateTimeStr || undefined)
  return { dateStr, yearMonthStr, yearStr, endsAt: Date.now() + there.endOf('day').diff(there) }
}

/** Once its day has ended, a plant is asked for the next one no more than once in each. */
const quarterHour = () => Math.floor(Date.now() / 900_000)

/** Without `readToday` the phone's date counts. */
export function usePeriod(readToday?: () => Promise<Today | undefined>) {
  let today = phoneDates()
  let isTold = false
  let askedAt = 0
  const presentOf = (type: ChartDateType) =>
    ({ 1: today.dateStr, 2: today.yearMonthStr, 3: today.yearStr, 4: '' })[type]
  const question = ref<ChartQuery>({ type: ChartDateType.DAY, dateStr: today.dateStr })
  const all: PeriodAnswer[] = []

  const ask = (type: ChartDateType) => void (question.value = { type, dateStr: presentOf(type) })

  /** With a new day the charts go to the present; until then the chosen date stays. True when they went. */
  async function followToday(): Promise<boolean> {
    askedAt = quarterHour()
    const before = question.value
    const told = await readToday?.().catch(letClientTell)
    // One lost answer doesn't move a plant to where the phone is.
    const now = told ?? (isTold ? today : phoneDates())
    // The first word of the plant's day is no new day.
    const isFirst = Boolean(told) && !isTold
    isTold ||= isFirst
    const { type, dateStr } = question.value
    const isChosen = (isFirst || question.value !== before) && dateStr !== presentOf(type)
    const isSame = now.dateStr === today.dateStr
    today = now
    if (isSame || isChosen) return false
    ask(type)
    return true
  }
  let known = followToday()

  function answers<A>(read: (asked: ChartQuery) => Promise<A | undefined>): PeriodAnswer<A> {
    const reading = shallowRef<Reading<A>>()
    const state = ref<'idle' | 'refreshing' | 'asking'>('idle')
    const readNewest = newestOnly(async () => {
      await known
      const asked = { ...question.value }
      return { asked, answer: await read(asked).catch(letClientTell) }
    })

    async function load(quietly = false): Promise<void> {
      state.value = quietly ? 'refreshing' : 'asking'
      const newest = await readNewest()
      if (!newest) return
      const { asked, answer } = newest
      if (answer !== undefined) reading.value = { asked, answer }
      else if (!isEqual(asked, reading.value?.asked)) reading.value = undefined
      state.value = 'idle'
    }

    const answer: PeriodAnswer<A> = {
      reading,
      awaited: computed(
        () =>
          state.value === 'asking' ||
          (state.value === 'refreshing' && !isEqual(reading.value?.asked, question.value)),
      ),
      load,
    }
    all.push(answer)
    void load()
    return answer
  }

  const loadAll = async (quietly?: boolean): Promise<void> =>
    void (await Promise.all(all.map(({ load }) => load(quietly))))

  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  /** The page's own figures follow, as for someone who comes back to it. */
  async function findNewDay(): Promise<void> {
    if (Date.now() < today.endsAt || askedAt === quarterHour() || !(await followToday())) return
    void loadAll()
    if (page) callHooks(page, 'show')
  }
  if (page) {
    // The screen may stay on over midnight. A user who looks at another day is left there.
    const isPresent = () => question.value.dateStr === presentOf(question.value.type)
    const answerOf = tellOnce()
    const timer = setInterval(() => {
      if (page.isShown && isPresent()) void answerOf(findNewDay)
    }, 60_000)
    onScopeDispose(() => clearInterval(timer))
  }

  function choosePeriod(type: ChartDateType): void {
    ask(type)
    void loadAll()
    void findNewDay()
  }

  function chooseDate(dateStr: string): void {
    // The date stepper repeats the date that a new period begins with.
    if (dateStr === question.value.dateStr && all.some(({ awaited }) => awaited.value)) return
    question.value = { ...question.value, dateStr }
    void loadAll()
  }

  function refresh(): Promise<void> {
    known = followToday()
    return loadAll(true)
  }

  return { question, choosePeriod, chooseDate, refresh, answers }
}
