/** Fields that the server has no text for are missing. */
export interface AlarmRecord {
  id: string
  alarmContent?: string
  alarmCode?: string
  /** 0 prompt, 1 general, 2 serious. */
  alarmGrade?: number
  alarmGradeName?: string
  alarmTypeName?: string
  alarmSourceName?: string
  alarmStartTime?: string
  restoreTime?: string
  /** An `IgnoreStatus`. */
  ignoreStatus?: number
  ignoreStatusName?: string
  causesAnalysis?: string
  diagnosticAdvice?: string
  sn?: string
  /** The module that the device reports through. */
  pn?: string
  deviceName?: string
  productTypeCode?: string
  productTypeName?: string
  powerStationId?: string
  powerStationName?: string
  address?: string
  longitude?: string
  latitude?: string
  contactName?: string
  phone?: string
  email?: string
  /** The work order made from this alarm; "EMPTY": none can be made. */
  orderId?: string
  initiateWorkOrder?: boolean
}

/** Days as text, empty for no bound. */
export interface AlarmPageQuery {
  pageNo: number
  pageSize: number
  ignoreStatus?: string
  alarmGrade: number[]
  timeStart: string
  timeEnd: string
  nameOrCode?: string
  powerStationId?: string
  sn?: string
  hasMore?: boolean
}

/** Asks for the alarms of a device or of a plant. */
export interface AlarmHistoryQuery {
  pageNo: number
  pageSize: number
  sn?: string
  powerStationId?: string
  ignoreStatus?: string | number
  alarmGradeList?: number[]
  reportedTimeStart?: string
  reportedTimeEnd?: string
}

export interface AlarmCountQuery {
  timeStart: string
  timeEnd: string
  alarmGrade: number[]
  nameOrCode: string
  sn: string
  plantId: string
}

/** Someone who hears of alarms besides the user himself. */
export interface AlarmNotifyReceiver {
  /** 1 a typed contact, 2 an account of the platform. */
  type?: number
  userId?: string
  userName?: string
  phone: string
  phoneVerified: boolean
  email: string
  emailVerified: boolean
}

/** Sent back whole, with fields that the app doesn't know. */
export interface AlarmNotifyConfig {
  enabledNotify: boolean
  pushLang: string
  alarmGradeCommonFlag: boolean
  alarmGradeSeriousFlag: boolean
  innerMsgPushFlag: boolean
  appPushFlag: boolean
  smsPushFlag: boolean
  emailPushFlag: boolean
  receiverList: AlarmNotifyReceiver[]
  [field: string]: unknown
}
