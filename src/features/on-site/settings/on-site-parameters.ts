/*
 * Builds the rows of a parameter page from a device's parameter items and the values shown for
 * them, and gives each row a field that says how it is edited. Options and limits are functions,
 * so the range of a value is only asked for when a field needs it. The device's table decides
 * which row is blocked and which one gets a hint.
 */
import { DeviceType, ParamFormat } from '@/core/enums'
import type { ParameterField, ParameterRow, TypedLimits } from '@/features/device-kit/parameters/parameter'
import type { CureSource } from '@/features/device-kit/parameters/use-cure'
import { paramFormat } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { checkTypedValue } from '@/on-site/parameters/check-value'
import { tableText, type LocalParamItem } from '@/on-site/parameters/rows'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { tablesOf } from '@/on-site/tables/wifi-store'

export const onSiteCure = (device: CurrentDevice): CureSource => ({
  sn: device.sn,
  // The store is looked up at each call, not when the source is made.
  canCure: () => useLocalDebugParams().canCure(device),
  cure: () => useLocalDebugParams().cure(device),
})

/** Rows that are more than a value, by their addresses. */
function specialRows(device: CurrentDevice, hasLogger: boolean): { blocked?: string; hint?: string } {
  // The addresses come from the device's own table and differ by type: a DTU only has a hint, an
  // inverter can have a blocked row too, other types have neither.
  const { type, places } = tablesOf(device)
  if (type === DeviceType.DTU) return { hint: places?.antiBackflowBoxControl?.[0] }
  if (type !== DeviceType.INVERTER) return {}
  // The first address is the limit and the third the ratio; the second is skipped. With no
  // addresses both are undefined and match no row.
  const [limit, , ratio] = places?.antiRefluxConfigAddress ?? []
  // The logger limits what all inverters feed in together.
  return { blocked: hasLogger ? limit : undefined, hint: ratio }
}

export async function typedLimits(device: CurrentDevice, item: LocalParamItem): Promise<TypedLimits> {
  const { label, value } = await useLocalDebugParams().getMinAndMaxRange(item, device)
  return { label, check: (text) => checkTypedValue(item, text, value) }
}

const MISSING = '--'

/** A text that nobody changed goes back with the blanks that the device has in it. */
async function textLimits(device: CurrentDevice, item: LocalParamItem, held?: string): Promise<TypedLimits> {
  // `held` is compared before the check, so an unchanged text passes even if checkTypedValue would
  // refuse it. With nothing held, each text is checked.
  const { label, check } = await typedLimits(device, item)
  return { label, check: (text) => (text === held ? { value: text } : check(text)) }
}

function fieldOf(device: CurrentDevice, item: LocalParamItem, shown: string): ParameterField {
  // The placeholder is for the eye only; as a field's value it would be taken for something that
  // the device holds.
  const value = shown === MISSING ? undefined : shown
  const options = async () =>
    item.enumList.map(({ enum_bit16, description }) => ({
      text: `${enum_bit16} - ${tableText(description)}`,
      value: enum_bit16,
    }))
  switch (paramFormat(item.paramFormat)) {
    case ParamFormat.ENUM:
      // Shown as its number, a hyphen and what it means.
      return { kind: 'choice', options, value: value?.split('-')[0] }
    case ParamFormat.BIT16:
      return { kind: 'bits', options, value }
    // Unlike the clock, this field isn't given the held value.
    case ParamFormat.TIME:
      return { kind: 'time' }
    case ParamFormat.CLOCK:
      return { kind: 'clock', value }
    case ParamFormat.STRING1:
    case ParamFormat.STRING2:
    case ParamFormat.STRING4:
      return { kind: 'text', value, unit: item.paramUnit, limits: () => textLimits(device, item, value) }
    case ParamFormat.VER:
      return { kind: 'text', value, unit: item.paramUnit, limits: () => typedLimits(device, item) }
    // A format not named above is edited as a number, with the range that the device's parameters
    // give.
    default:
      return { kind: 'number', value, unit: item.paramUnit, limits: () => typedLimits(device, item) }
  }
}

/** `values` as they are shown, by address. */
export function onSiteRows(
  device: CurrentDevice,
  items: readonly LocalParamItem[],
  values: Record<string, number | string>,
  hasLogger: boolean,
): ParameterRow[] {
  const { blocked, hint } = specialRows(device, hasLogger)
  return items.map((item) => {
    // Only null and undefined become the placeholder: a held 0 is shown as "0".
    const shown = String(values[item.modbusAddr] ?? MISSING)
    return {
      id: item.modbusAddr,
      name: item.name,
      value: `${shown} ${item.paramUnit}`.trim(),
      field: fieldOf(device, item, shown),
      blocked: item.modbusAddr === blocked,
      hint: item.modbusAddr === hint,
    }
  })
}
