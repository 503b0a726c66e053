import { isAndroid } from '@/core/validate/platform'
import { BluetoothTransport } from '@/on-site/ble/bluetooth-transport'
import type { BleConnection } from '@/on-site/ble/open-connection'
import { LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { pause, withinLimit } from '@/on-site/waiting'
import {
  buildSetWifiFrame,
  ProvisionCommand,
  queryResultFrame,
  queryStateFrame,
  readProvisionReply,
  type ProvisionReply,
  type SetUp,
} from './frames'
import { lineOfReason, ProvisionFailLine, type ProvisionOutcome } from './outcome'
import { stopUntilSent } from './stop-until-sent'

/** How long the whole attempt may take. */
const LIMIT = 80_000
const MTU = 120
const PAUSE = 2000
/** Some modules answer only when they are read. */
const READ_AFTER = 2000
const REPLY_LIMIT = 5000
/** Times, a pause apart, that a module is looked for: one that starts anew is away for a while. */
const MOST_MISSES = 15

/**
 * Puts a module that is connected over Bluetooth onto a home network, and closes the connection. Throws when the user has left
 * before the module had the password, or has turned to it again, and a `RangeError` for a name or password that `fitsWifiField`
 * refuses.
 */
export async function provisionOverBluetooth(
  deviceId: string,
  home: SetUp,
  signal?: AbortSignal,
): Promise<ProvisionOutcome> {
  const settings = buildSetWifiFrame(home)
  const { signal: stopped, stop, sent } = stopUntilSent(signal)
  const letGo = BluetoothTransport.take(deviceId, stop)
  const onWrite = () => {
    sent()
    home.onSent?.()
  }
  try {
    return await withinLimit(LIMIT, stopped, (own) =>
      provision(talkTo(deviceId, own, onWrite), settings, own),
    )
  } catch (error) {
    if (error instanceof LinkTimeout) return ProvisionFailLine.MODULE_NOT_RESPONDING
    throw error
  } finally {
    await letGo()
  }
}

async function provision(
  module: ReturnType<typeof talkTo>,
  settings: Uint8Array,
  signal: AbortSignal,
): Promise<ProvisionOutcome> {
  await module.until(settings, ProvisionCommand.PROVISION_SET_WIFI, ({ state }) => state === 1 || undefined)
  await pause(PAUSE, signal)
  const failed = await module.until(
    queryStateFrame(),
    ProvisionCommand.PROVISION_QUERY_STATE,
    ({ state, reason }) => (state === 1 ? 'accepted' : state === 2 ? lineOfReason(reason) : undefined),
  )
  if (failed !== 'accepted') return failed
  return module.until(queryResultFrame(), ProvisionCommand.PROVISION_QUERY_RESULT, ({ state, reason }) =>
    state === 1 ? 'joined' : state === 0 ? lineOfReason(reason) : undefined,
  )
}

function talkTo(deviceId: string, signal: AbortSignal, onWrite: () => void) {
  let connection: BleConnection | undefined
  let misses = 0
  const stopped = new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(new LinkCancelled()))
  })
  stopped.catch(() => undefined)

  /** The reply to this very frame; nothing when none comes, or when the link breaks. */
  async function ask(frame: Uint8Array, command: ProvisionCommand): Promise<ProvisionReply | undefined> {
    if (!connection) {
      const isRetry = misses > 0
      connection = await BluetoothTransport.open(deviceId, { mtu: MTU, signal, isRetry }).catch((error) => {
        if (++misses === MOST_MISSES) throw new LinkTimeout('The module has gone', { cause: error })
        return undefined
      })
      if (!connection) return undefined
      misses = 0
      await pause(PAUSE, signal)
    }
    const own = connection
    const stops: (() => void)[] = []
    try {
      const reply = new Promise<ProvisionReply | undefined>((resolve) => {
        stops.push(
          own.onValue((bytes) => {
            const heard = readProvisionReply(bytes)
            if (heard?.command === command) resolve(heard)
          }),
          own.onLost(() => {
            connection = undefined
            resolve(undefined)
          }),
        )
      })
      onWrite()
      await own.write(frame, isAndroid() ? 'writeNoResponse' : 'write')
      const quiet = Symbol('quiet')
      const first = await Promise.race([reply, pause(READ_AFTER, signal).then(() => quiet)])
      if (first !== quiet) return first as ProvisionReply | undefined
      void own.read().catch(() => undefined)
      return await Promise.race([reply, pause(REPLY_LIMIT, signal).then(() => undefined)])
    } catch (error) {
      if (error instanceof LinkCancelled) throw error
      connection = undefined
      return undefined
    } finally {
      for (const stop of stops) stop()
    }
  }

  return {
    /** Asks again until the answer says something. */
    async until<Answer>(
      frame: Uint8Array,
      command: ProvisionCommand,
      judge: (reply: ProvisionReply) => Answer | undefined,
    ): Promise<Answer> {
      for (;;) {
        const reply = await Promise.race([ask(frame, command), stopped])
        const answer = reply && judge(reply)
        if (answer !== undefined) return answer
        await pause(PAUSE, signal)
      }
    },
  }
}
