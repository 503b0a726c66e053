/*
 * Describes transformer substations and chargers as tables keyed by protocol version. For a
 * substation, `station` pairs a list of registers with a list of items by position and shows
 * everything in one read group; small helpers write the items, so that versions differ in number
 * form and register order but not in labels. Chargers share one set of rows and a function for
 * their groups. In a register list, /2 means every second address, as 0-100/2 for 0, 2, 4 up to
 * 100.
 */
import { at, listed } from '../rows.mjs'

/** One group that reads everything, in the order of its registers. */
const station = (registers, ...items) => ({
  groups: [['101', '1', 'defaultGroup', registers]],
  rows: listed(registers, ...items),
})

const highCurrents = (form) => `highVoltageSide:Ia1,Ib1,Ic1 @${form} A`
const highVoltages = (form) => `highVoltageSide:Ua1,Ub1,Uc1 @${form} V`
/**
 * Takes six registers: three phase voltages, then three line voltages. A version that stores them
 * apart, such as 001.000.004, has to write its items out.
 */
const lowVoltages = (form) => `lowVoltageSide:Ua2,Ub2,Uc2,U2ab,U2bc,U2ca @${form} V`
/**
 * Includes the fourth current 3I02, so it doesn't fit a version with just three.
 */
const lowCurrents = (form) => `lowVoltageSide:Ia2,Ib2,Ic2,3I02 @${form} A`
const windings = (form) => `dryWinding:A,B,C @${form} ℃`
/**
 * `numbers` may be one sensor, such as 2, or a range, such as 1-5, which takes five registers.
 */
const sensors = (numbers, form) => `thermalResistance:${numbers} @${form} ℃`

/**
 * Unfolds to 22 values for the 22 registers of version 001.000.001. Version 001.000.000 puts three
 * high-side voltages in after the first item, for its registers 12-14, so that item must remain
 * the currents.
 */
const small = [
  highCurrents('uint16/10'),
  lowVoltages('uint16/10'),
  lowCurrents('uint16/10'),
  'lowVoltageSide:P2 @int16/10 kW',
  'lowVoltageSide:Q2 @int16/10 kvar',
  'lowVoltageSide:COSΦ2 @int16/1000',
  'lowVoltageSide:f2 @uint16/100 Hz',
  windings('int16/10'),
  sensors('2', 'int16/10'),
  'digitalInput:1',
]

/**
 * With an empty unit, as for Cos2, the text would end in a space, which trim removes.
 */
const controlUnit = (marks, unit) => `boxControlUnit:${marks} @float/ ${unit}`.trim()
/**
 * Comes after the control unit's values in 001.000.006 but directly after the protection currents
 * in 001.000.007, so the same labels lie at 34-40 in one and 6-12 in the other.
 */
const transformerTemperatures = 'plain:WK-A,WK-B,WK-C,WK-D @float/ ℃'
const protectionCurrents = controlUnit('Ia1,Ib1,Ic1', 'A')
/** Values of the multifunction meter on the low-voltage side, by its own symbols. */
const panelMeter = (marks, unit = '') =>
  `plain:${marks
    .split(',')
    .map((mark) => `01PM1-${mark}`)
    .join()} @float/ ${unit}`.trim()
/**
 * `power` is the prefix of the power units: k gives kW, kvar and kVA, an empty text gives W, var
 * and VA. The energies are in kWh and kvarh either way. The 30 values are in register order.
 */
