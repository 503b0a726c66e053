import { computed, inject, onScopeDispose, watch } from 'vue'
import { generatePaymentTimeApi } from '@/api/order'
import { isSuccess } from '@/core/http/envelope'
import { useCountdown } from '@/core/requests/timers'
import { letClientTell, tellOnce } from '@/core/requests/who-tells'
import { onHide, pageKey } from '@/runtime'
import type { Order } from './kinds'

const THE_TIME_IS_OVER = 96003
const LONGEST = 60_000

/**
 * The time left to pay an order, as the cloud counts it: the phone's clock can be wrong. `ended` looks what became of the order;
 * while the cloud still has it unpaid, it is told again at growing distances.
 */
export function useDeadline(ended: () => void) {
  const page = inject(pageKey)
  const answerOf = tellOnce()
  const look = () => void answerOf(async () => ended())
  const { left, start, stop } = useCountdown(0)
  let isCounting = false
  let distance = 2000
  let later: ReturnType<typeof setTimeout> | undefined
  let newest = 0

  watch(left, (seconds) => {
    if (seconds || !isCounting) return
    isCounting = false
    look()
  })

  function rest(): void {
    newest++
    isCounting = false
    clearTimeout(later)
    stop()
  }
  onHide(rest)
  onScopeDispose(rest)

  /** Called for each order that was read, which can be late: a covered page has no time to tell. */
  async function follow({ id, state, kind }: Order): Promise<void> {
    rest()
    if (!page?.isShown || !kind.isTimed || state !== 'toPay') return
    const own = newest
    const reply = await generatePaymentTimeApi({ id }).catch(letClientTell)
    if (own !== newest || !reply || !isSuccess(reply)) return
    const { expireTime = 0, code } = reply.result ?? {}
    if (expireTime > 0) {
      distance = 2000
      isCounting = true
      start(Math.ceil(expireTime / 1000))
    } else if (code === THE_TIME_IS_OVER) {
      later = setTimeout(look, distance)
      distance = Math.min(2 * distance, LONGEST)
    }
  }

  const two = (value: number) => String(Math.floor(value)).padStart(2, '0')
  /** "01:02:05"; empty while it isn't known. */
  const text = computed(() =>
    left.value ? [left.value / 3600, (left.value / 60) % 60, left.value % 60].map(two).join(':') : '',
  )
  return { text, follow }
}
