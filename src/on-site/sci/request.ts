import { DamagedFrame, LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { echoKey } from './frames'
import type { TcpSocket } from './tcp-link'

/** What sending needs of the link. */
export type SciLink = Pick<TcpSocket, 'callbackMap' | 'sendBufferMessage' | 'whyClosed' | 'signOfLife'>

export interface SciRequest {
  frame: Uint8Array
  /** Key of the reply; a short reply repeats the head of its request. */
  key?: string
}

interface Exchange<Result> {
  /** Takes the frame that comes under the key, or every such frame. */
  hear(key: string, callback: (frame: Uint8Array) => void, every?: boolean): void
  /** Replaces the running timer. */
  after(time: number, act: () => void): void
  done(result: Result): void
  fail(error: Error): void
}

/** Waits on the link until `begin` has its result; a closed link or a cancelled run ends it, and nothing is left. */
function exchange<Result>(
  link: SciLink,
  signal: AbortSignal | undefined,
  begin: (exchange: Exchange<Result>) => void,
): Promise<Result> {
  return new Promise((resolve, reject) => {
    const keys = new Set<string>()
    let timer: ReturnType<typeof setTimeout> | undefined
    const end = () => {
      clearTimeout(timer)
      for (const key of keys) link.callbackMap.delete(key)
      signal?.removeEventListener('abort', cancel)
    }
    const fail = (error: Error) => {
      end()
      reject(error)
    }
    const cancel = () => fail(new LinkCancelled())

    if (signal?.aborted) return cancel()
    const closed = link.whyClosed()
    if (closed) return fail(closed)
    signal?.addEventListener('abort', cancel)
    begin({
      hear(key, callback, every = false) {
        keys.add(key)
        link.callbackMap.set(key, { callback, receiveMultiFrame: every, fail })
      },
      after(time, act) {
        clearTimeout(timer)
        timer = setTimeout(act, time)
      },
      done(result) {
        end()
        resolve(result)
      },
      fail,
    })
  })
}

/**
 * Sends a request until its reply comes, `retries` times more at most, waiting `time` ms for each. A late reply
 * to an earlier try counts. `step` makes the request of each try, counted from 0.
 */
export const sendWithRetries = (
  link: SciLink,
  step: (tryNumber: number) => SciRequest,
  retries: number,
  time: number,
  signal?: AbortSignal,
): Promise<Uint8Array> =>
  exchange(link, signal, ({ hear, after, done, fail }) => {
    const send = (tryNumber: number) => {
      if (tryNumber > retries) return fail(new LinkTimeout(`No reply after ${tryNumber} tries`))
      const { frame, key = echoKey(frame) } = step(tryNumber)
      hear(key, done)
      after(time, () => send(tryNumber + 1))
      link.sendBufferMessage(frame)
    }
    send(0)
  })

/**
 * Hears every frame under a key until `take` has enough, or until none has come for `quiet` ms; the first may
 * take `wait` ms.
 */
export const collectFrames = (
  link: SciLink,
  key: string,
  take: (frame: Uint8Array) => boolean,
  quiet: number,
  { wait = quiet, request, signal }: { wait?: number; request?: Uint8Array; signal?: AbortSignal },
): Promise<void> =>
  exchange(link, signal, ({ hear, after, done }) => {
    hear(key, (frame) => (take(frame) ? done() : after(quiet, done)), true)
    after(wait, done)
    if (request) link.sendBufferMessage(request)
  })

/**
 * What `read` makes of the reply, or nothing when the device is there and leaves this one request without a sound
 * answer. Otherwise as `sendWithRetries`.
 */
export async function answerOrNothing<Answer>(
  link: SciLink,
  step: (tryNumber: number) => SciRequest,
  read: (reply: Uint8Array) => Answer,
  retries: number,
  time: number,
  signal?: AbortSignal,
): Promise<Answer | undefined> {
  for (const more of [retries, 0]) {
    try {
      return read(await sendWithRetries(link, step, more, time, signal))
    } catch (error) {
      if (!(error instanceof LinkTimeout || error instanceof DamagedFrame)) throw error
      // The silence may have been the link's, so a device that is there is asked once more.
      await link.signOfLife(signal)
    }
  }
  return undefined
}
