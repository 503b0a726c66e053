/*
 * Checks the parameter groups, the curve tree and the version list of string inverters against
 * each other and against the other pages that show the same device. The first block runs once per
 * language and compares it with English, text by text and then structure by structure. The tests
 * after it look rows up by their English names, so a renamed English label breaks them. Most ask
 * at one fixed noon, when the sun gives readings other than 0; the tests about earlier reports and
 * about the night choose their own times.
 */
import { describe, expect, it } from 'vitest'
import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import { deviceParamTree } from './curve-trees'
import { getDeviceParamCurve } from './device-curves'
import { getDeviceDetails } from './device-details'
import { acParam, dcParam, getDeviceStatistics } from './inverters'
import { getParamGroupList } from './params'
import { at, held } from './testing'
import { deviceVersionList } from './versions'
import { inverterSNs } from './world'

/**
 * Written without a zone, so it is noon wherever the tests run.
 */
const noon = (lang: string) => at('2026-12-31T12:00:00', lang)
const english = noon('en_US')
const sns = Object.values(inverterSNs)
const stringInverter = { productTypeCode: DeviceType.INVERTER }

/**
 * The order is fixed: each group title before its parameters, then each unit before its curves.
 * The comparison with English goes by index and needs the same order in both languages.
 */
const namesOf = async (moment: DemoMoment) => {
  const groups = await getParamGroupList({ sn: sns[0]! }, moment)
  const units = await deviceParamTree(stringInverter, moment)
  return [
    ...groups.flatMap(({ i18nKey, paramList }) => [i18nKey, ...paramList.map(({ paramName }) => paramName)]),
    ...units
      .flatMap((unit) => [unit, ...(unit.childDeviceParamList ?? [])])
      .map(({ groupName }) => groupName),
  ]
}

/** A reading of another page, with the decimals of the parameters. */
const written = (text = '', decimals = 2) => Number(text).toFixed(decimals)

/** Trade words that some languages share with English. */
const borrowed = ['MPPT', 'String', 'Voltage (V)', 'Ratio (%)']

// The script shows a forgotten translation only where the alphabet differs. For languages in Latin
// letters the pattern merely rules out Han, Hangul and empty texts, and the comparison with
// English has to find the rest.
describe.each([
  ['zh_CN', /\p{Script=Han}/u],
  ['zh_TW', /\p{Script=Han}/u],
  ['ko_KR', /\p{Script=Hangul}/u],
  ['ru_RU', /\p{Script=Cyrillic}|^MPPT$/u],
  ...['es_ES', 'fr_FR', 'it_IT', 'nl_NL', 'pt_BR', 'pt_PT', 'tr_TR', 'de_DE'].map((lang) => [
    lang,
    /^[^\p{Script=Han}\p{Script=Hangul}]+$/u,
  ]),
] as [string, RegExp][])('in %s', (lang, script) => {
  const moment = noon(lang)

  it('every text is there and translated', async () => {
    const texts = await namesOf(moment)
    const originals = await namesOf(english)
    // Comes first because the comparison by index below means nothing if one list is longer.
    expect(texts).toHaveLength(originals.length)
    // Braces would be placeholders that nobody filled in, and a blank at either end a badly joined
    // text.
    expect(texts.filter((text) => !script.test(text) || /[{}]|^\s|\s$/.test(text))).toEqual([])
    expect(
      texts.filter((text, index) => text === originals[index] && !borrowed.includes(text)),
      'as in English',
    ).toEqual([])
  })

  it('the parameters and curves are those of all languages', async () => {
    for (const sn of sns) {
      // Drops the name and, where a row has a label, compares that instead of the value: the
      // switch-on status reads 'Running' in English, but its label '1' holds in each language.
      const structure = async (asked: DemoMoment) =>
        (await getParamGroupList({ sn }, asked)).map(({ id, paramList }) => [
          id,
          paramList.map(({ paramName: _name, paramValue, label, ...row }) => [row, label ?? paramValue]),
        ])
      expect(await structure(moment)).toEqual(await structure(english))
    }
    // The replacer blanks the names at each depth, for units and curves alike, and leaves ids,
    // keys and order to be compared.
    const withoutNames = async (asked: DemoMoment) =>
      JSON.parse(
        JSON.stringify(await deviceParamTree(stringInverter, asked), (key, value) =>
          key === 'groupName' ? '' : value,
        ),
      )
    expect(await withoutNames(moment)).toEqual(await withoutNames(english))
  })

  it('titles are distinct, for pages key their sections by them', async () => {
    const titles = (await getParamGroupList({ sn: sns[0]! }, moment)).map(({ i18nKey }) => i18nKey)
    expect(new Set(titles).size).toBe(9)
  })
})

