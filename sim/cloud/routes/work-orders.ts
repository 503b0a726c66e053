/*
 * Runs work orders from creation to closing and reopening, and answers the lists, details and logs
 * about them. An order carries a status, a present handler and a log; operate moves it between
 * people, and note records the step, newest first, so log[0] is the latest event and the last
 * entry the creation. Much is derived from that log when read, such as creation time, elapsed time
 * and who has worked on an order. Orders and alarms point at each other, so creating an order also
 * marks its alarms. Names are looked up on reading, in the caller's language.
 */
import dayjs from 'dayjs'
import {
  WorkOrderAction as Action,
  WorkOrderStatus as Status,
  WorkOrderTab,
  WorkOrderTaskDef as Task,
  WorkOrderType,
} from '@/core/enums'
import type {
  DeviceAlarms,
  WorkOrderDetailRecord,
  WorkOrderForm,
  WorkOrderHandleForm,
  WorkOrderLogEntry,
  WorkOrderProcessingEntry,
  WorkOrderQuery,
  WorkOrderRecord,
} from '@/core/records/work-order'
import { paged } from '@/demo/answers'
import { formatCurrentTime } from '@/demo/clock'
import { chineseOrEnglish } from '@/demo/labels'
import { Refusal, type Call, type Routes } from '../call'
import { GROUPS, ordersOf, type SimOrder, type Step } from '../standing-orders'
import { nameIn } from '../work-order-dictionaries'
import { newId } from '../world'
import { alarmsOf } from './alarms'
import { details } from './devices'

type AnyCall = Call<never>
const FLOW = '/manage/flowOrder'

const isFeedback = ({ type }: SimOrder) => type === WorkOrderType.FEEDBACK_WORK_ORDER
/**
 * A user who is gone or has no nickname gives an empty name, so old orders stay readable after an
 * account is removed.
 */
const nameOf = ({ world }: Pick<AnyCall, 'world'>, userId: string) => {
  const user = world.users.find(({ id }) => id === userId)
  return user?.nickname ?? ''
}

/**
 * Returns the stored order itself, not a copy; handlers change it in place and need no save step.
 */
function orderOf({ world }: Pick<AnyCall, 'world'>, id: string): SimOrder {
  const order = ordersOf(world).find((one) => one.id === id)
  if (!order) throw new Refusal('工单不存在', 'There is no such work order')
  return order
}

/**
 * details reads the serial from the body, so the call is copied with a body of its own. The demo
 * function is wrapped as well: a request made without a body gets the serial instead of the work
 * order's fields.
 */
const deviceOf = (call: AnyCall, sn: string) =>
  details({ ...call, body: { sn }, demo: (path, body = { sn }) => call.demo(path, body) })

/** Only the present handler may act. */
function handledBy(order: SimOrder, call: AnyCall): SimOrder {
  // The order is handed back so that the check can be wrapped around orderOf, before anything is
  // changed.
  if (order.handlerId !== call.user.id)
    throw new Refusal('工单已被处理', 'Somebody else has dealt with this order')
  return order
}

/**
 * The record type demands a test for each tab. The tabs overlap: an order that its creator also
 * handles is in both I_CREATE and MY_TO_DO_LIST.
 */
const parts: Record<WorkOrderTab, (order: SimOrder, userId: string) => boolean> = {
  [WorkOrderTab.ALL]: () => true,
  [WorkOrderTab.I_CREATE]: ({ creatorId }, userId) => creatorId === userId,
  // Orders that the user neither created nor handles now. Somebody who handled one earlier finds
  // it here too.
  [WorkOrderTab.COPY_ME]: ({ creatorId, handlerId }, userId) => ![creatorId, handlerId].includes(userId),
  [WorkOrderTab.MY_TO_DO_LIST]: ({ handlerId, status }, userId) =>
    handlerId === userId && status !== Status.CLOSED,
  // Needs a logged step by the user other than creating. The user's own orders are left out even
  // if they worked on them.
  [WorkOrderTab.MY_HAVE_DONE]: ({ log, creatorId }, userId) =>
    log.some((step) => step.userId === userId && step.task !== Task.CREATE_WORK_ORDER) &&
    creatorId !== userId,
}

