/*
 * Gathers the contracts of the single capabilities into one type, so the app can use any
 * implementation that fills them all. The browser's implementation is the default, and
 * installPhone can put another in its place.
 */
import type { Apps } from './apps'
import type { Ble } from './ble'
import type { Clipboard } from './clipboard'
import type { Downloads } from './downloads'
import type { Files } from './files'
import type { Http } from './http'
import type { Keyboard } from './keyboard'
import type { Location } from './location'
import type { Media } from './media'
import type { Network } from './network'
import type { Orientation } from './orientation'
import type { Payment } from './payment'
import type { Permissions } from './permissions'
import type { Push } from './push'
import type { SafeArea } from './safe-area'
import type { Scanner } from './scanner'
import type { SecureStorage } from './secure'
import type { SystemSettings } from './settings'
import type { SignIn } from './sign-in'
import type { Snapshot } from './snapshot'
import type { KeyValueStorage } from './storage'
import type { System } from './system'
import type { Tcp } from './tcp'
import type { Updates } from './updates'
import type { WebViews } from './webview'
import type { Wifi } from './wifi'

/** Everything outside the page that the app runs in. */
export interface Phone {
  /**
   * Answers at once, without promises, unlike secure: a full phone shows as false from set, not as
   * a rejection.
   */
  storage: KeyValueStorage
  secure: SecureStorage
  system: System
  network: Network
  /**
   * Has no available flag, as with storage, system, network, keyboard and safeArea: callers may
   * count on these being there.
   */
  http: Http
  downloads: Downloads
  files: Files
  wifi: Wifi
  ble: Ble
  tcp: Tcp
  permissions: Permissions
  settings: SystemSettings
  location: Location
  media: Media
  scanner: Scanner
  push: Push
  payment: Payment
  signIn: SignIn
  apps: Apps
  webview: WebViews
  keyboard: Keyboard
  safeArea: SafeArea
  orientation: Orientation
  snapshot: Snapshot
  clipboard: Clipboard
  updates: Updates
}
