import { RenderType } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { ParamDictItem } from '@/core/records/dictionary'
import type { ParamEntry } from '@/core/records/parameter'
import type { ShownOption } from '@/features/device-kit/OptionSheet.vue'
import type { ValueRow } from '@/features/device-kit/ValueGroups.vue'

/** A reported parameter as it is shown: on the China site with the code of the chosen option. */
export function parameterRow(entry: ParamEntry): ValueRow & { entry: ParamEntry } {
  const value = entry.paramValue || '--'
  const isBits = entry.renderType === RenderType.CHECKBOX
  return {
    name: entry.paramName,
    value: entry.label && !isInternationalSite() ? `${entry.label} - ${value}` : value,
    marked: isBits && value.includes('1'),
    hasOptions: isBits || entry.renderType === RenderType.RADIO,
    entry,
  }
}

/** What a parameter can be, and which of it holds. The last digit of a bit field belongs to the first option. */
export function parameterOptions(entry: ParamEntry, options: readonly ParamDictItem[]): ShownOption[] {
  const bits = [...(entry.paramValue ?? '')].reverse()
  return options.map(({ dictLabel, value }, index) => ({
    text: `${dictLabel} - ${value}`,
    chosen: entry.renderType === RenderType.CHECKBOX ? bits[index] === '1' : dictLabel === entry.label,
  }))
}
