// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import page from './googleMapView.html?raw'

type Point = { lat: number; lng: number }

/**
 * A lazy loader instead of an import at the top: the script acts as soon as it is loaded, so the
 * globals, address and markup must be in place first. With the modules reset, it runs afresh for
 * each test.
 */
const scripts = import.meta.glob('./googleMapView.js')
const app = { postMessage: vi.fn<(message: { kind: string }, origin: string) => void>() }
const fetched = vi.fn<(url: string, request: RequestInit) => Promise<Response>>()
const show = vi.fn<(point: Point) => void>()
let tap: (event: { latLng: { toJSON: () => Point } }) => void
let receive: (event: object) => void
let now = 0

/**
 * The page drops messages that don't come from its parent and its own origin, so both are set as
 * the check expects.
 */
const say = (data: unknown) => receive({ data, origin: location.origin, source: app })
const click = (id: string) => document.getElementById(id)!.click()
const posted = (kind: string) => app.postMessage.mock.calls.flatMap(([it]) => (it.kind === kind ? [it] : []))
/**
 * A timer fires only after the promise callbacks already queued, which lets the mocked requests
 * and what awaits them finish.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

/** Stands in for the provider's script, which calls back once it is there. */
const google = {
  maps: {
    Map: class {
      addListener(name: string, listener: typeof tap) {
        if (name === 'click') tap = listener
      }
      setZoom() {}
      /**
       * Centring the map is recorded in `show`, so a test can read which points the page has moved
       * to.
       */
      setCenter = show
    },
    Marker: class {
      setMap() {}
    },
    places: {
      SearchBox: class {
        addListener() {}
      },
    },
  },
}

beforeEach(async () => {
  vi.resetModules()
  vi.clearAllMocks()
  // The page's rest period is measured with `performance.now()`. This clock moves only when a test
  // moves it.
  now = 10_000
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  // Nothing is loaded: adding the script tag calls `initMap` at once, in place of the provider's
  // script.
  vi.spyOn(document.head, 'append').mockImplementation(() =>
    (window as never as { initMap(): void }).initMap(),
  )
  Object.defineProperty(window, 'parent', { value: app, configurable: true })
  vi.stubGlobal('parent', app)
  vi.stubGlobal('google', google)
  vi.stubGlobal('addEventListener', (_: string, listener: typeof receive) => void (receive = listener))
  vi.stubGlobal('fetch', fetched)
  vi.stubGlobal('alert', vi.fn<(text: string) => void>())
  // Must precede the import, because the address is read while the script loads. It has no `lat`,
  // so the page begins by asking for the position, and its `baseUrl` makes a confirmed point go
  // through the cloud.
  history.replaceState(null, '', '?baseUrl=/intl/api&userId=7&submitBtn=OK')
  document.body.innerHTML = /<body>(.*)<\/body>/s.exec(page)![1]!
  await scripts['./googleMapView.js']!()
  say({
    setup: {
      provider: 'google',
      script: 'https://maps',
      token: 'secret',
      failure: 'No network',
      nameless: 'Nowhere',
    },
  })
  await settle()
})

function answer(body: unknown) {
  // Only the lookup of names gets the body. The request that counts a use of the map gets an empty
  // object, so it can't disturb the case.
  fetched.mockImplementation(async (url) => Response.json(url.includes('geoLib') ? body : {}))
}

test('the picked place is the cloud’s, with its names from the smallest on', async () => {
  answer({
    code: 10000,
    result: { city: { i18nName: 'Porto' }, country: { i18nName: 'Portugal' }, lat: 41.1, lng: -8.6 },
  })
  // No point is chosen yet, so this press must send nothing.
  click('confirm')
  expect(fetched).not.toHaveBeenCalled()

  tap({ latLng: { toJSON: () => ({ lat: 41, lng: -8 }) } })
  click('confirm')
  await settle()
  const [, request] = fetched.mock.calls.find(([url]) => url === '/intl/api/device/geoLib/getByLatLng')!
  expect(request.headers).toMatchObject({ Token: 'secret', userId: '7', lang: 'zh_CN' })
  // The cloud's point replaces the tapped 41, -8. The missing district comes before the first name
  // and is cut off; the missing province lies between two names and stays as an empty one, hence
  // the two blanks.
  expect(posted('place')).toMatchObject([{ action: 'Porto  Portugal', latitude: 41.1, longitude: -8.6 }])
})

// A code other than 10000 shows the cloud's own message. Success without any names, or with no
// result at all, shows the `nameless` text from the setup.
test.each([
  [{ code: 500, message: 'Unknown place' }, [['Unknown place']]],
  [{ code: 10000, result: { lat: 0, lng: 0 } }, [['Nowhere']]],
  [{ code: 10000, result: null }, [['Nowhere']]],
])('the answer %o picks nothing', async (body, words) => {
  answer(body)
  tap({ latLng: { toJSON: () => ({ lat: 0, lng: 0 }) } })
  click('confirm')
  await settle()
  expect(posted('place')).toEqual([])
  // The wait must be ended on failure too, or the app would go on waiting.
  expect(posted('wait')).toMatchObject([{ on: true }, { on: false }])
  expect(vi.mocked(alert).mock.calls).toEqual(words)
})

test('the phone is asked where it is once, until the button has rested', () => {
  const asked = () => posted('locate').length
  // The first request comes from the setup and doesn't pass through the button's limit, so a click
  // at the same moment still counts. Each press restarts the rest, also one that is ignored: the
  // third comes 2000 ms after the accepted one, but only 1000 ms after the last. 1600 ms is more
  // than the 1500 needed.
  expect(asked()).toBe(1)
  for (const [pause, total] of [
    [0, 2],
    [1000, 2],
    [1000, 2],
    [1600, 3],
  ] as const) {
    now += pause
    click('locate')
    expect(asked()).toBe(total)
  }
})

test('a late position does not move a point that the user has set', () => {
  tap({ latLng: { toJSON: () => ({ lat: 1, lng: 1 }) } })
  // The page has been waiting for a position since its setup. The tap ended that wait, so this
  // message is ignored and the map was centred once only.
  say({ position: { lat: 2, lng: 2 } })
  expect(show.mock.calls).toEqual([[{ lat: 1, lng: 1 }]])
})
