/*
 * Builds the tables of the string inverters, three-phase and single-phase, keyed by protocol
 * version. Two functions do most of the work: flatInverter lays out plain register addresses with
 * `at`, and packedInverter lays out source, group and id with `packed`. Option objects hold what
 * related versions have in common, and an entry spreads one and overrides the rest, so later
 * properties win. Both functions pair their rows with the common groups, with or without the
 * anti-backflow ones.
 */
import { at, packed } from '../rows.mjs'
import {
  energyMeters,
  gridCode,
  inverterGroups,
  olderGridCode,
  powerControl,
  threePhases,
} from './common.mjs'

/**
 * Ten values that fill ac + 6 to ac + 15 in flatInverter, where dayEnergy follows at ac + 16. An
 * added item would run into it.
 */
const measured = [
  'gridFrequency',
  'activePower @uint16/100 kW',
  'reactivePower',
  'pvPower',
  'powerFactor',
  'efficiency',
  'internalTemperature',
  'insulation',
  'busVoltage',
  'status',
]
/**
 * Separate from `measured` because the energy totals lie between the two in flatInverter, and
 * protocol 7 puts status directly in front.
 */
const conditions = [
  'switchState',
  'startTime',
  'stopTime',
  'deviceTime',
  'faultWord:1-4',
  'alarmWord:1-2',
  'faultCode',
  'alarmCode',
]
/**
 * packedInverter doesn't use this list, since there the DC-DC versions come from another data
 * source.
 */
const versions = ['softwareVersion:DC-AC,DC-DC,FPGA,Bootloader', 'parameterVersion:DC-AC', 'protocolVersion']
const ratings = ['ratedPower', 'ratedVoltage', 'ratedFrequency']
/**
 * Follows insulationLimit directly in the three kinds of register map here.
 */
const pid = ['pidRecovery', 'pidStart', 'pidEnd']

/**
 * Group numbers are text, so the comparison needs '109' and '5' in quotes.
 */
const withoutAntiBackflow = inverterGroups.filter(([number]) => number !== '109' && number !== '5')

/** Protocols 1 to 4: one register map that moves with the number of inputs. */
function flatInverter({ inputs, strings, first, powers, ac, address, phases = 3, antiBackflow = true }) {
  // String currents start right after the voltages, so `first + inputs + strings` must not pass
  // `powers`: with 4 inputs and 20 strings from 40500, the voltages end at 40503, the currents at
  // 40523, and the powers begin at 40524. A single phase keeps the spacing of three, with its
  // current at ac + 3, so that ac + 6 holds for both.
  return {
    groups: antiBackflow ? inverterGroups : withoutAntiBackflow,
    rows: [
      ...at(first, `mpptVoltage:1-${inputs}`),
      ...at(powers, `mpptPower:1-${inputs}`),
      ...at(first + inputs, `stringCurrent:1-${strings}`),
      ...(phases === 3
        ? at(ac, ...threePhases)
        : [...at(ac, 'phaseVoltage:A'), ...at(ac + 3, 'phaseCurrent:A')]),
      ...at(ac + 6, ...measured),
      ...at(ac + 16, 'dayEnergy', 'totalEnergy', 'dayRunTime', 'totalRunTime', 'co2Avoided', ...conditions),
      ...at(40601, 'serialNumber', 'deviceModel', ...versions),
      ...at(40646, ...ratings),
      ...at(30000, 'saveParameters', 'powerSwitch', 'insulationLimit', ...pid, ...powerControl),
      ...at(address, 'deviceAddress', 'baudRate'),
      ...(antiBackflow
        ? [...at(32000, 'antiBackflow', 'exportLimit', 'ctRatio'), ...at(32010, ...energyMeters)]
        : []),
      ...gridCode,
    ],
  }
}

/**
 * Written out because its values are grouped differently: ten values from 20240 lead up to pvPower
 * at 20250, and status sits with the conditions at 20126. It is also the one table here with
 * olderGridCode.
 */
