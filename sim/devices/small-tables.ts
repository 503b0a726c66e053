/*
 * Builds point tables from a few given values and fills in the rest, with the same English text
 * for every language.
 */
import {
  tableLanguages,
  type LanguageTextMap,
  type PointTable,
  type PointTableParam,
} from '@/on-site/tables/types'

/** Tables of a few rows for tests that need to know every value. */
export const text = (english: string) =>
  Object.fromEntries(tableLanguages.map((lang) => [lang, english])) as LanguageTextMap

/**
 * `fields` is spread last and wins over the defaults: `{ scale: '0.1' }` replaces the scale of '1'
 * and leaves the count at '1'.
 */
export const param = (
  modbus_addr: string,
  param_format: PointTableParam['param_format'],
  fields: Partial<PointTableParam> = {},
): PointTableParam => ({
  modbus_addr,
  param_format,
  count: '1',
  scale: '1',
  param_unit: '',
  param_name: text(`Parameter ${modbus_addr}`),
  min_value: '',
  max_value: '',
  range_formula: '',
  children: [],
  permission_level: '1',
  ...fields,
})

export const pointTable = (
  paramList: PointTableParam[],
  groupList: PointTable['groupList'] = [],
): PointTable => ({
  paramList,
  groupList,
})
