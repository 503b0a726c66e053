import { RenderType } from '@/core/enums'
import type { ParamRow } from '../../param-groups'
import { lifetimeEnergy } from '../../device-energy'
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

/** Of an evening: the grid is there, the modules give next to nothing. */
const trackerVolts = ['16.5', '16.5', '16.7', '16.4']
const lineVolts = ['414.1', '414.3', '412.7']
const stringAmperes =
  '-0.10 -0.10 0.04 0.02 0.11 0.13 0.03 -0.03 -0.13 0.00 -0.02 0.18 0.01 0.00 0.01 0.10 0.19 0.09 0.00 -0.50'.split(
    ' ',
  )

export const family: InverterFamily = {
  groups: {
    overview: [
      ['dailyYield', INT],
      ['ACActivePower', INT, '0.00kW'],
      ['totalYield', INT],
      ['dailyRunningTime', INT, '9.91Hour'],
      ['totalRunningTime', INT, '8253.44Hour'],
      ['internalTemperature', INT, '39.3℃'],
      ['powerFactor', INT, '0.000'],
      ['co2Reduction', INT],
    ],
    mppt: [
      ...each(trackers, (tracker, index): ParamRow => [`mpptVoltage ${tracker}`, INT, `${trackerVolts[index]}V`]),
      ...each(trackers, (tracker): ParamRow => [`mpptPower ${tracker}`, INT, '0.00kW']),
      ['dcInputPower', INT, '0.00kW'],
    ],
    strings: [
      ...each(strings, (string, index): ParamRow => [
        `stringCurrent ${twoDigits(string)}`,
        INT,
        `${stringAmperes[index]}A`,
      ]),
      ...each(strings, (string): ParamRow => [`stringPower ${string}`, INT]),
      ['stringsInUseHigh', CHECKBOX, '0000000000001011'],
      ['stringsInUse', CHECKBOX],
      ['insulImpedance', INT, '897.5kΩ'],
    ],
    acSide: [
      ...each(lines, (line, index): ParamRow => [`lineVoltage ${line}`, INT, `${lineVolts[index]}V`]),
      ...each(phases, (phase): ParamRow => [`phaseCurrent ${phase}`, INT, '0.0A']),
      ['gridFrequency', INT, '49.98Hz'],
      ['ACActivePower', INT, '0.00kW'],
      ['ACReactivePower', INT, '0.00kVar'],
      ['ACApparentPower', INT],
      ['powerFactor', INT, '0.000'],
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
      ['switchStatus', RADIO, 'shutdown', '0'],
      ['inverterStatus', CHECKBOX, '0000000000000001'],
      ['startupTime', DATE_TIME, '2023-12-15 16:58:45'],
      ['shutdownTime', DATE_TIME, '2023-12-15 17:22:38'],
      ['pidStatus', RADIO, 'notRunning', '0'],
      ['busbarVoltage', INT, '15.0V'],
      ['positiveBusbarVoltage', INT, '8.0V'],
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
    versions: [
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
      ['inverterEfficiency', INT, '0.00%'],
    ],
  },

  reported: (device) => {
    const { electricToday = 0, ratedPower, ratedVoltage } = device
    return {
      ...Object.fromEntries(versions),
      dailyYield: `${electricToday.toFixed(2)}kWh`,
      totalYield: `${lifetimeEnergy(device).toFixed(2)}kWh`,
      co2Reduction: `${(electricToday * KG_CO2_OF_KWH).toFixed(2)}kg`,
      ratedPower: `${ratedPower}kW`,
      ratedVoltage: `${ratedVoltage}V`,
    }
  },

  curves: {
    root: '1',
    shown: ['ACActivePower'],
    // The demo site draws the first of the chosen curves, so their order matters.
    groups: [
      {
        id: 2,
        label: 'voltageGroup',
        unit: 'V',
        curves: [
          [4, 'mppt1InputVoltage', 'mpptVoltage 1'],
          [5, 'mppt2InputVoltage', 'mpptVoltage 2'],
          ...each(lines, (line, index): Curve => [52 + index, `grid${line}LineVoltage`, `lineVoltage ${line}`]),
          [6, 'mppt3InputVoltage', 'mpptVoltage 3'],
          [7, 'mppt4InputVoltage', 'mpptVoltage 4'],
        ],
      },
      { id: 267, label: 'ratioGroup', unit: '%', curves: [[268, 'inverterEfficiency']] },
      {
        id: 3,
        label: 'currentGroup',
        unit: 'A',
        curves: [
          ...each(strings, (string, index): Curve => [
            [55, 56, 57, 68][index - 16] ?? 16 + index,
            `pv${string}InputCurrent`,
            `stringCurrent ${twoDigits(string)}`,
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
        label: 'powerGroup',
        unit: 'kW',
        curves: [
          ...each(strings, (string): Curve => [240 + string, `pvStr${string}Power`, `stringPower ${string}`]),
          ...each(trackers, (tracker): Curve => [39 + tracker, `mppt${tracker}InputPower`, `mpptPower ${tracker}`]),
          [59, 'ACActivePower'],
          [77, 'dcInputPower'],
        ],
      },
      {
        id: 62,
        label: 'energyGroup',
        unit: 'kWh',
        curves: [
          [72, 'dayElectricity', 'dailyYield'],
          [73, 'totalGeneratingCapacity', 'totalYield'],
        ],
      },
      { id: 63, label: 'frequencyGroup', unit: 'Hz', curves: [[58, 'gridFrequency']] },
      { id: 64, label: 'temperatureGroup', unit: '℃', curves: [[74, 'internalTemperature']] },
      { id: 65, label: 'reactivePowerGroup', unit: 'kVar', curves: [[60, 'ACReactivePower']] },
      { id: 66, label: 'impedanceGroup', unit: 'kΩ', curves: [[75, 'insulImpedance']] },
      { id: 67, label: 'powerFactor', unit: '', curves: [[76, 'powerFactor']] },
    ],
  },
}