const protocol7 = {
  groups: inverterGroups,
  rows: [
    ...at(20270, 'mpptVoltage:1-2', 'stringCurrent:1-4'),
    ...at(20278, 'mpptPower:1-2'),
    ...at(20126, 'status', ...conditions),
    ...at(20150, 'dayEnergy', 'totalEnergy', 'dayRunTime', 'totalRunTime', 'co2Avoided'),
    ...at(
      20240,
      ...threePhases,
      'gridFrequency',
      'powerFactor',
      'activePower @uint16/100 kW',
      'reactivePower',
    ),
    ...at(20250, 'pvPower', 'efficiency', 'internalTemperature', 'insulation', 'busVoltage'),
    ...at(20000, 'serialNumber', 'deviceModel', ...versions),
    ...at(20046, ...ratings),
    ...at(1011, 'saveParameters'),
    ...at(10000, 'powerSwitch', 'insulationLimit', ...pid),
    ...at(10012, 'deviceAddress', 'baudRate', ...powerControl),
    ...at(10100, 'antiBackflow', 'exportLimit', 'ctRatio', ...energyMeters),
    ...olderGridCode,
  ],
}

/** The second converter stage of the device, and the further ones of large devices, are data sources of their own. */
const boostSide = (device, inputs, part) => [
  ...packed(0, device, 0, 21, `softwareVersion:${part}`, `parameterVersion:${part}`),
  ...packed(0, device, 1, 1, `mpptCurrent:${inputs}`, 'moduleTemperature:1-2'),
  ...packed(0, device, 12, 1, 'waveVoltage:PV1,PV2,PV3,PV4', 'waveCurrent:PV1,PV2,PV3,PV4'),
]
/**
 * The dashes in arcState are not the hyphen that marks a range, as in 1-2: they belong to two
 * labels, and a hyphen would turn these into ranges.
 */
const afci = [
  ...packed(0, 5, 0, 21, 'softwareVersion:AFCI'),
  ...packed(0, 5, 1, 1, 'afciDetection', 'afciSensitivity', 'arcCount', 'arcState:1–16,17–24'),
]

/** Protocols from 600 on. `live` is the group of the measured values, whose ids never moved. */
function packedInverter({
  inputs,
  live = 46,
  energy = [3, 52, 56],
  rated,
  others,
  antiBackflow = false,
  more,
}) {
  // Group, first id of the day and month values, first id of the totals: by default 3, 52 and 56.
  const [group, day, total] = energy
  // The main blocks have room for 8 inputs: voltages from id 1, string currents from 9, powers
  // from 25, phases from 33. Further inputs go to 131, 135 and 155. As voltages 9 to 12 take ids
  // 131 to 134, 12 inputs is the most this layout holds.
  const first = Math.min(inputs, 8)
  return {
    groups: antiBackflow ? inverterGroups : withoutAntiBackflow,
    rows: [
      ...packed(4, 1, live, 1, `mpptVoltage:1-${first}`),
      ...(inputs > 8 ? packed(4, 1, live, 131, `mpptVoltage:9-${inputs}`) : []),
      ...packed(4, 1, live, 25, `mpptPower:1-${first}`),
      ...(inputs > 8 ? packed(4, 1, live, 155, `mpptPower:9-${inputs}`) : []),
      ...packed(4, 1, live, 9, `stringCurrent:1-${first * 2}`),
      ...(inputs > 8 ? packed(4, 1, live, 135, `stringCurrent:17-${inputs * 2}`) : []),
      ...packed(4, 1, live, 33, ...threePhases, ...measured, ...conditions),
      ...packed(0, 1, group, day, 'dayEnergy', 'monthEnergy'),
      ...packed(0, 1, group, total, 'totalEnergy', 'dayRunTime', 'totalRunTime', 'co2Avoided'),
      ...packed(0, 1, 0, 5, 'serialNumber @string4*8', 'deviceModel @string4*8'),
      ...packed(
        0,
        1,
        0,
        21,
        'softwareVersion:DC-AC,FPGA,Bootloader',
        'parameterVersion:DC-AC',
        'protocolVersion',
      ),
      ...rated,
      ...packed(0, 1, 1, 2, 'ratedVoltage', 'ratedFrequency'),
      ...packed(0, 1, 4, 1, 'powerSwitch', 'insulationLimit', ...pid, ...powerControl),
      ...packed(0, 1, 12, 1, 'waveVoltage:A,B,C', 'waveCurrent:A,B,C', 'waveVoltage:DC+,DC-'),
      ...(antiBackflow
        ? [
            ...packed(0, 1, 4, 180, 'antiBackflow'),
            ...packed(0, 1, 4, 190, 'exportLimit'),
            ...packed(0, 1, 4, 207, 'ctRatio'),
            ...packed(0, 1, 5, 1, ...energyMeters),
          ]
        : []),
      ...others,
      ...more,
    ],
  }
}

