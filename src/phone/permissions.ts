import type { Capability } from './capability'

export enum PermissionAnswer {
  GRANTED = 1,
  REFUSED = 0,
  /** The system asks no more: only its settings help. */
  REFUSED_FOR_GOOD = -1,
}

/**
 * Run-time permissions under the system's own names, such as "android.permission.CAMERA" or
 * "ohos.permission.LOCATION". iOS and browsers ask by themselves when a capability is used.
 */
export interface Permissions extends Capability {
  check(permission: string): Promise<boolean>
  /** `explanation` says why, beside the system's own question. */
  request(permission: string, explanation?: { title: string; content: string }): Promise<PermissionAnswer>
  /** HarmonyOS: the system's own dialog for one permission. */
  openSetting(permission: string): Promise<void>
}
