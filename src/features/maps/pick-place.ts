/*
 * Lets the user pick a place and gives it back with country, province, city, district and address.
 * On the China site the phone's own picker yields a point, which `placeAt` then has the cloud
 * name. On the international site a map page posts the place together with its names, after a
 * check of the location permission that differs by system. Both ways end in undefined when there
 * is no place to use.
 */
import { delay } from 'es-toolkit'
import { getByLatLngApi } from '@/api/plant'
import { PermissionType } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { isInternationalSite, useLocaleStore } from '@/core/locale/locale-store'
import { usePage } from '@/core/navigation/page'
import {
  checkHarmonyLocationPermission,
  checkIosLocationService,
  chooseLocationWithCheck,
  hasAndroidFineLocation,
  type LocationPick,
} from '@/core/phone-bridge/location'
import { openPermissionSettings, permissionTexts } from '@/core/phone-bridge/permission-dialogs'
import type { GeoAddress } from '@/core/records/place'
import { letClientTell } from '@/core/requests/who-tells'
import { isAndroid, isHarmonyOS, isIOS } from '@/core/validate/platform'
import { phone } from '@/phone'
import { showModal, showToast } from '@/runtime'

/** A place as records keep it, with the names that the cloud has for it. */
export interface NamedPlace {
  country: string
  province: string
  city: string
  district: string
  address: string
  latitude: number | string
  longitude: number | string
}

/** Nothing when the cloud doesn't say. Far from everything it has no names. */
export async function placeAt({ lat, lng }: { lat: number; lng: number }): Promise<NamedPlace | undefined> {
  const reply = await getByLatLngApi({ lat, lng, lang: useLocaleStore().lang }).catch(letClientTell)
  if (!isSuccess(reply)) return undefined
  // What the cloud leaves out becomes an empty name, and missing coordinates fall back to the
  // asked ones. `??` keeps a latitude or longitude of 0.
  const { country, province, city, district, formattedAddress, ...exact }: Partial<GeoAddress> =
    reply?.result ?? {}
  return {
    country: country?.i18nName ?? '',
    province: province?.i18nName ?? '',
    city: city?.i18nName ?? '',
    district: district?.i18nName ?? '',
    address: formattedAddress ?? '',
    latitude: exact.lat ?? lat,
    longitude: exact.lng ?? lng,
  }
}

/** Where the phone is. Nothing when it doesn't say. */
export async function placeOfPhone(): Promise<NamedPlace | undefined> {
  // Asked for in the datum of Chinese maps, the one in which the cloud keeps places. A failure
  // counts as no position.
  const position = await phone.location.current({ type: 'gcj02', geocode: true }).catch(() => undefined)
  return position && placeAt({ lat: position.latitude, lng: position.longitude })
}

/** The system's own question stands over the page until then. */
const AFTER_QUESTION = 2000

const title = () => t('solvane.app.common.layout.tips')
const explanation = () => t('solvane.app.common.layout.openLocation')

/** The user picks a place on a map: the phone's own in China, a page with the site's map elsewhere. */
export function usePlacePicker() {
  const page = usePage()

  async function explain(type: PermissionType): Promise<void> {
    // Just the app's own permission waits for the system's question; a location service that is
    // off is explained at once.
    if (type === PermissionType.LOCATION) await delay(AFTER_QUESTION)
    // The user may have left the page during the wait, and the dialog must not appear over another
    // one.
    if (!page.visible.value) return
    const confirmText = t('solvane.app.serve.service.gosetting')
    const content = t(permissionTexts[type])
    if (await showModal({ title: title(), content, confirmText })) openPermissionSettings(type)
  }

  async function pickOnPhone(): Promise<NamedPlace | undefined> {
    let pick: LocationPick | undefined
    // The result comes through the callback, not as the return value. If it is never called,
    // `pick` stays undefined and nothing was chosen.
    await chooseLocationWithCheck({ title: title(), content: explanation() }, (made) => (pick = made))
    if (!pick) return undefined
    if (pick.chooseLocationSuccess) {
      const place = await placeAt(pick.locationPoint)
      // No answer from the cloud passes on as undefined without the toast. One name from country
      // to district is enough, but an address alone is not: such a point is turned down as
      // nameless.
      if (!place || place.country || place.province || place.city || place.district) return place
      showToast(t('solvane.app.userDetails.map.namelessPlace'))
      return undefined
    }
    // With the system's location service on, it must be the app's permission that is lacking;
    // otherwise the service itself is explained.
    await explain(pick.hasSystemLocationPermission ? PermissionType.LOCATION : PermissionType.SYSTEM_LOCATION)
    return undefined
  }

  async function pickOnPage(): Promise<NamedPlace | undefined> {
    // These checks come before the map page is opened, and a failed one ends the pick. Just the
    // Android one is explained from here.
    if (isAndroid() && !(await hasAndroidFineLocation())) {
      await explain(PermissionType.LOCATION)
      return undefined
    }
    if (isHarmonyOS() && !(await checkHarmonyLocationPermission())) return undefined
    if (isIOS() && !checkIosLocationService(title(), explanation())) return undefined
    const place = await page.ask('GoogleMapWrapPage')
    if (!place) return undefined
    // The page may post a place without names, while `NamedPlace` needs strings. Unlike on the
    // phone's picker, a place without any name is accepted here.
    const { country = '', province = '', city = '', district = '', address = '' } = place
    return {
      country,
      province,
      city,
      district,
      address,
      latitude: place.latitude,
      longitude: place.longitude,
    }
  }

  /** Nothing when he picks none, or may not; he has been told why. */
  return { pickPlace: () => (isInternationalSite() ? pickOnPage() : pickOnPhone()) }
}
