import { AlarmGrade } from '@/core/enums'
import type { AlarmRecord } from '@/core/records/alarm'
import type { RouteName } from '@/core/routes'
import { isCustomer } from '@/core/session/roles'
import { isUntreated } from './looks'

interface WorkOrderStep {
  /** Translation key. */
  text: string
  route: RouteName
  params: Record<string, unknown>
}
const step = (text: string, route: RouteName, params: WorkOrderStep['params']): WorkOrderStep => ({
  text: `solvane.app.serve.workOrderModule.${text}`,
  route,
  params,
})

/** What the China site offers for an alarm: to follow its work order, to make one, or neither. */
export function workOrderStep(alarm: AlarmRecord): WorkOrderStep | undefined {
  if (alarm.orderId === 'EMPTY') return undefined
  return alarm.orderId
    ? step('viewProgress', 'WorkOrderDetail', { id: alarm.orderId })
    : step('transferOrder', 'CreateWorkOrder', { urlParams: alarm })
}

interface AfterSaleUser {
  roleKey?: string
  /** May create work orders at all. */
  permitted: boolean
  /** Manages the alarm's plant, and isn't only its guest. */
  managed: boolean
}

/** Whether the International site offers a work order for an alarm: only serious ones that nobody cares for yet. */
export const offersAfterSale = (
  alarm: AlarmRecord,
  { roleKey, permitted, managed }: AfterSaleUser,
): boolean =>
  permitted &&
  managed &&
  isCustomer(roleKey) &&
  !alarm.initiateWorkOrder &&
  isUntreated(alarm) &&
  Number(alarm.alarmGrade) === AlarmGrade.SERIOUS
