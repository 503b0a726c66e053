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
  let own: Note | undefined
  /** It is known what became of it. */
  const forget = () => own && unanswered.forget(own.key)
  const send = onceSender(() => {
    forget()
    return false
  })
  let last: { wish: Wish; made: Made } | undefined
  let sentHere: string | undefined

  return useChange(async (wish: Wish): Promise<void> => {
    if (last && isEqual(last.wish, wish)) return arrive(last.made, wish)
    let found: Made | null | undefined
    async function look(): Promise<boolean | undefined> {
      found = await find(wish)
      return found === undefined ? undefined : found !== null
    }
    own = note?.(wish)
    // `send` itself looks for what this page has sent, and says if that was an earlier version.
    const isFromBefore = own && own.key !== sentHere && unanswered.find(own.key)
    const wasMade = isFromBefore && (await look())
    if (own && !wasMade) {
      unanswered.keep(own)
      sentHere = own.key
    }
    const sent = wasMade ? {} : await send(() => create(wish), look, wish)
    const made = sent && (found ?? sent.result)
    if (!made) return
    forget()
    last = { wish, made }
    arrive(made, wish)
  }, options)
}
