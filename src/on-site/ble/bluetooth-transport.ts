import { compact, delay, withTimeout } from 'es-toolkit'
import * as bluetooth from '@/core/phone-bridge/bluetooth'
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import { isHarmonyOS } from '@/core/validate/platform'
import { LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { createCommandLink, type BleExchange, type CommandLink } from './command-link'
import { openConnection, type BleConnection } from './open-connection'

let current: { deviceId: string; link: CommandLink } | undefined
/** The module tapped last. */
let wanted: { deviceId: string } | undefined
/** Modules that are being set up, also after the user has left, and what ends that. */
const setUps = new Map<string, () => void>()

/** Phones need a moment between two modules. */
const RELEASE_TIME = 3000
let released: Promise<unknown> = Promise.resolve()
/** Nobody waits for a phone that never ends the call. What is closed already has no connection left. */
const RELEASE_LIMIT = 5000
const tryTo = (end: () => Promise<void>) => withTimeout(end, RELEASE_LIMIT).catch(() => undefined)
const release = (deviceId: string) => tryTo(() => bluetooth.disconnectBleDevice(deviceId))

/** Ends the connection, be it only that to one module, and all that waits for it: the next visit begins anew. */
function forget(only?: string): void {
  const isMeant = (own?: { deviceId: string }) => !only || own?.deviceId === only
  if (isMeant(wanted)) wanted = undefined
  if (!isMeant(current)) return
  current?.link.close()
  current = undefined
}
bluetooth.onBleAdapterClosed(() => forget())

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
    const endSetUp = setUps.get(deviceId)
    const before = compact([store.deviceId, endSetUp && deviceId])
    forget()
    const mine = (wanted = { deviceId })
    store.updateIsConnected(false)
    store.updateDeviceId('')
    endSetUp?.()
    setUps.delete(deviceId)
    if (before.length) released = Promise.all(before.map(release)).then(() => delay(RELEASE_TIME))
    await released
    const isNewest = () => wanted === mine
    if (!isNewest()) throw new LinkCancelled('Another module was chosen')
    const failure = await bluetooth.connectBleDevice(deviceId).then(
      () => undefined,
      (error: unknown) => new LinkTimeout('The device is out of reach', { cause: error }),
    )
    if (!failure && isNewest()) {
      store.updateDeviceId(deviceId)
      store.updateIsConnected(true)
      return
    }
    // A phone that was given up may connect yet; a newer call may want this very module.
    if (isNewest() || wanted?.deviceId !== deviceId) await release(deviceId)
    throw failure && isNewest() ? failure : new LinkCancelled('Another module was chosen')
  },

  /** A connection for code that speaks to the module in its own way. `signal` tells that the user has left. */
  open: (
    deviceId: string,
    { mtu = 200, ...options }: OpenOptions & { mtu?: number } = {},
  ): Promise<BleConnection> => openConnection(deviceId, mtu, () => connectAgain(deviceId, options)),

  /**
   * Leaves a module to its set-up, which goes on after the user has left; `end` tells that he has turned to the module again. Gives
   * what closes the connection: that of another module, which he may have in hand by then, stays.
   */
  take(deviceId: string, end: () => void): () => Promise<void> {
    forget(deviceId)
    const store = useBluetoothStore()
    if (store.deviceId === deviceId) {
      store.updateIsConnected(false)
      store.updateDeviceId('')
    }
    setUps.get(deviceId)?.()
    setUps.set(deviceId, end)
    return async () => {
      if (setUps.get(deviceId) !== end) return
      setUps.delete(deviceId)
      if (current?.deviceId !== deviceId) await release(deviceId)
    }
  },

  async closeConnection(): Promise<void> {
    const closing = tryTo(bluetooth.closeBleAdapter)
    const store = useBluetoothStore()
    store.updateIsConnected(false)
    store.updateDeviceId('')
    await closing
  },
}

interface OpenOptions {
  signal?: AbortSignal
  /** A further try: HarmonyOS would ask the user each time to switch Bluetooth on. */
  isRetry?: boolean
}

/** The module, or Bluetooth itself, was away for a moment. */
async function connectAgain(deviceId: string, { signal, isRetry }: OpenOptions): Promise<void> {
  if (signal?.aborted) throw new LinkCancelled()
  if (!isRetry || !isHarmonyOS()) await bluetooth.openBleAdapter()
  await bluetooth.connectBleDevice(deviceId).finally(async () => {
    // Nobody else finds a module that stays connected after the user has left. He may have come back to it.
    if (signal?.aborted && wanted?.deviceId !== deviceId) await release(deviceId)
  })
  if (signal?.aborted) throw new LinkCancelled()
}

function linkTo(deviceId: string): CommandLink {
  if (current?.deviceId !== deviceId || current.link.isClosed()) {
    current?.link.close()
    current = { deviceId, link: createCommandLink((signal) => BluetoothTransport.open(deviceId, { signal })) }
  }
  return current.link
}
