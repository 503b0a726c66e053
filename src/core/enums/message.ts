/** What a message or push notification is about. */
export const MessageType = {
  SYSTEM_NOTICE: '10',
  TRAFFIC_RECHARGE: '20',
  TRAFFIC_TIPS: '30',
  INVOICE_APPLICATION: '40',
  SUPEROR_ORGANIZATION: '50',
  STATION_AUTHORIZATION: '60',
  OPERATION_REPORT: '70',
  ALARM_NOTIFY: '80',
  WORK_ORDER: '90',
  HEAT_DISSIPATION_ANOMALY: '100',
} as const
export type MessageType = (typeof MessageType)[keyof typeof MessageType]
