/*
 * Shapes for paging through diagnosed device anomalies and for the settings of their early
 * warnings. A query narrows the list by region, time, status and anomaly type, and each record
 * ties a device to its plant, with a reason, a solution and readings. The notification settings
 * share no type with the other two.
 */
import type { HealthAnomalyType, HealthRecordStatus } from '@/core/enums'

export interface HealthListQuery {
  addressCode: string[]
  cityCode: string
  /** Search text. */
  condition: string
  countryCode: string
  /**
   * Null is allowed beside an empty list, so test for it before reading the length.
   */
  durationDayList: string[] | null
  occurrenceTimeEnd: string
  occurrenceTimeStart: string
  pageNo: number
  pageSize: number
  provinceCode: string
  districtCode: string
  status: string[]
  /** The region as the picker gave it. */
  addressParams: Record<string, string>
  type: HealthAnomalyType
}

export interface HealthDiagnosisRecord {
  id: string
  sn: string
  type: HealthAnomalyType
  status: HealthRecordStatus
  reason: string
  solution: string
  occurrenceTime: string
  durationDays: number | null
  productCodeName: string
  deviceModel: string
  deviceName: string
  address: string
  powerPlantId: string
  powerPlantName: string
  /**
   * Null is distinct from a reading of 0, so a plain truthiness test would lose real zeros.
   */
  fullHour: number | null
  temperature: number | null // ℃
  activePower: number | null // kW
  dayPowerGen: number | null // kWh
  weather?: { temp: number | string; icon: string } | null
  exceptionalPhasesList?: string[] | null
}

/** Sent back whole, with fields that the app doesn't know. */
export interface EarlyWarningNotifyConfig {
  enabledNotify: boolean
  innerMsgPushFlag?: boolean
  appPushFlag?: boolean
  receiverList?: { userName: string; phone: string; userId: string }[]
  [field: string]: unknown
}