it('an inverter reads the same in its parameters and on its other pages', async () => {
  for (const sn of sns) {
    const rows = (await getParamGroupList({ sn }, english)).flatMap(({ paramList }) => paramList)
    expect(rows).toHaveLength(121)
    const shown = (name: string) => rows.find(({ paramName }) => paramName === name)?.paramValue
    const [details, headline] = [
      await getDeviceDetails({ sn }, english),
      await getDeviceStatistics({ sn }, english),
    ]
    // Both calls may answer with an envelope instead of a record. Throwing here also narrows the
    // types for the lines below.
    if ('code' in details || 'code' in headline) throw new Error('no answer')
    expect(shown('Inverter switch-on status')).toBe(details.deviceStatusName)
    expect(shown('Rated Power')).toBe(`${details.ratedPower}kW`)
    expect(shown('AC active power')).toBe(`${written(headline.ACActivePower?.paramValue)}kW`)
    expect(shown('Today Yield')).toBe(`${written(headline.dayElectricity?.paramValue)}kWh`)
    expect(shown('Total Yield')).toBe(`${written(headline.totalGeneratingCapacity?.paramValue)}kWh`)
    const versions = await deviceVersionList({ sn }, english)
    // A version of '--' is unknown and is not looked up. The others must appear among the
    // parameters under the very same name.
    for (const { name, value } of versions.filter(({ value }) => value !== '--'))
      expect(shown(name), name).toBe(value)
  }
  const rows = (await getParamGroupList({ sn: sns[0]! }, english)).flatMap(({ paramList }) => paramList)
  const values = rows.map(({ paramName, paramValue }) => `${paramName}: ${paramValue}`)
  const device = { sn: sns[0]! }
  const [tracker] = held(dcParam(device, english))
  const [phase] = held(await acParam(device, english))
  expect(values).toEqual(
    expect.arrayContaining([
      `MPPT1 input voltage: ${written(tracker?.voltage, 1)}V`,
      `MPPT1 input power: ${written(tracker?.power)}kW`,
      `Grid A-phase current (Ia): ${written(phase?.current)}A`,
      `Grid frequency: ${written(phase?.frequency)}Hz`,
    ]),
  )
})

// One minute after midnight it is dark, so the first parameter must be 0. `parseFloat` drops the
// unit behind the number.
it('an earlier report shows what was measured then', async () => {
  const shownAt = async (time?: string) => {
    const [overview] = await getParamGroupList({ sn: sns[0]!, time }, english)
    return parseFloat(overview!.paramList[0]!.paramValue)
  }
  expect(await shownAt('2026-12-31 00:01:02')).toBe(0)
  expect(await shownAt('2026-12-31 09:56:02')).toBeLessThan(await shownAt('2026-12-31'))
})

