import { RenderType } from '@/core/enums'
import type { ParamRow } from '../../param-groups'
import { lifetimeEnergy } from '../../device-energy'
import type { DemoDevice } from '../devices/devices'
import { acPhases, dcInputs } from '../inverters/phases'
import { stringInverter as versions } from '../versions/versions'
import { each, phases, type Curve, type InverterFamily } from './family'

const { CHECKBOX, DATE_TIME, INT, RADIO, VER } = RenderType

const NO_BITS = '0'.repeat(16)
const KG_CO2_OF_KWH = 0.236

const trackers = [1, 2, 3, 4]
const words = [1, 2, 3, 4, 5, 6, 7, 8]
const lines = ['AB', 'BC', 'CA'] as const
const strings = Array.from({ length: 20 }, (_, index) => index + 1)
const twoDigits = (string: number) => String(string).padStart(2, '0')

/** The first two share the first MPPT input, the sixth has the second one. */
const amperes: Record<number, string> = { 1: '6.25', 2: '2.12', 6: '4.17' }

const lineVoltage = (one = 0, other = 0) => Math.sqrt(one ** 2 + other ** 2 + one * other).toFixed(1)

function reported(device: DemoDevice): Record<string, string> {
  const { electricToday = 0, ratedPower, ratedVoltage, realTimePower } = device
  const volts = acPhases.map(([, voltage]) => Number(voltage))
  return {
    ...Object.fromEntries(versions),
    ...Object.fromEntries(
      dcInputs.flatMap(([voltage, , power], index) => [
        [`mpptVoltage ${index + 1}`, `${voltage}V`],
        [`mpptPower ${index + 1}`, `${power}kW`],
      ]),
    ),
    ...Object.fromEntries(
      acPhases.flatMap(([, , current, frequency], index) => [
        [`lineVoltage ${lines[index]}`, `${lineVoltage(volts[index], volts[(index + 1) % 3])}V`],
        [`phaseCurrent ${phases[index]}`, `${current}A`],
        ['gridFrequency', `${frequency}Hz`],
      ]),
    ),
    ACActivePower: `${realTimePower}kW`,
    dcInputPower: `${realTimePower}kW`,
    dailyYield: `${electricToday}kWh`,
    totalYield: `${lifetimeEnergy(device)}kWh`,
    co2Reduction: `${(electricToday * KG_CO2_OF_KWH).toFixed(2)}kg`,
    ratedPower: `${ratedPower}kW`,
    ratedVoltage: `${ratedVoltage}V`,
  }
}

