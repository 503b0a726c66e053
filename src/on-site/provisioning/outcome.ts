/** Why a module did not join its home network, and what to check, as keys of texts. */
export interface ProvisionFailReason {
  /** None when the module gave no known reason. */
  reason?: string
  checkList: string[]
}

const key = (name: string) => `solvane.app.userDetails.addequipment.${name}`
const line = (reason: string, ...checks: (number | string)[]): ProvisionFailReason => ({
  reason: key(reason),
  checkList: checks.map((check) => key(`errorCheck${check}`)),
})

export const ProvisionFailLine = {
  UNKNOWN: 0,
  NO_SIGNAL: 1,
  CONNECTION_NOT_PERMITTED: 2,
  NO_NETWORK: 3,
  NAME_IS_EMPTY: 4,
  /** Over the access point only: the phone didn't reach the module, or has left it. */
  COMMUNICATION_NOT_ESTABLISHED: 5,
  MODULE_NOT_RESPONDING: 6,
} as const
export type ProvisionFailLine = (typeof ProvisionFailLine)[keyof typeof ProvisionFailLine]

export const provisionFailReasons: Record<ProvisionFailLine, ProvisionFailReason> = {
  [ProvisionFailLine.UNKNOWN]: { checkList: [] },
  [ProvisionFailLine.NO_SIGNAL]: line('err2', 4, 5, 6, 'TryAgain'),
  [ProvisionFailLine.CONNECTION_NOT_PERMITTED]: line('err3', 7, 8, 'TryAgain'),
  [ProvisionFailLine.NO_NETWORK]: line('err4', 9, 10, 'TryAgain'),
  [ProvisionFailLine.NAME_IS_EMPTY]: line('err5', 11),
  [ProvisionFailLine.COMMUNICATION_NOT_ESTABLISHED]: line('err1', 1, 2, 3),
  [ProvisionFailLine.MODULE_NOT_RESPONDING]: line('err6', 12),
}

/** "joined", or the line of `provisionFailReasons`. */
export type ProvisionOutcome = 'joined' | ProvisionFailLine

/**
 * The line for a module's own code, whose last digit from 1 to 9 counts. The fifth line is about the phone's way to the module,
 * so a module that tells anything can't mean it.
 */
export function lineOfReason(code: number | string | undefined): ProvisionFailLine {
  const [digit] = /[1-9](?=[^1-9]*$)/.exec(String(code ?? '')) ?? []
  const line = Object.values(ProvisionFailLine).find((own) => own === Number(digit))
  return line === ProvisionFailLine.COMMUNICATION_NOT_ESTABLISHED
    ? ProvisionFailLine.MODULE_NOT_RESPONDING
    : (line ?? ProvisionFailLine.UNKNOWN)
}
