/*
 * Assembles the tables of a hybrid inverter and two storage converters, keyed by protocol version.
 * The first two add battery and backup groups to the common inverter groups and let names find the
 * rows. The 302 instead shows address lists, and most of its versions lay one ordered list of
 * quantities over different registers. `sourcesOnly` builds tables without groups from `packed`
 * rows, whose second argument is the data source.
 */
import { at, listed, packed } from '../rows.mjs'
import { energyMeters, gridCode, inverterGroups, powerControl, threePhases } from './common.mjs'

/**
 * Order counts in `sourcesOnly`, where these follow batteryTemperature in one run. The hybrid
 * inverter spells the names out, because its registers break off after maxDischargeCurrent.
 */
const battery = [
  'soc',
  'soh',
  'maxChargeCurrent',
  'maxDischargeCurrent',
  'batteryPower',
  'batteryState',
  'dayCharge',
  'dayDischarge',
  'totalCharge',
  'totalDischarge',
]
const cells = ['highestCellVoltage', 'lowestCellVoltage', 'highestCellTemperature', 'lowestCellTemperature']
/**
 * Charge always precedes discharge within a period, as the run from 32097 requires. Four of the
 * names are in `battery` too.
 */
const periods = [
  'dayCharge',
  'dayDischarge',
  'monthCharge',
  'monthDischarge',
  'yearCharge',
  'yearDischarge',
  'totalCharge',
  'totalDischarge',
]
/**
 * The third fault word has a form and a mark of its own, so it can't be folded into faultWord:1-2.
 */
const storageFaults = [
  'faultWord:1-2',
  'faultWord:3 @bit16 =batteryFaults',
  'alarmWord:1',
  'faultCode',
  'alarmCode',
]
/**
 * For tables that hold both converter stages in one register map; `sourcesOnly` takes the DC-DC
 * versions from source 2 instead.
 */
const versions = [
  'softwareVersion:DC-AC,DC-DC,FPGA,Bootloader',
  'parameterVersion:DC-AC,DC-DC',
  'protocolVersion',
]
const ratings = ['ratedPower', 'ratedVoltage', 'ratedFrequency']
/**
 * Serves twice: as rows from 1020 with the numbered time windows, and as group 102 with the
 * numbers cut off, where chargeStart:1 and chargeStart:2 both become chargeStart.
 */
const batterySettings = [
  'workMode',
  'gridCharging',
  'chargeCutoff',
  'dischargeCutoff',
  'maxChargePower',
  'maxDischargePower',
  'chargeStart:1',
  'chargeEnd:1',
  'chargeStart:2',
  'chargeEnd:2',
]

/**
 * Numbers are strings, but the subtraction compares them as numbers, so 7 and 8 land between 6 and
 * 100, and 102 between 101 and 109. A plain text sort would put 100 before 2. The shared
 * inverterGroups stays as it was, since the sort works on a new array.
 */
const storageGroups = [
  ...inverterGroups,
  ['7', '1', 'backupGroup', ['backupPower', 'backupVoltage', 'backupCurrent']],
  [
    '8',
    '1',
    'batteryGroup',
    [
      'batteryVoltage',
      'batteryCurrent',
      'batteryTemperature',
      'dcVoltage',
      'dcCurrent',
      'dcPower',
      ...battery,
      ...cells,
      ...periods,
    ],
  ],
  ['102', '2', 'batterySettings', batterySettings.map((item) => item.split(':')[0])],
].toSorted(([a], [b]) => a - b)

/**
 * Fixed at four inputs, for the hybrid inverter and the first 302 version.
 */
const inputs = [
  ...at(32182, 'mpptVoltage:1-4'),
  ...at(32197, 'mpptCurrent:1-4'),
  ...at(32213, 'mpptPower:1-4'),
]
/**
 * Eight values from 32004 end at 32011, and the hybrid inverter goes on with reactivePower at
 * 32012.
 */
const grid = [...at(32004, 'gridFrequency', 'phaseVoltage:A,B,C', 'phaseCurrent:A,B,C', 'gridPower')]

