import { delay } from 'es-toolkit'
import { computed, ref, watch } from 'vue'
import { getChargingParamListApi, getChargingResultApi, operateChargingApi } from '@/api/charging'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { useChange } from '@/core/requests/change'
import { outcomeOf } from '@/core/requests/outcome'
import { resultOr, useReading } from '@/core/requests/reading'
import { useCountdown, usePolling } from '@/core/requests/timers'
import { hideToast, showToast } from '@/runtime'
import { isCharging as charges, needsOrder, type Wish } from './charger'

/** Seconds that a charger may take to obey. */
const TIME_TO_OBEY = 30
/** The charger is busy: its state is worth another look soon. */
const BUSY = 60058
/** The cloud leaves it to the charger whether it begins. */
const LEFT_TO_CHARGER = [60054, 60055]

/** One charger and the car at it. Leads to the result when a start came to nothing or a stop to its end. */
export function useCharging(sn: string) {
  const page = usePage()
  const {
    value: charger,
    state,
    reload,
  } = useReading(async () => resultOr(await getChargingParamListApi({ sn }), undefined) ?? undefined)
  const isCharging = computed(() => charges(charger.value?.deviceStatus))

  /** What the charger was told and has yet to do. */
  const awaited = ref<Wish>()
  const { left, start: count, stop: endCount } = useCountdown(TIME_TO_OBEY)
  const beginning = usePolling(async () => {
    await reload()
    return isCharging.value
  }, 1000)
  const running = usePolling(async () => {
    await reload()
    return !isCharging.value
  }, 10_000)

  function settle(): void {
    awaited.value = undefined
    beginning.stop()
    endCount()
  }
  const showResult = (resultStatus: '0' | '1', chargingPileStatusInfo: object) =>
    page.whenOnTop(() => void page.replace('chargingResult', { resultStatus, chargingPileStatusInfo }))

  /** The time is up: only the charger knows what became of it. */
  async function conclude(wish: Wish): Promise<void> {
    beginning.stop()
    await reload()
    if (state.value === 'loaded' && awaited.value === wish) {
      if (wish === 'start' && !isCharging.value) showResult('0', charger.value!)
      if (wish === 'stop' && isCharging.value) showToast(t('solvane.app.common.layout.createFailed'))
      if (wish === 'stop' && !isCharging.value) {
        const reply = await getChargingResultApi({ sn }).catch(() => undefined)
        if (isSuccess(reply)) showResult('1', reply?.result ?? {})
      }
    }
    settle()
  }
  watch(left, (seconds) => {
    if (!seconds && awaited.value) void conclude(awaited.value)
  })
  watch(isCharging, (charging) => {
    if (charging && awaited.value === 'start') settle()
  })

  async function order(wish: Wish): Promise<void> {
    await reload()
    if (state.value !== 'loaded' || !needsOrder(wish, charger.value!.deviceStatus)) return
    const outcome = await outcomeOf(operateChargingApi({ sn, actionCode: wish === 'start' ? 0 : 1 }))
    if (outcome.state === 'refused') {
      const { code, message } = outcome
      if (code === BUSY) {
        await delay(3000)
        return reload()
      }
      const isLeft = code !== undefined && LEFT_TO_CHARGER.includes(code)
      // Without a code the HTTP client has said why.
      if (!isLeft && code !== undefined) showToast(message || t('solvane.app.common.layout.serverError'))
      if (!isLeft || wish === 'stop') return
    }
    // After a lost answer, too: the charger may have heard it, and it tells.
    if (outcome.state === 'unknown') hideToast()
    awaited.value = wish
    count()
    if (wish === 'start') void beginning.start()
  }
  const starting = useChange(() => order('start'))
  const stopping = useChange(() => order('stop'), {
    text: `${t('solvane.app.index.chargingPileModule.stopCharging')}...`,
  })

  const follows = () =>
    isCharging.value && !awaited.value && !starting.busy.value && !stopping.busy.value && page.visible.value
  watch(follows, (on) => (on ? void running.start() : running.stop()), { immediate: true })

  return { charger, state, reload, isCharging, awaited, left, start: starting.submit, stop: stopping.submit }
}
