import type { Capability } from './capability'

/** Pages of the phone's settings. */
export interface SystemSettings extends Capability {
  /** Android: an intent action such as "android.settings.WIFI_SETTINGS", with the address of its subject. */
  startActivity(action: string, uri?: string): Promise<void>
  /** iOS: an address such as "App-Prefs:root=WIFI"; false when the system refuses it. */
  openUrl(url: string): Promise<boolean>
  /** HarmonyOS: the page of this app. */
  openAppPage?(): Promise<void>
  /** Package name or bundle id of this app. */
  readonly packageName: string
}
