import { outcomeText, type DeviceOutcome } from '../outcome'

/** What the pages show of a country's standard; the rest of the record is the source's. */
export interface Standard {
  id?: string | number
  standard: string
  productName?: string
  version?: string
}

export interface StandardsOfCountry<Record extends Standard = Standard> {
  name: string
  standards: readonly Record[]
}

declare module '@/core/navigation/answers' {
  interface PageAnswers {
    DeviceGridCode: Standard
    Intl_GridCodeSelect: Standard
  }
}

export type StandardOutcome =
  | DeviceOutcome
  /** Nothing was sent: these parameters don't suit the device. */
  | { state: 'unfit'; faults: readonly { paramName: string; errorReason: string }[] }

/** What the user is told of a standard that was sent. */
export const sentText = (outcome: DeviceOutcome): string =>
  outcomeText(outcome, {
    written: 'solvane.app.common.layout.sendSuccess',
    refused: 'solvane.app.common.layout.sendFailed',
  })
