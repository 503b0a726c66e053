/*
 * Stands in for the phone's abilities that a browser lacks, so that callers find the same objects
 * on every platform. `absent` makes the common part, which is spread into each object, and its
 * `refuse` fills the methods that can't work. A few methods answer mildly or really do something,
 * because a browser has a fitting answer there.
 */
import { unsupported } from '../capability'
import type { Payment } from '../payment'
import type { Permissions } from '../permissions'
import type { Push } from '../push'
import type { SecureStorage } from '../secure'
import type { SystemSettings } from '../settings'
import type { SignIn } from '../sign-in'
import type { Tcp } from '../tcp'
import type { Updates } from '../updates'
import type { Wifi } from '../wifi'

/** What a browser has not: each says so, and refuses what it is asked for. */
const absent = (reason: string) => ({
  available: false,
  reason,
  // The rejected promise is made at the call. One made ahead and shared would be reported as an
  // unhandled rejection before anybody asked.
  refuse: () => Promise.reject(unsupported(reason)),
})

const noStore = absent('A browser keeps no secrets.')
export const secure: SecureStorage = {
  ...noStore,
  // Reading finds nothing and removing succeeds, as nothing was ever stored. Only `set` rejects,
  // since a caller would otherwise take the secret as kept.
  get: async () => undefined,
  set: noStore.refuse,
  remove: async () => undefined,
}

export const wifi: Wifi = absent('A browser does not see the WiFi.')

const noSockets = absent('A browser opens no TCP connections.')
export const tcp: Tcp = { ...noSockets, connect: noSockets.refuse }

const noPermissions = absent('A browser asks by itself when something is used.')
export const permissions: Permissions = {
  ...noPermissions,
  check: noPermissions.refuse,
  request: noPermissions.refuse,
  openSetting: noPermissions.refuse,
}

const noSettings = absent('A browser opens no settings of the phone.')
export const settings: SystemSettings = {
  ...noSettings,
  packageName: '',
  startActivity: noSettings.refuse,
  openUrl: async () => false,
}

const noPush = absent('A browser gets no push notifications of this app.')
export const push: Push = {
  ...noPush,
  init: noPush.refuse,
  // Registers nothing, yet returns a function, so callers can stop listening as they do elsewhere.
  onNotification: () => () => undefined,
  setAlias: noPush.refuse,
  deleteAlias: noPush.refuse,
  isAllowed: noPush.refuse,
  openSettings: noPush.refuse,
  // Works in spite of `available: false` where the browser has app badges. A count of 0 clears the
  // badge, because `setAppBadge` is called only for other numbers.
  async setBadge(count) {
    if (!('setAppBadge' in navigator)) return noPush.refuse()
    await (count ? navigator.setAppBadge(count) : navigator.clearAppBadge())
  },
}

const noPayment = absent('WeChat Pay and Alipay take orders only from the phone app.')
export const payment: Payment = { ...noPayment, pay: noPayment.refuse }

const noSignIn = absent('WeChat and Apple sign in only in the phone app.')
export const signIn: SignIn = {
  ...noSignIn,
  has: () => false,
  weixin: noSignIn.refuse,
  apple: noSignIn.refuse,
}

const noInstaller = absent('A browser installs nothing: a new version comes with a reload.')
export const updates: Updates = {
  ...noInstaller,
  install: noInstaller.refuse,
  restart: () => window.location.reload(),
}
