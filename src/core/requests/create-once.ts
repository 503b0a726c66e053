import { isEqual } from 'es-toolkit'
import type { ApiEnvelope } from '@/core/http/envelope'
import { hideToast } from '@/runtime'
import { useChange } from './change'
import { onceSender } from './send-once'
import type { SubmitOptions } from './submit'

interface Creation<Wish, Made> extends SubmitOptions {
  create: (wish: Wish) => Promise<ApiEnvelope<Made>>
  /** What the cloud has of it already; null where it has nothing, undefined without an answer. */
  find: (wish: Wish) => Promise<Made | null | undefined>
  /** Leads to what was made. */
  arrive: (made: Made, wish: Wish) => void
}

/** Creates something once, also when the answer gets lost or the page that it leads to doesn't open. */
export function useCreation<Wish, Made>({ create, find, arrive, ...options }: Creation<Wish, Made>) {
  const send = onceSender()
  let last: { wish: Wish; made: Made } | undefined

  return useChange(async (wish: Wish): Promise<void> => {
    if (last && isEqual(last.wish, wish)) return arrive(last.made, wish)
    let found: Made | null | undefined
    const sent = await send(
      () => create(wish),
      async () => {
        found = await find(wish)
        // The toast told of an answer that isn't missed any more.
        hideToast()
        return found === undefined ? undefined : found !== null
      },
    )
    const made = sent && (found ?? sent.result)
    if (!made) return
    last = { wish, made }
    arrive(made, wish)
  }, options)
}
