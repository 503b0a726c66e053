/** What may be done with a work order of the China site, what it takes and what goes out. */
import { pickBy } from 'es-toolkit'
import {
  OperateUserType,
  ProcessingMethod,
  WorkOrderAction as Action,
  WorkOrderEditMode as Mode,
  WorkOrderObjectType,
  WorkOrderStatus as Status,
  WorkOrderTaskDef,
  WorkOrderType,
} from '@/core/enums'
import type {
  WorkOrderDetailRecord,
  WorkOrderForm,
  WorkOrderHandleForm,
  WorkOrderProcessingEntry,
} from '@/core/records/work-order'
import { isCustomer } from '@/core/session/roles'
import type { StateLook } from '@/components/state/state-look'

const key = (name: string) => `solvane.app.serve.workOrderModule.${name}`

export const ATTACHMENT_FOLDER = 'service/workOrder/attachFileList/'

const looks: Record<Status, StateLook> = {
  [Status.T0_BE_DISTRIBUTED]: { text: 'solvane.app.serve.workOrderModule.toBeDistributed', color: 'warning' },
  [Status.PROCESSING]: { text: 'solvane.app.serve.workOrderModule.processing', color: 'accent' },
  [Status.WAIT_FOR_VERIFICATION]: {
    text: 'solvane.app.serve.workOrderModule.waitForVerification',
    color: 'warning',
  },
  [Status.CLOSED]: { text: 'solvane.app.serve.workOrderModule.closed', color: 'text-tertiary' },
  [Status.TO_BE_SUBMITTED]: { text: 'solvane.app.serve.workOrderModule.toBeSubmitted', color: 'accent' },
}
/** Nothing for a state that nobody knows. */
export const stateLook = (status: number | undefined): StateLook | undefined => looks[status as Status]

/** A glyph for a step of the log. */
export function stepIcon(taskDefId: number): string {
  if (taskDefId === WorkOrderTaskDef.CREATE_WORK_ORDER) return 'create-work-order-status'
  return taskDefId === WorkOrderTaskDef.CLOSED_WORK_ORDER ? 'close-order-status' : 'work-order-in-the-process'
}

/** The cloud looks for the right in the code, and for what to do in the number. */
const operations: Record<Action, { label: string; code: string }> = {
  [Action.ALLOT_WORK_ORDER]: { label: 'solvane.app.common.layout.allot', code: 'AssignWorkOrder' },
  [Action.SEND_BACK_WORK_ORDER]: { label: 'solvane.app.common.layout.sendBack', code: 'RefundWorkOrder' },
  [Action.REDEPLOY_WORK_ORDER]: { label: 'solvane.app.common.layout.redeploy', code: 'ReassignWorkOrder' },
  [Action.HANDLE_WORK_ORDER]: { label: 'solvane.app.common.layout.handle', code: 'ProcessWorkOrder' },
  [Action.CLOSE_WORK_ORDER]: { label: 'solvane.app.common.layout.close', code: 'CloseWorkOrder' },
  [Action.HANDLE_FEEDBACK_ORDER]: { label: 'solvane.app.common.layout.handle', code: 'ProcessWorkOrder' },
}
export const actionLabel = (action: Action): string => operations[action].label
export const actionCode = (action: Action): string => operations[action].code

/** An order as far as it decides what may be done. */
interface OrderState {
  status: number
  type: number
  roleKey?: string
}

/** What the handler may choose from; the first is offered at once. */
export function actionsOf({ status, type, roleKey }: OrderState): Action[] {
  const handle =
    type === WorkOrderType.FEEDBACK_WORK_ORDER ? Action.HANDLE_FEEDBACK_ORDER : Action.HANDLE_WORK_ORDER
  switch (status) {
    case Status.T0_BE_DISTRIBUTED:
      return [Action.ALLOT_WORK_ORDER, handle, ...(isCustomer(roleKey) ? [] : [Action.SEND_BACK_WORK_ORDER])]
    case Status.PROCESSING:
      return [handle, Action.REDEPLOY_WORK_ORDER, Action.SEND_BACK_WORK_ORDER]
    case Status.WAIT_FOR_VERIFICATION:
      return [Action.CLOSE_WORK_ORDER, Action.SEND_BACK_WORK_ORDER]
    default:
      return []
  }
}

