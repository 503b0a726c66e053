import { delay } from 'es-toolkit'
import { computed, ref, watch } from 'vue'
import { getChargingParamListApi, getChargingResultApi, operateChargingApi } from '@/api/charging'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import { useChange } from '@/core/requests/change'
import { letClientTell, tellOnce } from '@/core/requests/who-tells'
import { outcomeOf } from '@/core/requests/outcome'
import { recordOf, useReading } from '@/core/requests/reading'
import { useCountdown, usePolling } from '@/core/requests/timers'
import { outcomeText } from '@/features/device-kit/outcome'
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
  const toast = useOutcomeToast()
  const {
    data: charger,
    state,
    problem,
    reload,
  } = useReading(async () => recordOf(await getChargingParamListApi({ sn })))
  const isCharging = computed(() => charges(charger.value?.deviceStatus))

  /** What the charger was told and has yet to do. */
  const awaited = ref<Wish>()
  const { left, start: count, stop: endCount } = useCountdown(TIME_TO_OBEY)
  const running = usePolling(async () => {
    await reload()
    return !isCharging.value
  }, 10_000)

  /** Only the charger knows what became of a wish. */
  async function conclude(wish: Wish, look: () => Promise<void>): Promise<void> {
    const hasBegun = () => wish === 'start' && isCharging.value
    if (!hasBegun()) await look()
    if (state.value !== 'loaded') return toast(outcomeText({ state: 'unconfirmed' }))
    const showResult = (resultStatus: '0' | '1', chargingPileStatusInfo: object) =>
      page.replace('chargingResult', { resultStatus, chargingPileStatusInfo })

    // The page itself shows that a charge runs.
    if (hasBegun()) toast(t('solvane.app.index.chargingPileModule.charging'), () => undefined)
    else if (wish === 'start')
      toast(t('solvane.app.index.chargingPileModule.bootFailed'), () => showResult('0', charger.value!))
    else if (isCharging.value) toast(t('solvane.app.common.layout.createFailed'))
    else {
      const reply = await getChargingResultApi({ sn }).catch(letClientTell)
      toast(
        t('solvane.app.index.chargingPileModule.endOfCharge'),
        () => isSuccess(reply) && showResult('1', reply?.result ?? {}),
      )
    }
  }

  /** Until the charger has obeyed or its time is up. Who leaves meanwhile is told. */
  async function follow(wish: Wish): Promise<void> {
    awaited.value = wish
    count()
    const end = Date.now() + TIME_TO_OBEY * 1000
    const answerOf = tellOnce()
    const look = () => answerOf(reload)
    while (Date.now() < end) {
      if (wish === 'start') await look()
      if (wish === 'start' && isCharging.value) break
      await delay(1000)
    }
    await conclude(wish, look)
    awaited.value = undefined
    endCount()
  }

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
      if (!isLeft) toast(message)
      if (!isLeft || wish === 'stop') return
    }
    // After a lost answer, too: the charger may have heard it, and it tells.
    void follow(wish)
  }
  const starting = useChange(() => order('start'))
  const stopping = useChange(() => order('stop'), {
    text: `${t('solvane.app.index.chargingPileModule.stopCharging')}...`,
  })

  const follows = () =>
    isCharging.value && !awaited.value && !starting.busy.value && !stopping.busy.value && page.visible.value
  watch(follows, (on) => (on ? void running.start() : running.stop()), { immediate: true })

  return {
    charger,
    state,
    problem,
    reload,
    isCharging,
    awaited,
    left,
    start: starting.submit,
    stop: stopping.submit,
  }
}
