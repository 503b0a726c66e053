import { RenderType } from '@/core/enums'
import type { ParamGroupEntry } from '@/core/records/parameter'
import type { Labels } from './labels'
import { recordId } from './world'

/** A row without a value of its own shows what the device reports under its label. A choice names its option's code. */
export type ParamRow = [label: string, renderType: RenderType, value?: string, option?: string]

/** Rows by the label of their group. */
export type ParamGroupTable = Record<string, ParamRow[]>

export interface DeviceParams {
  groups: ParamGroupTable
  labels: Labels
  reported: Record<string, string>
}

/** As devices report: with all its decimals, so that a column of values doesn't jump. */
export const figure = (value: number, unit: string, decimals = 2) => `${value.toFixed(decimals)}${unit}`

/** "mpptVoltage 2" is the text "mpptVoltage" with 2 in place of `{n}`, unless it has one of its own. */
export function textOf(labels: Labels, label: string): string {
  const [key = '', n = ''] = label.split(' ')
  return labels[label] ?? labels[key]?.replace('{n}', n) ?? ''
}

const formats: Partial<Record<RenderType, string>> = {
  [RenderType.RADIO]: 'enum',
  [RenderType.DATE_TIME]: 'datetime',
  [RenderType.INT]: 'int32',
  [RenderType.FLOAT]: 'float',
  [RenderType.DOUBLE]: 'double',
}
const withDictionary: RenderType[] = [RenderType.RADIO, RenderType.CHECKBOX]

/** Structure, texts and values joined: the answer that the parameter pages show. */
export function joinGroups(
  { groups, labels, reported }: DeviceParams,
  productType: string,
): ParamGroupEntry[] {
  const idOf = (group: number, row = 0) => recordId(Number(productType), (group + 1) * 100 + row)
  /** Some rows are reported in one language alone. */
  const named = (rows: ParamRow[]) => rows.filter(([label]) => textOf(labels, label))
  return Object.entries(groups).map(([title, rows], group) => ({
    id: idOf(group),
    i18nKey: textOf(labels, title),
    parentId: null,
    paramList: named(rows).map(
      (
        [label, renderType, value = reported[label] ?? '--', option = reported[`${label} option`] ?? null],
        row,
      ) => ({
        paramName: textOf(labels, label),
        paramValue: labels[value] ?? value,
        paramFormat: formats[renderType] ?? 'text',
        renderType,
        label: option,
        dictId: withDictionary.includes(renderType) ? idOf(group, row + 1) : '',
      }),
    ),
    childParamGroupListTree: null,
  }))
}
