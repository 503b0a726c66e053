import { isEqual } from 'es-toolkit'
import type { ApiEnvelope } from '@/core/http/envelope'
import { useChange } from './change'
import { onceSender } from './send-once'
import type { SubmitOptions } from './submit'
import { unanswered, type Note } from './unanswered'

interface Creation<Wish, Made> extends SubmitOptions {
  create: (wish: Wish) => Promise<ApiEnvelope<Made>>
  /** What the cloud has of it already; null where it has nothing, undefined without an answer. */
  find: (wish: Wish) => Promise<Made | null | undefined>
  /** Leads to what was made. */
  arrive: (made: Made, wish: Wish) => void
  /** For what the cloud would make twice: outlives a closed app. `find` then throws where the cloud doesn't say. */
  note?: (wish: Wish) => Note
}

/** Creates something once, also when the answer gets lost or the page that it leads to doesn't open. */
export function useCreation<Wish, Made>({ create, find, arrive, note, ...options }: Creation<Wish, Made>) {
  /** Made already: where its page didn't open, a second tap leads there. */
  let last: { wish: Wish; made: Made } | undefined
  /** Under these the phone keeps the wish and its earlier versions until it is known what became of them. */
  const keys = new Set<string>()
  const forget = () => keys.forEach((key) => unanswered.forget(key))
  const send = onceSender(() => {
    // Refused, there is nothing left to look for.
    forget()
    return false
  })

  return useChange(async (wish: Wish): Promise<void> => {
    if (last && isEqual(last.wish, wish)) return arrive(last.made, wish)
    const own = note?.(wish)
    if (own) keys.add(own.key)
    const isSentBefore = Boolean(own && unanswered.find(own.key))
    let found: Made | null | undefined
    const sent = await send(
      () => {
        if (own) unanswered.keep(own)
        return create(wish)
      },
      async () => {
        found = await find(wish)
        return found === undefined ? undefined : found !== null
      },
      wish,
      isSentBefore,
    )
    const made = sent && (found ?? sent.result)
    if (!made) return
    forget()
    last = { wish, made }
    arrive(made, wish)
  }, options)
}
