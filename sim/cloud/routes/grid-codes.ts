/*
 * Lists the grid codes that fit a device or product and plays sending one to a device. Each list
 * is built anew from the shipped file, with additions for the converter and the Azores, and
 * narrowed by a filter that the route supplies. Sending checks the voltage and notes a record id;
 * asking for the result of that id follows the progress and, once done, notes the standard as the
 * one the device holds. Until that request, the device still shows its earlier standard.
 */
import { DeviceName, DeviceType } from '@/core/enums'
import type { GridCodeCountry, NameInLanguage } from '@/core/grid-code/types'
import type { GridCodeCountryGroup, GridCodeRecord, GridCodeSendReply } from '@/core/records/grid-code'
import type { Call, Routes } from '../call'
import { memory } from '../memory'
import { shippedJson } from '../tables'
import { progressOf } from '../work'
import { newId } from '../world'
import { details } from './devices'

/**
 * A send is stored under its record id, and its standard moves to held when the result route sees
 * it done.
 */
const remembered = memory(() => ({
  /** Ids of standards by serial number. */
  held: new Map<string, string>(),
  sends: new Map<string, { sn: string; id: string }>(),
}))

/**
 * Falls back to the first name if the language is missing, and to an empty text if there are no
 * names.
 */
const said = (names: NameInLanguage[], lang: string) =>
  names.find((name) => name.lang === lang)?.value ?? names[0]?.value ?? ''

/** For the converter's own registers: power limit, ramp, kind of reactive power and power factor. */
const converterParams: Record<string, Record<string, number>> = {
  'VDE-AR-N 4105': { 1034: 100, 1035: 0.2, 1036: 4, 1037: 0.9 },
  'VDE-AR-N 4110': { 1034: 100, 1035: 0.3, 1036: 3, 1037: 0.95 },
  'CEI 0-16': { 1034: 100, 1035: 0.4, 1036: 1, 1037: -0.9 },
}
/**
 * Offers standards of type 302 for type 209 as well, if converterParams has them. The copies carry
 * their own parameters and an id ending in -C, which keeps them apart from their source.
 */
const forConverter = (standards: GridCodeRecord[]): GridCodeRecord[] =>
  standards
    .filter(
      ({ productTypeCode, standard }) =>
        productTypeCode === DeviceType.EMS_PCS_302 && converterParams[standard],
    )
    .map((standard) => ({
      ...standard,
      id: `${standard.id}-C`,
      productTypeCode: DeviceType.EMS_PCS_209,
      params: JSON.stringify(converterParams[standard.standard]),
    }))

/**
 * The standards that come with the app. France has a newer version here, and the Azores and the converter's are known to the
 * cloud alone.
 */
async function countries(lang: string, fits: (standard: GridCodeRecord) => boolean) {
  const shipped = (await shippedJson('static/grid-code-cache/gridCodeCache.json')) as GridCodeCountry[]
  const groups = shipped.map(({ countryLanguageCache, grisStdCodeStandardBOList }): GridCodeCountryGroup => {
    const shippedList = grisStdCodeStandardBOList as GridCodeRecord[]
    // The copies join before the filter runs, so a query for the converter finds them.
    const list = [...shippedList, ...forConverter(shippedList)]
    // Read from the unfiltered list, so the country is known even if no standard fits. Each
    // shipped country needs at least one standard.
    const country = list[0]!.country
    return {
      country,
      countryName: said(countryLanguageCache, lang),
      i18nKey: `country${country}`,
      grisStdCodeStandardBOList: list.filter(fits).map((standard) => ({
        ...standard,
        version: country === '250' ? '099.001.000' : standard.version,
        productName: said(standard.productLanguageCache, lang),
      })),
    }
  })
  // Works on the filtered list, so just the fitting standards are doubled: two for Portugal become
  // four. The new ids end in -A.
  const portugal = groups.find(({ country }) => country === '620')
  const azores = (portugal?.grisStdCodeStandardBOList ?? []).map((standard) => ({
    ...standard,
    id: `${standard.id}-A`,
    standard: `${standard.standard} Azores`,
  }))
  portugal?.grisStdCodeStandardBOList.push(...azores)
  // Countries without a fitting standard are dropped, so callers can rely on a first standard in
  // each group.
  return groups.filter(({ grisStdCodeStandardBOList: list }) => list.length)
}

/**
 * Type and model must both match. An unknown device fits no standard and gets an empty list.
 */
