/*
 * Checks the conversions between map datums and the links built for the phone's map apps. The
 * links depend on the phone's system, so a simulated phone is started before they are made.
 */
import { expect, test } from 'vitest'
import { toGcj02 } from '@/phone/browser/gcj02'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { TransformCoordinate } from './coordinates'
import { mapLinks } from './use-map-app'

test('a Chinese place keeps its spot on other maps', () => {
  const beijing = { longitude: 116.404, latitude: 39.915 }
  // Strings are taken as well as numbers, since records may keep either.
  const baidu = TransformCoordinate.gcj02tobd09('116.404', '39.915')
  expect(baidu.longitude).toBeCloseTo(116.41036949, 6)
  expect(baidu.latitude).toBeCloseTo(39.92133699, 6)

  const { longitude, latitude } = toGcj02(beijing)
  const back = TransformCoordinate.gcj02towgs84(longitude, latitude)
  // The way back is an approximation, so four decimals must do: within 0.00005 degrees, some five
  // metres of latitude.
  expect(back.longitude).toBeCloseTo(beijing.longitude, 4)
  expect(back.latitude).toBeCloseTo(beijing.latitude, 4)

  // Outside China `toGcj02` moves nothing, and twice the place less itself is exactly the place
  // again.
  const munich = { longitude: 11.575, latitude: 48.137 }
  expect(TransformCoordinate.gcj02towgs84(munich.longitude, munich.latitude)).toEqual(munich)
})

// The patterns stand in the order of the links. Baidu gets its own shifted coordinates on Android,
// but elsewhere the plain ones with `coord_type=gcj02`.
test.each([
  [
    'android',
    [
      /^baidumap:\/\/map\/marker\?location=39\.9213\d+,116\.4103\d+&title=A%20%26%20B%23&src=[\w.]+$/,
      /^androidamap:\/\/viewMap\?sourceApplication=[\w.]+&poiname=A%20%26%20B%23&lat=39\.915&lon=116\.404&dev=0$/,
      /^qqmap:\/\/map\/marker\?marker=coord:39\.915,116\.404;title:A%20%26%20B%23;addr:A%20%26%20B%23&referer=/,
      /^google\.navigation:q=39\.915,116\.404$/,
    ],
  ],
  [
    'harmony',
    [
      /^https:\/\/maps\.apple\.com\/\?q=A%20%26%20B%23&ll=39\.915,116\.404&spn=0\.008766,0\.019441$/,
      /^baidumap:\/\/map\/marker\?location=39\.915,116\.404&title=.+&content=.+&src=.+&coord_type=gcj02$/,
      /^iosamap:\/\/viewMap\?sourceApplication=.+&dev=1$/,
      /^qqmap:/,
    ],
  ],
] as const)('on %s the map apps get the place in their own coordinates', async (system, links) => {
  await startSimPhone({ system })
  // Unencoded, the `&` and `#` in this address would cut the link short.
  const urls = mapLinks({ longitude: 116.404, latitude: 39.915, address: 'A & B#' }).map(({ url }) => url)
  expect(urls).toEqual(links.map((link) => expect.stringMatching(link)))
})
