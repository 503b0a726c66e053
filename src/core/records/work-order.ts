/*
 * Describes the data of work orders and of user feedback as types alone, so nothing here checks a
 * value at run time. The detail record wraps the order itself together with the alarm, if there is
 * one, and with what the user may do. Orders and log entries share one shape for a processing
 * step, and remarks, log entries and forms share `Attachment`. Records leave many texts optional,
 * whereas the forms want nearly every field present, so filling a form from a record needs a
 * fallback for each text that is missing.
 */
import type {
  AttachmentType,
  OperateUserType,
  ProcessingMethod,
  WorkOrderCountKey,
  WorkOrderObjectType,
  WorkOrderStatus,
  WorkOrderTab,
  WorkOrderTaskDef,
  WorkOrderType,
} from '@/core/enums'

/** A picture or video that was uploaded. */
export interface Attachment {
  fileCover: string
  fileName: string
  /**
   * May be text: convert it before adding sizes up, since '5' + 3 gives '53'.
   */
  fileSize: string | number
  fileUrl: string
  type: AttachmentType
}

interface Remark {
  description?: string
  fileList?: Attachment[]
}

export interface WorkOrderQuery {
  /** Search text. */
  idOrSn: string
  deadlineStart: string
  deadlineEnd: string
  createdTimeStart: string
  createdTimeEnd: string
  /**
   * Null is a value of its own beside the empty list, so check for it before calling array
   * methods.
   */
  statusList: WorkOrderStatus[] | null
  pageNo: number
  pageSize: number
  roleTabMark: WorkOrderTab
  type: string
}

/**
 * A key can be absent, and reading it gives undefined: without a fallback to 0 a sum of counts
 * becomes NaN.
 */
export type WorkOrderCounts = Partial<Record<WorkOrderCountKey, number>>

export interface WorkOrderListItem {
  id: string
  status: WorkOrderStatus
  typeDictValue: string
  title: string
  description: string
  deadline: string
  /** The deadline has passed. */
  deadlineStatus: boolean
}

export interface WorkOrderProcessingEntry {
  procMethod: ProcessingMethod
  procMethodName: string
  faultSn?: string
  sn?: string
  componentName?: string
  partsSn?: string
  faultTypeName?: string
  faultTitleName?: string
  faultDescription?: string
}

/** Texts can be missing. */
export interface WorkOrderRecord {
  id: string
  type: WorkOrderType
  typeName?: string
  status: WorkOrderStatus
  roleKey?: string
  title?: string
  sn?: string
  deadline?: string
  createdTime?: string
  createdByName?: string
  initiatorName?: string
  completeTime?: string
  elapsedTime?: string
  province?: string
  city?: string
  district?: string
  address?: string
  /**
   * Coordinates come as number or text. Convert both before comparing them: as texts, '9.5' is
   * greater than '10.2'.
   */
  longitude?: number | string
  latitude?: number | string
  contactName?: string
  contactPhone?: string
  contactEmail?: string
  processingMethodList?: WorkOrderProcessingEntry[]
  /** A `FeedbackType`. */
  orderType?: number | string
  orderTypeName?: string
  orderCreateRecord?: Remark
  orderCloseRecord?: Remark
}

export interface WorkOrderAlarm {
  id?: string
  sn?: string
  pn?: string
  powerStationName?: string
  productTypeName?: string
  warrantyTime?: string
  /** An `AlarmDisposeStatus`. */
  ignoreStatus?: number
  reportedTime?: string
  alarmContent?: string
}

export interface WorkOrderDetailRecord {
  /**
   * The order's own fields are one level down, so its status is read as
   * `flowOrderResultBO.status`.
   */
  flowOrderResultBO: WorkOrderRecord
  alarmDataBO?: WorkOrderAlarm
  /** The user may act on the order. */
  operateFlag?: boolean
  reminderFlag?: boolean
  handlerIdList?: string[]
}

export interface WorkOrderLogEntry {
  taskDefId: WorkOrderTaskDef
  taskDefName: string
  processingTime: string
  userName?: string
  imgUrl?: string
  handler?: string
  processingMethodList?: WorkOrderProcessingEntry[]
  elapsedTime?: string
  description?: string
  solution?: string
  fileList?: Attachment[]
}

export interface WorkOrderForm {
  alarmContent: string
  contactName: string
  contactPhone: string
  description: string
  fileList: Attachment[]
  /** A user's id; in a draft the text that was searched for. */
  initiator: string
  /** An alarm's id or a serial number; empty with `objectIdList`. */
  objectId: string
  objectIdList: string[]
  powerPlantId: string
  powerPlantName: string
  sn: string
  pn: string
  type: WorkOrderType
  objectType: WorkOrderObjectType
  country: string
  province: string
  city: string
  district: string
  address: string
  /**
   * Required, but text is allowed, so it can be empty. Test for that before converting: Number('')
   * is 0, which is a valid latitude.
   */
  latitude: number | string
  longitude: number | string
  id: string
}

export interface WorkOrderHandleForm {
  isPhoneHandle: boolean
  operateEndTime: string
  description: string
  attachFileList: Attachment[]
  operateUserType: OperateUserType
  handler: string
  flowOrderId: string
  assignerId: string
  operateUserId: string
  component: string
  sn: string
  /**
   * Bare methods, unlike the field of the same name in `WorkOrderRecord`, which holds whole
   * entries. To go from those to these, take each entry's `procMethod`.
   */
  processingMethodList: ProcessingMethod[]
  phoneProcessMethod: string[]
  orderId: string
  faultSn: string
  partsSn: string
  faultType: string
  faultTitle: string
  faultDescription: string
  solution?: string
  roleKey?: string
  status?: number
  handleType?: number
}

/** What is known of the device that a serial number names. */
export interface DeviceAlarms {
  powerStationId?: string
  powerStationName?: string
  pn?: string
  deviceModel?: string
  warrantyTime?: string
  warrantyStatus?: number
  warrantyStatusName?: string
  latitude?: number | string
  longitude?: number | string
  alarmList?: {
    id: string
    createdTime: string
    alarmContent: string
    alarmStartTime?: string
    /**
     * Can be absent as well as null, so a comparison with null alone must be the loose one.
     */
    orderId?: string | null
  }[]
}

export interface FeedbackForm {
  sn: string
  /** A `FeedbackType`. */
  orderType: number
  description: string
  fileList: Attachment[]
  type: WorkOrderType
  contactPhone: string
  contactEmail: string
}

/**
 * Its `status` uses 0 as a real value: a check for truthiness would take a completed entry for one
 * without a status.
 */
export interface FeedbackListItem {
  id: string
  description: string
  orderTypeName: string
  updatedTime: string
  /** 1 accepted, 0 completed. */
  status: number
  statusDictValue: string
}
