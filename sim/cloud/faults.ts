/** A fault, or a made-up answer, that a test asked for. */
export interface Fault {
  /** End of the request's path; every request without it. */
  path?: string
  /** How many requests it meets: 1 unless given. */
  count?: number
  /**
   * "slow" answers after `delay` ms, "broken" cuts the connection before anything is done, "unheard" after it was done,
   * "refused" answers `code` and `message`, "tokenInvalid" ends the sign-in, "answer" gives `result`, or `body` in place
   * of the whole envelope.
   */
  kind: 'slow' | 'broken' | 'unheard' | 'refused' | 'tokenInvalid' | 'answer'
  delay?: number
  code?: number
  message?: string
  result?: unknown
  body?: unknown
}

export function takeFault(faults: Fault[], path: string): Fault | undefined {
  const index = faults.findIndex((fault) => path.endsWith(fault.path ?? ''))
  const fault = faults[index]
  if (!fault) return undefined
  fault.count = (fault.count ?? 1) - 1
  if (fault.count <= 0) faults.splice(index, 1)
  return fault
}
