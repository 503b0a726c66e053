/*
 * Runs the lookup of saved packages on a small files object in which one file is gone and only one
 * can be read.
 */
import { expect, it } from 'vitest'
import { getBufferbyFileName } from './read-firmware-file'

it('reads a saved package by its name or path, and tells a missing one from a failed read', async () => {
  const bytes = Uint8Array.of(1, 2, 3)
  const files = {
    exists: async (path: string) => path !== 'saved/gone.binw',
    read: async (path: string) => {
      if (path !== 'saved/17.binw') throw new Error('No room to read')
      return bytes
    },
  }
  expect(await getBufferbyFileName('17.binw', files)).toBe(bytes)
  // Only the part after the last slash counts, so "saved/" is not put in front twice.
  expect(await getBufferbyFileName('saved/17.binw', files)).toBe(bytes)
  expect(await getBufferbyFileName('gone.binw', files)).toBeUndefined()
  await expect(getBufferbyFileName('18.binw', files)).rejects.toThrow('No room')
})
