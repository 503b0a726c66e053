/**
 * Codes for the kinds of feedback, with English labels for some of them.
 */
export const FeedbackType = {
  DEVICE_TYPE: 1,
  MONITOR_SOFTWARE: 2,
  OTHER_TYPIS: 3,
  HEAT_DISSIPATION_ANOMALY: 4,
} as const
export type FeedbackType = (typeof FeedbackType)[keyof typeof FeedbackType]

/**
 * Keyed by member name, not by number; HEAT_DISSIPATION_ANOMALY has no entry.
 */
export const FeedbackTypeName = {
  DEVICE_TYPE: 'Device Issue',
  MONITOR_SOFTWARE: 'Monitoring Software',
  OTHER_TYPIS: 'Other Comments',
} as const
export type FeedbackTypeName = (typeof FeedbackTypeName)[keyof typeof FeedbackTypeName]