async function fitting(call: Call<{ sn: string }>): Promise<GridCodeCountryGroup[]> {
  const device = await details(call)
  return countries(
    call.lang,
    ({ productTypeCode, productModelCode }) =>
      productTypeCode === device?.productTypeCode && productModelCode === device.productModelCode,
  )
}
/**
 * Ids are compared as text; callers must pass a string.
 */
const standardOf = (groups: GridCodeCountryGroup[], id: string) =>
  groups.flatMap((group) => group.grisStdCodeStandardBOList).find((standard) => String(standard.id) === id)

const series: Record<string, string[]> = {
  [DeviceName.INVERTER]: [DeviceType.INVERTER, DeviceType.SING_PHASE_SERIES_INVERTER],
  [DeviceName.PCS]: [DeviceType.HYBRID_INVERTER],
  [DeviceName.EMS_PCS]: [DeviceType.EMS_PCS_209, DeviceType.EMS_PCS_302],
}

/**
 * The key under which a standard's parameters hold the voltage, not a voltage itself.
 */
const NOMINAL_VOLTAGE = '34004'
/** What the devices of the demo plants are made for. */
const DEVICE_VOLTAGE = 230

export const routes: Routes = {
  // A series takes precedence over type and model. An unknown series matches nothing.
  gridCodeListApi: ({
    body,
    lang,
  }: Call<{ productSeries?: string; productTypeCode?: string; productModelcode?: string }>) =>
    countries(lang, ({ productTypeCode, productModelCode }) =>
      body.productSeries
        ? (series[body.productSeries] ?? []).includes(productTypeCode)
        : productTypeCode === body.productTypeCode && productModelCode === body.productModelcode,
    ),
  // The id itself is the filter, so the first standard of the first group is the one asked for;
  // undefined if there is none.
  getGrisStdCodeByIdApi: async ({ body, lang }: Call<{ id: string }>) => {
    const groups = await countries(lang, ({ id }) => String(id) === String(body.id))
    const [standard] = groups[0]?.grisStdCodeStandardBOList ?? []
    return (
      standard && { json: standard.params, countryName: groups[0]!.countryName, standard: standard.standard }
    )
  },

  gridCodeListBySnApi: (call: Call<{ sn: string }>) => fitting(call),
  appGetInfoBySnApi: async (call: Call<{ sn: string }>) => {
    const { sn } = call.body
    const groups = await fitting(call)
    const id = remembered(call.world).held.get(sn)
    const german = groups.find(({ country }) => country === '276')?.grisStdCodeStandardBOList[0]
    // A device that holds nothing yet shows the first fitting German standard. If it holds one
    // that is not among the fitting ones, the answer is null rather than the German one.
    const standard = id ? standardOf(groups, id) : german
    return standard ? { id: standard.id, standard: standard.standard } : null
  },
  distributeGridCodeApi: async (
    call: Call<{ codeId: string; sn: string }>,
  ): Promise<GridCodeSendReply | undefined> => {
    const { codeId, sn } = call.body
    const standard = standardOf(await fitting(call), String(codeId))
    if (!standard) return undefined
    const voltage = (JSON.parse(standard.params) as Record<string, number>)[NOMINAL_VOLTAGE]
    const recordId = newId(call.world)
    // A standard that states no voltage passes, as those of the converter do. One with 400 is
    // refused at once with the reason, and nothing is stored for its record id.
    if (voltage && voltage !== DEVICE_VOLTAGE) {
      const chinese = call.lang.startsWith('zh')
      const paramName = chinese ? '额定电压' : 'Nominal voltage'
      const errorReason = chinese
        ? `${voltage} V 超出本设备的范围`
        : `${voltage} V is beyond what this device is made for`
      return { recordId, isValidSuccess: false, errorDetailList: [{ paramName, errorReason }] }
    }
    remembered(call.world).sends.set(recordId, { sn, id: String(standard.id) })
    return { recordId, isValidSuccess: true, errorDetailList: [] }
  },
  gridCodeSendResultApi: ({ world, body, lang }: Call<{ recordId: string }>) => {
    const { sends, held } = remembered(world)
    const recordId = String(body.recordId)
    const send = sends.get(recordId)
    const { state, reason } = progressOf(world, 'grid code', recordId)
    // Nothing else writes held, so the device takes over its new standard when the app asks for
    // the result. Asking again just sets the same id.
    if (send && state === 'done') held.set(send.sn, send.id)
    return {
      status: { running: 1, done: 2, refused: 3 }[state],
      statusName: state === 'done' ? (lang.startsWith('zh') ? '下发成功' : 'Grid code set') : '',
      reasonStatusName: reason,
    }
  },
}
