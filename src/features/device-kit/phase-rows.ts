import type { PhaseTableRow } from '@/on-site/parameters/places'

/** Rows of the three-phase table, as the cloud sends them and as a device on site gives them. */
export type RealTimeParameterRow = PhaseTableRow

/** Marks where rows of three values end and single values begin, and numbers the rows behind. */
export function markRealTimeParameterBlocks(rows: RealTimeParameterRow[]): void {
  let changed = false
  rows.forEach((row, index) => {
    const before = rows[index - 1]
    if (!before) return
    if (changed) row.id = Number(before.id) + 1
    if (!before.valList || !row.valList || before.valList.length === row.valList.length) return
    changed = true
    row.isSplitIndex = true
    before.multiparameter = true
    row.id = 0
  })
}
