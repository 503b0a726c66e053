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

/** `text` in place of the general one. */
export type SentOutcome = { state: 'written' | 'refused'; text?: string } | { state: 'unconfirmed' }
export type SendOutcome =
  | SentOutcome
  /** Nothing was sent: these parameters don't suit the device. */
  | { state: 'unfit'; faults: readonly { paramName: string; errorReason: string }[] }
