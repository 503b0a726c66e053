import type { Attachment } from './work-order'

/** Texts can be missing. */
export interface IntlWorkOrderRecord {
  id?: string
  subject?: string
  /** 0 to 5, named by the dictionary "workOrderStatus". */
  status?: number
  createdTime?: string
  createdName?: string
  alarmId?: string
  equipmentSn?: string
  equipmentPn?: string
  equipmentModel?: string
  warrantyTime?: string
  warrantyStatus?: number
  warrantyStatusName?: string
  faultTime?: string
  content?: string
  country?: string
  address?: string
  contactName?: string
  customerType?: string
  email?: string
  phone?: string
  /** JSON text of a list of `IntlWorkOrderScheduleEntry`. */
  statusChange?: string
}

export interface IntlWorkOrderScheduleEntry {
  id: string | number
  status: number
  updateTime: string
}

/** Sent back with the fields of the prefill that the app doesn't know. */
export interface IntlWorkOrderForm extends Omit<IntlWorkOrderRecord, 'id' | 'status' | 'statusChange'> {
  powerStationName?: string
  countryEn?: string
  departmentId?: string | number
  customerTypeId?: string | number
  phoneCode?: string
  [field: string]: unknown
}

export interface WorkOrderCountry {
  countryKey: string
  countryEn: string
  departmentId: string | number
  phoneCode: string
}

export interface IntlFeedbackForm {
  equipmentSn: string
  /** A `FeedbackTypeName`. */
  classifications: string
  description: string
  /** JSON text of the attachments. */
  filePathList: string
  phone: string
  email: string
}

export interface IntlFeedbackRecord {
  id: string
  workOrderNo?: string
  ticketNumber?: string
  content?: string
  /** A `FeedbackTypeName`. */
  orderType?: string
  orderTypeName?: string
  equipmentSn?: string
  createdTime?: string
  finishTime?: string
  /** 1 accepted, 0 completed. */
  status: number
  statusName?: string
  email?: string
  phone?: string
  fileInfoList?: Attachment[]
}
