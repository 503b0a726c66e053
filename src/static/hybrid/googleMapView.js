// Lets the user pick a point, by search, by the phone's position or by a tap, and posts the place to the app.
// With a `baseUrl` in its address the page asks the cloud for the place's names; without one it posts the bare point.

import { on, parameter, post, recordUse, request } from './app.js'
import { openMap } from './maps.js'

const SUCCESS = 10000
const element = (id) => document.getElementById(id)

/** From the smallest part that has a name on, joined by blanks; the cloud expects the gaps. */
export function formatAddress({ district, city, province, country }) {
  const names = [district, city, province, country].map((name) => name ?? '')
  const first = names.findIndex(Boolean)
  return first < 0 ? '' : names.slice(first).join(' ')
}

/** Runs at once, then not again until the presses have rested. */
export function atRest(action, rest) {
  let last = -Infinity
  return () => {
    const rested = performance.now() - last > rest
    last = performance.now()
    if (rested) action()
  }
}

/** The cloud's names for a point; throws what the user should read. */
async function placeAt(point, setup) {
  const lang = parameter('lang') ?? 'zh_CN'
  const reply = await request(
    '/device/geoLib/getByLatLng',
    { ...point, lang },
    { token: setup.token, timeout: 8000 },
  ).catch(() => ({ message: setup.failure }))
  if (reply.code !== SUCCESS) throw new Error(reply.message)
  // Far from everything it has no names, or nothing at all.
  const { country, province, city, district, formattedAddress, lat, lng } = reply.result ?? {}
  return {
    latitude: lat ?? point.lat,
    longitude: lng ?? point.lng,
    country: country?.i18nName,
    province: province?.i18nName,
    city: city?.i18nName,
    district: district?.i18nName,
    address: formattedAddress,
  }
}

on('setup', async (setup) => {
  document.title = parameter('address') ?? ''
  const start = parameter('lat') && { lat: Number(parameter('lat')), lng: Number(parameter('log')) }
  let map
  try {
    map = await openMap(element('map'), setup)
  } catch {
    alert(setup.failure)
    return
  }

  let chosen
  // A position that comes late must not move a point that the user has set meanwhile.
  let locating = false
  const setPoint = (point) => {
    locating = false
    chosen = point
    element('confirm').disabled = false
    map.show(point)
  }
  map.onTap(setPoint)
  on('position', (point) => locating && setPoint(point))
  if (map.search) {
    element('search').hidden = false
    if (setup.searchHint) element('search').placeholder = setup.searchHint
    map.search(element('search'), (points) => {
      element('search').value = ''
      points.forEach(setPoint)
    })
  }

  const locate = () => {
    locating = true
    post({ kind: 'locate' })
  }
  element('locate').hidden = false
  element('locate').onclick = atRest(locate, 1500)
  if (start) setPoint(start)
  else locate()

  element('confirm').hidden = false
  element('confirm').textContent = parameter('submitBtn')
  element('confirm').onclick = async () => {
    if (!chosen) return
    if (!parameter('baseUrl')) {
      post({ kind: 'place', latitude: chosen.lat, longitude: chosen.lng })
      return
    }
    recordUse(setup)
    post({ kind: 'wait', on: true })
    const [place, error] = await placeAt(chosen, setup).then(
      (found) => [found],
      (refusal) => [undefined, refusal],
    )
    post({ kind: 'wait', on: false })
    if (error) return alert(error.message)
    const action = formatAddress(place)
    if (!action) return alert(setup.nameless)
    post({ kind: 'place', action, ...place })
  }
})
