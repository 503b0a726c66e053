/*
 * Answers requests for the measured values and parameters of devices. Many routes repeat the
 * request to the demo under the serial number of a twin, while the converter and the packaged
 * substation get fixed tables whose labels follow the caller's language. A second group of routes
 * lets a user choose parameters: the choice is a set of keys kept per world and user, written by
 * the update route and read when parameters are listed or shown. Those keys are positions in the
 * demo's parameter groups, so listing and showing must number the parameters alike.
 */
import { mapValues } from 'es-toolkit'
import { DeviceType } from '@/core/enums'
import type { MeterEnergyBarRecord } from '@/core/records/chart'
import type { DeviceModelCodes } from '@/core/records/device'
import type { ConverterAcParams, PackagedSubstationData, RealTimeParam } from '@/core/records/device-values'
import type { CustomParamGroup, ParamEntry, ParamGroupEntry } from '@/core/records/parameter'
import { chineseOrEnglish } from '@/demo/labels'
import { hybridInverterSNs, inverterSNs } from '@/demo/world'
import type { Call, Route, Routes } from '../call'
import { isBound } from '../bound-devices'
import { memory } from '../memory'
import { twinOf } from '../standing-devices'

type OfDevice = Call<{ sn: string }>

/**
 * The rest of the body goes along unchanged; sn comes after the spread so that the twin's number
 * replaces the one asked for.
 */
const ofTwin = (call: OfDevice) => call.demo(undefined, { ...call.body, sn: twinOf(call, call.body.sn) })
const values = [
  'acParamApi',
  'dcParamApi',
  'deviceVersionListApi',
  'getBatteryDataApi',
  'getBatteryCurveParamListApi',
  'getDeviceLineChartApi',
  'getDeviceTimeListApi',
  'getEnergyFlowDirectionApi',
  'getGprsInfoApi',
  'getParamGroupListApi',
  'getWifiDataApi',
]

/** The converter, whose curves are those of a hybrid inverter. */
const say = (lang: string, chinese: string, english: string) =>
  chineseOrEnglish(lang) === 'zh_CN' ? chinese : english

/**
 * The order of the fields matters, since named takes the tuple apart by position.
 */
type Value = [key: string, chinese: string, english: string, value: string, unit: string]
/**
 * Turns table rows into records with one name each, picked by language. Key, value and unit are
 * the same in both languages.
 */
const named = (lang: string, list: readonly Value[]): RealTimeParam[] =>
  list.map(([paramKey, chinese, english, paramValue, paramUnit]) => ({
    paramKey,
    paramName: say(lang, chinese, english),
    paramValue,
    paramUnit,
  }))

const statistics: Value[] = [
  ['gridActivePower', '并网有功功率', 'Grid power', '18.40', 'kW'],
  ['todayChargePower', '日充电量', 'Charged today', '96.20', 'kWh'],
  ['todayDischargePower', '日放电量', 'Discharged today', '71.50', 'kWh'],
  ['totalChargePower', '总充电量', 'Charged in total', '48210.60', 'kWh'],
  ['totalDischargePower', '总放电量', 'Discharged in total', '44087.30', 'kWh'],
]
const singles: Value[] = [
  ['activePower', '有功功率', 'Active power', '18.40', 'kW'],
  ['reactivePower', '无功功率', 'Reactive power', '-0.62', 'kvar'],
  ['powerFactor', '功率因数', 'Power factor', '0.99', ''],
  ['frequency', '电网频率', 'Grid frequency', '50.01', 'Hz'],
]
/**
 * The value of bmsWorkState is blank here because it is a word that depends on the language;
 * getPcsBatteryDataApi fills it in.
 */
const battery: Value[] = [
  ['bmsWorkState', '电池状态', 'Battery status', '', ''],
  ['batteryVoltage', '电池电压', 'Battery voltage', '768.2', 'V'],
  ['batteryCurrent', '电池电流', 'Battery current', '23.9', 'A'],
  ['batteryPower', '电池功率', 'Battery power', '18.36', 'kW'],
  ['batterySystemSOC', '电池SOC', 'SOC', '64.0', '%'],
  ['batterySystemSOH', '电池SOH', 'SOH', '98.5', '%'],
  ['systemMaxChargeCurrent', '最大充电电流', 'Maximum charging current', '120.0', 'A'],
  ['systemMaxDischargeCurrent', '最大放电电流', 'Maximum discharging current', '120.0', 'A'],
  ['battAccessSel', '电池厂家', 'Manufacturer', 'kestrane', ''],
]

