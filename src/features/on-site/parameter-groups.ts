/*
 * Turns a device's point table and the raw values read from it into titled groups of display rows,
 * and into the list of options behind a single row. Permission is checked twice, for the group and
 * then for the parameter, and a group left without rows is dropped. Nothing is stored here, so
 * fresh values or another language need a new call.
 */
import { ParamFormat, ParamGroupType } from '@/core/enums'
import type { ShownOption } from '@/features/device-kit/OptionSheet.vue'
import type { ValueRow } from '@/features/device-kit/ValueGroups.vue'
import { formatParamValue, getSetBitIndexes, type RawValueMap } from '@/on-site/codec'
import { currentLang, hasParamPermission, tableText } from '@/on-site/parameters/rows'
import type { PointTable, PointTableParam } from '@/on-site/tables/types'

export interface ParameterRow extends ValueRow {
  /**
   * Carried along so that the options can later be worked out from the row alone and the raw
   * values.
   */
  param: PointTableParam
}

const isBits = ({ param_format }: PointTableParam) => param_format === ParamFormat.BIT16
const isChoice = ({ param_format }: PointTableParam) => param_format === ParamFormat.ENUM

/**
 * A bit field is marked as soon as its formatted text holds a 1: "0100" is marked, "0000" is not.
 */
function rowOf(param: PointTableParam, values: RawValueMap): ParameterRow {
  const value = formatParamValue(param, values, currentLang())
  return {
    name: tableText(param.param_name),
    value: `${value} ${param.param_unit}`.trim(),
    marked: isBits(param) && String(value).includes('1'),
    hasOptions: isBits(param) || isChoice(param),
    param,
  }
}

/** What a device has to tell, in the groups of its table, as far as the user may see them. */
export const readonlyGroups = (
  { groupList, paramList }: PointTable,
  values: RawValueMap,
): { name: string; rows: ParameterRow[] }[] =>
  groupList
    .filter(
      ({ type, permissionLevel }) =>
        Number(type) === ParamGroupType.READONLY && hasParamPermission(permissionLevel),
    )
    .map(({ groupName, paramId }) => ({
      name: tableText(groupName),
      rows: paramList
        .filter((param) => paramId.includes(param.modbus_addr) && hasParamPermission(param.permission_level))
        .map((param) => rowOf(param, values)),
    }))
    .filter(({ rows }) => rows.length)

/** All that a choice or a bit field can be, and what it is. */
export function optionsOf(param: PointTableParam, values: RawValueMap): ShownOption[] {
  const held = values[param.modbus_addr]
  // Without the check for an empty text, Number('') would give 0 and tick option 0 for a value
  // that was never read.
  const chosen =
    held === undefined || held === '' ? [] : isBits(param) ? getSetBitIndexes(held) : [Number(held)]
  // Both sides are compared as numbers, since includes() would not match "3" with 3.
  return param.children.map(({ enum_bit16, description }) => ({
    text: `${enum_bit16} - ${tableText(description)}`,
    chosen: chosen.includes(Number(enum_bit16)),
  }))
}
