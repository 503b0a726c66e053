import { expect, it } from 'vitest'
import { inTurn } from './in-turn'

it('a read waits for changes on their way, and never for a read that hangs', async () => {
  const { read, change } = inTurn()
  let record = 'old'
  void read(() => new Promise(() => {}))
  let finish = (): void => undefined
  const changed = change(async () => {
    await new Promise<void>((resolve) => (finish = resolve))
    record = 'new'
  })
  const seen = read(async () => record)
  await Promise.resolve()
  await new Promise((resolve) => setTimeout(resolve))
  finish()
  await changed
  expect(await seen).toBe('new')
})
