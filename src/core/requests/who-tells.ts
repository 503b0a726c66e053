import { answerIn, takeOver } from '@/core/http/telling'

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

/** For what is asked again and again: a lost line is told once, until an answer has come. */
export function tellOnce(): <T>(question: Promise<T>) => Promise<T | undefined> {
  let isTold = false
  return async (question) => {
    try {
      const answer = await question
      isTold = false
      return answer
    } catch (error) {
      const tell = isTold ? tellNobody : letClientTell
      isTold = true
      return tell(error)
    }
  }
}
