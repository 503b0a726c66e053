/*
 * Describes a string inverter in the same form as the hybrid one: groups of rows, a curve tree and
 * a function for values that depend on the device and the time. The function draws on the running
 * times, the status and the strings in use, and returns texts under the labels of the rows. Row
 * labels and curve labels are built from the same lists of trackers, strings, lines and phases, so
 * both name a quantity alike, while the curve keys name the readings.
 */
import { DeviceStatus, RenderType } from '@/core/enums'
import { formatCurrentTime } from '../../clock'
import { statusOf } from '../../device-records'
import { figure, type ParamRow } from '../../param-groups'
import { savedByKwh } from '../../plant-records'
import { lines, phases, runOf, stringsOf } from '../../readings'
import { each, type Curve, type InverterFamily } from './family'

const { CHECKBOX, DATE_TIME, INT, RADIO, VER } = RenderType

/**
 * Given as the fixed value of each fault and alarm word, so these rows show no bit set whatever
 * the device reports.
 */
const NO_BITS = '0'.repeat(16)

const trackers = [1, 2, 3, 4]
const words = [1, 2, 3, 4, 5, 6, 7, 8]
/**
 * Numbers 1 to 20; the index starts at 0, hence the 1 added. Rows, curves and their ids all follow
 * from this list.
 */
const strings = Array.from({ length: 20 }, (_, index) => index + 1)
/**
 * Used in labels but not in curve keys: string 3 has the label "stringInputCurrent 03" and the key
 * pv3InputCurrent. The label "stringPower 3" goes without the zero, so the two kinds can't be
 * swapped.
 */
const twoDigits = (string: number) => String(string).padStart(2, '0')

/**
 * Everything that depends on the time is worked out from the one moment passed in, so the clock,
 * the status and the running times in an answer agree.
 */
const reported: InverterFamily['reported'] = (device, readings, now) => {
  // Missing readings count as 0, which keeps the products and the root below from becoming NaN.
  const { ACActivePower = 0, ACReactivePower = 0, dayElectricity = 0 } = readings
  const running = runOf(device, now)
  // Decides the switch and both busbar voltages together, so a device that isn't running shows
  // "notRunning", option "0" and the low voltages.
  const isOn = statusOf(device, now) === DeviceStatus.RUN
  const inUse = stringsOf(device).map(({ string }) => string)
  // Builds a word of sixteen bits for the strings from first on. The lowest number belongs at the
  // right end, which is why the list is reversed before joining: with strings 1, 2 and 5 in use,
  // bits(1) is 0000000000010011. The second word starts at 17, so string 18 is its second bit from
  // the right.
  const bits = (first: number) =>
    Array.from({ length: 16 }, (_, bit) => (inUse.includes(first + bit) ? '1' : '0'))
      .reverse()
      .join('')
  // Apparent power is the root of the squares of active and reactive power: 3 kW and 4 kVar make 5
  // kVA. The sign of either part has no effect.
  return {
    ACApparentPower: figure(Math.hypot(ACActivePower, ACReactivePower), 'kVA'),
    co2Reduction: figure(dayElectricity * savedByKwh.emission, 'kg'),
    dailyRunningTime: figure(running.today, 'Hour'),
    totalRunningTime: figure(running.total, 'Hour'),
    switchStatus: isOn ? 'running' : 'notRunning',
    'switchStatus option': isOn ? '1' : '0',
    busbarVoltage: isOn ? '620.0V' : '21.0V',
    positiveBusbarVoltage: isOn ? '310.0V' : '10.0V',
    startupTime: running.started,
    shutdownTime: running.stopped,
    dateTime: formatCurrentTime(now),
    stringsInUse: bits(1),
    stringsInUseHigh: bits(17),
    ratedPower: `${device.ratedPower}kW`,
    ratedVoltage: `${device.ratedVoltage}V`,
  }
}

/**
 * Loaded by read.ts under this export name. Unlike the hybrid inverter's, the curve ids don't run
 * on by themselves and must be kept apart by hand. Strings 1 to 16 take 16 to 31; for them the
 * index less 16 is negative, the short list gives undefined and the sum applies. Strings 17 to 20
 * take 55, 56, 57 and 68, because 58 to 67 belong to other curves and to groups. The powers of
 * strings run from 241 to 260, those of trackers from 40 to 43. Positions of groups and rows feed
 * the ids in joinGroups.
 */
export const family: InverterFamily = {
  groups: {
    overview: [
      ['dailyYield', INT],
      ['ACActivePower', INT],
      ['totalYield', INT],
      ['dailyRunningTime', INT],
      ['totalRunningTime', INT],
      ['internalTemperature', INT],
      ['powerFactor', INT],
      ['co2Reduction', INT],
    ],
    mppt: [
      ...each(trackers, (tracker): ParamRow => [`mpptVoltage ${tracker}`, INT]),
      ...each(trackers, (tracker): ParamRow => [`mpptPower ${tracker}`, INT]),
      ['dcInputPower', INT],
    ],
    strings: [
      ...each(strings, (string): ParamRow => [`stringInputCurrent ${twoDigits(string)}`, INT]),
      ...each(strings, (string): ParamRow => [`stringPower ${string}`, INT]),
      ['stringsInUseHigh', CHECKBOX],
      ['stringsInUse', CHECKBOX],
      ['insulationImpedance', INT],
    ],
    acSide: [
      ...each(lines, (line): ParamRow => [`lineVoltage ${line}`, INT]),
      ...each(phases, (phase): ParamRow => [`phaseCurrent ${phase}`, INT]),
      ['gridFrequency', INT],
      ['ACActivePower', INT],
      ['ACReactivePower', INT],
      ['ACApparentPower', INT],
      ['powerFactor', INT],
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
      ['switchStatus', RADIO],
      ['inverterStatus', CHECKBOX, '0000000000000001'],
      ['startupTime', DATE_TIME],
      ['shutdownTime', DATE_TIME],
      ['pidStatus', RADIO, 'notRunning', '0'],
      ['busbarVoltage', INT],
      ['positiveBusbarVoltage', INT],
    ],
    zeroExport: [
      // Without a meter of its own the inverter doesn't see the grid.
      ['feedInPower', INT],
      ['gridPower', INT],
      ['loadPower', INT],
      ['feedInEnergy', INT],
      ['gridEnergy', INT],
      ['loadEnergy', INT],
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
      ['dateTime', DATE_TIME],
      ['inverterEfficiency', INT],
    ],
  },

  readings: {},
  reported,

  curves: {
    root: '1',
    shown: ['ACActivePower'],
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
