import { getCurrentScope, onScopeDispose, ref } from 'vue'
import { PermissionType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isAndroid } from '@/core/validate/platform'
import { MediaRefusal, PermissionAnswer, phone } from '@/phone'
import { showModal } from '@/runtime/overlays'
import { ensureHarmonyPermission, requestAndroidPermission } from './permissions'
import { openAppSettings, openLocationSettings } from './settings'

/** What a permission dialog says unless its page has a text of its own: translation keys. */
export const permissionTexts: Record<PermissionType, string> = {
  [PermissionType.LOCATION]: 'solvane.app.common.layout.locationAccessContent',
  [PermissionType.ALBUM]: 'solvane.app.common.layout.albumPermissionTips',
  [PermissionType.CAMERA]: 'solvane.app.common.layout.cameraPermissionTips',
  [PermissionType.MICROPHONE]: 'solvane.app.common.layout.microphonePermissionTips',
  [PermissionType.SYSTEM_LOCATION]: 'solvane.app.common.layout.openLocation',
}

export function openPermissionSettings(type: PermissionType): void {
  if (type === PermissionType.SYSTEM_LOCATION) openLocationSettings()
  else openAppSettings()
}

/** Failures of the media picker that a permission explains. */
export const MediaPermissionError = {
  IOS_NO_ALBUM_PERMISSION: MediaRefusal.ALBUM,
  IOS_CHOOSE_IMAGE_NO_CAMERA_PERMISSION: MediaRefusal.CAMERA_FOR_IMAGE,
  IOS_CHOOSE_VIDEO_NO_CAMERA_PERMISSION: MediaRefusal.CAMERA_FOR_VIDEO,
  IOS_CHOOSE_VIDEO_NO_MICROPHONE_PERMISSION: MediaRefusal.MICROPHONE_FOR_VIDEO,
  ANDROID_CHOOSE_IMAGE_NO_PERMISSION: MediaRefusal.ANDROID_IMAGE,
} as const

/** The system's own question stands over the page until then. */
const AFTER_QUESTION = 2000

/** A dialog that opens a little later, unless its page has gone meanwhile. */
function useLateDialog() {
  const visible = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  if (getCurrentScope()) onScopeDispose(() => clearTimeout(timer))
  const openLater = () => {
    clearTimeout(timer)
    timer = setTimeout(() => (visible.value = true), AFTER_QUESTION)
  }
  return { visible, openLater }
}

/** For pickers of pictures and videos: asks before the picker opens, and explains a refusal afterwards. */
export function useUploadPermission() {
  const { visible: permissionDialogVisible, openLater } = useLateDialog()
  const permissionType = ref<PermissionType>(PermissionType.ALBUM)

  /** Whether the picker may open. An album that is refused says so itself. */
  async function openAndroidPermissionSettingDialog(type: PermissionType): Promise<boolean> {
    permissionType.value = type
    const album = type === PermissionType.ALBUM
    const answer = await requestAndroidPermission(album ? 'WRITE_EXTERNAL_STORAGE' : 'CAMERA')
    if (album || answer !== PermissionAnswer.REFUSED_FOR_GOOD) return true
    openLater()
    return false
  }

  const openHarmonyOsPermissionSetting = (type: PermissionType): Promise<boolean> =>
    ensureHarmonyPermission(
      type === PermissionType.ALBUM ? 'ohos.permission.READ_MEDIA' : 'ohos.permission.CAMERA',
    )

  /** Takes the picker's failure. The album's refusal needs no words: iOS has said them. */
  async function openIosPermissionSetting(failure: {
    message?: string
    code?: string | number
  }): Promise<void> {
    const { message, code } = failure
    if (code === MediaPermissionError.IOS_NO_ALBUM_PERMISSION) return
    const microphone = message === MediaPermissionError.IOS_CHOOSE_VIDEO_NO_MICROPHONE_PERMISSION
    const camera =
      message === MediaPermissionError.IOS_CHOOSE_IMAGE_NO_CAMERA_PERMISSION ||
      message === MediaPermissionError.IOS_CHOOSE_VIDEO_NO_CAMERA_PERMISSION
    if (!microphone && !camera) return
    const type = microphone ? PermissionType.MICROPHONE : PermissionType.CAMERA
    if (await showModal({ title: t('solvane.app.common.layout.tips'), content: t(permissionTexts[type]) }))
      openAppSettings()
  }

  return {
    permissionDialogVisible,
    permissionType,
    openAndroidPermissionSettingDialog,
    openHarmonyOsPermissionSetting,
    openIosPermissionSetting,
  }
}

/** Starts a call at once; on Android a dialog explains afterwards why the phone may have refused it. */
export function usePhoneCall() {
  const { visible: noCallPermissionVisible, openLater } = useLateDialog()

  function makePhoneCall(phoneNumber: string): void {
    if (!phoneNumber) return
    if (isAndroid()) {
      void requestAndroidPermission('CALL_PHONE').then((answer) => {
        if (answer !== PermissionAnswer.GRANTED) openLater()
      })
    }
    void phone.apps.call(phoneNumber).catch(() => undefined)
  }

  return { noCallPermissionVisible, makePhoneCall }
}
