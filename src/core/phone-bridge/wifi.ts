import { withTimeout } from 'es-toolkit'
import { PluginStatus } from '@/core/enums'
import { isAndroid, isIOS } from '@/core/validate/platform'
import { phone, type Location } from '@/phone'

export interface WifiScanEntry {
  id: number
  SSID: string
  /** dBm */
  signalStrength: number
}

const WIFI_ENABLED = 3

export const isAndroidWifiEnabled = (): boolean => phone.wifi.manager?.getWifiState() === WIFI_ENABLED

export const getWifiScanList = (): WifiScanEntry[] =>
  (phone.wifi.manager?.getScanResults() ?? []).map(({ SSID, level }, id) => ({
    id,
    SSID,
    signalStrength: level,
  }))

/** Undefined on systems that don't tell. */
export async function getCurrentWifiSsid(): Promise<string | undefined> {
  if (isAndroid()) return phone.wifi.manager?.getSsid().replace(/^"+|"+$/g, '')
  if (isIOS()) return getIosSsid()
  return undefined
}

/** Android's word for a network whose name it keeps to itself. */
const UNTOLD = /^<.*>$/

/** The network that the phone is on, "" while nobody tells. */
export async function presentNetwork(): Promise<string> {
  const told = await getCurrentWifiSsid().catch(() => undefined)
  return !told || UNTOLD.test(told) ? '' : told
}

const located = new WeakMap<Location, Promise<unknown>>()

/** ms. Indoors a position can take long, and no request leaves before it. */
const POSITION_LIMIT = 5000
/** ms. */
const PLUGIN_LIMIT = 2000

async function getIosSsid(): Promise<string | undefined> {
  const { location, wifi } = phone
  // iOS names the network only to an app that has asked where it is. Once is enough: every request to the
  // cloud comes through here, and a position takes seconds.
  // While the phone's location service is off nobody can be asked: the question waits until it is on.
  if (location.manager?.locationServicesEnabled() !== false) {
    const asked =
      located.get(location) ??
      withTimeout<unknown>(() => location.current({ type: 'wgs84' }), POSITION_LIMIT).catch(() => undefined)
    located.set(location, asked)
    await asked
  }
  const answer = new Promise<string | undefined>((resolve, reject) => {
    if (!wifi.plugin) return reject(new Error('No WiFi plugin.'))
    wifi.plugin.getInfo({}, ({ status, ssid }) => {
      if (status === PluginStatus.SUCCESS) resolve(ssid)
      else reject(new Error(`The WiFi plugin answered ${status}.`))
    })
  })
  return withTimeout(() => answer, PLUGIN_LIMIT)
}

/**
 * The maker's devices name their access points by serial number: 18 or 20 digits and capital letters. A home that counted as one
 * would shut the app off from the cloud.
 */
export const isDeviceApName = (ssid: string): boolean => /^[\dA-Z]{18}([\dA-Z]{2})?$/.test(ssid)

export async function isDeviceApWifi(): Promise<boolean> {
  try {
    return isDeviceApName((await getCurrentWifiSsid()) ?? '')
  } catch {
    return false
  }
}
