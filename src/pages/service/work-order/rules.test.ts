/*
 * Checks the rules for work orders as plain functions, with no page or cloud involved. Tables run
 * through the actions and the next step by state and kind, the pick among processing methods, and
 * the field an action asks for first. The later tests follow a form on its way: built for an
 * order, laid over with a saved draft, turned into what is sent, and compared with what was saved.
 * Expected codes and numbers are written out by hand, so a changed enum value shows up here as
 * well.
 */
import { describe, expect, it } from 'vitest'
import { UserRole, WorkOrderAction as Action, WorkOrderStatus as Status } from '@/core/enums'
import type { WorkOrderProcessingEntry } from '@/core/records/work-order'
import { workOrderModule as texts } from '@/static/locale/en_US/serve.json'
import {
  actionCode,
  actionsOf,
  handleForm,
  isOrderChanged,
  missingFor,
  missingInOrder,
  nextStep,
  orderForm,
  sentOperation,
  sentOrder,
  shownMethods,
  withDraft,
} from './rules'

const [fault, feedback] = [1, 2]
const order = { id: '7', status: Status.PROCESSING, type: fault, roleKey: UserRole.TENANT }
const { ALLOT_WORK_ORDER, HANDLE_WORK_ORDER, HANDLE_FEEDBACK_ORDER, REDEPLOY_WORK_ORDER } = Action
const { SEND_BACK_WORK_ORDER, CLOSE_WORK_ORDER } = Action

// The order within each list counts, since the handling page starts with the first action. The
// owner and the distributor get no sending back while an order waits to be distributed, but the
// owner does get it once the order is in process.
it.each([
  [
    Status.T0_BE_DISTRIBUTED,
    fault,
    UserRole.TENANT,
    [ALLOT_WORK_ORDER, HANDLE_WORK_ORDER, SEND_BACK_WORK_ORDER],
  ],
  [Status.T0_BE_DISTRIBUTED, feedback, UserRole.OWNER, [ALLOT_WORK_ORDER, HANDLE_FEEDBACK_ORDER]],
  [Status.T0_BE_DISTRIBUTED, fault, UserRole.DISTRIBUTOR, [ALLOT_WORK_ORDER, HANDLE_WORK_ORDER]],
  [
    Status.PROCESSING,
    feedback,
    UserRole.OWNER,
    [HANDLE_FEEDBACK_ORDER, REDEPLOY_WORK_ORDER, SEND_BACK_WORK_ORDER],
  ],
  [Status.WAIT_FOR_VERIFICATION, fault, UserRole.TENANT, [CLOSE_WORK_ORDER, SEND_BACK_WORK_ORDER]],
  [Status.CLOSED, fault, UserRole.TENANT, []],
])('in state %i of kind %i, %s may do %j', (status, type, roleKey, actions) => {
  expect(actionsOf({ status, type, roleKey })).toEqual(actions)
})

it.each([
  [Status.PROCESSING, fault, true, 'handle'],
  [Status.TO_BE_SUBMITTED, fault, true, 'modify'],
  [Status.CLOSED, fault, true, 'restart'],
  [Status.CLOSED, feedback, true, undefined],
  [Status.PROCESSING, fault, false, undefined],
])('state %i of kind %i, allowed %s: %s', (status, type, operateFlag, step) => {
  expect(nextStep({ operateFlag, flowOrderResultBO: { id: '7', status, type } as never })).toBe(step)
})

// The rank comes from methodOrder, not from the size of the number: 7 beats 9, and 1 beats 4.
// Entries that share the winning code all stay, as with 2, 3, 2. Codes without a rank, such as 10
// and 11, leave nothing when there are several entries.
it.each([
  [['4', '1'], ['1']],
  [
    ['2', '3', '2'],
    ['2', '2'],
  ],
  [['7', '9'], ['7']],
  [['4'], ['4']],
  [['10', '11'], []],
  [[], []],
])('of the methods %j shows %j', (codes, shown) => {
  const entries = codes.map((procMethod) => ({ procMethod }) as unknown as WorkOrderProcessingEntry)
  expect(shownMethods(entries).map(({ procMethod }) => procMethod)).toEqual(shown)
})