/** Three values for the phases, or one. */
const measured = (lang: string, rows: [chinese: string, english: string, ...values: string[]][]) =>
  rows.map(([chinese, english, ...valList]) => ({ key: say(lang, chinese, english), valList }))

/** What each user wants to see first. */
const chosen = memory(() => new Map<string, Set<string>>())
/**
 * Returns the stored set itself, not a copy, so what a caller adds or deletes is remembered. The
 * empty set is created on a user's first request.
 */
const choiceOf = ({ world, user }: Call) => {
  const all = chosen(world)
  if (!all.has(user.id)) all.set(user.id, new Set())
  return all.get(user.id)!
}
/**
 * The index must be that of the group's full paramList: the third parameter of group 7 is "7.2".
 * Numbering a filtered list would point the stored choice at other parameters.
 */
const keyOf = (group: { id: string }, index: number) => `${group.id}.${index}`

/**
 * Choosing parameters is done for a type, not for a single device, so one inverter or hybrid
 * inverter lends its groups to each type listed.
 */
const patterns: Record<string, string> = {
  [DeviceType.INVERTER]: inverterSNs.ONE,
  [DeviceType.HYBRID_INVERTER]: hybridInverterSNs.ONE,
  [DeviceType.EMS_PCS_209]: hybridInverterSNs.ONE,
}
/**
 * Asks for the twin's parameter groups at the given time. No answer counts as no groups, so
 * callers can map over the result without a check.
 */
const groupsOf = async (call: Call, sn: string, time = '') =>
  (await call.demo<ParamGroupEntry[]>('/device/devDeviceModel/getParamGroupList', {
    sn: twinOf(call, sn),
    time,
  })) ?? []

/**
 * Keeps the parameters the user chose, in the order of the groups rather than that of choosing.
 * The filter's index is the position in the full list, as keyOf needs.
 */
async function ownParameters(call: Call<{ sn: string; time: string }>): Promise<ParamEntry[]> {
  const choice = choiceOf(call)
  const groups = await groupsOf(call, call.body.sn, call.body.time)
  return groups.flatMap((group) => group.paramList.filter((_, index) => choice.has(keyOf(group, index))))
}

