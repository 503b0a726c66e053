import { RenderType } from '@/core/enums'
import { lifetimeEnergy } from '../../device-energy'
import type { ParamRow } from '../../param-groups'
import type { DemoDevice } from '../devices/devices'
import { batteryEnergy, batteryValues } from '../inverters/battery'
import { acPhases, dcInputs } from '../inverters/phases'
import { hybridInverter as versions } from '../versions/versions'
import { each, phases, type Curve, type InverterFamily } from './family'

const { CHECKBOX, INT, RADIO, VER } = RenderType

const trackers = [1, 2, 3, 4]
const strings = [1, 2, 3, 4, 5, 6, 7, 8]

/** Bit words, numbered from 1; those that are named have bits set, the last digit being bit 0. */
const words = (label: string, count: number, set: Record<number, string> = {}): ParamRow[] =>
  Array.from({ length: count }, (_, index) => [
    `${label} ${index + 1}`,
    CHECKBOX,
    (set[index + 1] ?? '').padStart(16, '0'),
  ])

const groups: InverterFamily['groups'] = {
  overview: [
    ['activePower', INT],
    ['reactivePower', INT, '0.0kVar'],
    ['apparentPower', INT],
    ['powerFactor', INT, '1.0'],
    ['inverterFrequency', INT],
    ...each(phases, (phase): ParamRow => [`inverterVoltage ${phase}`, INT]),
    ...each(phases, (phase): ParamRow => [`inverterCurrent ${phase}`, INT]),
    ['inverterStatus', CHECKBOX, '0000000010000000'],
    ['busbarVoltage', INT, '1178.0V'],
    ['internalTemperature', INT, '28.2℃'],
    ['insulationImpedance', INT, '2200.0kΩ'],
    ['drmMode', RADIO, 'DRM_NULL', '0'],
    ['rippleMode', RADIO, 'Ripple_NULL', '0'],
    ['runningTime', INT, '0.0Hour'],
    ['dcInputPower', INT],
    ['ACActivePower', INT],
    ['pvToday', INT],
    ['pvTotal', INT],
  ],
  grid: [
    ...each(phases, (phase): ParamRow => [`gridVoltage ${phase}`, INT]),
    ['gridFrequency', INT],
    ['fedInToday', INT, '0.0kWh'],
    ['fedInTotal', INT, '0.0kWh'],
    ['purchasedToday', INT, '0.0kWh'],
    ['purchasedTotal', INT, '0.0kWh'],
    ['purchasePower', INT, '0.0kW'],
    ['feedInPower', INT, '0.0kW'],
    ['gridPower', INT, '0.0kW'],
  ],
  backupLoad: [
    ...each(phases, (phase): ParamRow => [`backupVoltage ${phase}`, INT]),
    ...each(phases, (phase): ParamRow => [`backupCurrent ${phase}`, INT, '38.6A']),
    ...each(phases, (phase): ParamRow => [`backupPower ${phase}`, INT, '63.4kW']),
    ['backupActivePower', INT, '-1.93kW'],
    ['backupReactivePower', INT, '0.0kVar'],
    ['backupToday', INT, '0.0kWh'],
    ['backupTotal', INT, '0.36kWh'],
  ],
  mppt: ['mpptVoltage', 'mpptCurrent', 'mpptPower'].flatMap((label) =>
    each(trackers, (tracker): ParamRow => [`${label} ${tracker}`, INT]),
  ),
  // The first two share the first MPPT input.
  strings: each(strings, (string, index): ParamRow => [
    `stringCurrent ${string}`,
    INT,
    ['6.25A', '2.12A', '4.17A'][index] ?? '0.0A',
  ]),
  battery: [
    ['battVol', INT],
    ['battCurr', INT],
    ['battChargingPower', INT],
    ['battDischargePower', INT],
    ['battSoc', INT],
    ['battSoh', INT],
    ['battTemp', INT],
    ['maximumChargingCurr', INT],
    ['maximumDischargeCurr', INT],
    ['battPower', INT],
    ['battStatus', RADIO, 'fault', '4'],
    ['dailybattDischargeQuantity', INT],
    ['totalbattDischargeCapacity', INT],
    ['dailybattChargeCapacity', INT],
    ['totalbattChargeCapacity', INT],
  ],
  faultAlarm: [
    ...words('acFault', 6, { 2: '10111111', 4: '1000000', 5: '100000000000' }),
    ...words('acAlarm', 6, { 3: '1000000' }),
    ...words('dcSystemFault', 2, { 2: '10' }),
    ...words('dcPvFault', 2, { 1: '10' }),
    ...words('dcBatteryFault', 2, { 2: '1' }),
    ...words('dcSystemAlarm', 2),
    ...words('dcPvAlarm', 2),
    ...words('dcBatteryAlarm', 2),
  ],
  bmsFaultAlarm: [...words('bmsFault', 4), ...words('bmsAlarm', 2)],
  product: [
    ['ratedPower', INT],
    ['ratedVoltage', INT, '220V'],
    ['ratedFrequency', INT, '50.0Hz'],
  ],
  versionInformation: [
    ['acSoftware', VER],
    ['dcSoftware', VER],
    ['fpgaSoftware', VER],
    ['bootloadSoftware', VER],
    ['acParameters', VER],
    ['dcParameters', VER],
  ],
  faultShielding: [...words('dcSystemMask', 2), ...words('dcPvMask', 2), ...words('dcBatteryMask', 2)],
  alarmEnable: [...words('dcSystemEnable', 2), ...words('dcPvEnable', 2), ...words('dcBatteryEnable', 2)],
}

