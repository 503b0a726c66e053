import { ref } from 'vue'
import { openAppSettings } from '@/core/phone-bridge/settings'
import { isAndroid } from '@/core/validate/platform'
import { PermissionAnswer, phone } from '@/phone'
import { onUnload, showModal } from '@/runtime'
import type { scanTexts } from './texts'

const CAMERA = 'android.permission.CAMERA'
/** Long enough to read the explanation to its end. */
const EXPLAINED_FOR = 2000

/** Android asks in few words; the page explains beside its question. Other systems ask by themselves. */
export function useCameraPermission(texts: ReturnType<typeof scanTexts>, leave: () => void) {
  const explained = ref(false)
  let leadingToSettings = false
  let timer: ReturnType<typeof setTimeout> | undefined
  onUnload(() => clearTimeout(timer))

  async function leadToSettings(): Promise<void> {
    if (leadingToSettings) return
    leadingToSettings = true
    const confirmed = await showModal({
      title: texts.settingPrompt,
      content: texts.goSetting,
      cancelText: texts.cancel,
      confirmText: texts.confirm,
    })
    leadingToSettings = false
    explained.value = false
    if (confirmed) openAppSettings()
    else leave()
  }

  async function ask(): Promise<boolean> {
    if (!isAndroid()) return true
    clearTimeout(timer)
    void phone.permissions.check(CAMERA).then(
      (granted) => (explained.value = !granted),
      () => undefined,
    )
    // A question that fails settles nothing: the camera itself will tell.
    const answer = await phone.permissions.request(CAMERA).catch(() => PermissionAnswer.GRANTED)
    timer = setTimeout(() => (explained.value = false), EXPLAINED_FOR)
    if (answer === PermissionAnswer.REFUSED_FOR_GOOD) void leadToSettings()
    return answer === PermissionAnswer.GRANTED
  }

  return { explained, ask }
}
