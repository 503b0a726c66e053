import { answerIn, askAs, takeOver } from '@/core/http/telling'

/** For what counts as unread when it fails. A mistake of the app itself would hide behind that: it is reported. */
export function letClientTell(error: unknown): undefined {
  if ([TypeError, RangeError, ReferenceError].some((kind) => error instanceof kind)) reportError(error)
}

/** The same for what nobody is told of, since it is nothing that the user did. */
export function tellNobody(error: unknown): undefined {
  const answer = answerIn(error)
  if (answer) takeOver(answer)
  return letClientTell(error)
}

/**
 * Nobody hears that it fails, not even early, while the client still tries: for what the app asks by itself where the user knows
 * why no answer comes, or has gone on.
 */
export const askQuietly = <T>(ask: () => Promise<T>): Promise<T> => askAs({ isTold: true }, ask)

/**
 * For what is asked again and again by itself: that it fails is told once, until an answer has come. Who begins anew, as when the
 * user himself asks, is told anew.
 */
export function tellOnce(): <T>(ask: () => Promise<T>) => Promise<T | undefined> {
  const asker = { isTold: false }
  return (ask) => askAs(asker, ask).catch(letClientTell)
}
