import type { AlarmRecord } from '@/core/records/alarm'
import type { RouteName } from '@/core/routes'

export interface WorkOrderStep {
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
