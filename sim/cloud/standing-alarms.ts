/*
 * Builds the fixed list of alarms that the simulated cloud starts with. firstAlarms spreads the
 * entries of `raised` evenly over one common order, then derives kind, age, ignore status and work
 * order from each alarm's place in it. After these it appends one alarm for every customer's plant
 * that the step of IN_ALARM hits. Age is kept as a number of days, so the list itself needs no
 * clock.
 */
import { orderBy, range } from 'es-toolkit'
import type { AlarmRecord } from '@/core/records/alarm'
import {
  chargerSNs,
  dtuSNs,
  gprsPNs,
  hybridInverterSNs,
  inverterSNs,
  meterSNs,
  recordId,
  wifiPNS,
} from '@/demo/world'
import { standingSNs } from './standing-devices'

/** What becomes of an alarm. The rest follows from its device, and from the day that it is asked for. */
export interface StandingAlarm extends Pick<
  AlarmRecord,
  'id' | 'ignoreStatus' | 'orderId' | 'initiateWorkOrder'
> {
  /** Empty for an alarm of the plant itself. */
  sn: string
  /** Place in `alarmKinds`. */
  kind: number
  daysAgo: number
  /** The moment, in place of one of that day. */
  startedAt?: Date
  /** A plant that only looks like that of the device. */
  plantId?: string
}

type InTwoLanguages = [zh: string, en: string]
interface AlarmKind {
  code: string
  grade: number
  type: InTwoLanguages
  content: InTwoLanguages
  cause: InTwoLanguages
  advice: InTwoLanguages
}

const grid: InTwoLanguages = ['电网告警', 'Grid alarm']
const device: InTwoLanguages = ['设备告警', 'Device alarm']
/**
 * Alarms hold an index into this list, so reordering it changes what they mean. Its length also
 * sets the cycle in which firstAlarms hands out kinds: index 7 gets kind 2.
 */
export const alarmKinds: AlarmKind[] = [
  {
    code: 'A-018',
    grade: 2,
    type: grid,
    content: ['电网过压', 'Grid voltage too high'],
    cause: [
      '电网电压高于允许范围。',
      'The voltage of the grid is above the range that the grid code allows. This happens around noon, when many plants feed in at once.',
    ],
    advice: [
      '请检查交流线缆和并网标准设置。',
      'If it comes back every day, check the AC cable and the grid code setting, then call the grid operator.',
    ],
  },
  {
    code: 'A-031',
    grade: 1,
    type: device,
    content: ['组串1反接', 'String 1 is reversed'],
    cause: ['直流正负极接反。', 'Plus and minus of a DC string are swapped.'],
    advice: [
      '夜间断开直流开关后重新接线。',
      'Wait for the night, open the DC switch and reconnect the string.',
    ],
  },
  {
    code: 'A-102',
    grade: 2,
    type: device,
    content: ['绝缘阻抗过低', 'Insulation resistance too low'],
    cause: ['组件或线缆受潮、破损。', 'A module or a cable is wet or damaged.'],
    advice: ['请逐串检查对地绝缘。', 'Measure the insulation of each string against earth.'],
  },
  {
    code: 'A-007',
    grade: 0,
    type: device,
    content: ['风扇需要清洁', 'The fan needs cleaning'],
    cause: ['风扇转速低于设定值。', 'The fan turns slower than it should.'],
    advice: ['请清洁风扇和进风口。', 'Clean the fan and the air inlet.'],
  },
  {
    code: 'A-055',
    grade: 1,
    type: device,
    content: ['机内温度过高，已降额运行', 'Too hot inside: running at reduced power'],
    cause: ['环境温度高或散热不良。', 'The surroundings are hot, or the air can not get away.'],
    advice: ['请保证设备四周通风。', 'Keep the space around the device free.'],
  },
]

/**
 * The id that order 1 gets in standing-orders.ts, so the two have to change together.
 */
const TREATED_ONES_ORDER = recordId(12, 1)
/** None, one that can't be had, one that is there. */
const orders = [undefined, undefined, undefined, 'EMPTY', TREATED_ONES_ORDER]

/**
 * The counts add up to 60. Where two devices have equal turns, the order here decides which comes
 * first.
 */
const raised: [sn: string, times: number][] = [
  [inverterSNs.ONE, 23],
  [standingSNs.inAlarm, 3],
  [inverterSNs.FOUR, 4],
  [hybridInverterSNs.ONE, 6],
  [hybridInverterSNs.FOUR, 3],
  [standingSNs.converter, 4],
  [standingSNs.substation, 2],
  [standingSNs.antenna, 1],
  [gprsPNs.ONE, 2],
  [wifiPNS.SEVEN, 2],
  [dtuSNs.TWO, 2],
  [chargerSNs.ONE, 3],
  [meterSNs.ONE, 2],
  ['', 3],
]

const CUSTOMERS = 1000
const CUSTOMERS_FAMILY = 7
/**
 * Both the first plant and the step: 17, 34 and so on up to 986, which makes 58 plants.
 */
const IN_ALARM = 17
/** The device of a customer's plant, by the recorded plant that it looks like. */
const customersDevices = [
  inverterSNs.THREE,
  inverterSNs.FIVE,
  hybridInverterSNs.TWO,
  inverterSNs.SIX,
  hybridInverterSNs.THREE,
  inverterSNs.SEVEN,
]

export function firstAlarms(): StandingAlarm[] {
  // Each device's alarms sit in the middle of equal parts of 0 to 1: four get 0.125, 0.375, 0.625
  // and 0.875, a single one gets 0.5. Sorting by turn then mixes the devices instead of listing
  // them one after another.
  const turns = raised.flatMap(([sn, times]) =>
    range(times).map((time) => ({ sn, turn: (time + 0.5) / times })),
  )
  const own = orderBy(turns, ['turn'], ['asc']).map(({ sn }, index): StandingAlarm => {
    // Index 14 leaves 2 when divided by 3, so its status is 1 and it takes orders[4], the treated
    // one. Index 3 has status 0, but 3 % 7 is 3, which gives it 'EMPTY'.
    const ignoreStatus = index % 5 === 1 || index % 3 === 2 ? 1 : 0
    const orderId = ignoreStatus ? orders[index % orders.length] : index % 7 === 3 ? 'EMPTY' : undefined
    return {
      id: recordId(11, index + 1),
      sn,
      kind: index % alarmKinds.length,
      daysAgo: Math.floor(index / 7),
      ignoreStatus,
      orderId,
      initiateWorkOrder: orderId === TREATED_ONES_ORDER,
    }
  })
  // These ids start at recordId(11, 1000), clear of the 60 used above. Plant 17 gets
  // customersDevices[5], as 17 % 6 is 5. Several plants share a device, so plantId has to tell
  // them apart.
  const customers = range(IN_ALARM, CUSTOMERS, IN_ALARM).map((plant, index): StandingAlarm => ({
    id: recordId(11, 1000 + index),
    sn: customersDevices[plant % customersDevices.length]!,
    kind: index % alarmKinds.length,
    daysAgo: index % 7,
    ignoreStatus: 0,
    plantId: recordId(CUSTOMERS_FAMILY, plant),
  }))
  return [...own, ...customers]
}
