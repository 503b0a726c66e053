/**
 * A phone of each kind, for tests and for development.
 *
 *   const phone = await startSimPhone({ system: 'android', joined: 'A1B2C3D4E5F6G7H8I9' })
 *   phone.sim.permissions['android.permission.CAMERA'] = PermissionAnswer.REFUSED_FOR_GOOD
 *   expect(phone.sim.log).toEqual(['settings android.settings.WIFI_SETTINGS'])
 *
 * Everything in `SimWorld` can be given at first or set later through `phone.sim`. Simulated devices plug in as
 * `peripherals` (Bluetooth LE) and `networks` (their access point, with what answers there over HTTP and TCP).
 *
 * The running app gets such a phone from `npm start`, or when its address says so: `/?phone=android#/…`, or `ios`, or
 * `harmony`. It then keeps the storage, files and pages of the browser that it runs in (`browser: true`), and
 * `phone.sim` stands in the console as `sim`.
 */
import {
  installPhone,
  PermissionAnswer,
  phonePages,
  PhoneError,
  unsupported,
  type Phone,
  type PushNotification,
  type Stop,
} from '@/phone'
import { browserPhone } from '@/phone/browser'
import { createListeners } from '@/phone/browser/listeners'
import { createStorage, memoryArea } from '@/phone/browser/storage'
import { createBle } from './ble'
import { memoryFiles } from './files'
import { createNetwork } from './network'
import { createWallet } from './wallet'
import { openWifiList } from './wifi-settings'
import type { SimControls, SimWorld } from './world'

export type * from './world'

export type SimPhoneOptions = Partial<Omit<SimWorld, 'log'>> &
  Pick<SimWorld, 'system'> & { browser?: boolean }
export type SimPhone = Phone & { readonly sim: SimControls }

const models = {
  android: {
    osName: 'android',
    romName: 'Android',
    brand: 'xiaomi',
    deviceModel: '2201123C',
    osVersion: '14',
  },
  ios: { osName: 'ios', romName: 'iOS', brand: 'apple', deviceModel: 'iPhone 15', osVersion: '17.4' },
  harmony: {
    osName: 'harmonyos',
    romName: 'HarmonyOS',
    brand: 'huawei',
    deviceModel: 'ALN-AL00',
    osVersion: '5.0',
  },
} as const