export const routes: Routes = {
  ...Object.fromEntries(values.map((name): [string, Route] => [name, ofTwin])),

  // The local statistics hides the table of the same name above. For a bound device names and
  // units stay and each value becomes '0'.
  getDeviceStatisticsApi: async (call: OfDevice) => {
    const statistics = (await ofTwin(call)) as Record<string, RealTimeParam>
    // A bound device has seen no sun.
    return isBound(call.world, call.body.sn)
      ? mapValues(statistics, (entry) => ({ ...entry, paramValue: '0' }))
      : statistics
  },
  getDeviceEnergyListApi: async (call: Call<{ sn: string }>) => {
    const bars = await call.demo<MeterEnergyBarRecord>('/monitor/devDeviceModel/getMeterLineChart')
    // Without a meter chart the request goes to the twin like the plain routes.
    if (!bars) return ofTwin(call)
    const { timeList = [], forwardActiveKwhList, forwardActiveKwh } = bars
    // Pairs times and amounts by position. Three times with two amounts give null for the third,
    // so a gap does not look like zero consumption.
    const kwhOf = (index: number) => forwardActiveKwhList?.[index] ?? null
    return {
      timeKwhList: timeList.map((timeI18n, index) => ({ timeI18n, kwh: kwhOf(index) })),
      sumKwh: forwardActiveKwh,
    }
  },
  // The converter 209 borrows the parameter tree of the hybrid inverter, just as its twin and
  // pattern do; other types ask under their own code.
  deviceParamTreeApi: ({ demo, body }: Call<DeviceModelCodes>) =>
    demo(undefined, {
      ...body,
      productTypeCode:
        body.productTypeCode === DeviceType.EMS_PCS_209 ? DeviceType.HYBRID_INVERTER : body.productTypeCode,
    }),
  // The battery table above says batterySystemSOC where the curves are asked for as battSoc. A
  // request for batterySystemSOC and batteryPower therefore goes out as battSoc and batteryPower.
  getDeviceParamCurveApi: (call: Call<{ sn: string; dataModelParamKeyList: string[] }>) =>
    call.demo(undefined, {
      ...call.body,
      sn: twinOf(call, call.body.sn),
      dataModelParamKeyList: call.body.dataModelParamKeyList.map((key) =>
        key === 'batterySystemSOC' ? 'battSoc' : key,
      ),
    }),

  // The key moves from the entry to the object around it: gridActivePower becomes a property whose
  // own paramKey is null.
  getPcsStatisticsApi: ({ lang }: Call) =>
    Object.fromEntries(
      named(lang, statistics).map((entry) => [entry.paramKey, { ...entry, paramKey: null }]),
    ),
  acParamPcsApi: ({ lang }: Call): ConverterAcParams => ({
    deviceKeyValList: measured(lang, [
      ['线电压(V)', 'Line voltage (V)', '401.2', '399.8', '400.5'],
      ['线电流(A)', 'Line current (A)', '26.5', '26.4', '26.7'],
    ]),
    paramBusinessList: named(lang, singles),
  }),
  getPcsBatteryDataApi: ({ lang }: Call) =>
    named(lang, battery).map((entry) =>
      entry.paramKey === 'bmsWorkState' ? { ...entry, paramValue: say(lang, '正常', 'Normal') } : entry,
    ),

  packageSubstationDataApi: (): PackagedSubstationData => ({
    aPhaseWindingTemperature: '61.3',
    bPhaseWindingTemperature: '62.0',
    cPhaseWindingTemperature: '60.8',
    highVoltageAphaseProtectionCurrent: '23.9',
    highVoltageBphaseProtectionCurrent: '24.1',
    highVoltageCphaseProtectionCurrent: '23.7',
    lowTensionActivePower: '412.6',
  }),
  // Voltage and current carry one value for each phase, the other rows a single one; measured
  // passes on as many as a row has.
  packageSubstationRealTimeDataApi: ({ lang }: Call) =>
    measured(lang, [
      ['低压侧电压(V)', 'LV voltage (V)', '401.2', '399.8', '400.5'],
      ['低压侧电流(A)', 'LV current (A)', '595.2', '593.8', '596.1'],
      ['有功功率(kW)', 'Active power (kW)', '412.6'],
      ['功率因数', 'Power factor', '0.99'],
      ['电网频率(Hz)', 'Grid frequency (Hz)', '50.01'],
    ]),

  // True if at least one chosen key occurs in this device's groups. Keys chosen for another type
  // that do not occur here count for nothing.
  queryUserParamSettingApi: async (call: Call<{ sn: string; time: string }>) =>
    (await ownParameters(call)).length > 0,
  getUserCustomParamDataApi: ownParameters,
  // Lists all parameters of a type and marks the chosen ones. The paramKey sent here is what
  // updateUserParamListApi gets back and stores.
  getParamListWithSelectedApi: async (call: Call<DeviceModelCodes>): Promise<CustomParamGroup[]> => {
    const choice = choiceOf(call)
    const groups = await groupsOf(call, patterns[call.body.productTypeCode] ?? '')
    return groups.map((group) => ({
      thingModelId: group.id,
      groupName: group.i18nKey,
      paramList: group.paramList.map(({ paramName }, index) => ({
        paramKey: keyOf(group, index),
        paramName,
        isSelected: choice.has(keyOf(group, index)),
      })),
    }))
  },
  updateUserParamListApi: (call: Call<CustomParamGroup[]>) => {
    const choice = choiceOf(call)
    // Changes just the parameters that are sent; choices not mentioned stay. If a key comes twice,
    // the later entry wins.
    for (const { paramKey, isSelected } of call.body.flatMap(({ paramList }) => paramList)) {
      if (isSelected) choice.add(paramKey)
      else choice.delete(paramKey)
    }
    return null
  },
}
