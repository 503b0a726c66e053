/*
 * Builds the links that show a place in the map apps of the phone's system, and opens the one that
 * the user chooses. A page writes its place into the reactive `data`; `openMapApp` turns it into
 * links at the moment of the call, shows their labels and hands the chosen link to the phone. The
 * coordinates are taken to be in the datum of Chinese maps and are converted where an app's link
 * needs it.
 */
import { computed, reactive } from 'vue'
import { i18n, t } from '@/core/locale/i18n'
import { settings } from '@/core/settings/settings'
import { isAndroid } from '@/core/validate/platform'
import { phone } from '@/phone'
import { showActionSheet, showModal } from '@/runtime'
import { TransformCoordinate } from './coordinates'

export interface MapPlace {
  longitude: number | string
  latitude: number | string
  address: string
}

/** The map apps that this phone may have, each with the address that shows the place there. */
export function mapLinks(place: MapPlace): { label: string; url: string }[] {
  const { latitude, longitude } = place
  // Encoded once for all links, so that an `&` or `#` in the address can't end a parameter early.
  const address = encodeURIComponent(place.address)
  const source = settings.packageName
  const tencent = {
    label: t('solvane.app.userDetails.map.tencentMap'),
    url:
      `qqmap://map/marker?marker=coord:${latitude},${longitude};title:${address};addr:${address}` +
      `&referer=${settings.tencentMapKey}`,
  }
  // The scheme differs by system, and with it the `dev` flag: 0 for the Android link, 1 for the
  // other.
  const amap = (scheme: string, shifted: 0 | 1) => ({
    label: t('solvane.app.userDetails.map.aliMap'),
    url:
      `${scheme}://viewMap?sourceApplication=${source}&poiname=${address}` +
      `&lat=${latitude}&lon=${longitude}&dev=${shifted}`,
  })

  if (isAndroid()) {
    // This Baidu link names no datum, so the place is converted first: 116.404, 39.915 becomes
    // about 116.4104, 39.9213. The function takes the longitude first, the link the latitude.
    const baidu = TransformCoordinate.gcj02tobd09(longitude, latitude)
    return [
      {
        label: t('solvane.app.userDetails.map.baiduMap'),
        url: `baidumap://map/marker?location=${baidu.latitude},${baidu.longitude}&title=${address}&src=${source}`,
      },
      amap('androidamap', 0),
      tencent,
      { label: 'Google Map', url: `google.navigation:q=${latitude},${longitude}` },
    ]
  }
  // Every system but Android gets these. Here the Baidu link names its datum in `coord_type`, so
  // the coordinates go in unconverted.
  return [
    {
      label: t('solvane.app.userDetails.map.appleMap'),
      url: `https://maps.apple.com/?q=${address}&ll=${latitude},${longitude}&spn=0.008766,0.019441`,
    },
    {
      label: t('solvane.app.userDetails.map.baiduMap'),
      url:
        `baidumap://map/marker?location=${latitude},${longitude}&title=${address}&content=${address}` +
        '&src=ios.baidu.openAPIdemo&coord_type=gcj02',
    },
    amap('iosamap', 1),
    tencent,
  ]
}

/** A place on a map page, and the way from there to the phone's map apps. */
export function useMapApp() {
  // The coordinates stand until a page sets its own. The address ends in `?`, ready for parameters
  // to be added.
  const data = reactive<MapPlace & { url: string }>({
    longitude: 116.397477,
    latitude: 39.908692,
    address: '',
    url: `${settings.base}static/hybrid/googleMap.html?`,
  })

  async function openMapApp(): Promise<void> {
    // The sheet gives back an index into this same list, so labels and links must keep one order.
    const links = mapLinks(data)
    const chosen = await showActionSheet(
      links.map(({ label }) => label),
      t('solvane.app.userDetails.map.selectMapType'),
    )
    // Compared with undefined because 0 is the first app.
    if (chosen === undefined) return
    const { url } = links[chosen]!
    try {
      // In a browser the app itself would make way for a web page.
      await (url.startsWith('https:') ? phone.apps.openBrowser(url) : phone.apps.open(url))
    } catch {
      // Reached when the phone can't open the link, as when the app is not installed.
      void showModal({
        title: t('solvane.app.common.layout.tips'),
        content: t('solvane.app.userDetails.map.noMapAPP'),
        confirmText: t('solvane.app.common.layout.confirm'),
        showCancel: false,
      })
    }
  }

  return { data, locale: computed(() => i18n.global.locale.value), TransformCoordinate, openMapApp }
}
