import { Mutex } from 'es-toolkit'

/**
 * Runs what reads and changes the same record one after another, whatever page began it: each finds what the one before has
 * left.
 */
export function inTurn(): <T>(work: () => Promise<T>) => Promise<T> {
  const line = new Mutex()
  return async (work) => {
    await line.acquire()
    try {
      return await work()
    } finally {
      line.release()
    }
  }
}
