// Google Maps and Amap behind the same few calls. A point is { lat, lng }.

import { parameter } from './app.js'

/**
 * Zoom that `show` sets with either provider. `mark` leaves the zoom alone, so a tap can move the
 * marker without moving the map.
 */
const CLOSE = 11

/**
 * Settles when the provider calls `window.initMap`, by which time its API can be used, and rejects
 * if the script can't be fetched. The callback is one global name, so a second load must not start
 * while the first is waiting.
 */
function loadScript(address, query) {
  return new Promise((resolve, reject) => {
    window.initMap = resolve
    const script = document.createElement('script')
    // `callback` comes after the spread, so nothing in `query` can replace it: `{ v: '2.0' }` ends
    // as `?v=2.0&callback=initMap`.
    script.src = `${address}?${new URLSearchParams({ ...query, callback: 'initMap' })}`
    script.onerror = () => reject(new Error('The map did not load.'))
    document.head.append(script)
  })
}

/** Without a centre Google Maps draws nothing at all. */
const world = { lat: 25, lng: 15 }

/**
 * The defaults cover a missing zoom or centre, and a centre passed as undefined; null would get
 * past them.
 */
async function openGoogle(element, { script, key }, { zoom = 2, center = world }) {
  const lang = parameter('lang') ?? 'zh_CN'
  await loadScript(script, { key, libraries: 'places', v: 'weekly', region: lang, language: lang })
  const { maps } = window.google
  const map = new maps.Map(element, {
    zoom,
    center,
    mapTypeControl: false,
    fullscreenControl: false,
    streetViewControl: false,
  })
  let marker
  // Takes the previous marker off first, so one at most is on the map.
  const mark = (position) => {
    marker?.setMap(null)
    marker = new maps.Marker({ position, map })
  }
  return {
    mark,
    show(point) {
      map.setZoom(CLOSE)
      map.setCenter(point)
      mark(point)
    },
    // `toJSON` turns Google's position object into the plain point that callers expect.
    onTap: (listener) => map.addListener('click', ({ latLng }) => listener(latLng.toJSON())),
    /** The provider offers places while the user types. */
    search(input, listener) {
      const box = new maps.places.SearchBox(input)
      map.addListener('bounds_changed', () => box.setBounds(map.getBounds()))
      box.addListener('places_changed', () => {
        // A place can come without a position. If none has one, the listener isn't called and the
        // map stays where it was.
        const found = box.getPlaces().filter(({ geometry }) => geometry?.location)
        if (!found.length) return
        listener(found.map(({ geometry }) => geometry.location.toJSON()))
        const bounds = new maps.LatLngBounds()
        for (const { geometry } of found) {
          // A place with an extent, such as a town, widens the view by its whole area, any other
          // by its point.
          if (geometry.viewport) bounds.union(geometry.viewport)
          else bounds.extend(geometry.location)
        }
        map.fitBounds(bounds)
      })
    },
  }
}

async function openAmap(element, { script, key, service }, { zoom, center }) {
  // Amap reads this setting while it loads, so it has to be there before the script.
  if (service) window._AMapSecurityConfig = { serviceHost: service }
  await loadScript(script, { key, v: '2.0', plugin: 'AMap.PlaceSearch' })
  const { AMap } = window
  // Amap wants the longitude first: `{ lat: 25, lng: 15 }` becomes `[15, 25]`.
  const at = ({ lat, lng }) => [lng, lat]
  const map = new AMap.Map(element, { zoom, center: center && at(center) })
  let marker
  const mark = (point) => {
    if (marker) map.remove(marker)
    const image = '../images/map/location.svg'
    const icon = new AMap.Icon({ image, size: new AMap.Size(34, 50), imageSize: new AMap.Size(34, 50) })
    marker = new AMap.Marker({ position: at(point), icon, anchor: 'bottom-center' })
    map.add(marker)
  }
  // Without `service` there is no `search`, so callers have to check for it.
  return {
    mark,
    show(point) {
      map.setZoomAndCenter(CLOSE, at(point))
      mark(point)
    },
    /** Where the phone is. */
    dot(point) {
      map.add(
        new AMap.CircleMarker({ center: at(point), radius: 7, fillColor: '#648eef', strokeColor: '#fff' }),
      )
    },
    onTap: (listener) =>
      map.on('click', ({ lnglat }) => listener({ lat: lnglat.getLat(), lng: lnglat.getLng() })),
    search: service
      ? (input, listener) => {
          const search = new AMap.PlaceSearch({ pageSize: 10 })
          // `change` fires when the entry is finished, not at each key.
          input.addEventListener('change', () => {
            if (!input.value.trim()) return
            search.search(input.value, (status, { poiList } = {}) => {
              const found = (poiList?.pois ?? []).flatMap(({ location }) =>
                location ? [{ lat: location.lat, lng: location.lng }] : [],
              )
              // The best match alone, still in an array, as the Google listener gets it.
              if (found.length) listener(found.slice(0, 1))
            })
          })
        }
      : undefined,
  }
}

/** Loads the provider's script and draws its map; without a centre it shows no place yet. */
export const openMap = (element, setup, view = {}) =>
  (setup.provider === 'amap' ? openAmap : openGoogle)(element, setup, view)
