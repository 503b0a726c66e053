/*
 * Checks what the demo answers for hybrid inverters: their groups of parameters and the tree of
 * curves offered to the chart. Both are asked through the `demo` handlers of the endpoints. The
 * language cases hold a translated answer against the English one, first by structure and values,
 * then by wording. The remaining tests hold parameter rows against the headline, version and
 * battery answers, and pin counts, ids and defaults that a change of the data would shift.
 */
import { describe, expect, it } from 'vitest'
import { deviceParamTreeApi } from '@/api/statistics'
import { getParamGroupListApi } from '@/api/parameter'
import { DeviceType, RenderType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { CurveParamNode } from '@/core/records/chart'
import type { ParamGroupEntry } from '@/core/records/parameter'
import { formatCurrentTime } from './clock'
import { getDeviceParamCurve } from './device-curves'
import { getBatteryData, getDeviceStatistics } from './inverters'
import { at, held } from './testing'
import { deviceVersionList } from './versions'
import { hybridInverterSNs } from './world'

/**
 * One clock time for whatever language is asked: readings depend on the time, so answers from
 * different times could differ in their values and not just in their words.
 */
const noon = (lang: string) => at('2028-02-29T12:00:00', lang)
const english = noon('en_US')
const sns = Object.values(hybridInverterSNs)

/** As the pages ask: through the endpoint. */
const groupsOf = async (sn: string, moment: DemoMoment) =>
  (await getParamGroupListApi.demo!({ sn, time: formatCurrentTime(moment.now) }, moment)) as ParamGroupEntry[]
const treeOf = async (moment: DemoMoment) => {
  const codes = { dataSourceCode: '', productModelCode: '', productTypeCode: DeviceType.HYBRID_INVERTER }
  return (await deviceParamTreeApi.demo!({ ...codes, snList: [] }, moment)) as CurveParamNode[]
}
const leavesOf = (tree: CurveParamNode[]) => tree.flatMap((group) => group.childDeviceParamList ?? [])
const rowsOf = (groups: ParamGroupEntry[]) => groups.flatMap(({ paramList }) => paramList)

/**
 * Blanks the wording so that two languages can be compared by the rest. An `i18nKey` is kept if it
 * starts with 'solvane', as in the tree, where it is a key; in the parameter groups that field
 * holds the translated title and is blanked. Values such as `paramValue` stay, so they must agree.
 * The trip through JSON also drops fields that are undefined.
 */
const bare = (answer: unknown): unknown =>
  JSON.parse(
    JSON.stringify(answer, (key, value) =>
      ['groupName', 'paramName'].includes(key) || (key === 'i18nKey' && !value.startsWith('solvane'))
        ? ''
        : value,
    ),
  )

/** A reading of another page, with the decimals of the parameters. */
const written = (entry?: { paramValue: string }) => Number(entry?.paramValue).toFixed(2)

/** The row that simplified Chinese has alone. */
const chineseRow = '并网口总有功功率'

/** Leaves out that row, and the wording of the one value that is a word. */
const comparable = (groups: ParamGroupEntry[]) =>
  groups.map((group) => ({
    ...group,
    paramList: group.paramList
      .filter(({ paramName }) => paramName !== chineseRow)
      .map((row) => ({ ...row, paramValue: row.label ?? row.paramValue })),
  }))

/** Words of the trade that a language may share with English. */
const shared =
  /^(MPPT|String|Product|Grid|GRID|SOC|SOH|Ratio|Voltage \(V\)|Current \(A\)|Bus voltage|Battery power|Ripple control mode|.-fase .*)$/

// Language, then the names that its tree must give to the curve of PV power and to that of the
// inverter's phase B voltage. English has no case of its own, being what the others are held
// against.
describe.each([
  ['zh_CN', '光伏发电功率', '逆变B相电压'],
  ['es_ES', 'Potencia FV generada', 'Tensión de fase B del inversor'],
  ['fr_FR', 'Puissance PV', 'Tension de l’onduleur, phase B'],
  ['it_IT', 'Potenza FV prodotta', "Tensione di fase B dell'inverter"],
  ['ko_KR', '태양광 발전 전력', '인버터 B상 전압'],
  ['nl_NL', 'Opgewekt PV-vermogen', 'Omvormerspanning fase B'],
  ['pt_BR', 'Potência FV gerada', 'Tensão de fase B do inversor'],
  ['pt_PT', 'Potência FV produzida', 'Tensão de fase B do inversor'],
  ['ru_RU', 'Мощность PV', 'Напряжение инвертора, фаза B'],
  ['tr_TR', 'PV üretim gücü', 'İnvertör B fazı gerilimi'],
  ['zh_TW', '太陽能發電功率', '逆變B相電壓'],
  ['de_DE', 'PV-Erzeugungsleistung', 'Wechselrichterspannung Phase B'],
])('in %s', (lang, pvPower, phaseB) => {
  const moment = noon(lang)

  it('parameters and curves are those of all languages', async () => {
    expect(bare(await treeOf(moment))).toEqual(bare(await treeOf(english)))
    for (const sn of sns) {
      const texts = await Promise.all([moment, english].map((asked) => groupsOf(sn, asked)))
      // `comparable` has to run before `bare`, since it finds the Chinese row by the name that
      // `bare` blanks.
      const [translated, original] = texts.map((groups) => bare(comparable(groups)))
      expect(translated).toEqual(original)
    }
  })

  it('every text is there, translated and tells its row from the others', async () => {
    const textsOf = async (asked: DemoMoment) => {
      const [groups, tree] = [await groupsOf(sns[0]!, asked), await treeOf(asked)]
      return {
        titles: groups.map(({ i18nKey }) => i18nKey),
        rows: rowsOf(groups).map(({ paramName }) => paramName),
        curves: [...tree, ...leavesOf(tree)].map(({ groupName }) => groupName),
      }
    }
    const texts = await textsOf(moment)
    const all = Object.values(texts).flat()
    const originals = Object.values(await textsOf(english)).flat()
    // Collects the offenders, so a failure lists them: empty texts, outer blanks, double spaces,
    // and braces such as a placeholder leaves when nothing fills it.
    expect(all.filter((text) => !text || text !== text.trim() || /[{}]| {2}/.test(text))).toEqual([])
    // A text equal to the English one at the same index counts as untranslated unless `shared`
    // matches it: 'MPPT' may stay, 'Load' may not.
    expect(all.filter((text, index) => text === originals[index] && !shared.test(text))).toEqual([])
    expect(new Set(texts.titles).size).toBe(12)
    // Lists the second and later uses of a name. The tests below look rows up by name, so a
    // repeated one would hide its twin.
    expect(texts.rows.filter((name, index) => texts.rows.indexOf(name) !== index)).toEqual([])
    expect(texts.curves).toEqual(expect.arrayContaining([pvPower, phaseB]))
  })
})

it('simplified Chinese has a row more in the group of the grid', async () => {
  // The second group is the grid's. Asking in both scripts shows that the additional row goes with
  // zh_CN and not with Chinese as such.
  const [chinese, traditional] = await Promise.all(
    ['zh_CN', 'zh_TW'].map(async (lang) => (await groupsOf(sns[0]!, noon(lang)))[1]!.paramList),
  )
  expect([chinese?.length, traditional?.length]).toEqual([12, 11])
  expect(chinese?.at(-1)).toMatchObject({ paramName: chineseRow, paramValue: '--' })
})

it('an inverter reads the same in its parameters and on its other pages', async () => {
  for (const sn of sns) {
    const rows = rowsOf(await groupsOf(sn, english))
    expect(rows).toHaveLength(132)
    const shown = (name: string) => rows.find(({ paramName }) => paramName === name)?.paramValue
    const headline = await getDeviceStatistics({ sn }, english)
    // A refusal carries `code`; ruling it out also narrows the type for the line below.
    if ('code' in headline) throw new Error('no answer')
    const { ACActivePower, dayElectricity, totalGeneratingCapacity } = headline
    // The headline's number is brought to two decimals and given its unit: 5.3 must read '5.30kW'
    // among the parameters.
    expect(shown('PV power generation')).toBe(`${written(ACActivePower)}kW`)
    expect(shown('Daily PV yield')).toBe(`${written(dayElectricity)}kWh`)
    expect(shown('Total PV yield')).toBe(`${written(totalGeneratingCapacity)}kWh`)

    const versions = new Map(
      (await deviceVersionList({ sn }, english)).map(({ name, value }) => [name, value]),
    )
    const reported = rows.filter(({ renderType }) => renderType === RenderType.VER)
    // Without this count, a list that came back empty would let the loop pass with nothing
    // compared.
    expect(reported).toHaveLength(6)
    for (const { paramName, paramValue } of reported) expect(versions.get(paramName)).toBe(paramValue)
  }
  const battery = held(await getBatteryData({ sn: sns[0]! }, english))
  const rows = rowsOf(await groupsOf(sns[0]!, english))
  for (const name of ['Battery power', 'Battery Status', 'Maximum charging current (BMS)']) {
    const { paramValue, paramUnit } = battery.find(({ paramName }) => paramName === name)!
    expect(rows.find(({ paramName }) => paramName === name)?.paramValue).toBe(`${paramValue}${paramUnit}`)
  }
})

it('by night the grid gives what the load takes', async () => {
  const [, grid, load] = await groupsOf(sns[0]!, at('2027-12-23T06:45:00', 'en_US'))
  const shown = (group: ParamGroupEntry | undefined, name: string) =>
    group?.paramList.find(({ paramName }) => paramName === name)?.paramValue
  // Rules out a missing row and a zero: two undefined values would satisfy the equality that
  // follows.
  expect(shown(grid, 'Power purchase')).toMatch(/^1\.\d\dkW$/)
  expect(shown(grid, 'Power purchase')).toBe(shown(load, 'Active power of backup load'))
})

it('bits and choices bring what their pages read', async () => {
  const rows = rowsOf(await groupsOf(sns[0]!, english))
  const words = rows.filter(({ renderType }) => renderType === RenderType.CHECKBOX)
  expect(words).toHaveLength(43)
  expect(words.filter(({ paramValue }) => !/^[01]{16}$/.test(paramValue))).toEqual([])
  // The inverter runs, and nothing is wrong with it.
  expect(words.filter(({ paramValue }) => paramValue.includes('1'))).toHaveLength(1)
  expect(
    rows.filter(({ label }) => label !== null).map(({ paramName, label }) => [paramName, label]),
  ).toEqual([
    ['DRM control mode', '0'],
    ['Ripple control mode', '0'],
    ['Battery Status', '1'],
  ])
  const dictionaries = rows.map(({ dictId }) => dictId).filter(Boolean)
  expect(new Set(dictionaries).size).toBe(46)
})

it('the chart offers its curves by unit and starts with power', async () => {
  const tree = await treeOf(english)
  const leaves = leavesOf(tree)
  expect(tree.map((group) => group.childDeviceParamList?.length)).toEqual([8, 16, 9, 12, 1, 2, 1, 1, 1, 2])
  // Ten groups and the 53 curves under them (8 + 16 + 9 + 12 + 1 + 2 + 1 + 1 + 1 + 2) make 63 ids,
  // so no group shares an id with a curve.
  expect(new Set([...tree, ...leaves].map(({ id }) => id)).size).toBe(63)
  expect(new Set(leaves.map(({ dataModelParamKey }) => dataModelParamKey)).size).toBe(53)
  const ids = ['495', '499', '5016', '5020', '5027', '5051', '5039', '5047']
  // Two curves with swapped ids would still pass the counts above; these pairs catch that for the
  // ids listed.
  expect(ids.map((id) => leaves.find((leaf) => leaf.id === id)?.dataModelParamKey)).toEqual([
    'mppt4InputVoltage',
    'battVol',
    'pv8InputCurrent',
    'battCurr',
    'totalBackupLoadPower',
    'battPower',
    'totalPowerConsumedByBackupLoad',
    'battSoh',
  ])

  const dataModelParamKeyList = leaves
    .filter(({ defaultDisplay }) => defaultDisplay === '1')
    .map(({ dataModelParamKey }) => dataModelParamKey!)
  // The curves shown by default, in the order of the tree. The same keys are then asked of each
  // hybrid inverter, where `paramListBO` tells an answer from a refusal.
  expect(dataModelParamKeyList).toEqual(['ACActivePower', 'battPower'])
  for (const sn of sns)
    expect(
      await getDeviceParamCurve({ sn, dateStr: '2028-02-29', dataModelParamKeyList }, english),
    ).toHaveProperty('paramListBO')
})
