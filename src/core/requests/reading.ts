import { ref, shallowRef, type ShallowRef } from 'vue'
import { isSuccess, type ApiEnvelope } from '../http/envelope'
import { newestOnly } from './newest-only'
import { noAnswer } from './no-answer'

/** What an answer holds, `empty` in place of nothing; undefined when it is a refusal. */
export const resultOr = <T>(reply: ApiEnvelope<T | null | undefined>, empty: T): T | undefined =>
  isSuccess(reply) ? (reply.result ?? empty) : undefined

/**
 * Something that a page shows, read at once and with each `reload`. Nothing and a rejection both mean that it could not
 * be read; what was read before stands until its successor comes.
 */
export function useReading<T>(read: () => Promise<T | undefined>) {
  const value = shallowRef() as ShallowRef<T | undefined>
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const newest = newestOnly(async () => ({ found: await read().catch(noAnswer) }))

  async function reload(): Promise<void> {
    state.value = 'loading'
    const answer = await newest()
    if (!answer) return
    if (answer.found !== undefined) value.value = answer.found
    state.value = answer.found === undefined ? 'failed' : 'loaded'
  }
  void reload()
  return { value, state, reload }
}
