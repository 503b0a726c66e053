/*
 * Offers Bluetooth through a module that is loaded only when first needed. Repeated imports give
 * the same module, so calls and listeners share its state.
 */
import { unsupported } from '../capability'
import type { Ble } from '../ble'

const reason = 'This browser has no Bluetooth.'
const has = () => typeof navigator !== 'undefined' && 'bluetooth' in navigator
const central = () => import('./web-bluetooth')

/** Listeners may come before the central is loaded. */
function later(register: (loaded: Awaited<ReturnType<typeof central>>) => () => void): () => void {
  let stop: (() => void) | undefined
  let stopped = false
  if (has())
    void central().then((loaded) => {
      // Stopped before the module came, the listener is never registered. Stopped afterwards, it
      // is taken off by the function that `register` returned.
      if (!stopped) stop = register(loaded)
    })
  return () => {
    stopped = true
    stop?.()
  }
}

export const ble: Ble = {
  get available() {
    return has()
  },
  get reason() {
    return has() ? undefined : reason
  },
  async invoke(name, args) {
    // Rejects before the import, so the module isn't loaded in vain.
    if (!has()) throw unsupported(reason)
    return (await central()).invoke(name, args)
  },
  onDeviceFound: (listener) => later(({ found }) => found.on(listener)),
  onValueChange: (listener) => later(({ changed }) => changed.on(listener)),
  onDisconnect: (listener) => later(({ disconnected }) => disconnected.on(listener)),
}