/**
 * The tab is a parameter of its own so that tabCount can run the same filters for several tabs on
 * one request.
 */
function found({ world, user, body }: Call<WorkOrderQuery>, tab: WorkOrderTab): SimOrder[] {
  const { idOrSn, type, statusList, createdTimeStart, createdTimeEnd, deadlineStart, deadlineEnd } = body
  // Both ends count as whole days, so an "until" of 2026-01-05 keeps 23:50 of that day. An empty
  // bound lets everything pass, but once a bound is set, an empty time fails: orders without a
  // deadline vanish from a search by deadline.
  const isWithin = (time: string, from: string, until: string) =>
    (!from || (time && !dayjs(time).isBefore(from, 'day'))) &&
    (!until || (time && !dayjs(time).isAfter(until, 'day')))
  // A newcomer sees just the orders they created or handle, whatever the tab. The creation time is
  // taken from the oldest log entry, so each order must have at least one.
  return ordersOf(world).filter(
    (order) =>
      parts[tab](order, user.id) &&
      (!user.isNewcomer || [order.creatorId, order.handlerId].includes(user.id)) &&
      (!idOrSn || order.id.includes(idOrSn) || order.form.sn?.includes(idOrSn)) &&
      (!type || order.type === Number(type)) &&
      (!statusList?.length || statusList.includes(order.status)) &&
      isWithin(order.log.at(-1)!.time, createdTimeStart, createdTimeEnd) &&
      isWithin(order.deadline, deadlineStart, deadlineEnd),
  )
}

const titleOf = ({ form }: SimOrder) => form.alarmContent || form.description || ''

/**
 * The code may come from either dictionary; the phone methods are tried when the first gives no
 * name.
 */
const methodName = (code: string, lang: string) =>
  nameIn('processMethod', code, lang) || nameIn('phoneProcessMethod', code, lang)
/**
 * Replaces the names stored with the entries, which are in the language of whoever handled the
 * order. The entries are copied, so the stored ones keep theirs.
 */
const withNames = (methods: WorkOrderProcessingEntry[], lang: string) =>
  methods.map((entry) => ({ ...entry, procMethodName: methodName(entry.procMethod, lang) }))

async function record(call: AnyCall, order: SimOrder): Promise<WorkOrderDetailRecord> {
  const { user, lang, now } = call
  const { form, log, status, creatorId, handlerId, type } = order
  // As the log runs from new to old, this finds the latest handling or closing step. Its
  // description and files become the close record.
  const closing = log.find(({ task }) =>
    [Task.PROCESSING_WORK_ORDER, Task.CLOSED_WORK_ORDER].includes(task as 5),
  )
  const device = form.sn ? await deviceOf(call as AnyCall, form.sn) : undefined
  // An alarm belongs to the order if it points at it or if the form names it; the first that fits
  // either way is used.
  const alarm = (await alarmsOf(call)).find(({ id, orderId }) => orderId === order.id || id === form.objectId)
  // A closed order is timed from its creation to its latest step, an open one up to now. Whole
  // hours are counted, with 1 as the least: 40 minutes give "1 h", and 3 hours 50 minutes give "3
  // h".
  const isOver = status === Status.CLOSED
  // orderType counts from 1, so the empty entry fills place 0, which also serves orders without a
  // type.
  const topics = [
    '',
    ['设备问题', 'Device'],
    ['监控软件', 'App and platform'],
    ['其他', 'Other'],
    ['散热异常', 'Heat'],
  ]
  const say = (texts: readonly string[]) => texts[chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1]
  // The form is spread first, so that the order's own id, type and status win over fields of the
  // same name in the form.
  const flowOrderResultBO: WorkOrderRecord = {
    ...(form as object),
    id: order.id,
    ...{ type, status, title: titleOf(order), deadline: order.deadline },
    typeName: nameIn('flowOrderType', type, lang),
    roleKey: user.roleKey,
    createdTime: log.at(-1)!.time,
    createdByName: nameOf(call, creatorId),
    initiatorName: nameOf(call, form.initiator ?? ''),
    completeTime: isOver ? log[0]!.time : '',
    elapsedTime: `${Math.max(1, dayjs(isOver ? log[0]!.time : now).diff(log.at(-1)!.time, 'hour'))} h`,
    processingMethodList: withNames(order.methods, lang),
    orderTypeName: say((topics[form.orderType ?? 0] || ['', '']) as string[]),
    orderCreateRecord: { description: form.description, fileList: form.fileList ?? [] },
    orderCloseRecord: { description: closing?.description, fileList: closing?.files ?? [] },
  }
  // The creator of a closed order may still operate it, although somebody else can be its handler.
  // A reminder is offered to others than the handler, once, until the next operation clears the
  // mark.
  return {
    flowOrderResultBO,
    alarmDataBO: {
      ...(alarm && { id: alarm.id, alarmContent: alarm.alarmContent, ignoreStatus: alarm.ignoreStatus }),
      reportedTime: alarm?.alarmStartTime,
      sn: form.sn,
      pn: device?.pn ?? form.pn,
      powerStationName: alarm?.powerStationName ?? form.powerPlantName,
      productTypeName: device?.productCodeName ?? '',
      warrantyTime: device ? '2030-03-14' : '',
    },
    operateFlag: handlerId === user.id || (isOver && creatorId === user.id),
    reminderFlag: !isOver && !order.reminded && handlerId !== user.id && status !== Status.TO_BE_SUBMITTED,
    handlerIdList: [handlerId],
  }
}

