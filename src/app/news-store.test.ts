/*
 * Runs one news store through success, refusal and a rejected request in turn, so that each step
 * shows what the former ones left in it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import { useNewsStore } from './news-store'

let answer: () => Promise<never>

beforeEach(() => {
  setActivePinia(createPinia())
  // The endpoint looks up `answer` at each call, so a test changes the reply by assigning it.
  installEndpoints(
    () => answer(),
    () => undefined,
  )
})

it('counts to 99, and keeps what it knows when the cloud fails', async () => {
  const news = useNewsStore()
  const summary = (totalityInform: unknown, code = 10000) => {
    answer = async () => ({ code, result: { totalityInform, informFlag: true } }) as never
    return news.getInteriorParent()
  }
  await summary(99)
  expect(news.noticeTotal).toBe(99)
  await summary(100)
  expect(news.noticeTotal).toBe('99+')
  // A refused reply: its total of 1 must not replace the '99+' that 100 gave.
  await summary(1, 50001)
  answer = () => Promise.reject(new Error('request:fail'))
  await news.getInteriorParent()
  expect([news.noticeTotal, news.noticeStatus]).toEqual(['99+', true])
  await summary(null)
  expect(news.noticeTotal).toBe(0)
})
