import { delay } from 'es-toolkit'
import * as bluetooth from '@/core/phone-bridge/bluetooth'
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import { LinkCancelled, LinkTimeout } from '@/near-end/errors'
import { createCommandLink, type BleExchange, type CommandLink } from './command-link'
import { openConnection } from './open-connection'

let current: { deviceId: string; link: CommandLink } | undefined
/** The module tapped last. */
let wanted: { deviceId: string } | undefined

/** Phones need a moment between two modules. */
const RELEASE_TIME = 3000
let released: Promise<unknown> = Promise.resolve()
const release = (deviceId: string) => bluetooth.disconnectBleDevice(deviceId).catch(() => undefined)

/** Whoever still waits hears of it, and the next visit begins anew. */
function forget(): void {
  wanted = undefined
  current?.link.close()
  current = undefined
}
bluetooth.onBleAdapterClosed(forget)

/** The one Bluetooth link of the app. Pages talk through `useLocalDebugParams`. */
export const BluetoothTransport = {
  BLE: ({ deviceId }: { deviceId: string }) => ({
    ask: (exchange: BleExchange): Promise<string> => linkTo(deviceId).ask(exchange),
    close: BluetoothTransport.closeConnection,
  }),

  /**
   * Connects to a module that was found; every later command goes to it. The newest call wins: an earlier one
   * ends as cancelled, and its connection is closed even when it comes late.
   */
  async connect(deviceId: string): Promise<void> {
    const store = useBluetoothStore()
    const before = store.deviceId
    forget()
    const mine = (wanted = { deviceId })
    store.updateIsConnected(false)
    store.updateDeviceId('')
    if (before) released = release(before).then(() => delay(RELEASE_TIME))
    await released
    const isNewest = () => wanted === mine
    if (!isNewest()) throw new LinkCancelled('Another module was chosen')
    try {
      await bluetooth.connectBleDevice(deviceId)
    } catch (error) {
      if (isNewest()) await release(deviceId)
      throw new (isNewest() ? LinkTimeout : LinkCancelled)('The device is out of reach', { cause: error })
    }
    if (!isNewest()) {
      if (wanted?.deviceId !== deviceId) await release(deviceId)
      throw new LinkCancelled('Another module was chosen')
    }
    store.updateDeviceId(deviceId)
    store.updateIsConnected(true)
  },

  /** Closes the connection to one module; the adapter stays open. */
  async release(deviceId: string): Promise<void> {
    forget()
    useBluetoothStore().updateIsConnected(false)
    await release(deviceId)
  },

  async closeConnection(): Promise<void> {
    // An adapter that is closed already has no connection left.
    const closing = bluetooth.closeBleAdapter().catch(() => undefined)
    const store = useBluetoothStore()
    store.updateIsConnected(false)
    store.updateDeviceId('')
    await closing
  },
}

function linkTo(deviceId: string): CommandLink {
  if (current?.deviceId !== deviceId || current.link.isClosed()) {
    current?.link.close()
    current = { deviceId, link: createCommandLink(() => openConnection(deviceId)) }
  }
  return current.link
}