/**
 * A task without an entry gets an empty name in the log.
 */
const steps: Partial<Record<Task, [zh: string, en: string]>> = {
  [Task.CREATE_WORK_ORDER]: ['创建工单', 'Created'],
  [Task.DISTRIBUTION_WORK_ORDER]: ['分配工单', 'Assigned'],
  [Task.SEND_BACK_WORK_ORDER]: ['退回工单', 'Sent back'],
  [Task.REDEPLOY_WORK_ORDER]: ['转派工单', 'Reassigned'],
  [Task.PROCESSING_WORK_ORDER]: ['处理工单', 'Handled'],
  [Task.CLOSED_WORK_ORDER]: ['关闭工单', 'Closed'],
  [Task.RESTART_WORK_ORDER]: ['重启工单', 'Reopened'],
  [Task.TRANSFER_WORK_ORDER]: ['告警转工单', 'Made from an alarm'],
  [Task.SUBMIT_WORK_ORDER]: ['提交工单', 'Submitted'],
}

function logOf(call: AnyCall, order: SimOrder): WorkOrderLogEntry[] {
  const isChinese = chineseOrEnglish(call.lang) === 'zh_CN'
  return order.log.map((step) => ({
    taskDefId: step.task,
    taskDefName: steps[step.task]?.[isChinese ? 0 : 1] ?? '',
    processingTime: step.time,
    userName: nameOf(call, step.userId),
    imgUrl: `${call.origin}/sim/storage/service/user/userImg/userImg.png`,
    handler: step.handler,
    processingMethodList: withNames(step.methods ?? [], call.lang),
    description: step.description,
    solution: step.solution,
    fileList: step.files ?? [],
  }))
}

/**
 * Adds at the front, and the rest of the code depends on that order: log[0] is read as the latest
 * step and the last entry as the creation. The void drops the new length that unshift returns.
 */
const note = ({ user, now }: AnyCall, order: SimOrder, step: Omit<Step, 'time' | 'userId'>) =>
  void order.log.unshift({ ...step, time: formatCurrentTime(now), userId: user.id })

/** The creator's manager takes care of an order first. */
const firstHandler = ({ user }: Pick<AnyCall, 'user'>) => user.managerId ?? user.id

