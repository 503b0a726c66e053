/*
 * Checks the storage on areas in memory: how it treats missing, damaged and removed records, and
 * how it reports a failed write.
 */
import { expect, test } from 'vitest'
import { createStorage, memoryArea } from './storage'

test('records come back; a damaged one reads as missing and leaves the others alone', () => {
  const entries = new Map([
    ['broken', '{"a":'],
    ['plain', 'zh_CN'],
  ])
  const storage = createStorage(memoryArea(entries))
  storage.set('list', [1, { b: 'ü' }])
  expect(storage.get('list')).toEqual([1, { b: 'ü' }])
  expect(storage.get('broken')).toBeUndefined()
  expect(storage.get('never')).toBeUndefined()
  storage.set('list', undefined)
  expect(storage.keys()).toEqual(['broken', 'plain'])
  // `zh_CN` is no JSON, so `get` would miss it; the text side returns it as it is.
  expect(storage.text.getItem('plain')).toBe('zh_CN')
})

test('a full phone is reported, and the old entry stays', () => {
  const area = memoryArea(new Map([['a', '1']]))
  const storage = createStorage({
    ...area,
    // Only writing fails; reading still reaches the entries.
    setItem: () => {
      throw new DOMException('full', 'QuotaExceededError')
    },
  })
  const full: string[] = []
  const stop = storage.onFull((key) => full.push(key))
  expect(storage.set('a', 2)).toBe(false)
  storage.text.setItem('store', '{}')
  stop()
  // Fails too, but after `stop`, so `full` doesn't grow.
  storage.set('a', 3)
  expect(full).toEqual(['a', 'store'])
  expect(storage.get('a')).toBe(1)
})
