/**
 * Codes for update packages, kept as text, and a numeric yes-or-no flag.
 */
export const PackageType = {
  FULL: '0',
  DIFFERENTIAL: '1',
} as const
export type PackageType = (typeof PackageType)[keyof typeof PackageType]

export const YesNoFlag = {
  NO: 0,
  YES: 1,
} as const
export type YesNoFlag = (typeof YesNoFlag)[keyof typeof YesNoFlag]