/** The one thing that the order's own page offers. */
export function nextStep({
  operateFlag,
  flowOrderResultBO: order,
}: Partial<WorkOrderDetailRecord>): 'handle' | 'modify' | 'restart' | undefined {
  if (!operateFlag || !order) return undefined
  if (order.status === Status.TO_BE_SUBMITTED) return 'modify'
  if (order.status === Status.CLOSED)
    return order.type === WorkOrderType.FAULT_WORK_ORDER ? 'restart' : undefined
  return actionsOf(order).length ? 'handle' : undefined
}

/** The highest first. */
const methodOrder: readonly string[] = ['1', '2', '7', '3', '8', '9', '6', '5', '4']

/** Where a fault was dealt with in several ways, those of the kind that counts most. */
export function shownMethods(
  entries: readonly WorkOrderProcessingEntry[] = [],
): readonly WorkOrderProcessingEntry[] {
  if (entries.length === 1) return entries
  const codes = entries.map(({ procMethod }) => String(procMethod))
  const first = methodOrder.find((code) => codes.includes(code))
  return entries.filter((_, place) => first !== undefined && codes[place] === first)
}

export const handleForm = (order: OrderState & { id: string }): WorkOrderHandleForm => ({
  isPhoneHandle: false,
  operateEndTime: '',
  description: '',
  attachFileList: [],
  operateUserType: OperateUserType.USER_GROUP,
  handler: '',
  flowOrderId: order.id,
  assignerId: '',
  operateUserId: '',
  component: '',
  sn: '',
  processingMethodList: [],
  phoneProcessMethod: [],
  orderId: order.id,
  faultSn: '',
  partsSn: '',
  faultType: '',
  faultTitle: '',
  faultDescription: '',
  solution: '',
  status: order.status,
  roleKey: order.roleKey ?? '',
  handleType: order.type,
})

/** What a user fills in while he handles a fault, and may put aside. */
const draftFields = [
  'isPhoneHandle',
  'processingMethodList',
  'phoneProcessMethod',
  'faultSn',
  'sn',
  'component',
  'partsSn',
  'faultType',
  'faultTitle',
  'faultDescription',
  'description',
  'attachFileList',
] as const

/** The form as it was put aside. The order may have moved on since: its state stays. */
export function withDraft(form: WorkOrderHandleForm, saved: object): WorkOrderHandleForm {
  const next = { ...form }
  for (const field of draftFields) {
    const value = (saved as Record<string, unknown>)[field]
    if (value === undefined) continue
    const own = form[field]
    let taken: unknown = String(value ?? '')
    if (Array.isArray(own)) taken = Array.isArray(value) ? value : []
    else if (typeof own === 'boolean') taken = value === true || value === 'true'
    Object.assign(next, { [field]: taken })
  }
  const codes = (list: readonly unknown[]) => list.map(String)
  next.processingMethodList = codes(next.processingMethodList) as ProcessingMethod[]
  next.phoneProcessMethod = codes(next.phoneProcessMethod)
  return next
}

export const isReplaced = ({ isPhoneHandle, processingMethodList }: WorkOrderHandleForm): boolean =>
  !isPhoneHandle && processingMethodList.includes(ProcessingMethod.COMPLETE_MACHINE_REPLACEMENT)
export const isRepaired = ({ isPhoneHandle, processingMethodList }: WorkOrderHandleForm): boolean =>
  !isPhoneHandle && processingMethodList.includes(ProcessingMethod.PARTS_REPLACEMENT_OR_REPAIR)

function required(action: Action, form: WorkOrderHandleForm): [keyof WorkOrderHandleForm, string][] {
  switch (action) {
    case Action.ALLOT_WORK_ORDER:
      return [
        ['operateEndTime', 'operateEndTimeEmpty'],
        ['operateUserId', 'handlerEmpty'],
      ]
    case Action.REDEPLOY_WORK_ORDER:
      return [['assignerId', 'handlerEmpty']]
    case Action.HANDLE_FEEDBACK_ORDER:
      return [['description', 'replyResultEmpty']]
    case Action.HANDLE_WORK_ORDER:
      if (form.isPhoneHandle) return [['phoneProcessMethod', 'processModeEmpty']]
      return [
        ['processingMethodList', 'processModeEmpty'],
        ['faultType', 'faultClassificationEmpty'],
        ['faultTitle', 'faultNameEmpty'],
        ['faultDescription', 'faultDescriptionEmpty'],
        ...(isReplaced(form) ? ([['sn', 'deviceSnEmpty']] as const) : []),
        ...(isRepaired(form) ? ([['component', 'maintenancePartsEmpty']] as const) : []),
      ] as [keyof WorkOrderHandleForm, string][]
    default:
      return []
  }
}

