/*
 * Checks that all pages are joined, that an empty answer gives an empty list, and that a refused
 * page fails the whole.
 */
import { range } from 'es-toolkit'
import { expect, it } from 'vitest'
import { wholeList } from './whole-list'

const done = <T>(result: T) => ({ success: true, code: 10000, message: '', result, timestamp: 0 })
const all = range(250)
/**
 * Pages count from 1: with 100 to a page, 250 records come as 100, 100 and 50.
 */
const cloud = async ({ pageNo, pageSize }: { pageNo: number; pageSize: number }) =>
  done({ records: all.slice((pageNo - 1) * pageSize, pageNo * pageSize), total: all.length })

it('reads every page; a refusal of one is no shorter list', async () => {
  expect(await wholeList(cloud)).toEqual(all)
  expect(await wholeList(async () => done(null))).toEqual([])
  const refused = wholeList(async (page) => ({
    ...(await cloud(page)),
    ...(page.pageNo > 1 && { code: 10001 }),
  }))
  await expect(refused).rejects.toThrow()
})
