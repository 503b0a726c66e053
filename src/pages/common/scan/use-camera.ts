import { nextTick, ref, useTemplateRef } from 'vue'
import { phone, PhoneError, type ScanView } from '@/phone'
import { onHide, onShow, onUnload } from '@/runtime'

/** Why there is no picture, as the key of a text. */
type Problem = 'noScanner' | 'noCamera' | 'goSetting'

/** The camera's picture on this page. It is let go while the page is hidden, when phones take it away anyhow. */
export function useCamera({
  ask,
  onCode,
}: {
  /** Whether the system lets the app at the camera. */
  ask: () => Promise<boolean>
  onCode: (text: string) => void
}) {
  const place = useTemplateRef<HTMLElement>('place')
  const problem = ref<Problem>()
  let view: ScanView | undefined
  let visit = 0

  function close(): void {
    visit++
    view?.close()
    view = undefined
  }

  async function open(): Promise<void> {
    close()
    const own = visit
    problem.value = undefined
    if (!phone.scanner.available) {
      problem.value = 'noScanner'
      return
    }
    if (!(await ask())) {
      if (own === visit) problem.value = 'goSetting'
      return
    }
    await nextTick()
    if (own !== visit || !place.value) return
    try {
      const opened = await phone.scanner.open(place.value, { onResult: ({ text }) => onCode(text) })
      if (own === visit) view = opened
      else opened.close()
    } catch (error) {
      if (own !== visit) return
      const denied = error instanceof PhoneError && error.kind === 'denied'
      problem.value = denied ? 'goSetting' : 'noCamera'
    }
  }

  onShow(() => void open())
  onHide(close)
  onUnload(close)

  const light = ref(false)
  /** False when the phone has none, or none that the app may use. */
  async function switchLight(): Promise<boolean> {
    const wanted = !light.value
    const done = Boolean(await view?.setTorch(wanted))
    if (done) light.value = wanted
    return done
  }

  return { problem, light, switchLight }
}
