/** For what counts as unread when it fails. A mistake of the app itself would hide behind that: it is reported. */
export function noAnswer(error: unknown): undefined {
  if ([TypeError, RangeError, ReferenceError].some((kind) => error instanceof kind)) reportError(error)
}
