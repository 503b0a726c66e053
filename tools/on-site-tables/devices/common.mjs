/*
 * Supplies the lists that the device tables share: rows for the grid protection settings, display
 * groups and runs of quantity names. `at` turns a start address and a run of items into rows, so
 * the order of a list decides which register a name gets. The groups hold names without addresses,
 * and a device table pairs them with rows of its own. The lists are built once and shared by
 * reference.
 */
import { at } from '../rows.mjs'

/**
 * An item such as overvoltageLimit:1-3 stands for three numbered rows. Inserting or moving an item
 * shifts the addresses after it in both grid code blocks.
 */
const protection = [
  'overvoltageLimit:1-3',
  'overvoltageTime:1-3',
  'undervoltageLimit:1-3',
  'undervoltageTime:1-3',
  'overfrequencyLimit:1-3',
  'overfrequencyTime:1-3',
  'underfrequencyLimit:1-3',
  'underfrequencyTime:1-3',
  'averageOvervoltage',
  'reconnectVoltageHigh',
  'reconnectVoltageLow',
  'reconnectFrequencyHigh',
  'reconnectFrequencyLow',
  'reconnectDelay',
  'softStart',
  'overfrequencyDerating',
  'deratingStart',
  'deratingSlope',
  'lowVoltageRideThrough',
  'highVoltageRideThrough',
  'antiIslanding',
]

/** The same registers in every device that has them, whatever the addresses of its other rows look like. */
export const gridCode = [
  ...at(34000, 'gridCodeVersion', 'countryCode', 'gridStandard', 'nominalVoltage', 'nominalFrequency'),
  ...at(34010, ...protection),
]
/**
 * Not just gridCode at another address: nominalFrequency comes before gridStandard and
 * nominalVoltage here, so the two heads can't be merged.
 */
export const olderGridCode = [
  ...at(12001, 'gridCodeVersion', 'countryCode', 'nominalFrequency', 'gridStandard', 'nominalVoltage'),
  ...at(12010, ...protection),
]

/**
 * Groups go by bare names, so the part from the colon on is cut: overvoltageLimit:1-3 becomes
 * overvoltageLimit.
 */
const gridCodeKeys = protection.map((item) => item.split(':')[0])

/** [number, "1" to read or "2" to set, title, quantities]; a group without rows is left out. */
export const inverterGroups = [
  [
    '1',
    '1',
    'overview',
    [
      'status',
      'switchState',
      'gridState',
      'activePower',
      'pvPower',
      'dayEnergy',
      'monthEnergy',
      'totalEnergy',
      'dayRunTime',
      'totalRunTime',
      'co2Avoided',
      'internalTemperature',
      'efficiency',
      'startTime',
      'stopTime',
      'deviceTime',
    ],
  ],
  [
    '2',
    '1',
    'dcSideGroup',
    ['mpptVoltage', 'mpptCurrent', 'mpptPower', 'stringCurrent', 'busVoltage', 'insulation'],
  ],
  [
    '3',
    '1',
    'acSideGroup',
    [
      'lineVoltage',
      'phaseVoltage',
      'phaseCurrent',
      'gridFrequency',
      'gridPower',
      'reactivePower',
      'apparentPower',
      'powerFactor',
    ],
  ],
  ['4', '1', 'faultsAndAlarms', ['faultWord', 'alarmWord', 'faultCode', 'alarmCode', 'arcCount', 'arcState']],
  [
    '5',
    '1',
    'antiBackflowMonitor',
    ['exportPower', 'purchasePower', 'loadPower', 'exportEnergy', 'purchaseEnergy', 'loadEnergy'],
  ],
  [
    '6',
    '1',
    'deviceData',
    [
      'serialNumber',
      'deviceModel',
      'softwareVersion',
      'parameterVersion',
      'protocolVersion',
      'gridCodeVersion',
      'countryCode',
      'gridStandard',
      'nominalVoltage',
      'nominalFrequency',
      'ratedPower',
      'ratedVoltage',
      'ratedFrequency',
    ],
  ],
  [
    '100',
    '2',
    'basicSettings',
    [
      'powerSwitch',
      'deviceAddress',
      'baudRate',
      'insulationLimit',
      'pidRecovery',
      'pidStart',
      'pidEnd',
      'afciDetection',
      'afciSensitivity',
    ],
  ],
  [
    '101',
    '2',
    'powerSettings',
    ['activePowerLimit', 'powerRamp', 'reactiveMode', 'powerFactorSetpoint', 'reactivePowerSetpoint'],
  ],
  ['109', '2', 'antiBackflowGroup', ['antiBackflow', 'exportLimit', 'ctRatio']],
  ['110', '2', 'gridCodeGroup', gridCodeKeys],
]

/**
 * Same names as group 101 above. Tables spread this after other settings, so its order is register
 * order.
 */
export const powerControl = [
  'activePowerLimit',
  'powerRamp',
  'reactiveMode',
  'powerFactorSetpoint',
  'reactivePowerSetpoint',
]
/**
 * Powers first, then energies: the data logger splits the list after the third name.
 */
export const energyMeters = [
  'exportPower',
  'purchasePower',
  'loadPower',
  'exportEnergy',
  'purchaseEnergy',
  'loadEnergy',
]
/**
 * Voltages must stay ahead of currents, since flatInverter places a lone phase current three
 * registers after the voltage.
 */
export const threePhases = ['lineVoltage:AB,BC,CA', 'phaseCurrent:A,B,C']