it('is switched off at night, when its last shutdown is later than its start', async () => {
  const shownAt = async (time: string) => {
    const groups = await getParamGroupList({ sn: sns[0]! }, at(time, 'en_US'))
    const rows = groups.flatMap(({ paramList }) => paramList)
    const row = (name: string) => rows.find(({ paramName }) => paramName === name)!
    const [start, stop] = [row('Inverter startup time'), row('Inverter shutdown time')]
    const { paramValue, label } = row('Inverter switch-on status')
    // Compares the times as text, which works because they begin with the year. At noon the stop
    // is yesterday's and the start today's, hence false; at 21:00 both are today's and at 04:00
    // both yesterday's, hence true.
    return [paramValue, label, stop.paramValue > start.paramValue]
  }
  expect(await shownAt('2026-12-31T12:00:00')).toEqual(['Running', '1', false])
  expect(await shownAt('2026-12-31T21:00:00')).toEqual(['Not running', '0', true])
  expect(await shownAt('2026-12-31T04:00:00')).toEqual(['Not running', '0', true])
})

it('a page that writes into its answer changes no later one', async () => {
  const [sn = ''] = sns
  // Kept as text, so the writes below cannot reach it. They change a title, a list of rows and a
  // list of curves; an answer sharing one of these with the stored data would differ next time.
  const untouched = JSON.stringify([
    await getParamGroupList({ sn }, english),
    await deviceParamTree(stringInverter, english),
  ])
  const groups = await getParamGroupList({ sn }, english)
  groups[0]!.i18nKey += ' '
  groups[0]!.paramList.length = 0
  const units = await deviceParamTree(stringInverter, english)
  units[0]!.childDeviceParamList!.length = 0
  expect(
    JSON.stringify([
      await getParamGroupList({ sn }, english),
      await deviceParamTree(stringInverter, english),
    ]),
  ).toBe(untouched)
})

it('the chart offers its curves by unit and starts with power', async () => {
  const units = await deviceParamTree(stringInverter, english)
  const curves = units.flatMap(({ childDeviceParamList }) => childDeviceParamList ?? [])
  // Ten units with 64 curves in all. Units and curves share one range of ids, so 74 of them must
  // be distinct.
  expect(units.map(({ childDeviceParamList }) => childDeviceParamList!.length)).toEqual([
    7, 1, 23, 26, 2, 1, 1, 1, 1, 1,
  ])
  expect(new Set([...units, ...curves].map(({ id }) => id)).size).toBe(74)
  expect(new Set(curves.map(({ dataModelParamKey }) => dataModelParamKey)).size).toBe(64)
  // The ids do not run along with the numbers of the strings: 31 is string 16, but 55 is string
  // 17. These samples would show a shift.
  const named = (id: string) => {
    const { dataModelParamKey, groupName, paramUnit } = curves.find((curve) => curve.id === id)!
    return [dataModelParamKey, groupName, paramUnit]
  }
  expect(['7', '54', '31', '55', '68', '71', '260', '43', '76'].map(named)).toEqual([
    ['mppt4InputVoltage', 'MPPT4 input voltage', 'V'],
    ['gridCALineVoltage', 'Grid CA line voltage', 'V'],
    ['pv16InputCurrent', 'String 16 input current', 'A'],
    ['pv17InputCurrent', 'String 17 input current', 'A'],
    ['pv20InputCurrent', 'String 20 input current', 'A'],
    ['gridCPhaseCurrentIc', 'Grid C-phase current (Ic)', 'A'],
    ['pvStr20Power', 'String 20 power', 'kW'],
    ['mppt4InputPower', 'MPPT4 input power', 'kW'],
    ['powerFactor', 'Power factor', ''],
  ])

  // Asks for just the curves that are preselected. The match covers the length of the list too, so
  // a second preselected curve would fail.
  const dataModelParamKeyList = curves
    .filter(({ defaultDisplay }) => defaultDisplay === '1')
    .map(({ dataModelParamKey }) => dataModelParamKey!)
  const query = { sn: sns[0]!, dateStr: '2026-12-31', dataModelParamKeyList }
  const curve = await getDeviceParamCurve(query, english)
  if ('code' in curve) throw new Error('no answer')
  expect(curve.paramListBO.paramListValue).toMatchObject([{ paramName: 'AC active power', paramUnit: 'kW' }])
})
