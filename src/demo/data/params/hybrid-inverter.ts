/*
 * Describes a hybrid inverter as plain data plus one function that works out values at the moment
 * of asking. The groups hold the rows of the parameter pages, the curve tree holds what can be
 * drawn, and the map of readings ties rows to curve keys. The function gives texts for rows by
 * their label, worked out from the device and its readings. Labels are the link between all the
 * parts, so a label changed in one place has to change in the others. The four parts leave the
 * module together as one family object.
 */
import { RenderType } from '@/core/enums'
import { figure, type ParamRow } from '../../param-groups'
import { batteryState, phases, runOf } from '../../readings'
import { each, type Curve, type InverterFamily } from './family'

const { CHECKBOX, INT, RADIO, VER } = RenderType

/**
 * Sixteen bits, none set. A row that carries this word has its value fixed in the structure, so
 * joinGroups doesn't look for one among the reported values.
 */
const NO_BITS = '0'.repeat(16)

/**
 * The numbers go into row labels, curve keys and, by their count, into curve ids. Tracker 2 gives
 * the row "mpptVoltage 2" and the curve key mppt2InputVoltage. A fifth tracker would move the ids
 * of the curves that follow in the same run.
 */
const trackers = [1, 2, 3, 4]
const strings = [1, 2, 3, 4, 5, 6, 7, 8]

/** Bit words, numbered from 1. No bit is set: all is well. */
const words = (label: string, count: number): ParamRow[] =>
  Array.from({ length: count }, (_, index) => [`${label} ${index + 1}`, CHECKBOX, NO_BITS])

/**
 * A row is a label, a render type, and optionally a fixed value and its option. Without a fixed
 * value joinGroups takes the reported one of the same label, or "--" if there is none. The order
 * of groups and rows counts, because joinGroups builds ids from their positions: backupLoad is the
 * third group and gets the number 300. A group put in before it would make that 400.
 */