/** Sources: "1" AC side, "2" DC side. These protocols are only read into parameter files. */
const sourcesOnly = (inputCount) => ({
  groups: [],
  rows: [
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
    ...packed(0, 1, 1, 1, ...ratings),
    ...packed(0, 1, 4, 1, 'powerSwitch', 'workMode', ...powerControl),
    ...packed(0, 1, 12, 1, 'waveVoltage:A,B,C', 'waveCurrent:A,B,C', 'waveVoltage:DC+,DC-'),
    ...packed(4, 1, 46, 33, ...threePhases, 'gridFrequency', 'activePower', 'reactivePower', 'powerFactor'),
    ...packed(4, 1, 46, 48, 'status', 'gridState', 'faultWord:1-2', 'alarmWord:1', 'faultCode', 'alarmCode'),
    ...packed(0, 2, 0, 21, 'softwareVersion:DC-DC', 'parameterVersion:DC-DC'),
    ...packed(0, 2, 1, 1, 'batteryVoltage', 'batteryCurrent', 'batteryTemperature', ...battery, ...cells),
    ...packed(0, 2, 2, 1, 'faultWord:3 @bit16 =batteryFaults', 'busVoltage', 'moduleTemperature:1-2'),
    ...packed(0, 2, 12, 1, 'waveVoltage:BAT', 'waveCurrent:BAT'),
    ...(inputCount
      ? packed(
          0,
          2,
          3,
          1,
          `mpptVoltage:1-${inputCount}`,
          `mpptCurrent:1-${inputCount}`,
          `mpptPower:1-${inputCount}`,
        )
      : []),
  ],
})

/**
 * Addresses don't carry over between devices: 32120 is batteryVoltage here and status in the 209.
 * For version 600.000.000 the argument 4 yields mpptVoltage:1-4 and its companions, whereas 0, as
 * the 209 passes, leaves these rows out instead of asking for a range 1-0.
 */
export const hybridInverter = {
  '001.000.000': {
    groups: storageGroups,
    rows: [
      ...at(32030, 'status', 'gridState', 'switchState', 'internalTemperature', 'busVoltage', 'insulation'),
      ...at(32040, ...storageFaults),
      ...grid,
      ...at(32012, 'reactivePower', 'powerFactor'),
      ...inputs,
      ...at(32229, 'pvPower', 'dayEnergy', 'totalEnergy', ...energyMeters),
      ...at(32102, 'backupPower', 'backupVoltage:A,B,C', 'backupCurrent:A,B,C'),
      ...at(32120, 'batteryVoltage', 'batteryCurrent', 'batteryTemperature'),
      ...at(32125, 'soc', 'soh', 'maxChargeCurrent', 'maxDischargeCurrent'),
      ...at(
        32130,
        'batteryPower',
        'batteryState',
        'dayCharge',
        'dayDischarge',
        'totalCharge',
        'totalDischarge',
      ),
      ...at(32620, 'serialNumber', 'deviceModel'),
      ...at(32657, ...ratings, ...versions),
      ...at(1011, 'saveParameters', 'powerSwitch'),
      ...at(1014, 'deviceAddress', 'baudRate'),
      ...at(1020, ...batterySettings, ...powerControl),
      ...gridCode,
    ],
  },
  '600.000.000': sourcesOnly(4),
}

/**
 * Has no backup, energy meter or grid code rows, so the groups made for those drop out although
 * the list is the same as the hybrid inverter's. From 1011 the four settings follow without the
 * gap that the hybrid inverter has before deviceAddress.
 */
export const storageConverter209 = {
  '001.000.000': {
    groups: storageGroups,
    rows: [
      ...at(32120, 'status', 'gridState', 'switchState', 'internalTemperature', 'busVoltage', 'insulation'),
      ...at(
        32066,
        'activePower @int16/10 kW',
        'reactivePower @int16/10 kvar',
        'apparentPower @uint16/10 kVA',
        'powerFactor',
        'gridFrequency',
        ...threePhases,
      ),
      ...at(32080, 'dcVoltage', 'dcCurrent', 'dcPower'),
      ...at(32097, ...periods),
      ...at(32134, 'soc', 'soh', 'maxChargeCurrent', 'maxDischargeCurrent', ...cells),
      ...at(32150, ...storageFaults),
      ...at(32171, ...ratings, ...versions),
      ...at(32200, 'serialNumber', 'deviceModel'),
      ...at(1011, 'saveParameters', 'powerSwitch', 'deviceAddress', 'baudRate'),
      ...at(1020, ...batterySettings, ...powerControl),
    ],
  },
  '640.000.000': sourcesOnly(0),
}

/** The registers of a 302, in order; its protocols differ in where they lie and in which they lack. */
const converterRows = [
  'powerSwitch',
  'workMode',
  ...threePhases,
  'faultWord:1-2',
  'status',
  'gridState',
  'dcVoltage',
  'dcCurrent',
  'dcPower',
  'busVoltage',
  'activePower @int16/10 kW',
  'reactivePower @int16/10 kvar',
  'apparentPower @uint16/10 kVA',
  'powerFactor',
  'gridFrequency',
  'phaseActivePower:A,B,C',
  'phaseReactivePower:A,B,C',
  'soc',
  'soh',
  'maxChargeCurrent',
  'maxDischargeCurrent',
  'dayDischarge @uint16/10 kWh',
  'dayCharge @uint16/10 kWh',
  'insulation',
  'internalTemperature',
  'batteryVoltage',
  'batteryCurrent',
  'moduleTemperature:1-8',
  'modulePower:1-8',
  'moduleCurrent:1-8',
  ...cells,
  'batteryPower @int16/10 kW',
  ...ratings,
  'faultWord:3 @bit16 =batteryFaults',
  'alarmWord:1',
  'batteryState',
  'batteryTemperature',
  'faultCode',
  'alarmCode',
  'masterAddress',
  'baudRate',
  'protocolVersion',
]
const without = (...keys) => converterRows.filter((item) => !keys.includes(item))

