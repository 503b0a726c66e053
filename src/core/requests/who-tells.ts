import { answerIn, askAs, takeOver } from '@/core/http/telling'

/**
 * `ask().catch(letClientTell)`: who asked goes on without an answer, and the HTTP client tells the user why there is none. A mistake
 * of the app itself would hide behind that: it is reported.
 */
export function letClientTell(error: unknown): undefined {
  if ([TypeError, RangeError, ReferenceError].some((kind) => error instanceof kind)) reportError(error)
}

/** `ask().catch(silenceClient)`: the same, but who asked tells the user himself how it ended. */
export function silenceClient(error: unknown): undefined {
  const answer = answerIn(error)
  if (answer) takeOver(answer)
  return letClientTell(error)
}

/**
 * For what the app asks by itself, where the user knows why no answer comes or has gone on: nobody hears that it fails, not even
 * early, while the client still tries.
 */
export const askQuietly = <T>(ask: () => Promise<T>): Promise<T | undefined> =>
  askAs({ isTold: true }, ask).catch(silenceClient)

/**
 * For what is asked again and again by itself: that it fails is told once, until an answer has come. Who begins anew, as when the
 * user himself asks, is told anew.
 */
export function tellOnce(): <T>(ask: () => Promise<T>) => Promise<T | undefined> {
  const asker = { isTold: false }
  return (ask) => askAs(asker, ask).catch(letClientTell)
}
