/*
 * Assembles what the parameter groups and the curve chart need to know of an inverter family.
 * `load` fetches the family's structure with its shared and own labels; `groupsOf` adds the texts
 * of the present readings, keyed by label, while `treeOf` turns the same curves into groups and
 * leaves. Readings are worked out for the moment asked.
 */
import type { DemoMoment } from '@/core/http/endpoint'
import type { CurveParamNode } from '@/core/records/chart'
import type { DemoDevice } from './data/devices/devices'
import type { InverterFamily } from './data/params/family'
import { labelsOf, type Labels } from './labels'
import { figure, textOf, type DeviceParams } from './param-groups'
import { decimalsOf, presentReadings } from './readings'
import { versionsOf } from './versions'
import { recordId } from './world'

export type FamilyName = 'hybrid-inverter' | 'string-inverter'

/** Curves and groups name the same quantities, not always alike. */
interface OwnLabels {
  curves: Labels
  groups: Labels
}

/**
 * Globbed without `eager`, so these are loaders by path, and a family's data is imported when it
 * is first called for.
 */
const structures = import.meta.glob<InverterFamily>('./data/params/*-inverter.ts', { import: 'family' })
const ownLabels = import.meta.glob<OwnLabels>('./data/params/*-inverter/*.json', { import: 'default' })

async function load(name: FamilyName, lang: string) {
  const structure = structures[`./data/params/${name}.ts`]
  // A language without a file falls back to English as a whole; labels missing within a file are
  // not filled in here.
  const own = ownLabels[`./data/params/${name}/${lang}.json`] ?? ownLabels[`./data/params/${name}/en_US.json`]
  if (!structure || !own) throw new Error(`The demo world has no parameters of a ${name}.`)
  const [family, shared, texts] = await Promise.all([structure(), labelsOf('params', lang), own()])
  return { family, shared, texts }
}

/** What other pages show of the device reads the same here. */
function reportedBy({ curves, readings, reported }: InverterFamily, device: DemoDevice, now: Date) {
  const values = presentReadings(device, now)
  // A curve without a label of its own goes by its key, so `[id, 'battVol']` is reported under
  // 'battVol'.
  const read = curves.groups.flatMap(({ curves: own, unit }) =>
    own.map(([, key, label = key]) => ({
      key,
      label,
      text: figure(values[key] ?? 0, unit, decimalsOf(key)),
    })),
  )
  const texts = new Map(read.map(({ key, text }) => [key, text]))
  // Later spreads win where labels collide, with the family's `reported` last. `readings` points
  // labels at the keys of curves: a key that no curve has reads '--', even where `values` holds a
  // number for it.
  return {
    ...Object.fromEntries(versionsOf(device)),
    ...Object.fromEntries(read.map(({ label, text }) => [label, text])),
    ...Object.fromEntries(Object.entries(readings).map(([label, key]) => [label, texts.get(key) ?? '--'])),
    ...reported(device, values, now),
  }
}

export async function groupsOf(
  name: FamilyName,
  device: DemoDevice,
  { lang, now }: DemoMoment,
): Promise<DeviceParams> {
  const [{ family, shared, texts }, ...known] = await Promise.all([
    load(name, lang),
    labelsOf('versions', lang),
    labelsOf('inverters', lang),
  ])
  // Labels are merged from weakest to strongest: the family's curve names give way to the shared
  // ones, and its group names beat both.
  return {
    groups: family.groups,
    labels: Object.assign({}, texts.curves, ...known, shared, texts.groups),
    reported: reportedBy(family, device, now),
  }
}

/** Built anew for each page, which marks the curves that it shows. */
export async function treeOf(name: FamilyName, lang: string): Promise<CurveParamNode[]> {
  const { family, shared, texts } = await load(name, lang)
  const { curves } = family
  // Here the family's curve names win over the shared ones, the reverse of `groupsOf`.
  const labels = { ...shared, ...texts.curves }
  const node = (id: string, label: string) => ({
    id,
    groupName: textOf(labels, label),
    i18nKey: `solvane.server.device.param_group_by_unit.${id}`,
  })
  // Ids become strings on both levels, so that a leaf's `parentGroupId` equals the `id` of its
  // group.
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