const groups: InverterFamily['groups'] = {
  overview: [
    ['activePower', INT],
    ['reactivePower', INT],
    ['apparentPower', INT],
    ['powerFactor', INT],
    ['inverterFrequency', INT],
    ...each(phases, (phase): ParamRow => [`inverterVoltage ${phase}`, INT]),
    ...each(phases, (phase): ParamRow => [`inverterCurrent ${phase}`, INT]),
    ['inverterStatus', CHECKBOX, '0000000010000000'],
    ['busbarVoltage', INT],
    ['internalTemperature', INT],
    ['insulationImpedance', INT],
    ['drmMode', RADIO, 'DRM_NULL', '0'],
    ['rippleMode', RADIO, 'Ripple_NULL', '0'],
    ['runningTime', INT],
    ['dcInputPower', INT],
    ['ACActivePower', INT],
    ['pvToday', INT],
    ['pvTotal', INT],
  ],
  grid: [
    ...each(phases, (phase): ParamRow => [`gridVoltage ${phase}`, INT]),
    ['gridFrequency', INT],
    ['fedInToday', INT],
    ['fedInTotal', INT],
    ['purchasedToday', INT],
    ['purchasedTotal', INT],
    ['purchasePower', INT],
    ['feedInPower', INT],
    ['gridPower', INT],
    // Has a name in simplified Chinese alone.
    ['gridConnectionPower', INT],
  ],
  backupLoad: [
    ...each(phases, (phase): ParamRow => [`backupVoltage ${phase}`, INT]),
    ...each(phases, (phase): ParamRow => [`backupCurrent ${phase}`, INT]),
    ...each(phases, (phase): ParamRow => [`backupPower ${phase}`, INT]),
    ['backupActivePower', INT],
    ['backupReactivePower', INT, '0.00kVar'],
    ['backupToday', INT],
    ['backupTotal', INT],
  ],
  mppt: ['mpptVoltage', 'mpptCurrent', 'mpptPower'].flatMap((label) =>
    each(trackers, (tracker): ParamRow => [`${label} ${tracker}`, INT]),
  ),
  strings: each(strings, (string): ParamRow => [`stringCurrent ${string}`, INT]),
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
    ['battStatus', RADIO],
    ['dailybattDischargeQuantity', INT],
    ['totalbattDischargeCapacity', INT],
    ['dailybattChargeCapacity', INT],
    ['totalbattChargeCapacity', INT],
  ],
  faultAlarm: [
    ...words('acFault', 6),
    ...words('acAlarm', 6),
    ...words('dcSystemFault', 2),
    ...words('dcPvFault', 2),
    ...words('dcBatteryFault', 2),
    ...words('dcSystemAlarm', 2),
    ...words('dcPvAlarm', 2),
    ...words('dcBatteryAlarm', 2),
  ],
  bmsFaultAlarm: [...words('bmsFault', 4), ...words('bmsAlarm', 2)],
  product: [
    ['ratedPower', INT],
    ['ratedVoltage', INT, '220V'],
    ['ratedFrequency', INT, '50.00Hz'],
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

/**
 * Row label on the left, curve key on the right. A row whose label is itself a curve key, such as
 * battVol, needs no entry. Two rows may share a key: for phase A both "gridVoltage A" and
 * "backupVoltage A" lead to aPhaseVol, so they can't differ. String 3 turns "stringCurrent 3" into
 * pv3InputCurrent.
 */
const readings: InverterFamily['readings'] = {
  activePower: 'invTotalActivePower',
  reactivePower: 'invTotalReactPower',
  inverterFrequency: 'gridFrequency',
  dcInputPower: 'ACActivePower',
  pvToday: 'dayElectricity',
  pvTotal: 'totalGeneratingCapacity',
  gridPower: 'photovoltaicDailyGridPower',
  fedInToday: 'dailyFeedNwQuantity',
  fedInTotal: 'totalPowerOfFeedNw',
  purchasedToday: 'dailyPurchasedElecQuantity',
  purchasedTotal: 'totalQuantityPurchasedElec',
  backupActivePower: 'totalBackupLoadPower',
  backupToday: 'dailyPowerConsumptionBackupPower',
  backupTotal: 'totalPowerConsumedByBackupLoad',
  ...Object.fromEntries(
    phases.flatMap((phase) => [
      [`gridVoltage ${phase}`, `${phase.toLowerCase()}PhaseVol`],
      [`backupVoltage ${phase}`, `${phase.toLowerCase()}PhaseVol`],
    ]),
  ),
  ...Object.fromEntries(strings.map((string) => [`stringCurrent ${string}`, `pv${string}InputCurrent`])),
}

/** As the inverter counts them; 0 is none, 4 a fault. */
const batteryCodes = { halt: '1', charging: '2', discharging: '3' }

/**
 * The keys returned have to equal row labels in the groups, since joinGroups finds a value by the
 * label of its row. Numbers leave here as texts with their unit.
 */
const reported: InverterFamily['reported'] = (device, values, now) => {
  // A reading that is missing counts as 0, so the figures below stay numbers. The defaults step in
  // for undefined alone, not for null.
  const { battChargingPower = 0, battDischargePower = 0, invTotalActivePower = 0 } = values
  const { maximumChargingCurr = 0, maximumDischargeCurr = 0 } = values
  // The sign of grid tells the direction. At 3 the row feedInPower gets 3 and purchasePower 0; at
  // -2 they get 0 and 2. Math.max keeps the other direction at 0, so the two rows are never both
  // above it.
  const { photovoltaicDailyGridPower: grid = 0, totalBackupLoadPower: backup = 0 } = values
  // Serves as the value of battStatus and as the key into batteryCodes: charging gives the option
  // "2". A state added to batteryState therefore needs a code in that table too.
  const state = batteryState(values)
  return {
    apparentPower: figure(Math.abs(invTotalActivePower), 'kVA'),
    busbarVoltage: '650.0V',
    runningTime: figure(runOf(device, now).today, 'Hour'),
    feedInPower: figure(Math.max(grid, 0), 'kW'),
    purchasePower: figure(Math.max(-grid, 0), 'kW'),
    ...Object.fromEntries(
      phases.flatMap((phase) => {
        // A third of the backup load falls on each phase, in kW, hence the factor 1000 before
        // dividing by volts: 6.6 kW at 220 V is 2200 W and 10 A a phase. The 1 stands in for a
        // voltage that is missing or 0 and keeps the division from giving NaN or Infinity.
        const volts = values[`${phase.toLowerCase()}PhaseVol`] || 1
        return [
          [`backupPower ${phase}`, figure(backup / 3, 'kW')],
          [`backupCurrent ${phase}`, figure((backup * 1000) / 3 / volts, 'A')],
        ]
      }),
    ),
    battChargingPower: figure(battChargingPower, 'kW'),
    battDischargePower: figure(battDischargePower, 'kW'),
    maximumChargingCurr: figure(maximumChargingCurr, 'A'),
    maximumDischargeCurr: figure(maximumDischargeCurr, 'A'),
    battStatus: state,
    'battStatus option': batteryCodes[state],
    ratedPower: `${device.ratedPower}kW`,
  }
}

/** Curves whose ids follow each other. */
const from = (first: number, ...curves: [key: string, label?: string][]): Curve[] =>
  curves.map(([key, label], index) => [first + index, key, label])

/**
 * Ids must not repeat, and each run ends where another begins. The current curves start at 5005:
 * four trackers take 5005 to 5008, eight strings 5009 to 5016, three phases 5017 to 5019 and
 * battCurr 5020, right before the power curves at 5021. Those reach 5027 and the energy curves
 * start at 5028, which is why two more power curves sit at 5050 and 5051. A curve added inside a
 * run shifts all after it. The list shown holds curve keys, not labels.
 */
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
        ['totalPowerConsumedByBackupLoad'],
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

/**
 * The name of this export is part of the contract: read.ts loads the module by its path and picks
 * the export called family.
 */
export const family: InverterFamily = { groups, curves, readings, reported }