function create(call: Call<WorkOrderForm>, task: Task): string {
  const { world, user, body } = call
  // The clone cuts the form loose from the request body, so later changes to one don't reach the
  // other. An orderType that is empty, 0 or not a number becomes undefined.
  const form = structuredClone({
    ...body,
    orderType: Number((body as { orderType?: number }).orderType) || undefined,
  })
  const order: SimOrder = {
    id: newId(world),
    type: body.type,
    status: Status.T0_BE_DISTRIBUTED,
    creatorId: user.id,
    handlerId: firstHandler(call as AnyCall),
    deadline: '',
    form,
    methods: [],
    log: [],
  }
  // The first log entry has to be there before the order joins the list, since the filters read
  // its time without a check.
  note(call as AnyCall, order, { task, description: body.description })
  ordersOf(world).unshift(order)
  // Alarms named singly or in the list get the order's id. That link lets record find the alarm
  // again and keeps it out of the suggestions of getAlarmDataListByIdApi.
  const alarmIds = [body.objectId, ...(body.objectIdList ?? [])]
  for (const alarm of world.alarms) if (alarmIds.includes(alarm.id)) alarm.orderId = order.id
  return order.id
}

/** The number tells what is done; of feedback only the code does. */
function actionOf({ permissionCode, body }: Call<{ operateType: number }>, order: SimOrder): Action {
  // For feedback the permission code is looked up, and an unlisted one means handling. Other
  // orders take operateType as it comes, so it must already be a number of Action.
  const codes: Record<string, Action> = {
    AssignWorkOrder: Action.ALLOT_WORK_ORDER,
    RefundWorkOrder: Action.SEND_BACK_WORK_ORDER,
    ReassignWorkOrder: Action.REDEPLOY_WORK_ORDER,
    CloseWorkOrder: Action.CLOSE_WORK_ORDER,
  }
  return isFeedback(order)
    ? (codes[permissionCode] ?? Action.HANDLE_WORK_ORDER)
    : (body.operateType as Action)
}

/**
 * The assignee is the id of a group or of a user. A group is resolved to its one member, who
 * becomes the handler, while the returned name, meant for the log, is the group's. If nobody is
 * found, it refuses before the order is touched.
 */
function assign(call: AnyCall, order: SimOrder, assignee: string): string {
  const group = GROUPS.find(({ id }) => id === assignee)
  const user = call.world.users.find(({ id, userName }) =>
    group ? userName === group.member : id === assignee,
  )
  if (!user) throw new Refusal('请选择处理人', 'There is no such assignee')
  Object.assign(order, { status: Status.PROCESSING, handlerId: user.id })
  return group?.groupName ?? user.nickname ?? ''
}

/**
 * Makes one entry for each chosen method, from the phone list or the on-site list. The fault and
 * part details are the same in all of them, because the form holds them once.
 */
function methodsOf(form: WorkOrderHandleForm, lang: string): WorkOrderProcessingEntry[] {
  return (form.isPhoneHandle ? form.phoneProcessMethod : form.processingMethodList).map((procMethod) => ({
    procMethod: procMethod as WorkOrderProcessingEntry['procMethod'],
    procMethodName: methodName(procMethod, lang),
    ...{ faultSn: form.faultSn, sn: form.sn, partsSn: form.partsSn },
    componentName: nameIn('repairParts', form.component, lang),
    faultTypeName: nameIn('faultType', form.faultType, lang),
    faultTitleName: nameIn('faultTitle', form.faultTitle, lang),
    faultDescription: form.faultDescription,
  }))
}

