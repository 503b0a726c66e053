import { isAndroid, isHarmonyOS, isIOS } from '@/core/validate/platform'
import { isCancelled, PermissionAnswer, phone, type Place } from '@/phone'
import { showModal } from '@/runtime/overlays'
import { ensureHarmonyPermission, requestAndroidPermission } from './permissions'
import { openAppSettings } from './settings'

/** What `chooseLocationWithCheck` reports. */
export interface LocationPick {
  hasSystemLocationPermission: boolean
  hasLocationPermission: boolean
  chooseLocationSuccess: boolean
  locationPoint: { lat: number; lng: number }
}

const DENIED = 2

export const checkSystemLocationEnabled = (): Promise<boolean> => phone.location.isServiceEnabled()

/** A refusal for this time only still counts: the system asks again. */
export const hasAndroidFineLocation = async (): Promise<boolean> =>
  (await requestAndroidPermission('ACCESS_FINE_LOCATION')) !== PermissionAnswer.REFUSED_FOR_GOOD

export const checkHarmonyLocationPermission = (): Promise<boolean> =>
  ensureHarmonyPermission('ohos.permission.LOCATION')

/** The phone's switch is on, and the user has not refused this app. */
export function isIosLocationUsable(): boolean {
  const { manager } = phone.location
  return Boolean(manager?.locationServicesEnabled()) && manager?.authorizationStatus() !== DENIED
}

/** Where the service can't be used, a dialog with these texts leads to the settings. */
export function checkIosLocationService(title: string, content: string): boolean {
  const usable = isIosLocationUsable()
  if (!usable) {
    void showModal({ title, content }).then((confirmed) => {
      if (confirmed) openAppSettings()
    })
  }
  return usable
}

/** Lets the user pick a point on a map, once the phone can tell where it is. Silent when he cancels. */
export async function chooseLocationWithCheck(
  { title, content }: { title: string; content: string },
  callback?: (pick: LocationPick) => void,
): Promise<void> {
  const pick: LocationPick = {
    hasSystemLocationPermission: true,
    hasLocationPermission: true,
    chooseLocationSuccess: false,
    locationPoint: { lat: 0, lng: 0 },
  }
  if (isAndroid()) {
    pick.hasSystemLocationPermission = await checkSystemLocationEnabled()
    if (!pick.hasSystemLocationPermission) return callback?.(pick)
    pick.hasLocationPermission = await hasAndroidFineLocation()
    if (!pick.hasLocationPermission) return callback?.(pick)
  }
  if (isHarmonyOS()) await checkHarmonyLocationPermission()
  if (isIOS() && !checkIosLocationService(title, content)) return

  let place: Place
  try {
    place = await phone.location.choose()
  } catch (error) {
    if (isCancelled(error)) return
    throw error
  }
  pick.locationPoint = { lat: place.latitude, lng: place.longitude }
  pick.chooseLocationSuccess = true
  callback?.(pick)
}
