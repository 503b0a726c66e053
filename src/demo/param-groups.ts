import { DeviceType, RenderType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ParamGroupEntry } from '@/core/records/parameter'
import type { DemoDevice } from './data/devices/devices'
import { deviceOf } from './device-records'
import type { Labels } from './labels'
import { dataLoggerParams, mobileModuleParams, wifiModuleParams } from './module-params'
import { recordId } from './world'

/** A row without a value of its own shows what the device reports under its label. A choice names its option's code. */
export type ParamRow = [label: string, renderType: RenderType, value?: string, option?: string]

/** By the label of the group. */
export type ParamGroupTable = Record<string, ParamRow[]>

export interface DeviceParams {
  groups: ParamGroupTable
  labels: Labels
  reported: Record<string, string>
}

const families: Partial<Record<string, (device: DemoDevice, moment: DemoMoment) => Promise<DeviceParams>>> = {
  [DeviceType.FOURTH_GENERATION]: mobileModuleParams,
  [DeviceType.WIFI]: wifiModuleParams,
  [DeviceType.DTU]: dataLoggerParams,
}

const formats: Partial<Record<RenderType, string>> = {
  [RenderType.RADIO]: 'enum',
  [RenderType.DATE_TIME]: 'datetime',
  [RenderType.INT]: 'int32',
  [RenderType.FLOAT]: 'float',
  [RenderType.DOUBLE]: 'double',
}
const withDictionary: RenderType[] = [RenderType.RADIO, RenderType.CHECKBOX]

/** Every report of the day holds the same values. Empty for devices without parameters. */
export async function getParamGroupList(
  { sn }: { sn: string },
  moment: DemoMoment,
): Promise<ParamGroupEntry[]> {
  const device = deviceOf(sn)
  const params = device && (await families[device.productTypeCode]?.(device, moment))
  if (!params) return []
  const { groups, labels, reported } = params
  const idOf = (group: number, row = 0) => recordId(Number(device.productTypeCode), (group + 1) * 100 + row)
  return Object.entries(groups).map(([title, rows], group) => ({
    id: idOf(group),
    i18nKey: labels[title] ?? '',
    parentId: null,
    paramList: rows.map(([label, renderType, value = reported[label] ?? '--', option = null], row) => ({
      paramName: labels[label] ?? '',
      paramValue: labels[value] ?? value,
      paramFormat: formats[renderType] ?? 'text',
      renderType,
      label: option,
      dictId: withDictionary.includes(renderType) ? idOf(group, row + 1) : '',
    })),
    childParamGroupListTree: null,
  }))
}