function operate(call: Call<WorkOrderHandleForm & { operateType: number }>): null {
  const { body, lang } = call
  // Finding the order and checking its handler come before any change, so a refused call leaves
  // the order as it was.
  const order = handledBy(orderOf(call, body.orderId || body.flowOrderId), call as AnyCall)
  const action = actionOf(call, order)
  const step = { description: body.description, solution: body.solution, files: body.attachFileList }
  let handler: string | undefined
  // Stays empty for other actions and for feedback, so their log entries show no methods.
  const methods = action === Action.HANDLE_WORK_ORDER && !isFeedback(order) ? methodsOf(body, lang) : []
  if (action === Action.ALLOT_WORK_ORDER || action === Action.REDEPLOY_WORK_ORDER) {
    handler = assign(call as AnyCall, order, body.operateUserId || body.assignerId)
    // Without a new end time, the earlier deadline stays in force.
    if (body.operateEndTime) order.deadline = body.operateEndTime
  } else if (action === Action.HANDLE_WORK_ORDER) {
    // Feedback is finished once it is handled. Other orders go back to their creator, who has to
    // verify the result.
    Object.assign(
      order,
      isFeedback(order)
        ? { status: Status.CLOSED }
        : { status: Status.WAIT_FOR_VERIFICATION, handlerId: order.creatorId, methods },
    )
  } else if (action === Action.SEND_BACK_WORK_ORDER) {
    // Sending back depends on where the order stands. One that waits for verification returns to
    // whoever processed it last. One not yet distributed goes to its creator to be submitted
    // again. In other cases only the status changes, back to awaiting distribution.
    const isNew = order.status === Status.T0_BE_DISTRIBUTED
    const last = order.log.find(({ task }) => task === Task.PROCESSING_WORK_ORDER)?.userId
    if (order.status === Status.WAIT_FOR_VERIFICATION && last)
      Object.assign(order, { status: Status.PROCESSING, handlerId: last })
    else if (isNew) Object.assign(order, { status: Status.TO_BE_SUBMITTED, handlerId: order.creatorId })
    else order.status = Status.T0_BE_DISTRIBUTED
  } else {
    // Reached by every action not named above, not by closing alone.
    order.status = Status.CLOSED
  }
  // The saved draft and the reminder belong to the stage that ends here. Removing them gives the
  // next handler an empty form and lets a new reminder be sent.
  delete order.handling
  delete order.reminded
  // The action's number is stored as the task, so the values of Action and Task have to agree;
  // otherwise the step names, the close record and the search for the last processor would go
  // wrong.
  note(call as AnyCall, order, { task: action as unknown as Task, handler, methods, ...step })
  return null
}

