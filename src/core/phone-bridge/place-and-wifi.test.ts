/*
 * Covers what the app learns from the joined Wi-Fi network, how a place is picked, and which
 * settings each system opens. Each case starts a simulated phone in a given state, calls the
 * bridge, then compares the result, the callback or the phone's log. Dialogs go to a shared list,
 * which the place tests empty after each case.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { PermissionAnswer } from '@/phone'
import { dialogs } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { chooseLocationWithCheck } from './location'
import { openAppSettings, openBluetoothSettings, openIosWifiSettings, openLocationSettings } from './settings'
import { getCurrentWifiSsid, getWifiScanList, isAndroidWifiEnabled, isDeviceApWifi } from './wifi'

const accessPoint = 'A1B2C3D4E5F6G7H8I9'

describe('the access point of a device', () => {
  // Names of 18 or 20 letters and digits pass, while 19 fail. The other names have a fitting
  // length too, but a hyphen, an underscore or a space rules them out. The last row is a phone
  // that has joined no network.
  test.each([
    [accessPoint, true],
    [`${accessPoint}JK`, true],
    [`${accessPoint}J`, false],
    ['A1B2C3D4E5F6G7H8-9', false],
    ['A1B2C3D4E5F6G7H8_9', false],
    ['Familie Mustermann', false],
    ['WohnungMustermann 20', false],
    [undefined, false],
  ])('%s: %s', async (joined, expected) => {
    for (const system of ['android', 'ios'] as const) {
      await startSimPhone({ system, joined })
      expect(await isDeviceApWifi()).toBe(expected)
    }
    // On HarmonyOS the answer is false for every row, even for a name that passes elsewhere.
    await startSimPhone({ system: 'harmony', joined })
    expect(await isDeviceApWifi()).toBe(false)
  })

  test('iOS is asked for the position once, not for each request to the cloud', async () => {
    const phone = await startSimPhone({ system: 'ios', joined: accessPoint })
    // The spy sits on the phone just started and must be in place before the first request, or the
    // one expected call would go uncounted.
    const current = vi.spyOn(phone.location, 'current')
    expect(await getCurrentWifiSsid()).toBe(accessPoint)
    expect(await getCurrentWifiSsid()).toBe(accessPoint)
    expect(current).toHaveBeenCalledOnce()
    // With the plugin now failing, the name can't be had any more: only the position request is
    // spared, the name itself is read each time. The plain question for the name rejects with the
    // status, while the access point check turns the same failure into false.
    vi.spyOn(phone.wifi.plugin!, 'getInfo').mockImplementation((_, callback) => callback({ status: '2501' }))
    await expect(getCurrentWifiSsid()).rejects.toThrow('2501')
    expect(await isDeviceApWifi()).toBe(false)
  })

  test.each([
    ['the location service was off', { locationOn: false }, { locationOn: true }],
    ['the user had refused it', { locationAuthorization: 2 }, { locationAuthorization: 4 }],
    ['he had allowed it once', {}, { locationAuthorization: 0 }],
  ])('iOS names it again, though %s', async (_, before, now) => {
    const { sim } = await startSimPhone({ system: 'ios', joined: accessPoint, ...before })
    // This first call only lets the bridge meet the earlier state, so its result is not checked.
    // The phone is then changed in place instead of started anew, and the next call must name the
    // network in spite of what came before.
    await isDeviceApWifi()
    Object.assign(sim, now)
    expect(await isDeviceApWifi()).toBe(true)
  })
})

test('Android lists what its last scan found', async () => {
  const { sim } = await startSimPhone({
    system: 'android',
    networks: [{ SSID: 'Home', level: -40 }, { SSID: '' }],
  })
  // The ids are positions in the list, a network without a name keeps its place, and one given
  // without a level appears with -60.
  expect(getWifiScanList()).toEqual([
    { id: 0, SSID: 'Home', signalStrength: -40 },
    { id: 1, SSID: '', signalStrength: -60 },
  ])
  sim.wifiOn = false
  expect(isAndroidWifiEnabled()).toBe(false)
})

describe('picking a place', () => {
  const texts = { title: 'Tips', content: 'Switch it on' }
  const place = { latitude: 48.1, longitude: 11.5 }
  const picked = {
    hasSystemLocationPermission: true,
    hasLocationPermission: true,
    chooseLocationSuccess: true,
    locationPoint: { lat: 48.1, lng: 11.5 },
  }
  const nothing = { ...picked, chooseLocationSuccess: false, locationPoint: { lat: 0, lng: 0 } }
  const fine = 'android.permission.ACCESS_FINE_LOCATION'
  afterEach(() => dialogs.splice(0))

  // Android reports a missing service or permission through the callback, and stops at the first:
  // with the service off, the permission still reads true. iOS stays silent when the user cancels
  // or has refused, hence no report. HarmonyOS goes on to the map even after a refusal.
  test.each([
    ['android', {}, picked],
    ['android', { permissions: { [fine]: PermissionAnswer.REFUSED } }, picked],
    [
      'android',
      { permissions: { [fine]: PermissionAnswer.REFUSED_FOR_GOOD } },
      { ...nothing, hasLocationPermission: false },
    ],
    ['android', { locationOn: false }, { ...nothing, hasSystemLocationPermission: false }],
    ['harmony', { permissions: { 'ohos.permission.LOCATION': PermissionAnswer.REFUSED } }, picked],
    ['ios', {}, picked],
    ['ios', { place: undefined }, undefined],
    ['ios', { locationAuthorization: 2 }, undefined],
  ] as const)('%s with %o', async (system, options, report) => {
    // The options come after `place`, so the row with an undefined place overrides it and stands
    // for a cancelled choice.
    await startSimPhone({ system, place, ...(options as object) })
    const callback = vi.fn()
    await chooseLocationWithCheck(texts, callback)
    // Comparing the whole list of calls checks the count as well: one report, or none at all.
    expect(callback.mock.calls).toEqual(report ? [[report]] : [])
  })

  test('an iPhone that refuses leads to its settings', async () => {
    const { sim } = await startSimPhone({ system: 'ios', place, locationOn: false })
    await chooseLocationWithCheck(texts)
    // The choice returns without waiting for the dialog, so it is still open here. Confirming it
    // opens the settings in a later step, which is why the log is polled.
    const [dialog] = dialogs
    expect(dialog).toMatchObject(texts)
    if (dialog?.kind === 'modal') dialog.settle(true)
    await vi.waitFor(() => expect(sim.log[0]).toBe('open app-settings:'))
  })
})

test('each system opens its own settings', async () => {
  const android = await startSimPhone({ system: 'android' })
  openAppSettings()
  openBluetoothSettings()
  openLocationSettings()
  expect(android.sim.log).toEqual([
    'settings android.settings.APPLICATION_DETAILS_SETTINGS package:com.kestrane.solvane',
    'settings android.settings.BLUETOOTH_SETTINGS',
    'settings android.settings.LOCATION_SOURCE_SETTINGS',
  ])

  const ios = await startSimPhone({ system: 'ios' })
  await openIosWifiSettings()
  // The first call opened the Wi-Fi page directly. Once `openUrl` answers false, the second falls
  // back to the general address, and the mocked attempt itself leaves no entry in the log.
  vi.spyOn(ios.settings, 'openUrl').mockResolvedValue(false)
  await openIosWifiSettings()
  expect(ios.sim.log).toEqual(['settings App-Prefs:root=WIFI', 'open App-Prefs:'])

  const harmony = await startSimPhone({ system: 'harmony' })
  openBluetoothSettings()
  openLocationSettings()
  openAppSettings()
  // The Bluetooth and location calls come first and leave nothing in the log: on HarmonyOS only
  // the app's own settings open.
  expect(harmony.sim.log).toEqual(['settings app'])
})