function reported(device: DemoDevice): Record<string, string> {
  const { realTimePower, electricToday, ratedPower } = device
  return {
    ...Object.fromEntries(versions),
    ...Object.fromEntries(batteryValues.map(([label, unit, value]) => [label, `${value}${unit}`])),
    totalbattChargeCapacity: `${batteryEnergy.charged}kWh`,
    totalbattDischargeCapacity: `${batteryEnergy.discharged}kWh`,
    ...Object.fromEntries(
      dcInputs.flatMap(([voltage, current, power], index) => [
        [`mpptVoltage ${index + 1}`, `${voltage}V`],
        [`mpptCurrent ${index + 1}`, `${current}A`],
        [`mpptPower ${index + 1}`, `${power}kW`],
      ]),
    ),
    ...Object.fromEntries(
      acPhases.flatMap(([, voltage, current, frequency], index) => [
        [`inverterVoltage ${phases[index]}`, `${voltage}V`],
        [`inverterCurrent ${phases[index]}`, `${current}A`],
        ['inverterFrequency', `${frequency}Hz`],
      ]),
    ),
    activePower: `${realTimePower}kW`,
    apparentPower: `${realTimePower}kVA`,
    dcInputPower: `${realTimePower}kW`,
    ACActivePower: `${realTimePower}kW`,
    pvToday: `${electricToday}kWh`,
    pvTotal: `${lifetimeEnergy(device)}kWh`,
    ratedPower: `${ratedPower}kW`,
  }
}

/** Curves whose ids follow each other. */
const from = (first: number, ...curves: [key: string, label?: string][]): Curve[] =>
  curves.map(([key, label], index) => [first + index, key, label])

const curves: InverterFamily['curves'] = {
  root: '481',
  shown: ['ACActivePower', 'battPower'],
  groups: [
    {
      id: 482,
      label: 'voltageCurves',
      unit: 'V',
      curves: from(
        492,
        ...each(trackers, (n): [string, string] => [`mppt${n}InputVoltage`, `mpptVoltage ${n}`]),
        ['aPhaseVol', 'inverterVoltage A'],
        ['bPhaseVol', 'inverterVoltage B'],
        ['cPhaseVol', 'inverterVoltage C'],
        ['battVol'],
      ),
    },
    {
      id: 483,
      label: 'currentCurves',
      unit: 'A',
      curves: from(
        5005,
        ...each(trackers, (n): [string, string] => [`mppt${n}Curr`, `mpptCurrent ${n}`]),
        ...each(strings, (n): [string, string] => [`pv${n}InputCurrent`, `stringInputCurrent 0${n}`]),
        ['gridAPhaseCurrentIa', 'inverterCurrent A'],
        ['gridBPhaseCurrentIb', 'inverterCurrent B'],
        ['gridCPhaseCurrentIc', 'inverterCurrent C'],
        ['battCurr'],
      ),
    },
    {
      id: 484,
      label: 'powerCurves',
      unit: 'kW',
      curves: [
        ...from(
          5021,
          ...each(trackers, (n): [string, string] => [`mppt${n}InputPower`, `mpptPower ${n}`]),
          ['ACActivePower'],
          ['invTotalActivePower'],
          ['totalBackupLoadPower'],
        ),
        ...from(5050, ['photovoltaicDailyGridPower'], ['battPower']),
      ],
    },
    {
      id: 485,
      label: 'energyCurves',
      unit: 'kWh',
      curves: from(
        5028,
        ['dayElectricity'],
        ['totalGeneratingCapacity'],
        ['dailybattChargeCapacity'],
        ['totalbattChargeCapacity'],
        ['dailybattDischargeQuantity'],
        ['totalbattDischargeCapacity'],
        ['dailyFeedNwQuantity'],
        ['totalPowerOfFeedNw'],
        ['dailyPurchasedElecQuantity'],
        ['totalQuantityPurchasedElec'],
        ['dailyPowerConsumptionBackupPower'],
        ['totalPowerConsumedByBackupLoad', 'totalBackupLoadPower'],
      ),
    },
    { id: 486, label: 'frequencyCurves', unit: 'Hz', curves: from(5040, ['gridFrequency']) },
    {
      id: 487,
      label: 'temperatureCurves',
      unit: '℃',
      curves: from(5041, ['internalTemperature'], ['battTemp']),
    },
    { id: 488, label: 'reactivePowerCurves', unit: 'kVar', curves: from(5043, ['invTotalReactPower']) },
    { id: 489, label: 'insulationCurves', unit: 'kΩ', curves: from(5044, ['insulationImpedance']) },
    { id: 490, label: 'powerFactor', unit: '', curves: from(5045, ['powerFactor']) },
    { id: 491, label: 'ratio', unit: '%', curves: from(5046, ['battSoc'], ['battSoh']) },
  ],
}

export const family: InverterFamily = { groups, curves, reported }