export const routes: Routes = {
  // The tab comes from the request. Records are shaped after paging, so only the orders on the
  // page are worked out.
  [`${FLOW}/page`]: (call: Call<WorkOrderQuery>) => {
    const page = paged(found(call, call.body.roleTabMark), call.body)
    return {
      ...page,
      records: page.records.map((order) => ({
        id: order.id,
        status: order.status,
        typeDictValue: nameIn('flowOrderType', order.type, call.lang),
        title: titleOf(order),
        description: order.form.description,
        deadline: order.deadline,
        deadlineStatus:
          Boolean(order.deadline) &&
          order.status !== Status.CLOSED &&
          dayjs(order.deadline).isBefore(call.now),
      })),
    }
  },
  // sumNumber is the count of the ALL tab, not the sum of the others, which overlap and would
  // count some orders twice.
  [`${FLOW}/tabCount`]: (call: Call<WorkOrderQuery>) => ({
    myCreationCount: found(call, WorkOrderTab.I_CREATE).length,
    myDeliveryCount: found(call, WorkOrderTab.COPY_ME).length,
    myDoneCount: found(call, WorkOrderTab.MY_HAVE_DONE).length,
    myTodoCount: found(call, WorkOrderTab.MY_TO_DO_LIST).length,
    sumNumber: found(call, WorkOrderTab.ALL).length,
  }),
  [`${FLOW}/generalDetails`]: (call: Call<{ orderId: string }>) =>
    record(call as AnyCall, orderOf(call, call.body.orderId)),
  [`${FLOW}/flowOrderLogs`]: (call: Call<{ orderId: string }>) =>
    logOf(call as AnyCall, orderOf(call, call.body.orderId)),

  [`${FLOW}/createFlowOrder`]: (call: Call<WorkOrderForm>) => create(call, Task.CREATE_WORK_ORDER),
  // Differs from createFlowOrder in the first log step, which says that the order came from an
  // alarm, and in its reply, which leaves out the id.
  [`${FLOW}/changeFlowOrder`]: (call: Call<WorkOrderForm>) => {
    create(call, Task.TRANSFER_WORK_ORDER)
    return null
  },
  [`${FLOW}/updateFlowOrder`]: (call: Call<WorkOrderForm>) => {
    // An order that was sent back has its creator as handler, so this check lets the creator
    // submit it again.
    const order = handledBy(orderOf(call, call.body.id), call as AnyCall)
    // The new form is laid over the old, so fields missing from the request keep their values. The
    // order then starts over with the first handler.
    Object.assign(order, {
      form: { ...order.form, ...call.body },
      status: Status.T0_BE_DISTRIBUTED,
      handlerId: firstHandler(call as AnyCall),
    })
    note(call as AnyCall, order, { task: Task.SUBMIT_WORK_ORDER })
    return null
  },
  [`${FLOW}/draftFlowOrder`]: (call: Call<WorkOrderForm>) => {
    const order = orderOf(call, call.body.id)
    // The initiator can change only while the order waits to be submitted; later the stored one is
    // put back over whatever the request says. Saving a draft changes neither status nor log.
    const initiator = order.status === Status.TO_BE_SUBMITTED ? call.body.initiator : order.form.initiator
    order.form = { ...order.form, ...call.body, initiator }
    return null
  },
  [`${FLOW}/getFlowOrderGraft`]: (call: Call<{ id: string }>) => {
    const { id, form } = orderOf(call, call.body.id)
    // The id comes last so that one inside the form can't hide the order's own.
    return { ...form, id }
  },
  [`${FLOW}/checkDeviceOrderCreated`]: ({ world, body }: Call<{ sn: string }>) =>
    ordersOf(world).some(({ form, status }) => form.sn === body.sn && status !== Status.CLOSED),

  [`${FLOW}/operateWorkOrder`]: operate,
  [`${FLOW}/saveProcessParam`]: (call: Call<WorkOrderHandleForm>) => {
    // Keeps the half-filled form on the order for getSavedProcessParam, until operate deletes it.
    // A second save replaces the first completely.
    orderOf(call, call.body.orderId).handling = call.body
    return null
  },
  [`${FLOW}/getSavedProcessParam`]: (call: Call<{ orderId: string }>) =>
    orderOf(call, call.body.orderId).handling ?? null,
  [`${FLOW}/reopen`]: (call: Call<{ flowOrderId: string }>) => {
    const order = orderOf(call, call.body.flowOrderId)
    // The order goes to the manager of whoever reopens it, or to that person if they have none.
    Object.assign(order, { status: Status.T0_BE_DISTRIBUTED, handlerId: firstHandler(call) })
    note(call as AnyCall, order, { task: Task.RESTART_WORK_ORDER })
    return null
  },
  [`${FLOW}/pushReminderMessage`]: (call: Call<{ orderId: string }>) => {
    // Hides the reminder button, through reminderFlag in record, until the next operation on the
    // order.
    orderOf(call, call.body.orderId).reminded = true
    return null
  },
  [`${FLOW}/flowOrderListByUserId`]: (
    call: Call<{ status: number | ''; abnormalFlag: number; pageNo: number; pageSize: number }>,
  ) => {
    const { world, user, body, lang } = call
    const isOver = (order: SimOrder) => order.status === Status.CLOSED
    // Lists the caller's own feedback. An empty status shows all, 0 the closed ones and another
    // number the open ones. With abnormalFlag set, only topic 4, heat, remains.
    const mine = ordersOf(world).filter(
      (order) =>
        isFeedback(order) &&
        order.creatorId === user.id &&
        (body.status === '' || isOver(order) === (Number(body.status) === 0)) &&
        (!body.abnormalFlag || order.form.orderType === 4),
    )
    const page = paged(mine, body)
    const isChinese = chineseOrEnglish(lang) === 'zh_CN'
    // These topics have no empty entry in front, so 1 is subtracted: type 4 gives index 3, "Heat".
    // Without a type the first topic is shown, where record shows none.
    return {
      ...page,
      records: page.records.map((order) => ({
        id: order.id,
        description: order.form.description,
        orderTypeName: [
          ['设备问题', 'Device'],
          ['监控软件', 'App and platform'],
          ['其他', 'Other'],
          ['散热异常', 'Heat'],
        ][(order.form.orderType ?? 1) - 1]?.[isChinese ? 0 : 1],
        updatedTime: order.log[0]!.time,
        status: isOver(order) ? 0 : 1,
        statusDictValue: isOver(order)
          ? isChinese
            ? '已完成'
            : 'Completed'
          : isChinese
            ? '已受理'
            : 'Received',
      })),
    }
  },

  getAlarmContentByParamApi: async (call: Call<{ pnOrSn: string }>): Promise<DeviceAlarms> => {
    const sn = call.body.pnOrSn
    const device = await deviceOf(call as AnyCall, sn)
    // An unknown serial is answered with an empty object, not with a refusal.
    if (!device) return {}
    const alarms = (await alarmsOf(call as AnyCall)).filter((alarm) => alarm.sn === sn)
    const isChinese = chineseOrEnglish(call.lang) === 'zh_CN'
    // The first alarm's plant name is preferred to the device's own. An alarm marked as having
    // started a work order, but without an order id, gives its own id, so orderId is null only if
    // neither is there.
    return {
      powerStationId: device.powerPlantId ?? '',
      powerStationName: alarms[0]?.powerStationName ?? device.powerPlantName ?? '',
      pn: device.pn ?? '',
      deviceModel: device.productCodeName ?? '',
      warrantyTime: '2030-03-14',
      warrantyStatus: 0,
      warrantyStatusName: isChinese ? '保内' : 'In warranty',
      latitude: device.plantLatitude ?? '30.28',
      longitude: device.plantLongitude ?? '120.13',
      alarmList: alarms.map(({ id, alarmContent = '', alarmStartTime = '', orderId, initiateWorkOrder }) => ({
        ...{ id, alarmContent, alarmStartTime, createdTime: alarmStartTime },
        orderId: orderId ?? (initiateWorkOrder ? id : null),
      })),
    }
  },
  /** Alarms of the same device and day belong together. */
  getAlarmDataListByIdApi: async (call: Call<{ id: string }>) => {
    const alarms = await alarmsOf(call as AnyCall)
    const own = alarms.find(({ id }) => id === call.body.id)
    const dayOf = (time = '') => time.slice(0, 10)
    // The alarm asked for is in the result itself, unless it already has an order, as those are
    // skipped. Days are compared by the first 10 characters of the time. An unknown id gives an
    // empty list.
    return alarms
      .filter(
        ({ sn, orderId, alarmStartTime }) =>
          own && sn === own.sn && !orderId && dayOf(alarmStartTime) === dayOf(own.alarmStartTime),
      )
      .map(({ id, alarmContent }) => ({ objectId: id, alarmContent }))
  },
  /** A device that is bound already replaces no other. */
  isDeviceNewApi: async (call: Call<{ sn: string }>) => {
    const { sn } = call.body
    // Finding the device is the failure here: a serial that deviceOf knows is refused, and an
    // unknown one is accepted.
    const known = await deviceOf(call as AnyCall, sn)
    if (known) throw new Refusal('该设备已被使用', 'This device is in use already')
    return null
  },

  // The search ignores case and finds parts of names; an empty name lists all groups.
  getUserGroupListApi: ({ body }: Call<{ groupName: string }>) =>
    GROUPS.filter(({ groupName }) => groupName.toLowerCase().includes(body.groupName.toLowerCase())).map(
      ({ id, groupName }) => ({ id, groupName }),
    ),
  // The id sent back can be used as the assignee in operate, just like a group's. The user name
  // goes out as name.
  getUserListApi: ({ world, body }: Call<{ userName: string }>) =>
    world.users
      .filter(({ userName, nickname }) =>
        `${userName} ${nickname}`.toLowerCase().includes(body.userName.toLowerCase()),
      )
      .map(({ id, userName, nickname }) => ({ id, name: userName, nickname })),
}
