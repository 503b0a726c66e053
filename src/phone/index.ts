import { browserPhone } from './browser'
import type { Phone } from './phone'

/** The phone that the app runs on. Read it when you need it: another one may be installed at start. */
export let phone: Phone = browserPhone

export function installPhone(implementation: Phone): void {
  phone = implementation
}

export { isCancelled, PhoneError, unsupported } from './capability'
export { HttpFailure, readJson } from './http'
export { MediaRefusal } from './media'
export { phonePages } from './own-pages'
export { PermissionAnswer } from './permissions'
export type { Phone } from './phone'
export type { PhonePages } from './own-pages'
export type * from './capability'
export type * from './apps'
export type * from './ble'
export type * from './clipboard'
export type * from './downloads'
export type * from './files'
export type * from './http'
export type * from './keyboard'
export type * from './location'
export type * from './media'
export type * from './network'
export type * from './orientation'
export type * from './payment'
export type * from './push'
export type * from './safe-area'
export type * from './scanner'
export type * from './secure'
export type * from './settings'
export type * from './sign-in'
export type * from './snapshot'
export type * from './storage'
export type * from './system'
export type * from './tcp'
export type * from './updates'
export type * from './webview'
export type * from './wifi'
