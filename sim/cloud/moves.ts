/*
 * Adds rows to the top of a list and takes earlier ones away, as a Move asks. moveRows does the
 * same steps for each list and leaves the differences to a pair of functions, add and take. The
 * ids of added rows are remembered per world, newest first, and are not dropped when a row goes,
 * so that places stay valid.
 */
import { remove } from 'es-toolkit'
import { IgnoreStatus, MessageType } from '@/core/enums'
import type { PlantRecord } from '@/core/records/plant'
import { formatCurrentTime } from '@/demo/clock'
import { demoUserId, hybridInverterSNs, recordId } from '@/demo/world'
import { memory } from './memory'
import { messagesOf } from './routes/messages'
import { ordersOf } from './standing-orders'
import { newId, type World } from './world'

/** How a long list changes while somebody reads it. */
export interface Move {
  list: 'alarms' | 'messages' | 'orders' | 'plants'
  /** How many rows come, on top. */
  come?: number
  /** Places of the rows that go, among those that came: 0 is the newest, and gone ones keep their place. */
  go?: number[]
}

/** What came, the newest first. */
const broughtTo = memory((): Record<Move['list'], string[]> => ({
  ...{ alarms: [], messages: [], orders: [], plants: [] },
}))

const CUSTOMERS_FAMILY = 7
type Place = [world: World, id: string]
const lists: Record<
  Move['list'],
  { add: (...to: [...Place, count: number, now: Date]) => unknown; take: (...from: Place) => unknown }
> = {
  alarms: {
    // The kind runs from 0 to 4 and the plant's number from 10 to 909 before they repeat: count
    // 903 gives kind 3 and number 13.
    add: (world, id, count, startedAt) =>
      world.alarms.unshift({
        ...{ id, startedAt, daysAgo: 0, kind: count % 5, ignoreStatus: IgnoreStatus.UNPROCESSED },
        sn: hybridInverterSNs.THREE,
        plantId: recordId(CUSTOMERS_FAMILY, 10 + (count % 900)),
      }),
    // The alarm is not deleted but marked as handled. It must still be in world.alarms, since
    // Object.assign throws on undefined.
    take: (world, id) =>
      Object.assign(
        world.alarms.find((alarm) => alarm.id === id)!,
        { ignoreStatus: IgnoreStatus.PROCESSED },
      ),
  },
  messages: {
    // Each user has a list of their own and gets a separate object under the same id, so a change
    // to one copy leaves the others alone.
    add: (world, id, count, now) =>
      world.users.forEach((user) =>
        messagesOf({ world, user }).unshift({
          ...{ messageId: id, dictKey: 'businessInformModel', messageType: MessageType.ALARM_NOTIFY },
          ...{ msgSubject: `Alarm ${count}`, messageContent: '<p>An inverter has stopped.</p>' },
          ...{ unReadSign: 1, pushTime: formatCurrentTime(now), remark: recordId(11, 1) },
        }),
      ),
    take: (world, id) =>
      world.users.forEach((user) => remove(messagesOf({ world, user }), ({ messageId }) => messageId === id)),
  },
  orders: {
    add(world, id, count) {
      // A new order is a copy of this one, which must still be in the list: without it, reading
      // its form throws.
      const like = ordersOf(world).find((order) => order.id === recordId(12, 2))!
      ordersOf(world).unshift({ ...like, id, form: { ...like.form, description: `Fault ${count}` } })
    },
    take: (world, id) => remove(ordersOf(world), (order) => order.id === id),
  },
  plants: {
    add: (world, id, count) =>
      world.plants.add({ id, name: `Plant ${count}`, userKwp: 10, ownerId: demoUserId } as PlantRecord),
    take: (world, id) => world.plants.remove(id),
  },
}

export function moveRows(world: World, { list, come = 0, go = [] }: Move): void {
  const brought = broughtTo(world)[list]
  const { add, take } = lists[list]
  const now = world.time ? new Date(world.time) : new Date()
  // Rows go before new ones come, so places count from before this move. With [b, a] there, {
  // come: 1, go: [0] } takes b and then adds c, which leaves [c, b, a].
  for (const id of go.map((place) => brought[place]!)) take(world, id)
  for (let count = 0; count < come; count++) {
    const id = newId(world)
    // brought.length is the number of rows that came earlier, over all moves: the first plant is
    // "Plant 0", the next "Plant 1".
    add(world, id, brought.length, now)
    brought.unshift(id)
  }
}
