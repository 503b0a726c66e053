import { DeviceStatus } from '@/core/enums'
import { memory } from './memory'
import { progressOf } from './work'
import type { World } from './world'

export interface Charge {
  id: string
  state: 'starting' | 'charging' | 'over'
  begin: number
  end: number
}

/** The last charge of each charger, by its serial number. */
export const charges = memory(() => new Map<string, Charge>())

/** A charge that runs has its charger in this state; any other is ready. */
export const chargerStatus = (world: World, sn: string): number =>
  charges(world).get(sn)?.state === 'charging' ? DeviceStatus.RUN : DeviceStatus.STANDBY

/** A question about the charger: meanwhile the car may have begun, or be full. */
export function followCharge(world: World, sn: string, now: Date): Charge | undefined {
  const charge = charges(world).get(sn)
  if (charge?.state === 'starting') {
    const { state } = progressOf(world, 'charge start', charge.id, 4)
    if (state === 'done')
      Object.assign(charge, { state: 'charging', begin: now.getTime(), end: now.getTime() })
    if (state === 'refused') charge.state = 'over'
  } else if (charge?.state === 'charging') {
    charge.end = now.getTime()
    if (progressOf(world, 'charge', charge.id, Infinity).state === 'done') charge.state = 'over'
  }
  return charge
}
