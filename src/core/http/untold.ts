/**
 * Why the cloud refused something, where the HTTP client leaves the telling to the page that asked. Whoever deals with a
 * refusal takes it; what nobody took is shown by `useSubmit`.
 */
let untold = ''

export const leaveUntold = (message: string): void => void (untold = message)

export function takeUntold(): string {
  const message = untold
  untold = ''
  return message
}
