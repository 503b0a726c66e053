/*
 * Loads the structure and the texts of an inverter family on demand and joins them into what the
 * pages show. Both groupsOf and treeOf start with load, then merge the label tables in an order of
 * their own and look texts up through textOf. The result of groupsOf is a DeviceParams, the same
 * shape that joinGroups turns into groups of named rows with values, while treeOf builds the two
 * levels of the curve tree directly.
 */
import { RenderType } from '@/core/enums'
import type { CurveParamNode } from '@/core/records/chart'
import type { ParamGroupEntry } from '@/core/records/parameter'
import { labelsOf, type Labels } from '../../labels'
import type { DeviceParams } from '../../param-groups'
import { recordId } from '../../world'
import type { DemoDevice } from '../devices/devices'
import type { InverterFamily } from './family'

/**
 * Each name must match a module beside this one and a folder of label files, since load builds
 * both paths from it.
 */
export type FamilyName = 'hybrid-inverter' | 'string-inverter'

/** Curves and groups name the same quantities, not always alike. */
interface OwnLabels {
  curves: Labels
  groups: Labels
}

/**
 * The glob gives a function for each path, and a module is fetched only when its function is
 * called.
 */
const structures = import.meta.glob<InverterFamily>('./*-inverter.ts', { import: 'family' })
const ownLabels = import.meta.glob<OwnLabels>('./*-inverter/*.json', { import: 'default' })

async function load(name: FamilyName, lang: string) {
  const structure = structures[`./${name}.ts`]
  // A language without a label file of its own falls back to en_US.
  const own = ownLabels[`./${name}/${lang}.json`] ?? ownLabels[`./${name}/en_US.json`]
  if (!structure || !own) throw new Error(`The demo world has no parameters of a ${name}.`)
  const [family, shared, texts] = await Promise.all([structure(), labelsOf('params', lang), own()])
  return { family, shared, texts }
}

/** "mpptVoltage 2" is the text "mpptVoltage" with 2 in place of `{n}`, unless it has one of its own. */
function textOf(labels: Labels, label: string): string {
  // The full label is tried first, then the part before the space. "battVol" has no number, so n
  // is empty; a label without any text gives an empty string.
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
export function joinGroups({ groups, labels, reported }: DeviceParams, productType: string): ParamGroupEntry[] {
  // Each group has a hundred numbers: the first group is 100, and the third row of the second is
  // 203, as rows are passed counting from 1. A hundredth row would take the next group's id.
  const idOf = (group: number, row = 0) => recordId(Number(productType), (group + 1) * 100 + row)
  // A fixed value wins over a reported one, and "--" stands for neither. Values that are
  // themselves labels, such as "charging", are translated; others stay as they are.
  return Object.entries(groups).map(([title, rows], group) => ({
    id: idOf(group),
    i18nKey: textOf(labels, title),
    parentId: null,
    paramList: rows.map(([label, renderType, value = reported[label] ?? '--', option = null], row) => ({
      paramName: textOf(labels, label),
      paramValue: labels[value] ?? value,
      paramFormat: formats[renderType] ?? 'text',
      renderType,
      label: option,
      dictId: withDictionary.includes(renderType) ? idOf(group, row + 1) : '',
    })),
    childParamGroupListTree: null,
  }))
}

export async function groupsOf(name: FamilyName, lang: string, device: DemoDevice): Promise<DeviceParams> {
  const [{ family, shared, texts }, ...known] = await Promise.all([
    load(name, lang),
    labelsOf('versions', lang),
    labelsOf('inverters', lang),
  ])
  // Later tables win, so the group texts override the shared ones, and the curve texts only fill
  // gaps.
  return {
    groups: family.groups,
    labels: Object.assign({}, texts.curves, ...known, shared, texts.groups),
    reported: family.reported(device),
  }
}

/** Built anew for each page, which marks the curves that it shows. */
export async function treeOf(name: FamilyName, lang: string): Promise<CurveParamNode[]> {
  const { family, shared, texts } = await load(name, lang)
  const { curves } = family
  // Here the family's curve texts win over the shared ones.
  const labels = { ...shared, ...texts.curves }
  const node = (id: string, label: string) => ({
    id,
    groupName: textOf(labels, label),
    i18nKey: `solvane.server.device.param_group_by_unit.${id}`,
  })
  // The unit belongs to the group and is copied to each of its curves.
  return curves.groups.map((group) => ({
    ...node(String(group.id), group.label),
    parentGroupId: curves.root,
    thingModelFunctionDefinitionId: '',
    dataModelParamKey: null,
    childDeviceParamList: group.curves.map(([id, key, label = key]) => ({
      ...node(String(id), label),
      parentGroupId: String(group.id),
      thingModelFunctionDefinitionId: recordId(Number(curves.root), id),
      dataModelParamKey: key,
      childDeviceParamList: null,
      defaultDisplay: curves.shown.includes(key) ? '1' : '0',
      paramUnit: group.unit,
    })),
    defaultDisplay: '0',
    paramUnit: null,
  }))
}
