import { AlarmGrade, IgnoreStatus, UserRole } from '@/core/enums'
import type { AlarmRecord } from '@/core/records/alarm'

export interface AfterSaleUser {
  roleKey?: string
  /** May create work orders at all. */
  permitted: boolean
  /** Manages the alarm's plant, and isn't only its guest. */
  managed: boolean
}

const customers: unknown[] = [UserRole.DISTRIBUTOR, UserRole.OWNER]

/** Whether the International site offers a work order for an alarm: only serious ones that nobody cares for yet. */
export const offersAfterSale = (
  { initiateWorkOrder, ignoreStatus, alarmGrade }: AlarmRecord,
  { roleKey, permitted, managed }: AfterSaleUser,
): boolean =>
  permitted &&
  managed &&
  customers.includes(roleKey) &&
  !initiateWorkOrder &&
  ignoreStatus === IgnoreStatus.UNPROCESSED &&
  Number(alarmGrade) === AlarmGrade.SERIOUS
