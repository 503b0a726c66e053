import { memoize, Mutex } from 'es-toolkit'

type Turn = <T>(work: () => Promise<T>) => Promise<T>

const lineOf = memoize((_record: unknown) => new Mutex())

/**
 * For a record that several pages read and change, by the name that they all give it. Its changes run one after another,
 * whatever page began them, and a read waits for those on their way: else a form would open with the old values, and send them
 * back. No read waits for another one, which may hang on a weak line.
 */
export function inTurn(record: unknown): { read: Turn; change: Turn } {
  const line = lineOf(record)
  return {
    async read(work) {
      await line.acquire()
      line.release()
      return work()
    },
    async change(work) {
      await line.acquire()
      try {
        return await work()
      } finally {
        line.release()
      }
    },
  }
}
