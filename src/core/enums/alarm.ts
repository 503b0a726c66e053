/**
 * Codes for alarms and switches, where a higher grade number is not a graver alarm: TIP is 3 and
 * SERIOUS is 2.
 */
export const AlarmGrade = {
  GENERAL: 1,
  SERIOUS: 2,
  TIP: 3,
} as const
export type AlarmGrade = (typeof AlarmGrade)[keyof typeof AlarmGrade]

export const IgnoreStatus = {
  UNPROCESSED: 0,
  PROCESSED: 1,
} as const
export type IgnoreStatus = (typeof IgnoreStatus)[keyof typeof IgnoreStatus]

export const SwitchStatus = {
  STATUS_DISABLE: 0,
  STATUS_ENABLE: 1,
} as const
export type SwitchStatus = (typeof SwitchStatus)[keyof typeof SwitchStatus]
