/**
 * Codes for work orders: states, tabs, actions, log steps, edit modes and how a fault was handled.
 * One number means different things in different objects: 5 is TO_BE_SUBMITTED as a state,
 * HANDLE_WORK_ORDER as an action and PROCESSING_WORK_ORDER as a log step. The compiler lets a
 * number pass wherever the union contains it, so take members from the object that fits the field.
 */
export const WorkOrderStatus = {
  T0_BE_DISTRIBUTED: 1,
  PROCESSING: 2,
  WAIT_FOR_VERIFICATION: 3,
  CLOSED: 4,
  TO_BE_SUBMITTED: 5,
} as const
/**
 * The numbers don't follow the course of the work: TO_BE_SUBMITTED is 5, after CLOSED with 4.
 */
export type WorkOrderStatus = (typeof WorkOrderStatus)[keyof typeof WorkOrderStatus]

export const WorkOrderType = {
  FAULT_WORK_ORDER: 1,
  FEEDBACK_WORK_ORDER: 2,
} as const
export type WorkOrderType = (typeof WorkOrderType)[keyof typeof WorkOrderType]

export const WorkOrderTab = {
  ALL: 0,
  I_CREATE: 1,
  COPY_ME: 2,
  MY_TO_DO_LIST: 3,
  MY_HAVE_DONE: 4,
} as const
export type WorkOrderTab = (typeof WorkOrderTab)[keyof typeof WorkOrderTab]

/** Fields of the tab counts. */
export const WorkOrderCountKey = {
  MY_CREATION_COUNT: 'myCreationCount',
  MY_DELIVERY_COUNT: 'myDeliveryCount',
  MY_DONE_COUNT: 'myDoneCount',
  MY_TO_DO_COUNT: 'myTodoCount',
  SUM_NUMBER_COUNT: 'sumNumber',
} as const
export type WorkOrderCountKey = (typeof WorkOrderCountKey)[keyof typeof WorkOrderCountKey]

/**
 * Starts at 2. Up to 6 the numbers run parallel to WorkOrderTaskDef, but 7 is feedback handling
 * here and a restart there.
 */
export const WorkOrderAction = {
  ALLOT_WORK_ORDER: 2,
  SEND_BACK_WORK_ORDER: 3,
  REDEPLOY_WORK_ORDER: 4,
  HANDLE_WORK_ORDER: 5,
  CLOSE_WORK_ORDER: 6,
  HANDLE_FEEDBACK_ORDER: 7,
} as const
export type WorkOrderAction = (typeof WorkOrderAction)[keyof typeof WorkOrderAction]

/** Steps in a work order's log. */
export const WorkOrderTaskDef = {
  CREATE_WORK_ORDER: 1,
  DISTRIBUTION_WORK_ORDER: 2,
  SEND_BACK_WORK_ORDER: 3,
  REDEPLOY_WORK_ORDER: 4,
  PROCESSING_WORK_ORDER: 5,
  CLOSED_WORK_ORDER: 6,
  RESTART_WORK_ORDER: 7,
  VERIFICATION_WORK_ORDER: 8,
  TRANSFER_WORK_ORDER: 9,
  SUBMIT_WORK_ORDER: 10,
} as const
export type WorkOrderTaskDef = (typeof WorkOrderTaskDef)[keyof typeof WorkOrderTaskDef]

/**
 * Numbered apart from the log steps: TRANSFER_WORK_ORDER is 1 here and 9 there.
 */
export const WorkOrderEditMode = {
  TRANSFER_WORK_ORDER: 1,
  CREATE_WORK_ORDER: 2,
  MODIFY_WORK_ORDER: 3,
} as const
export type WorkOrderEditMode = (typeof WorkOrderEditMode)[keyof typeof WorkOrderEditMode]

/** What a work order is about. */
export const WorkOrderObjectType = {
  ALARM: 11,
  DEVICE: 12,
} as const
export type WorkOrderObjectType = (typeof WorkOrderObjectType)[keyof typeof WorkOrderObjectType]

export const OperateUserType = {
  USER_GROUP: 1,
  SINGLE_USER: 2,
} as const
export type OperateUserType = (typeof OperateUserType)[keyof typeof OperateUserType]

/**
 * Digits kept as text, unlike the numeric codes around them, so FALSE_ALARM === 4 is false.
 */
export const ProcessingMethod = {
  COMPLETE_MACHINE_REPLACEMENT: '1',
  PARTS_REPLACEMENT_OR_REPAIR: '2',
  SOFTWARE_UPGRADING: '3',
  FALSE_ALARM: '4',
  DUPLICATE_REPORT: '5',
  DISASTER_RECOVERY: '6',
  ONSITE_HANDLING: '7',
  FIRMWARE_UPGRADE: '8',
  PARAMETER_ISSUANCE: '9',
} as const
export type ProcessingMethod = (typeof ProcessingMethod)[keyof typeof ProcessingMethod]

/**
 * An ignored alarm is not PROCESSED; whoever wants both must ask for anything but UNDISPOSED.
 */
export const AlarmDisposeStatus = {
  UNDISPOSED: 0,
  PROCESSED: 1,
  IGNORED: 2,
} as const
export type AlarmDisposeStatus = (typeof AlarmDisposeStatus)[keyof typeof AlarmDisposeStatus]

export const AttachmentType = {
  PICTURE: 0,
  VIDEO: 1,
} as const
export type AttachmentType = (typeof AttachmentType)[keyof typeof AttachmentType]