describe('what an action asks for', () => {
  // These two methods together make both sn and component required, with sn asked for first.
  const filled = {
    processingMethodList: ['1', '2'],
    faultType: '3',
    faultTitle: '4',
    faultDescription: 'Broken',
  }
  // A typed handler name is not enough: allotting looks at operateUserId and redeploying at
  // assignerId, so both still ask for the handler.
  it.each([
    [ALLOT_WORK_ORDER, {}, 'operateEndTimeEmpty'],
    [ALLOT_WORK_ORDER, { operateEndTime: '2026-01-01 00:00:00', handler: 'typed only' }, 'handlerEmpty'],
    [REDEPLOY_WORK_ORDER, { handler: 'typed only' }, 'handlerEmpty'],
    [HANDLE_WORK_ORDER, { isPhoneHandle: true }, 'processModeEmpty'],
    [HANDLE_WORK_ORDER, { isPhoneHandle: true, phoneProcessMethod: ['1'] }, undefined],
    [HANDLE_WORK_ORDER, filled, 'deviceSnEmpty'],
    [HANDLE_WORK_ORDER, { ...filled, sn: '3052' }, 'maintenancePartsEmpty'],
    [HANDLE_WORK_ORDER, { ...filled, sn: '3052', component: '1' }, undefined],
    [HANDLE_FEEDBACK_ORDER, {}, 'replyResultEmpty'],
    [CLOSE_WORK_ORDER, {}, undefined],
  ])('%i with %j: %s', (action, fields, missing) => {
    const found = missingFor(action, { ...handleForm(order), ...fields } as never)
    expect(found?.split('.').pop()).toBe(missing)
    // A key without a text in the locale file would reach the user raw, so the text must exist
    // too.
    expect(missing === undefined || missing in texts).toBe(true)
  })
})

it('sends every action on feedback as handled, and its own code', () => {
  const form = handleForm({ ...order, type: feedback })
  expect(sentOperation(ALLOT_WORK_ORDER, form)).toMatchObject({
    operateType: 5,
    orderId: '7',
    flowOrderId: '7',
  })
  expect(actionCode(ALLOT_WORK_ORDER)).toBe('AssignWorkOrder')
  expect(sentOperation(ALLOT_WORK_ORDER, handleForm(order)).operateType).toBe(2)
})

// Numbers become strings, also inside lists, and null becomes the empty value of the field's own
// kind. The saved status 1 is passed over because status is not among the draft fields.
it('takes back all that was put aside, but not the state of then', () => {
  const saved = {
    processingMethodList: [1, 3],
    faultTitle: 12,
    description: null,
    isPhoneHandle: null,
    status: 1,
  }
  expect(withDraft(handleForm(order), saved)).toMatchObject({
    processingMethodList: ['1', '3'],
    faultTitle: '12',
    description: '',
    isPhoneHandle: false,
    status: Status.PROCESSING,
  })
})

describe('a new order', () => {
  // With several alarms the list speaks and objectId goes out empty. With neither alarm nor list
  // the device's number takes its place, and an objectId equal to sn still means a device.
  it.each([
    [{ objectId: 'a' }, { objectType: 11, objectId: 'a' }],
    [
      { objectIdList: ['a', 'b'], objectId: 'a' },
      { objectType: 11, objectId: '' },
    ],
    [{}, { objectType: 12, objectId: '3052' }],
    [{ objectId: '3052' }, { objectType: 12, objectId: '3052' }],
  ])('%j is sent as %j', (fields, sent) => {
    const form = { ...orderForm(), sn: '3052', ...fields }
    expect(sentOrder(form, '9')).toMatchObject({ ...sent, initiator: '9' })
    // The initiator goes into a copy; the form on the screen must stay as it was.
    expect(form.initiator).toBe('')
  })

  it('asks for what is missing from the top down', () => {
    const form = orderForm()
    for (const [field, text] of [
      ['sn', 'deviceSnEmpty'],
      ['country', 'regionEmpty'],
      ['address', 'addressEmpty'],
      ['description', 'descriptionEmpty'],
    ] as const) {
      expect(missingInOrder(form)).toBe(`solvane.app.serve.workOrderModule.${text}`)
      expect(texts).toHaveProperty(text)
      form[field] = 'given'
    }
  })

  it('is changed when a field differs from the draft', () => {
    // Nulls from the cloud count as the defaults of a new order, so they make no difference to an
    // untouched form.
    const unset = {
      id: null,
      pn: null,
      fileList: null,
      objectIdList: null,
      objectType: null,
    } as unknown as object
    const saved = { sn: '3052', objectId: '3052', description: 'Broken', ...unset }
    const form = { ...orderForm(), id: '7', sn: '3052', description: 'Broken' }
    expect(isOrderChanged(form, saved)).toBe(false)
    expect(isOrderChanged({ ...form, description: 'Repaired' }, saved)).toBe(true)
    const ofAlarms = { objectIdList: ['a', 'b'] }
    expect(isOrderChanged({ ...form, ...ofAlarms }, { ...saved, ...ofAlarms, objectId: '' })).toBe(false)
  })
})
