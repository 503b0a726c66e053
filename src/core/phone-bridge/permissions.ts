import { t } from '@/core/locale/i18n'
import { PermissionAnswer, phone } from '@/phone'

const access = (name: string) => ({
  title: `solvane.app.common.layout.${name}AccessTitle`,
  content: `solvane.app.common.layout.${name}AccessContent`,
})

/** Why the app wants each permission, as translation keys. */
export const androidPermissionExplanations = {
  WRITE_EXTERNAL_STORAGE: access('storage'),
  ACCESS_FINE_LOCATION: access('location'),
  CALL_PHONE: access('call'),
  CAMERA: access('camera'),
  BLUETOOTH_SCAN: access('bluetooth'),
}

export function requestAndroidPermission(
  name: keyof typeof androidPermissionExplanations,
): Promise<PermissionAnswer> {
  const { title, content } = androidPermissionExplanations[name]
  return phone.permissions.request(`android.permission.${name}`, { title: t(title), content: t(content) })
}

/** Asks when it is missing, and leads a user who refuses to the settings. Tells whether it was held before. */
export async function ensureHarmonyPermission(permission: string): Promise<boolean> {
  const held = await phone.permissions.check(permission)
  if (!held && (await phone.permissions.request(permission)) !== PermissionAnswer.GRANTED) {
    await phone.permissions.openSetting(permission)
  }
  return held
}
