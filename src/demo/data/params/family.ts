import type { ParamGroupTable } from '../../param-groups'
import type { Readings } from '../../readings'
import type { DemoDevice } from '../devices/devices'

/** Labels name their text by key; "mpptVoltage 2" puts the number, string or phase into the text's `{n}`. */
export interface InverterFamily {
  groups: ParamGroupTable
  curves: CurveTree
  /** Rows that show a curve's reading under a label of their own. */
  readings: Record<string, string>
  /** What no curve shows, by the label of the row. */
  reported: (device: DemoDevice, readings: Readings, now: Date) => Record<string, string>
}

export interface CurveTree {
  /** Parent of all groups, itself not part of the tree. */
  root: string
  groups: CurveGroup[]
  /** Keys of the curves that are drawn until the user chooses. */
  shown: string[]
}

export interface CurveGroup {
  id: number
  label: string
  /** Empty for a ratio without a unit. */
  unit: string
  curves: Curve[]
}

/** Without a label of its own a curve is named by its key. */
export type Curve = [id: number, key: string, label?: string]

/** A row or curve for each number, phase or line. */
export const each = <T, N extends string | number>(names: readonly N[], row: (name: N, index: number) => T) =>
  names.map(row)
