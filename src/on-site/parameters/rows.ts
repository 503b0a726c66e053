import { ParamGroupType, type ParamFormat } from '@/core/enums'
import { getParamDataLength, getParamDataType } from '@/on-site/codec'
import {
  type LanguageTextMap,
  type ParamChildEntry,
  type PointTable,
  type PointTableParam,
  type TableLanguage,
} from '@/on-site/tables/types'
import { useLocaleStore } from '@/core/locale/locale-store'
import { FALLBACK_LANGUAGE } from '@/core/locale/i18n'
import { shippedLanguage } from '@/core/locale/languages'
import { useUsersStore } from '@/core/session/users-store'

/** How a parameter is named in requests to the access point. */
export interface ParamRequestEntry {
  modbus_addr: number
  data_length: number
  data_type: number
  value?: number | string
}

export interface ParamDetail {
  modbus: string
  name: string
  unit: string
  scale: string
  format: string
}

/** A tenant's own language may be none that the tables are written in. */
export const currentLang = (): TableLanguage => shippedLanguage(useLocaleStore().lang || FALLBACK_LANGUAGE)

/** A table's text in the user's language. */
export const tableText = (texts: LanguageTextMap | string): string =>
  typeof texts === 'string' ? texts : (texts[currentLang()] ?? '')

/** Whether the user may see and set rows or groups of that level. */
export const hasParamPermission = (level: number | string): boolean =>
  useUsersStore().userInformation.permissionLevel >= Number(level)

/** The rows of the listed addresses, each once, in the order of the list. */
export function pickParamsByAddress(table: PointTable, addresses: readonly string[]): PointTableParam[] {
  const rows = new Map(table.paramList.map((row) => [row.modbus_addr, row]))
  return [...new Set(addresses)].flatMap((address) => rows.get(address) ?? [])
}

export const requestEntry = (
  row: Pick<PointTableParam, 'modbus_addr' | 'param_format' | 'count'>,
): ParamRequestEntry => ({
  modbus_addr: Number(row.modbus_addr),
  data_length: getParamDataLength(row.param_format, row.count),
  data_type: getParamDataType(row.param_format),
})

export const paramDetail = (row: PointTableParam): ParamDetail => ({
  modbus: row.modbus_addr,
  name: tableText(row.param_name),
  unit: ` ${row.param_unit}`,
  scale: row.scale,
  format: row.param_format,
})

export const buildParamRequest = (rows: readonly PointTableParam[]) => ({
  deviceRequestParams: rows.map(requestEntry),
  param: rows.map(paramDetail),
})

/** A parameter as the setting pages hold it. */
export interface LocalParamItem {
  name: string
  modbusAddr: string
  paramFormat: ParamFormat
  maxValue: string
  minValue: string
  count: string
  scale: string
  paramUnit: string
  rangeFormula: string
  enumList: ParamChildEntry[]
  deviceRequestParams: ParamRequestEntry
}

export const formatPointTableChildrenParams = (rows: readonly PointTableParam[]): LocalParamItem[] =>
  rows.map((row) => ({
    name: tableText(row.param_name),
    modbusAddr: row.modbus_addr,
    paramFormat: row.param_format,
    maxValue: row.max_value,
    minValue: row.min_value,
    count: row.count,
    scale: row.scale,
    paramUnit: row.param_unit,
    rangeFormula: row.range_formula,
    enumList: row.children,
    deviceRequestParams: requestEntry(row),
  }))

/** A group of parameters that the user may set. */
export interface LocalParamGroupOption {
  groupNum: string
  name: string
  paramList: LocalParamItem[]
}

export const writableGroups = (table?: PointTable): LocalParamGroupOption[] =>
  (table?.groupList ?? [])
    .filter(
      ({ type, permissionLevel }) =>
        Number(type) === ParamGroupType.WRITEABLE && hasParamPermission(permissionLevel),
    )
    .map(({ groupNum, groupName, paramId }) => ({
      groupNum,
      name: tableText(groupName),
      paramList: formatPointTableChildrenParams(
        table!.paramList.filter(
          (row) => paramId.includes(row.modbus_addr) && hasParamPermission(row.permission_level),
        ),
      ),
    }))
