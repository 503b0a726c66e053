/*
 * Finds the options behind a dictionary id by looking through the parameter groups of three demo
 * devices. The first entry with that id decides: a checkbox entry gives one option per bit, any
 * other just the value it holds now.
 */
import { range } from 'es-toolkit'
import { RenderType } from '@/core/enums'
import type { ParamDictItem } from '@/core/records/dictionary'
import type { ParamGroupEntry } from '@/core/records/parameter'
import { gprsPNs, hybridInverterSNs, inverterSNs } from '@/demo/world'
import type { Call } from './call'

const BITS = 16

/** What a reported bit field or choice can be; nobody recorded more of a choice than the option that holds. */
export async function reportedOptions({ body, demo }: Call<{ id: string }>): Promise<ParamDictItem[]> {
  for (const sn of [inverterSNs.ONE, hybridInverterSNs.ONE, gprsPNs.ONE]) {
    const groups = await demo<ParamGroupEntry[]>('/device/devDeviceModel/getParamGroupList', { sn, time: '' })
    const entry = groups?.flatMap(({ paramList }) => paramList).find(({ dictId }) => dictId === body.id)
    if (!entry) continue
    // Bit 3 of a checkbox entry becomes label "3" with value "Bit 3", and an id that ends in -3.
    const texts =
      entry.renderType === RenderType.CHECKBOX ? range(BITS).map((bit) => `Bit ${bit}`) : [entry.paramValue]
    return texts.map((value, index) => ({
      id: `${body.id}-${index}`,
      dictLabel: entry.renderType === RenderType.CHECKBOX ? String(index) : (entry.label ?? ''),
      value,
    }))
  }
  // No device reports the id: an empty list, which is still a success.
  return []
}
