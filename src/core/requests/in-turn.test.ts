/*
 * Checks the order of reads and changes by holding one change open until `finish` is called.
 */
import { expect, it } from 'vitest'
import { inTurn } from './in-turn'

it('a read waits for changes of its record on their way, and never for a read that hangs', async () => {
  let record = 'old'
  void inTurn('plant 1').read(() => new Promise(() => {}))
  let finish = (): void => undefined
  const changed = inTurn('plant 1').change(async () => {
    await new Promise<void>((resolve) => (finish = resolve))
    record = 'new'
  })
  const seen = inTurn('plant 1').read(async () => record)
  expect(await inTurn('plant 2').read(async () => record)).toBe('old')
  // Gives the read time to go wrong: had it not waited, it would have seen 'old' by now.
  await new Promise((resolve) => setTimeout(resolve))
  finish()
  await changed
  expect(await seen).toBe('new')
})
