import { DamagedFrame, LinkCancelled, LinkTimeout } from '@/near-end/errors'
import type { BleWriteType, Stop } from '@/phone'
import { askedDevice, commandOf, createReplyReader, replyHead } from './frames'
import { bufferToHex, hexToBuffer } from './hex'

/** One open connection to a module. */
export interface BleConnection {
  write(bytes: Uint8Array, writeType: BleWriteType): Promise<void>
  onValue(listener: (bytes: Uint8Array) => void): Stop
}

export interface BleExchange {
  /** As blank-separated hex; several are the pieces of one payload. */
  frames: readonly string[]
  /** ms to wait for the reply once all is written. */
  timeout: number
  /** ms after each frame, and before a frame whose write failed is written again. */
  interval?: number
  /** How often each frame may be written. */
  tries?: number
  writeType?: BleWriteType
}

export type CommandLink = ReturnType<typeof createCommandLink>

/**
 * Asks one thing at a time: who comes while a command is under way waits for his turn. Connects with the first
 * command, and anew after one that failed: the device may have gone and come back.
 */
export function createCommandLink(connect: () => Promise<BleConnection>) {
  let connection: BleConnection | undefined
  let stop: Stop | undefined
  let closed = false
  let fail!: (reason: Error) => void
  const end = new Promise<never>((_, reject) => (fail = reject))
  end.catch(() => undefined)

  let queue: Promise<unknown> = Promise.resolve()
  let timer: ReturnType<typeof setTimeout> | undefined
  let hear: ((frame: string) => void) | undefined
  /** Devices whose answers may still come, though nobody waits for them any more. */
  const late = new Set<string>()

  async function connected(): Promise<BleConnection> {
    if (connection) return connection
    const own = await connect()
    if (closed) return end
    stop = own.onValue((bytes) => hear?.(bufferToHex(bytes)))
    return (connection = own)
  }

  function disconnect(): void {
    stop?.()
    connection = undefined
  }

  /** Gives the payload of the reply, as hex without blanks. */
  function ask(exchange: BleExchange): Promise<string> {
    const answer = queue.then(() => run(exchange))
    queue = answer.catch(() => undefined)
    return Promise.race([answer, end])
  }

  async function run({ frames, timeout, interval = 0, tries = 1, writeType = 'write' }: BleExchange) {
    if (closed) return end
    let reply: Promise<string> = Promise.resolve('')
    const asked = frames[0] ? askedDevice(frames[0]) : ''
    const { write } = await connected()
    for (const frame of frames) {
      // The reply can come while its command is still being written.
      reply = listen(frame, asked)
      for (let n = 1; ; n++) {
        try {
          await write(hexToBuffer(frame), writeType)
          break
        } catch (error) {
          if (tries > 1) await pause(interval)
          if (n < tries) continue
          disconnect()
          throw tries > 1 ? new Error('发送失败', { cause: error }) : error
        }
      }
      if (closed) return end
      if (interval) await pause(interval)
    }
    return new Promise<string>((resolve, reject) => {
      timer = setTimeout(() => {
        hear = undefined
        disconnect()
        late.add(asked)
        reject(new LinkTimeout('Timed out waiting'))
      }, timeout)
      void reply.then((payload) => {
        clearTimeout(timer)
        resolve(payload)
      })
    })
  }

  const pause = (time: number) => new Promise((resolve) => (timer = setTimeout(resolve, time)))

  function listen(request: string, asked: string): Promise<string> {
    const command = commandOf(bufferToHex(hexToBuffer(request)))
    const read = createReplyReader()
    return new Promise((resolve) => {
      hear = (frame) => {
        try {
          if (commandOf(frame) !== command) return
          const payload = read(frame)
          if (payload === undefined || isLate(payload, asked)) return
          hear = undefined
          late.delete(asked)
          resolve(payload)
        } catch (error) {
          // The device may repeat the frame; else the wait ends it.
          if (!(error instanceof DamagedFrame)) throw error
        }
      }
    })
  }

  function isLate(payload: string, asked: string): boolean {
    const head = replyHead(payload)
    return !head.includes(asked) && [...late].some((device) => device && head.includes(device))
  }

  /** Whoever still waits hears of it. */
  function close(): void {
    closed = true
    clearTimeout(timer)
    hear = undefined
    disconnect()
    fail(new LinkCancelled())
  }

  return { ask, close, isClosed: () => closed }
}