const panelMeterStart = (power) => [
  panelMeter('Uab,Ubc,Uca,Ua,Ub,Uc', 'V'),
  panelMeter('Ia,Ib,Ic', 'A'),
  panelMeter('F', 'Hz'),
  panelMeter('P', `${power}W`),
  panelMeter('Q', `${power}var`),
  panelMeter('S', `${power}VA`),
  panelMeter('PF'),
  panelMeter('Pa,Pb,Pc', `${power}W`),
  panelMeter('Qa,Qb,Qc', `${power}var`),
  panelMeter('Sa,Sb,Sc', `${power}VA`),
  panelMeter('PFa,PFb,PFc'),
  panelMeter('EP+,EP-', 'kWh'),
  panelMeter('EQ+,EQ-', 'kvarh'),
]
/**
 * Gives 51 even addresses and four more from 1000. Both versions that use it must therefore unfold
 * to 51 measured values before digitalInput:1-4, or the inputs would slide off 1000-1003.
 */
const metered = '0-100/2,1000-1003'

/**
 * Items have to unfold to as many values as the register list has addresses, in the same order. In
 * 001.000.003, the list 0-7,11 takes three currents, three voltages, P1 and Q1, then COSΦ1 at 11.
 * In 001.000.005 the 37 measured values from 40000 come before the 124 inputs from 10000, although
 * their addresses are higher.
 */
export const substation = {
  '001.000.000': station(
    '0-2,12-14,28-41,64,65,68,69,71',
    small[0],
    highVoltages('uint16/10'),
    ...small.slice(1),
  ),
  '001.000.001': station('0-2,28-41,64,65,68,69,71', ...small),
  '001.000.002': station(
    '0,2,4,10,12,14,28-46/2,82,90-120/2',
    highCurrents('float/'),
    highVoltages('float/'),
    lowVoltages('float/'),
    lowCurrents('float/'),
    'lowVoltageSide:f2 @float/ Hz',
    'lowVoltageSide:P2 @float/ kW',
    'lowVoltageSide:Q2 @float/ kvar',
    'lowVoltageSide:S2 @float/ kVA',
    'lowVoltageSide:COSΦ2 @float/',
    windings('float/'),
    sensors('1-2', 'float/'),
    'digitalInput:1-7',
  ),
  '001.000.003': station(
    '0-7,11,14-21,23-29,48-71',
    highCurrents('uint16/10'),
    highVoltages('uint16/10'),
    'highVoltageSide:P1 @int16/10 kW',
    'highVoltageSide:Q1 @int16/10 kvar',
    'highVoltageSide:COSΦ1 @int16/1000',
    lowVoltages('uint16/10'),
    'highVoltageSide:f1 @uint16/100 Hz',
    'lowVoltageSide:f2 @uint16/100 Hz',
    lowCurrents('uint16/10'),
    'lowVoltageSide:P2 @int16/10 kW',
    'lowVoltageSide:Q2 @int16/10 kvar',
    'lowVoltageSide:COSΦ2 @int16/1000',
    'digitalInput:1-24',
  ),
  '001.000.004': station(
    '1-59/2',
    highCurrents('float/'),
    'lowVoltageSide:Ia2,Ib2,Ic2 @float/ A',
    highVoltages('float/'),
    'lowVoltageSide:Ua2,Ub2,Uc2 @float/ V',
    'highVoltageSide:U1ab,U1bc,U1ca @float/ V',
    'lowVoltageSide:U2ab,U2bc,U2ca @float/ V',
    'highVoltageSide:P1 @float/1.67 kW',
    'highVoltageSide:Q1 @float/1.67 kVar',
    'highVoltageSide:COSΦ1 @float/',
    'lowVoltageSide:P2 @float/2.5 kW',
    'lowVoltageSide:Q2 @float/2.5 kVar',
    'lowVoltageSide:COSΦ2 @float/',
    'highVoltageSide:f1 @float/ Hz',
    'lowVoltageSide:f2 @float/ Hz',
    windings('float/'),
    sensors('2', 'float/'),
  ),
  '001.000.005': station(
    '40000-40050/2,40054,40058-40076/2,10000-10031,10033,10034,10037-10053,10055-10060,10062-10128',
    highCurrents('float/'),
    highVoltages('float/'),
    'highVoltageSide:U1ab,U1bc,U1ca @float/ V',
    'highVoltageSide:P1 @float/ kW',
    'highVoltageSide:Q1 @float/ kvar',
    'highVoltageSide:S1 @float/ kVA',
    'highVoltageSide:COSΦ1 @float/',
    'highVoltageSide:f1 @float/ Hz',
    lowVoltages('float/'),
    lowCurrents('float/'),
    'lowVoltageSide:P2 @float/ kW',
    'lowVoltageSide:Q2 @float/ kvar',
    'lowVoltageSide:S2 @float/ kVA',
    'lowVoltageSide:COSΦ2 @float/',
    'lowVoltageSide:f2 @float/ Hz',
    windings('float/'),
    sensors('1-5', 'float/'),
    'digitalInput:1-124',
  ),
  '001.000.006': station(
    metered,
    protectionCurrents,
    controlUnit('Ua2,Ub2,Uc2,Uab2,Ubc2,Uca2', 'V'),
    controlUnit('Ia2,Ib2,Ic2,3I02', 'A'),
    controlUnit('F2', 'Hz'),
    controlUnit('P2', 'kW'),
    controlUnit('Q2', 'Kvar'),
    controlUnit('Cos2', ''),
    transformerTemperatures,
    ...panelMeterStart('k'),
    'digitalInput:1-4',
  ),
  '001.000.007': station(
    metered,
    protectionCurrents,
    transformerTemperatures,
    ...panelMeterStart(''),
    panelMeter('THDUa,THDUb,THDUc,THDIa,THDIb,THDIc', '%'),
    panelMeter('Pmax', 'W'),
    panelMeter('Qmax', 'var'),
    panelMeter('Smax', 'VA'),
    panelMeter('Iamax,Ibmax,Icmax', 'A'),
    panelMeter('Uunb,Iunb', '%'),
    'digitalInput:1-4',
  ),
}

