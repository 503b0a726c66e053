import { delay } from 'es-toolkit'
import { onScopeDispose, ref } from 'vue'

/** Counts down by seconds and ends with its page. */
export function useCountdown(seconds: number) {
  const left = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => {
    clearInterval(timer)
    left.value = 0
  }
  function start(from = seconds): void {
    clearInterval(timer)
    const end = Date.now() + from * 1000
    left.value = from
    // Counted from the clock: timers of a phone in the pocket stand still.
    timer = setInterval(() => {
      left.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (!left.value) clearInterval(timer)
    }, 1000)
  }
  onScopeDispose(stop)
  return { left, start, stop }
}

/** Asks again and again until `step` answers true; one question at a time; ends with its page. */
export function usePolling(step: () => Promise<boolean>, interval: number) {
  let run = 0
  const stop = () => void run++
  async function start(): Promise<void> {
    const own = ++run
    while (own === run) {
      const done = await step().catch(() => false)
      if (done || own !== run) return
      await delay(interval)
    }
  }
  onScopeDispose(stop)
  return { start, stop }
}