/**
 * Without the fourth argument there is no group to set. The address must be passed as text: '0'
 * counts as true, while the number 0 would drop the group.
 */
const defaultGroups = (readNumber, members, writeNumber, writable) => [
  [readNumber, '1', 'defaultGroup', members],
  ...(writable ? [[writeNumber, '2', 'defaultGroup', writable]] : []),
]

/**
 * Names 78 registers for the 78 rows that converterRows unfolds to, paired in order: 0 is
 * powerSwitch, 1 workMode, 7-9 the line voltages. One address too many or too few would shift the
 * pairs after it.
 */
const first = '0,1,7-9,12-14,48-50,52,56-59,61,64-83,85-124,126'
/**
 * Same 78 quantities in other places: addresses up to 14 move by 21, those from 48 on by 80, so 0
 * becomes 21 and 126 becomes 206.
 */
const moved = '21,22,28-30,33-35,128-130,132,136-139,141,144-163,165-204,206'
/**
 * Lists 76 registers, two short of the full list, to match the two items that `without` removes
 * for this version.
 */
const fewer = '0,20-24,28-55,57-98'
/**
 * Its group is a hand-written address list, so a new row needs an entry there to be shown. From
 * 30022 the list goes in steps of two, as the four energies take two registers each. Versions
 * 001.000.004 and 001.000.005 share this object.
 */
const later = {
  groups: defaultGroups(
    '1',
    '30000-30022,30024,30026,30028,30030-30033,30050-30053,30065,30066,30106-30108',
    '101',
    '40000',
  ),
  rows: [
    ...at(30000, 'status', 'gridState', ...threePhases, 'activePower @int16/10 kW'),
    ...at(
      30009,
      'reactivePower @int16/10 kvar',
      'apparentPower @uint16/10 kVA',
      'powerFactor',
      'gridFrequency',
    ),
    ...at(30013, 'dcVoltage', 'dcCurrent', 'dcPower', 'busVoltage', 'soc', 'soh'),
    ...at(30019, 'batteryVoltage', 'batteryCurrent', 'batteryTemperature'),
    ...at(30022, 'dayCharge', 'dayDischarge', 'totalCharge', 'totalDischarge'),
    ...at(30030, 'faultWord:1-2', 'faultWord:3 @bit16 =batteryFaults', 'alarmWord:1'),
    ...at(30050, 'maxChargeCurrent', 'maxDischargeCurrent', 'highestCellVoltage', 'lowestCellVoltage'),
    ...at(30065, 'internalTemperature', 'insulation'),
    ...at(30106, ...ratings),
    ...at(40000, 'powerSwitch'),
  ],
}

/**
 * The closing 1-4 must stay last: it belongs to the end of the row list, batteryState,
 * batteryTemperature, faultCode and alarmCode. The 74 addresses match switchState plus the 73 rows
 * left by `without`.
 */
const unsettable =
  '81-90,94,201-207,211,215,219,223-227,230-233,238-244,256,258-261,263-267,272-279,281-295,1-4'

/**
 * The first version has more rows than its groups show. For instance, soc is at 74 and again at
 * 32125, and since the group lists addresses, just the one at 74 is displayed.
 */
export const storageConverter302 = {
  '001.000.000': {
    groups: defaultGroups('1', first, '101', '0'),
    rows: [
      ...listed(first, ...converterRows),
      ...grid,
      ...at(32102, 'backupPower'),
      ...at(32125, 'soc'),
      ...at(32131, 'batteryState'),
      ...inputs,
      ...at(32232, 'totalEnergy'),
      ...gridCode,
    ],
  },
  '001.000.001': {
    groups: defaultGroups('101', moved, '102', '21'),
    rows: listed(moved, ...converterRows),
  },
  '001.000.002': {
    groups: defaultGroups('1', fewer, '101', '0'),
    rows: listed(fewer, ...without('workMode', 'protocolVersion')),
  },
  '001.000.003': {
    groups: defaultGroups('101', unsettable),
    rows: listed(
      unsettable,
      'switchState',
      ...without('powerSwitch', 'workMode', 'masterAddress', 'baudRate', 'protocolVersion'),
    ),
  },
  '001.000.004': later,
  '001.000.005': later,
}
