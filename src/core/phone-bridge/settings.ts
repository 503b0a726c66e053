/*
 * Opens pages of the phone's own settings, picking the route by platform. Android goes through
 * activity actions, iOS through URLs with a fallback to the settings root. Failures are swallowed,
 * so a caller never learns whether a page appeared.
 */
import { isAndroid, isHarmonyOS, isIOS } from '@/core/validate/platform'
import { phone } from '@/phone'

const startActivity = (action: string, uri?: string): void =>
  void phone.settings.startActivity(action, uri).catch(() => undefined)

export function openAppSettings(): void {
  if (isAndroid()) {
    // The package URI tells Android whose details page to show.
    startActivity('android.settings.APPLICATION_DETAILS_SETTINGS', `package:${phone.settings.packageName}`)
  } else if (isIOS()) {
    // The second address is tried only once the first has opened; a rejection of either ends the
    // chain silently.
    void phone.apps
      .open('app-settings:')
      .then(() => phone.apps.open('App-Prefs:root=Privacy&path=LOCATION_SERVICES'))
      .catch(() => undefined)
  } else if (isHarmonyOS()) {
    // Where openAppPage is missing, the optional call skips the rest of the chain too, so catch is
    // never reached on undefined.
    void phone.settings.openAppPage?.().catch(() => undefined)
  }
}

export const openAndroidWifiSettings = (): void => startActivity('android.settings.WIFI_SETTINGS')

export const openAndroidBluetoothSettings = (): void => startActivity('android.settings.BLUETOOTH_SETTINGS')

/** Newer systems refuse some pages; then the settings open at their root. */
export async function openIosSettingsUrl(url: string): Promise<void> {
  // A rejection is turned into false, so a refusal told either way leads to the same fallback.
  const opened = await phone.settings.openUrl(url).catch(() => false)
  if (!opened) await phone.apps.open('App-Prefs:').catch(() => undefined)
}

export const openIosWifiSettings = (): Promise<void> => openIosSettingsUrl('App-Prefs:root=WIFI')

/** HarmonyOS leads there through the app's own page. */
export function openWifiSettings(): void {
  if (isAndroid()) openAndroidWifiSettings()
  else if (isIOS()) void openIosWifiSettings()
  else openAppSettings()
}

/**
 * Unlike the WiFi variant this has no last branch: on other systems the call does nothing.
 */
export function openBluetoothSettings(): void {
  if (isAndroid()) openAndroidBluetoothSettings()
  else if (isIOS()) void openIosSettingsUrl('App-Prefs:root=Bluetooth')
}

export function openLocationSettings(): void {
  if (isAndroid()) startActivity('android.settings.LOCATION_SOURCE_SETTINGS')
  else if (isIOS()) void openIosSettingsUrl('App-Prefs:root=Privacy&path=LOCATION')
}
