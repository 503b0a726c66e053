import { delay } from 'es-toolkit'
import { onScopeDispose, ref } from 'vue'
import { tellOnce } from './who-tells'

/** Ends something with its page. True from then on: a send that outlives the page must not start it again. */
function useEnd(stop: () => void): () => boolean {
  let isGone = false
  onScopeDispose(() => {
    isGone = true
    stop()
  })
  return () => isGone
}

/** Counts down by seconds and ends with its page. */
export function useCountdown(seconds: number) {
  const left = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => {
    clearInterval(timer)
    left.value = 0
  }
  const isGone = useEnd(stop)
  function start(from = seconds): void {
    clearInterval(timer)
    if (isGone()) return
    const end = Date.now() + from * 1000
    left.value = from
    // Counted from the clock: timers of a phone in the pocket stand still.
    timer = setInterval(() => {
      left.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (!left.value) clearInterval(timer)
    }, 1000)
  }
  return { left, start, stop }
}

/** Asks again and again until `step` answers true; one question at a time; ends with its page. A lost line is told once. */
export function usePolling(step: () => Promise<boolean>, interval: number) {
  let run = 0
  const stop = () => void run++
  const isGone = useEnd(stop)
  async function start(): Promise<void> {
    if (isGone()) return
    const own = ++run
    const answerOf = tellOnce()
    while (own === run) {
      const done = await answerOf(step)
      if (done || own !== run) return
      await delay(interval)
    }
  }
  return { start, stop }
}
