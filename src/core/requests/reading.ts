import { ref, shallowRef, type ShallowRef } from 'vue'
import { accepted, Refused, type ApiEnvelope } from '../http/envelope'
import { newestOnly } from './newest-only'
import { letClientTell } from './who-tells'

/**
 * What an answer holds, `empty` in place of nothing: a new user has set nothing yet, and only the code says what failed.
 * Throws a refusal with its reason.
 */
export const resultOr = <T extends {} | null>(reply: ApiEnvelope<T | null | undefined>, empty: T): T =>
  recordOf(reply) ?? empty

/** The same for a record that must exist: its lack counts as unread. */
export const recordOf = <T>(reply: ApiEnvelope<T | null | undefined>): T | undefined =>
  accepted(reply) ?? undefined

/**
 * Something that a page shows, read at once and with each `reload`. Nothing and a rejection both mean that it could not
 * be read, and `problem` says why where the cloud did; what was read before stands until its successor comes.
 */
export function useReading<T>(read: () => Promise<T | undefined>) {
  const data = shallowRef() as ShallowRef<T | undefined>
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const problem = shallowRef<Refused>()
  const newest = newestOnly(() =>
    read().then(
      (found) => ({ found, why: undefined }),
      (error: unknown) => ({
        found: letClientTell(error),
        why: error instanceof Refused ? error : undefined,
      }),
    ),
  )

  async function reload(): Promise<void> {
    state.value = 'loading'
    const answer = await newest()
    if (!answer) return
    if (answer.found !== undefined) data.value = answer.found
    problem.value = answer.why
    state.value = answer.found === undefined ? 'failed' : 'loaded'
  }
  void reload()
  return { data, state, problem, reload }
}

/** The answer of one endpoint; `empty` stands for one that holds nothing. */
export const useAnswer = <T extends {} | null>(
  request: () => Promise<ApiEnvelope<T | null | undefined>>,
  empty: T,
) => useReading(async () => resultOr(await request(), empty))

export type Answer<T> = Omit<ReturnType<typeof useReading<T>>, 'problem'>
