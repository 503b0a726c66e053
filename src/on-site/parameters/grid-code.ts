/*
 * Matches the version and country read from a device with the known grid standards, and turns the
 * parameters of a standard into raw register values. Both depend on what the device's tables hold:
 * without the place there is no match, and without the table there are no registers.
 */
import type { GridCodeStandard } from '@/core/grid-code/types'
import { ParamFormat } from '@/core/enums'
import { multiplyExact, paramFormat, versionToNumber, type RawValueMap } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import type { DeviceTables } from '@/on-site/tables/types'

/** The standard that the device holds, from the place `gridCode`; of several that fit, the last. */
export function presentStandard(
  { productTypeCode, productProtocol }: CurrentDevice,
  { places }: DeviceTables,
  values: RawValueMap,
  known: readonly GridCodeStandard[],
): GridCodeStandard | undefined {
  const [version, country] = (places?.gridCode ?? []).map((address) => values[address])
  // Only undefined counts as not told; a 0 goes on to the comparison.
  if (version === undefined || country === undefined) return undefined
  return known.findLast(
    (standard) =>
      Number(standard.country) === Number(country) &&
      String(standard.productTypeCode) === String(productTypeCode) &&
      standard.productModelCode === productProtocol &&
      versionToNumber(standard.version) === Number(version),
  )
}

/** The registers of a standard for `writeMany`, as far as the device has them. */
export function valuesOfStandard(
  { table }: DeviceTables,
  { params }: GridCodeStandard,
): { address: string; value: number }[] {
  const wanted = JSON.parse(String(params || '{}')) as Record<string, number | string>
  const rows = new Map(table?.paramList.map((row) => [row.modbus_addr, row]))
  // Whole-number keys come out in ascending order, whatever their order in the JSON.
  return Object.entries(wanted).flatMap(([address, shown]) => {
    const row = rows.get(address)
    if (!row) return []
    const isVersion = paramFormat(row.param_format) === ParamFormat.VER
    // A standard holds values as shown, the register takes them raw: 50.2 with scale 100 becomes
    // 5020.
    return { address, value: isVersion ? versionToNumber(String(shown)) : multiplyExact(shown, row.scale) }
  })
}
