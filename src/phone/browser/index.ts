/*
 * Gathers the browser's capabilities into one `Phone` object. Importing it runs `createStorage()`
 * at once, which settles whether `localStorage` or memory is used. Larger parts, such as the file
 * store, uploads and the drawing of snapshots, are imported by their capabilities when first
 * needed.
 */
import type { Phone } from '../phone'
import { payment, permissions, push, secure, settings, signIn, tcp, updates, wifi } from './absent'
import { apps } from './apps'
import { ble } from './ble'
import { clipboard } from './clipboard'
import { downloads } from './downloads'
import { files } from './files'
import { http } from './http'
import { location } from './location'
import { media } from './media'
import { network } from './network'
import { safeArea } from './safe-area'
import { scanner } from './scanner'
import { keyboard, orientation } from './screen'
import { snapshot } from './snapshot'
import { createStorage } from './storage'
import { system } from './system'
import { webview } from './webview'

export const browserPhone: Phone = {
  storage: createStorage(),
  secure,
  system,
  network,
  http,
  downloads,
  files,
  wifi,
  ble,
  tcp,
  permissions,
  settings,
  location,
  media,
  scanner,
  push,
  payment,
  signIn,
  apps,
  webview,
  keyboard,
  safeArea,
  orientation,
  snapshot,
  clipboard,
  updates,
}
