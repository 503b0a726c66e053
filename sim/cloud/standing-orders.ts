/*
 * Describes a simulated work order and builds the 28 that a world starts with. ordersOf looks up
 * the ids of three users, then a local helper fills in defaults around the few fields that each
 * order states. Six orders are written out to cover different states and both types; the other 22
 * get their creator, handler and status from remainders of their index. A log runs newest first,
 * so later steps go in at the front.
 */
import { FeedbackType, WorkOrderStatus, WorkOrderTaskDef, WorkOrderType } from '@/core/enums'
import type { Attachment, WorkOrderForm, WorkOrderProcessingEntry } from '@/core/records/work-order'
import { hybridInverterSNs, inverterSNs, recordId } from '@/demo/world'
import { memory } from './memory'
import { standingSNs } from './standing-devices'
import type { World } from './world'

export interface Step {
  task: WorkOrderTaskDef
  time: string
  userId: string
  handler?: string
  methods?: WorkOrderProcessingEntry[]
  description?: string
  solution?: string
  files?: Attachment[]
}

/** A work order of the China site: a fault, or feedback. */
export interface SimOrder {
  id: string
  type: WorkOrderType
  status: WorkOrderStatus
  creatorId: string
  /** The user who may act on the order now. */
  handlerId: string
  /**
   * Empty while none is set.
   */
  deadline: string
  form: Partial<WorkOrderForm> & { contactEmail?: string; orderType?: number }
  methods: WorkOrderProcessingEntry[]
  /** Newest first. */
  log: Step[]
  /** What a handler has put aside. */
  handling?: object
  reminded?: boolean
}

/**
 * `member` is a user name, as ordersOf looks them up, and not an id.
 */
export const GROUPS = [
  { id: recordId(90, 1), groupName: 'After-sales service', member: 'manager' },
  { id: recordId(90, 2), groupName: 'Installers', member: 'distributor' },
]

const { T0_BE_DISTRIBUTED, PROCESSING, WAIT_FOR_VERIFICATION, CLOSED, TO_BE_SUBMITTED } = WorkOrderStatus
const { FAULT_WORK_ORDER, FEEDBACK_WORK_ORDER } = WorkOrderType

const place = {
  country: '中国',
  province: '浙江省',
  city: '杭州市',
  district: '西湖区',
  address: '文三路 90 号',
  longitude: 120.13,
  latitude: 30.28,
}

export const ordersOf = memory((world: World): SimOrder[] => {
  // Throws when the world lacks the user, so manager, distributor and owner have to be among
  // world.users.
  const idOf = (name: string) => world.users.find(({ userName }) => userName === name)!.id
  const [manager, distributor, owner] = ['manager', 'distributor', 'owner'].map(idOf) as [
    string,
    string,
    string,
  ]
  // Takes `sn` and `description` beside the order's own fields: both end up in the form, and the
  // description in the first log step as well.
  const order = (
    index: number,
    fields: Partial<SimOrder> & { sn: string; description: string },
  ): SimOrder => {
    const { sn, description, ...rest } = fields
    const time = `2026-01-${String(28 - index).padStart(2, '0')} 0${index % 10}:15:00`
    // `...rest` follows the defaults to override them, and `form` follows `...rest`, so that a
    // partial form is merged with the address and contact instead of replacing them. With just
    // `sn` and `description`, the result is an undistributed fault, created by the owner and
    // handled by the distributor.
    return {
      id: recordId(12, index),
      type: FAULT_WORK_ORDER,
      status: T0_BE_DISTRIBUTED,
      creatorId: owner,
      handlerId: distributor,
      deadline: '',
      methods: [],
      log: [{ task: WorkOrderTaskDef.CREATE_WORK_ORDER, time, userId: rest.creatorId ?? owner, description }],
      ...rest,
      form: {
        ...place,
        sn,
        description,
        contactName: 'Olivia Sommer',
        contactPhone: '13900000003',
        initiator: owner,
        ...rest.form,
      },
    }
  }
  // Dated after 27 January, the day on which order 1, the one it closes, was created.
  const closedStep: Step = {
    task: WorkOrderTaskDef.CLOSED_WORK_ORDER,
    time: '2026-01-29 16:00:00',
    userId: manager,
  }
  // These take the numbers 1 to 6 and the generated ones go on from 7. A seventh order here means
  // raising that start too, or two orders share an id.
  const first = [
    // Alarms that are treated name this one.
    order(1, {
      sn: inverterSNs.ONE,
      description: 'No voltage from the grid since the morning.',
      status: CLOSED,
      handlerId: manager,
      methods: [
        {
          procMethod: '7',
          procMethodName: '',
          faultTypeName: 'Installation',
          faultDescription: 'Loose wire',
        },
      ],
    }),
    order(2, { sn: inverterSNs.TWO, description: 'The fan is loud.' }),
    order(3, {
      sn: hybridInverterSNs.ONE,
      description: 'The battery does not charge.',
      status: PROCESSING,
      deadline: '2026-01-20 18:00:00',
    }),
    order(4, {
      sn: hybridInverterSNs.TWO,
      description: 'The display stays dark.',
      status: WAIT_FOR_VERIFICATION,
      handlerId: owner,
      methods: [{ procMethod: '2', procMethodName: '', componentName: 'Display', partsSn: 'D200' }],
    }),
    order(5, {
      sn: standingSNs.offline,
      description: 'A draft that nobody has sent yet.',
      status: TO_BE_SUBMITTED,
      handlerId: owner,
      form: { initiator: 'owner' },
    }),
    order(6, {
      type: FEEDBACK_WORK_ORDER,
      sn: '',
      description: 'Please show the energy of the last week on the overview, too.',
      form: { orderType: FeedbackType.MONITOR_SOFTWARE, contactEmail: 'owner@solvane.test' },
    }),
  ]
  // first[0] has to stay order 1, the one whose status is CLOSED.
  first[0]!.log.unshift(closedStep)
  // Enough for a third page.
  const more = Array.from({ length: 22 }, (_, index) =>
    order(index + 7, {
      sn: inverterSNs.THREE,
      description: `Yearly check, part ${index + 1}.`,
      creatorId: index % 2 ? manager : owner,
      handlerId: index % 3 ? distributor : manager,
      status: index % 4 ? T0_BE_DISTRIBUTED : PROCESSING,
    }),
  )
  return [...first, ...more]
})