export const family: InverterFamily = {
  groups: {
    overview: [
      ['dailyYield', INT],
      ['ACActivePower', INT],
      ['totalYield', INT],
      ['dailyRunningTime', INT, '9.91Hour'],
      ['totalRunningTime', INT, '8253.44Hour'],
      ['internalTemperature', INT, '39.3℃'],
      ['powerFactor', INT, '1.000'],
      ['co2Reduction', INT],
    ],
    mppt: [
      ...each(trackers, (tracker): ParamRow => [`mpptVoltage ${tracker}`, INT]),
      ...each(trackers, (tracker): ParamRow => [`mpptPower ${tracker}`, INT]),
      ['dcInputPower', INT],
    ],
    strings: [
      ...each(strings, (string): ParamRow => [
        `stringInputCurrent ${twoDigits(string)}`,
        INT,
        `${amperes[string] ?? '0.00'}A`,
      ]),
      ...each(strings, (string): ParamRow => [`stringPower ${string}`, INT]),
      ['stringsInUseHigh', CHECKBOX, '0000000000001011'],
      ['stringsInUse', CHECKBOX],
      ['insulationImpedance', INT, '897.5kΩ'],
    ],
    acSide: [
      ...each(lines, (line): ParamRow => [`lineVoltage ${line}`, INT]),
      ...each(phases, (phase): ParamRow => [`phaseCurrent ${phase}`, INT]),
      ['gridFrequency', INT],
      ['ACActivePower', INT],
      ['ACReactivePower', INT, '0.00kVar'],
      ['ACApparentPower', INT],
      ['powerFactor', INT, '1.000'],
    ],
    faultAlarm: [
      ...each(words, (word): ParamRow => [`faultWord ${word}`, CHECKBOX, NO_BITS]),
      ...each(words, (word): ParamRow => [`alarmWord ${word}`, CHECKBOX, NO_BITS]),
      ['faultCode', INT],
      ['alarmCode', INT],
      ['arcingWord', CHECKBOX],
      ['arcingWordHigh', CHECKBOX],
    ],
    operation: [
      ['switchStatus', RADIO, 'running', '1'],
      ['inverterStatus', CHECKBOX, '0000000000000001'],
      ['startupTime', DATE_TIME, '2023-12-15 08:19:12'],
      ['shutdownTime', DATE_TIME, '2023-12-14 17:22:38'],
      ['pidStatus', RADIO, 'notRunning', '0'],
      ['busbarVoltage', INT, '620.0V'],
      ['positiveBusbarVoltage', INT, '310.0V'],
    ],
    zeroExport: [
      ['feedInPower', INT, '0.000kW'],
      ['gridPower', INT, '0.000kW'],
      ['loadPower', INT, '0.000kW'],
      ['feedInEnergy', INT, '0.00kWh'],
      ['gridEnergy', INT, '0.00kWh'],
      ['loadEnergy', INT, '0.00kWh'],
      ...each(phases, (phase): ParamRow => [`meterPower ${phase}`, INT]),
      ['droppedFrames', INT],
    ],
    versionInformation: [
      ['softwareDcac', VER],
      ['softwareDcdc', VER],
      ['softwareFpga', VER],
      ['parametersDcac', VER],
      ['softwareBootloader', VER],
      ['communicationProtocol', VER],
      ['parametersDcdc', VER],
      ['backgroundProtocol', VER],
      ['productProperties', INT, '206311473'],
    ],
    system: [
      ['ratedPower', INT],
      ['ratedVoltage', INT],
      ['dateTime', DATE_TIME, '2023-12-15 18:13:48'],
      ['inverterEfficiency', INT, '98.60%'],
    ],
  },

  reported,

  curves: {
    root: '1',
    shown: ['ACActivePower'],
    // The demo site draws the first of the chosen curves, so their order matters.
    groups: [
      {
        id: 2,
        label: 'voltageCurves',
        unit: 'V',
        curves: [
          [4, 'mppt1InputVoltage', 'mpptVoltage 1'],
          [5, 'mppt2InputVoltage', 'mpptVoltage 2'],
          ...each(lines, (line, index): Curve => [
            52 + index,
            `grid${line}LineVoltage`,
            `lineVoltage ${line}`,
          ]),
          [6, 'mppt3InputVoltage', 'mpptVoltage 3'],
          [7, 'mppt4InputVoltage', 'mpptVoltage 4'],
        ],
      },
      { id: 267, label: 'ratioCurves', unit: '%', curves: [[268, 'inverterEfficiency']] },
      {
        id: 3,
        label: 'currentCurves',
        unit: 'A',
        curves: [
          ...each(strings, (string, index): Curve => [
            [55, 56, 57, 68][index - 16] ?? 16 + index,
            `pv${string}InputCurrent`,
            `stringInputCurrent ${twoDigits(string)}`,
          ]),
          ...each(phases, (phase, index): Curve => [
            69 + index,
            `grid${phase}PhaseCurrentI${phase.toLowerCase()}`,
            `phaseCurrent ${phase}`,
          ]),
        ],
      },
      {
        id: 61,
        label: 'powerCurves',
        unit: 'kW',
        curves: [
          ...each(strings, (string): Curve => [240 + string, `pvStr${string}Power`, `stringPower ${string}`]),
          ...each(trackers, (tracker): Curve => [
            39 + tracker,
            `mppt${tracker}InputPower`,
            `mpptPower ${tracker}`,
          ]),
          [59, 'ACActivePower'],
          [77, 'dcInputPower'],
        ],
      },
      {
        id: 62,
        label: 'energyCurves',
        unit: 'kWh',
        curves: [
          [72, 'dayElectricity', 'dailyYield'],
          [73, 'totalGeneratingCapacity', 'totalYield'],
        ],
      },
      { id: 63, label: 'frequencyCurves', unit: 'Hz', curves: [[58, 'gridFrequency']] },
      { id: 64, label: 'temperatureCurves', unit: '℃', curves: [[74, 'internalTemperature']] },
      { id: 65, label: 'reactivePowerCurves', unit: 'kVar', curves: [[60, 'ACReactivePower']] },
      {
        id: 66,
        label: 'insulationCurves',
        unit: 'kΩ',
        curves: [[75, 'insulImpedance', 'insulationImpedance']],
      },
      { id: 67, label: 'powerFactor', unit: '', curves: [[76, 'powerFactor']] },
    ],
  },
}
