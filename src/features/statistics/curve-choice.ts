import type { BatteryCurveParamNode, CurveParamNode } from '@/core/records/chart'

export interface ParamScreenItem {
  /** Sent to the curve endpoint. */
  key: string
  name: string
  checked: boolean
}
/** Parameters of one unit: two groups fit on the chart's two axes. */
export interface ParamScreenGroup {
  name: string
  children: ParamScreenItem[]
}

export const checkedIn = (group: ParamScreenGroup): number =>
  group.children.filter((item) => item.checked).length

export const checkedKeys = (groups: ParamScreenGroup[]): string[] =>
  groups.flatMap((group) => group.children.filter((item) => item.checked).map((item) => item.key))

/** The curves of a device; what the cloud marks is checked. */
export const groupsOfTree = (tree: CurveParamNode[] | null): ParamScreenGroup[] =>
  (tree ?? []).map((group) => ({
    name: group.groupName,
    children: (group.childDeviceParamList ?? []).map((item) => ({
      key: item.dataModelParamKey ?? '',
      name: item.groupName,
      checked: Number(item.defaultDisplay) === 1,
    })),
  }))

/** The curves of a battery; the keys given are checked. */
export const groupsOfBattery = (list: BatteryCurveParamNode[] | null, keys: string[]): ParamScreenGroup[] =>
  (list ?? []).map((group) => ({
    name: group.paramName,
    children: (group.paramTreeList ?? []).map((item) => ({
      key: item.paramKey ?? '',
      name: item.paramName,
      checked: keys.includes(item.paramKey ?? ''),
    })),
  }))

const MOST_GROUPS = 2

/**
 * Checks or unchecks a parameter. A choice that the chart can't draw is taken back and answered with the text that says why; a
 * choice beyond the limits, as the cloud may give it, can always be reduced.
 */
export function toggleParameter(
  groups: ParamScreenGroup[],
  item: ParamScreenItem,
  most = 10,
): string | undefined {
  item.checked = !item.checked
  const chosen = groups.filter(checkedIn).length
  let refusal: string | undefined
  if (item.checked && chosen > MOST_GROUPS) refusal = 'solvane.app.component.deviceBrokenline.unitTips2'
  else if (item.checked && checkedKeys(groups).length > most)
    refusal = 'solvane.app.component.deviceBrokenline.unitTips3'
  else if (!chosen) refusal = 'solvane.app.component.deviceBrokenline.unitTips'
  if (refusal) item.checked = !item.checked
  return refusal
}