export function simPhone({ browser = false, ...options }: SimPhoneOptions): SimPhone {
  const world: SimWorld = {
    info: {},
    wifiOn: true,
    networks: [],
    mobileData: true,
    bluetoothOn: true,
    peripherals: [],
    granted: [],
    permissions: {},
    notificationsOn: true,
    locationOn: true,
    locationAuthorization: 4,
    position: { latitude: 31.2304, longitude: 121.4737, accuracy: 10 },
    apps: [],
    wallet: { answers: 'paid', time: 0 },
    log: [],
    ...options,
  }
  const { system } = world
  // A network that was only named is joined all the same.
  const know = (ssid?: string) => {
    if (ssid && !world.networks.some(({ SSID }) => SSID === ssid)) world.networks.push({ SSID: ssid })
  }
  know(world.joined)
  const visible = () => world.networks.filter(({ hidden, isOff }) => !hidden && !isOff?.())

  const log = (entry: string) => void world.log.push(entry)
  const files = browser ? browserPhone.files : memoryFiles()
  const { http, tcp, network, needInternet, ssid, join } = createNetwork(world, files, browserPhone.http)
  const { ble, setBluetooth } = createBle(world)
  const shown = createListeners<void>()
  const hidden = createListeners<void>()
  const notifications = createListeners<PushNotification>()
  /** Tapped before the app listened. */
  let early: PushNotification[] | undefined = []
  const codes = createListeners<string>()
  let positionAsked = false
  /** Networks are named, and found, only for apps that may know where they are. */
  const mayLocate = () =>
    world.locationOn &&
    (system === 'ios'
      ? positionAsked && world.locationAuthorization > 2
      : (world.permissions['android.permission.ACCESS_FINE_LOCATION'] ?? PermissionAnswer.GRANTED) ===
        PermissionAnswer.GRANTED)

  const answer = (permission: string) => {
    const given = world.permissions[permission] ?? PermissionAnswer.GRANTED
    if (given === PermissionAnswer.GRANTED) world.granted.push(permission)
    return given
  }
  const sim: SimControls = Object.assign(world, {
    join(name?: string) {
      know(name)
      join(name)
    },
    setBluetooth,
    show: () => shown.tell(),
    hide: () => hidden.tell(),
    notify(given: Partial<PushNotification>) {
      const notification = { notificationEventType: 'notificationOpened' as const, extras: {}, ...given }
      if (early) early.push(notification)
      else notifications.tell(notification)
    },
    scan: (text: string) => codes.tell(text),
  })

  /** HarmonyOS leads to all settings through the app's own page. */
  function openSettings(page: string): void {
    log(`settings ${page}`)
    if (browser && (/wifi/i.test(page) || page === 'app')) openWifiList(sim)
  }

  return {
    ...browserPhone,
    sim,
    storage: browser ? browserPhone.storage : createStorage(memoryArea()),
    files,
    http,
    tcp,
    network,
    ble,
    secure: {
      available: true,
      // A restart of the app leaves them there.
      get: async (key) => sessionStorage.getItem(`secure ${key}`) ?? undefined,
      set: async (key, value) => sessionStorage.setItem(`secure ${key}`, value),
      remove: async (key) => sessionStorage.removeItem(`secure ${key}`),
    },
    system: {
      info: async () => ({
        appVersion: '1.0.0',
        appVersionCode: '100',
        appLanguage: 'zh-Hans',
        osLanguage: 'zh-CN',
        windowWidth: 375,
        windowHeight: 812,
        statusBarHeight: 44,
        safeAreaInsets: { top: 44, right: 0, bottom: 34, left: 0 },
        ...(browser && (await browserPhone.system.info())),
        ...models[system],
        ...world.info,
      }),
      onShow: (listener) => both(shown.on(listener), browser && browserPhone.system.onShow(listener)),
      onHide: (listener) => both(hidden.on(listener), browser && browserPhone.system.onHide(listener)),
      exit: () => log('exit'),
    },
    downloads: browser
      ? {
          ...browserPhone.downloads,
          start(url, options) {
            try {
              needInternet(url)
            } catch (error) {
              return { done: Promise.reject(error), stop: () => undefined }
            }
            return browserPhone.downloads.start(url, options)
          },
        }
      : {
          available: true,
          start(url, { headers, timeout, onProgress } = {}) {
            const request = http.request({ url, headers, timeout, responseType: 'bytes' })
            const done = request.reply.then(async ({ status, body }) => {
              const bytes = body as Uint8Array
              onProgress?.(bytes.length, bytes.length)
              const path = `cache/${Date.now()}/${new URL(url, 'http://app.local').pathname.split('/').pop()}`
              await files.write(path, bytes)
              return { status, path, size: bytes.length }
            })
            return { done, stop: request.abort }
          },
        },
    wifi: {
      available: system !== 'harmony',
      ...(system === 'android' && {
        manager: {
          getWifiState: () => (world.wifiOn ? 3 : 1),
          getSsid: () => (ssid() === undefined || !mayLocate() ? '<unknown ssid>' : `"${ssid()}"`),
          getScanResults: () =>
            mayLocate() ? visible().map(({ SSID, level = -60 }) => ({ SSID, level })) : [],
        },
      }),
      ...(system === 'ios' && {
        plugin: {
          getInfo: (_args, callback) =>
            callback(mayLocate() ? { status: '2500', ssid: ssid() ?? '' } : { status: '2501' }),
        },
      }),
    },
    permissions: {
      available: system !== 'ios',
      check: async (permission) => world.granted.includes(permission),
      async request(permission) {
        if (system === 'ios') throw unsupported('iOS asks by itself.')
        return answer(permission)
      },
      openSetting: async (permission) => log(`permission ${permission}`),
    },
    settings: {
      available: true,
      packageName: 'com.kestrane.solvane',
      async startActivity(action, uri) {
        if (system !== 'android') throw unsupported('Only Android has activities.')
        openSettings([action, uri].filter(Boolean).join(' '))
      },
      ...(system === 'harmony' && { openAppPage: async () => openSettings('app') }),
      async openUrl(url) {
        if (system !== 'ios') return false
        openSettings(url)
        return true
      },
    },
    location: {
      available: true,
      async current() {
        if (!world.locationOn) throw new PhoneError('failed', 'The location service is off.')
        if (system === 'ios') {
          // Asked by the system, he allows it.
          world.locationAuthorization ||= 4
          if (world.locationAuthorization === 2) throw new PhoneError('failed', 'The user has refused it.')
        }
        positionAsked = true
        return world.position
      },
      async choose(start) {
        if (browser) return phonePages.pickPlace(start)
        if (!world.place) throw new PhoneError('cancelled', 'Nothing was picked.')
        return world.place
      },
      isServiceEnabled: async () => world.locationOn,
      ...(system === 'ios' && {
        manager: {
          locationServicesEnabled: () => world.locationOn,
          authorizationStatus: () => world.locationAuthorization,
        },
      }),
    },
    scanner: {
      available: true,
      async open(element, { onResult }) {
        const stop = codes.on((text) => onResult({ text, format: 'qr_code' }))
        const clear = browser && (await import('./camera')).showLabels(element, codes.tell)
        return { setTorch: async () => true, close: both(stop, clear) }
      },
      readImage: async (path) =>
        browser ? (await import('./camera')).readCode(await files.read(path)) : undefined,
    },
    push: {
      available: true,
      init: async () => undefined,
      onNotification(listener) {
        const stop = notifications.on(listener)
        const waiting = early ?? []
        early = undefined
        queueMicrotask(() => waiting.forEach(notifications.tell))
        return stop
      },
      setAlias: async (alias) => log(`alias ${alias}`),
      deleteAlias: async () => log('no alias'),
      isAllowed: async () => world.notificationsOn,
      openSettings: async () => openSettings('notifications'),
      setBadge: async (count) => log(`badge ${count}`),
    },
    payment: createWallet(world, {
      log,
      hide: sim.hide,
      show: sim.show,
      tellCloud: async (orderInfo) =>
        browser && fetch('/sim/wallet', { method: 'POST', body: JSON.stringify({ orderInfo }) }),
    }),
    signIn: {
      available: true,
      has: (provider) => (provider === 'apple' ? system === 'ios' : world.apps.includes('weixin')),
      weixin: async () => ({ code: 'simulated-code' }),
      apple: async () => ({ openId: 'simulated-apple-id' }),
    },
    apps: {
      async open(url) {
        const [scheme = ''] = url.split(':')
        if (!/^https?$/i.test(scheme) && !/^app-/i.test(scheme) && !world.apps.includes(scheme)) {
          throw new PhoneError('failed', `No app opens ${scheme}:`)
        }
        log(`open ${url}`)
      },
      openBrowser: async (url) => log(`open ${url}`),
      async openInApp(packageName, url) {
        if (system !== 'android') throw new PhoneError('failed', `There is no ${packageName}`)
        log(`open ${url} in ${packageName}`)
      },
      isInstalled: ({ scheme }) => world.apps.includes(scheme.split(':')[0] ?? ''),
      call: async (phoneNumber) => log(`call ${phoneNumber}`),
      share: async ({ text }) => log(`share ${text}`),
    },
    clipboard: browser
      ? browserPhone.clipboard
      : { available: true, write: async (text) => log(`copy ${text}`) },
    orientation: browser
      ? browserPhone.orientation
      : { available: true, lock: async (orientation) => log(`turn ${orientation}`) },
    updates: {
      available: true,
      install: async (path) => log(`install ${path}`),
      restart: () => log('restart'),
    },
  }
}

const both = (first: Stop, second: Stop | false) => () => {
  first()
  if (second) second()
}

/** Puts such a phone under the app, and stores its system as the app's launch does. */
export async function startSimPhone(options: SimPhoneOptions): Promise<SimPhone> {
  const phone = simPhone(options)
  installPhone(phone)
  phone.storage.set('systemInfo', await phone.system.info())
  return phone
}