/**
 * Pairs go by position here too: 1440,1430 gives deviceTime the higher address and deviceAddress
 * the lower one.
 */
const chargerRows = [
  ...at(1402, 'connectorStatus'),
  ...listed('1412-1418/2', 'chargingVoltage', 'chargingCurrent', 'chargingPower', 'internalTemperature'),
  ...listed(
    '1420-1428/2',
    'ratedPower',
    'ratedVoltage',
    'ratedFrequency',
    'softwareVersion:APP',
    'protocolVersion',
  ),
  ...listed('1440,1430', 'deviceTime', 'deviceAddress'),
  ...listed('1432-1436/2', 'chargedEnergy', 'chargingTime', 'totalCharge'),
  ...listed('1000,1002,1012', 'chargingSwitch', 'chargingCurrentLimit', 'chargingMode'),
  ...listed('1100,1102', 'shutDown', 'restart'),
]
/**
 * Members are addresses, so a row appears just where its address is listed. The arguments carry
 * what differs between versions: two title keys and the registers of the charging data.
 */
const chargerGroups = (information, data, shutdown) => [
  ['1', '1', 'chargingStatus', '1402,1412-1418/2'],
  ['2', '1', information, '1420-1428/2,1440,1430'],
  ['3', '1', 'chargingData', data],
  ['100', '2', 'chargingCommand', '1000,1002,1012'],
  ['101', '2', shutdown, '1100,1102'],
]

/**
 * The first version has chargingCost at 1438, so its data list runs to 1438 where the other stops
 * at 1436. Its signalStrength row at 2010 is in none of the groups.
 */
export const charger = {
  '001.000.000': {
    groups: chargerGroups('deviceInformation', '1432-1438/2', 'shutdownCommand'),
    rows: [...chargerRows, ...at(1438, 'chargingCost'), ...at(2010, 'signalStrength')],
  },
  '003.000.000': {
    groups: chargerGroups('deviceInfo', '1432-1436/2', 'shutdownCommandTitle'),
    rows: chargerRows,
  },
}
