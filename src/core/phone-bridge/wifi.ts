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

/** ms. Indoors a position can take long, and no request leaves before it. */
const POSITION_LIMIT = 5000
/** ms. */
const PLUGIN_LIMIT = 2000

/** The last question where the phone is, with what the user allowed then. */
const questions = new WeakMap<Location, { allowed: string; end: Promise<void> }>()

/**
 * iOS names the network only to an app that may know where it is, and has asked. Every request to the cloud comes through here, and
 * a position takes seconds: once is enough, until the user changes what he allows. "Allow once" ends while the app is out of sight.
 */
function askPosition(location: Location): Promise<void> {
  const allowedNow = () =>
    `${location.manager?.locationServicesEnabled()} ${location.manager?.authorizationStatus()}`
  const last = questions.get(location)
  if (last?.allowed === allowedNow()) return last.end
  const position = withTimeout<unknown>(() => location.current({ type: 'wgs84' }), POSITION_LIMIT)
  const question = {
    allowed: allowedNow(),
    // The question may have made him allow it.
    end: position.catch(() => undefined).then(() => void (question.allowed = allowedNow())),
  }
  questions.set(location, question)
  return question.end
}

async function getIosSsid(): Promise<string | undefined> {
  const { location, wifi } = phone
  await askPosition(location)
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
