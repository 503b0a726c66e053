/**
 * Codes for health records and kinds of anomaly, where an unclosed record is 0 and therefore
 * falsy.
 */
export const HealthRecordStatus = {
  UNCLOSED: 0,
  CLOSED: 1,
} as const
export type HealthRecordStatus = (typeof HealthRecordStatus)[keyof typeof HealthRecordStatus]

export const HealthAnomalyType = {
  ALL: '',
  ABNORMAL_TEMPERATURE: 1,
  HALL_ANOMALY: 2,
} as const
export type HealthAnomalyType = (typeof HealthAnomalyType)[keyof typeof HealthAnomalyType]