const isEmpty = (value: unknown) => (Array.isArray(value) ? !value.length : !value)

/** What to ask for before the action can be sent: a translation key. */
export function missingFor(action: Action, form: WorkOrderHandleForm): string | undefined {
  const missing = required(action, form).find(([field]) => isEmpty(form[field]))
  return missing && key(missing[1])
}

/** Whatever is done with feedback counts as handling it; only the code tells them apart. */
export const sentOperation = (action: Action, form: WorkOrderHandleForm) => ({
  ...form,
  operateType: form.handleType === WorkOrderType.FEEDBACK_WORK_ORDER ? Action.HANDLE_WORK_ORDER : action,
})

/** What came with a device's number and goes with it. */
export const ofDevice = {
  alarmContent: '',
  objectId: '',
  powerPlantId: '',
  powerPlantName: '',
  country: '',
  province: '',
  city: '',
  district: '',
  address: '',
  latitude: '',
  longitude: '',
  pn: '',
} satisfies Partial<WorkOrderForm>

export const orderForm = (): WorkOrderForm => ({
  ...ofDevice,
  contactName: '',
  contactPhone: '',
  description: '',
  fileList: [],
  initiator: '',
  objectIdList: [],
  sn: '',
  type: WorkOrderType.FAULT_WORK_ORDER,
  objectType: WorkOrderObjectType.ALARM,
  id: '',
})

const orderTitles: Record<Mode, string> = {
  [Mode.TRANSFER_WORK_ORDER]: 'transferOrder',
  [Mode.CREATE_WORK_ORDER]: 'createWorkOrder',
  [Mode.MODIFY_WORK_ORDER]: 'modifyWorkOrder',
}
export const orderTitle = (mode: Mode): string => key(orderTitles[mode])

/** What a new order must have, from the top of the screen down. */
const requiredOfOrder: [keyof WorkOrderForm, string][] = [
  ['sn', 'deviceSnEmpty'],
  ['country', 'regionEmpty'],
  ['address', 'addressEmpty'],
  ['description', 'descriptionEmpty'],
  ['contactName', 'contactName'],
  ['contactPhone', 'contactPhone'],
]

/** The first thing to ask for before an order can be made: a translation key. */
export function missingInOrder(form: WorkOrderForm): string | undefined {
  const missing = requiredOfOrder.find(([field]) => isEmpty(form[field]))
  return missing && key(missing[1])
}

/** An order is about alarms, about one, or about a device only. */
export function sentOrder(form: WorkOrderForm, initiator: string): WorkOrderForm {
  const { objectId, objectIdList, sn } = form
  // A draft names its device where others name their alarm.
  const isAboutAlarm = objectIdList.length > 0 || ![sn, ''].includes(objectId)
  return {
    ...form,
    initiator,
    objectType: isAboutAlarm ? WorkOrderObjectType.ALARM : WorkOrderObjectType.DEVICE,
    objectId: objectIdList.length ? '' : objectId || sn,
  }
}

/** A draft as the form shows it: what the cloud has nothing for is as in a new order. */
export function draftForm(saved: Partial<WorkOrderForm>): WorkOrderForm {
  const empty = orderForm()
  return { ...empty, ...pickBy(saved, (value, field) => field in empty && Boolean(value)) }
}

/** Whether the form differs from what was saved of it. */
export function isOrderChanged(form: WorkOrderForm, saved: Partial<WorkOrderForm>): boolean {
  const draft = draftForm(saved)
  const [now, old] = [sentOrder(form, form.initiator), sentOrder(draft, draft.initiator)]
  const text = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))
  return (Object.keys(now) as (keyof WorkOrderForm)[]).some(
    (field) => field in saved && field !== 'id' && text(now[field]) !== text(old[field]),
  )
}