/**
 * `live` has to be the same group that packedInverter gets, 46 by default, or ratedPower would be
 * sought apart from the measured values.
 */
const ratedInLive = (live, id) => packed(4, 1, live, id, 'ratedPower')
/**
 * Options, not a finished table. Anti-backflow stays off unless an entry turns it on, as
 * 600.000.000 and 610.000.000 of stringInverter do.
 */
const protocol600 = {
  inputs: 8,
  rated: packed(0, 1, 1, 1, 'ratedPower'),
  others: [...boostSide(2, '1-8', 'DC-DC'), ...afci],
  more: gridCode,
}
/**
 * Input currents come from the boost stages, so their ranges together must cover `inputs`: 1-8
 * from source 2 and 9-12 from source 3.
 */
const protocol620 = {
  inputs: 12,
  rated: ratedInLive(46, 87),
  others: [...boostSide(2, '1-8', 'DC-DC'), ...boostSide(3, '9-12', 'DC-DC 2')],
  more: [...packed(0, 1, 60, 81, 'deviceAddress', 'baudRate'), ...gridCode],
}

/**
 * Also the base of the three-phase 001.000.000, which keeps the addresses but overrides inputs,
 * strings and phases.
 */
const singlePhase = {
  inputs: 2,
  strings: 4,
  first: 40500,
  powers: 40524,
  ac: 40532,
  address: 30024,
  phases: 1,
}
/**
 * Lacks inputs and strings, which an entry must add, or the ranges would end in undefined. Twelve
 * powers from 40348 end at 40359, clear of `ac`.
 */
const manyInputs = { first: 40300, powers: 40348, ac: 40364, address: 30022, antiBackflow: false }

/**
 * Version 640.000.000 changes `inputs` and `others` together: with 8 inputs, the source for inputs
 * 9-12 has to go as well.
 */
export const stringInverter = {
  '001.000.000': flatInverter({ ...singlePhase, inputs: 4, strings: 20, phases: 3 }),
  '002.000.000': flatInverter(singlePhase),
  '003.000.000': flatInverter({ ...manyInputs, inputs: 12, strings: 24 }),
  '004.000.000': flatInverter({ ...manyInputs, inputs: 8, strings: 16 }),
  '007.000.000': protocol7,
  '600.000.000': packedInverter({ ...protocol600, antiBackflow: true }),
  '610.000.000': packedInverter({ ...protocol600, antiBackflow: true }),
  '620.000.000': packedInverter(protocol620),
  '640.000.000': packedInverter({
    ...protocol620,
    inputs: 8,
    others: [...boostSide(2, '1-8', 'DC-DC'), ...afci],
  }),
  '700.000.000': packedInverter({
    inputs: 2,
    live: 63,
    energy: [93, 46, 48],
    rated: ratedInLive(63, 95),
    others: boostSide(2, '1-2', 'DC-DC'),
    more: [...packed(0, 1, 83, 1, 'deviceAddress', 'baudRate'), ...at(30000, 'saveParameters')],
  }),
}

/**
 * Here 002.000.000 has the addresses of its namesake above, but without the rows from 32000 to the
 * energy meters and without groups 5 and 109.
 */
export const singlePhaseInverter = {
  '002.000.000': flatInverter({ ...singlePhase, antiBackflow: false }),
  '600.000.000': packedInverter(protocol600),
}
