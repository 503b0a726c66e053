import { delay, TimeoutError, withTimeout } from 'es-toolkit'
import { DamagedFrame, LinkCancelled, LinkError, LinkTimeout } from '@/on-site/errors'
import type { BleWriteType, Stop } from '@/phone'
import { bufferToHex, hexToBuffer } from './hex'
import type { BleConnection } from './open-connection'
import { commandOf, createReplyReader, isReplyTo, subjectOf, type Earlier, type Subject } from './replies'

export interface BleExchange {
  /** As blank-separated hex; several are the pieces of one payload. */
  frames: readonly [string, ...string[]]
  /** ms to wait for the reply once all is written. */
  timeout: number
  /** ms after each frame, and before a frame whose write failed is written again. */
  interval?: number
  /** How often each frame may be written. */
  tries?: number
  writeType?: BleWriteType
  /** Ends the wait; what was written may have arrived. */
  signal?: AbortSignal
}

/** ms. An attempt to connect outlives the command that began it: a phone can't make two at once. */
const CONNECT_LIMIT = 30_000

/** ms for which the link still hears the answer to a question that was taken back. */
const LATE_ANSWER = 3000

interface OwnConnection extends Pick<BleConnection, 'write'> {
  lost: Promise<never>
  stop: Stop
}

export type CommandLink = ReturnType<typeof createCommandLink>

/**
 * Asks one thing at a time: who comes while a command is under way waits for his turn. Connects with the first
 * command, and anew after one that failed: the device may have gone and come back.
 */
export function createCommandLink(connect: (closed: AbortSignal) => Promise<BleConnection>) {
  let connection: OwnConnection | undefined
  let connecting: Promise<OwnConnection> | undefined
  const closing = new AbortController()
  const closed = closing.signal
  let fail!: (reason: Error) => void
  const end = new Promise<never>((_, reject) => (fail = reject))
  end.catch(() => undefined)

  let queue: Promise<unknown> = Promise.resolve()
  let hear: ((frame: string) => void) | undefined
  /** Answers of theirs may still come when nobody waits for them any more. */
  const devices = new Set<string>()
  /** What was asked last, as long as its answer may still come. */
  let unanswered: Subject | undefined

  async function connected(): Promise<OwnConnection> {
    if (connection) return connection
    connecting ??= listenTo(limited(connect(closed), CONNECT_LIMIT)).finally(() => (connecting = undefined))
    return connecting
  }

  async function listenTo(device: Promise<BleConnection>): Promise<OwnConnection> {
    const { write, onValue, onLost } = await device
    if (closed.aborted) return end
    const stops = [onValue((bytes) => hear?.(bufferToHex(bytes)))]
    const lost = new Promise<never>((_, reject) => {
      stops.push(onLost(() => (disconnect(), reject(new LinkTimeout('The device is gone')))))
    })
    lost.catch(() => undefined)
    return (connection = { write, lost, stop: () => stops.forEach((stop) => stop()) })
  }

  function disconnect(): void {
    connection?.stop()
    connection = undefined
  }

  /** Gives the payload of the reply, as hex without blanks. */
  function ask(exchange: BleExchange): Promise<string> {
    const { signal } = exchange
    let cancel!: () => void
    const stopped = new Promise<never>((_, reject) => (cancel = () => reject(new LinkCancelled())))
    stopped.catch(() => undefined)
    if (signal?.aborted) cancel()
    signal?.addEventListener('abort', cancel)
    const answer = queue.then(() => run(exchange, stopped))
    queue = answer.catch(() => undefined)
    return Promise.race([answer, end, stopped]).finally(() => signal?.removeEventListener('abort', cancel))
  }

  async function run(exchange: BleExchange, stopped: Promise<never>): Promise<string> {
    if (closed.aborted) return end
    if (exchange.signal?.aborted) return stopped
    try {
      return await converse(exchange, stopped)
    } catch (error) {
      disconnect()
      throw error
    } finally {
      hear = undefined
    }
  }

  async function converse(
    { frames, timeout, interval = 0, tries = 1, writeType = 'write' }: BleExchange,
    stopped: Promise<never>,
  ) {
    const { write, lost } = await Promise.race([limited(connected(), timeout), stopped])
    const within = <T>(work: Promise<T>) => Promise.race([limited(work, timeout), lost, end, stopped])
    const earlier = { devices, unanswered }
    const subject = (unanswered = subjectOf(frames[0]))
    devices.add(subject.device)
    let reply!: Promise<string>
    for (const frame of frames) {
      // The reply can come while its frame is still being written; an answer to an earlier piece is none.
      reply = listen(subject, earlier)
      for (let n = 1; ; n++) {
        try {
          await within(write(hexToBuffer(frame), writeType))
          break
        } catch (error) {
          if (tries === 1) throw error
          await within(delay(interval))
          if (n === tries) throw new LinkTimeout('发送失败', { cause: error })
        }
      }
      if (interval) await within(delay(interval))
    }
    // An answer that was left behind would be taken for that to the next question: not every one tells its own.
    const leftBehind = stopped.catch(async (error) => {
      await delay(LATE_ANSWER)
      throw error
    })
    const answer = await Promise.race([limited(reply, timeout), lost, end, leftBehind])
    unanswered = undefined
    return answer
  }

  function listen(subject: Subject, earlier: Earlier): Promise<string> {
    const read = createReplyReader()
    return new Promise((resolve) => {
      hear = (frame) => {
        try {
          if (commandOf(frame) !== subject.command) return
          const payload = read(frame)
          if (payload !== undefined && isReplyTo(subject, payload, earlier)) resolve(payload)
        } catch (error) {
          // The device may repeat the frame; else the wait ends it.
          if (!(error instanceof DamagedFrame)) throw error
        }
      }
    })
  }

  /** Every command that still waits for an answer hears of the end. */
  function close(): void {
    closing.abort()
    disconnect()
    fail(new LinkCancelled())
  }

  return { ask, close, isClosed: () => closed.aborted }
}

/** A phone that has lost the device may leave any call without an end. */
async function limited<T>(work: Promise<T>, time: number): Promise<T> {
  try {
    return await withTimeout(() => work, time)
  } catch (error) {
    if (error instanceof LinkError) throw error
    const late = error instanceof TimeoutError
    throw new LinkTimeout(late ? 'Timed out waiting' : 'The device is out of reach', { cause: error })
  }
}
